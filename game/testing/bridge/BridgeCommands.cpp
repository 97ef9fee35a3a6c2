/*
 * Keeps the table of commands and turns a request into a response. The three ways to add a command
 * wrap its handler into one shape, a task that yields a BridgeResponse, so Handle can treat them
 * alike. Handle finds the command, gives its arguments a cancellation token and either runs it on
 * the calling thread or queues it for the main thread and waits. That wait ends with an answer, a
 * closed connection or a deadline, and the last two abandon the call and cancel its token.
 */
#include "game/testing/bridge/BridgeCommands.h"

#include "engine/core/MainThread.h"
#include "engine/math/Rounding.h"
#include "engine/text/Unicode.h"
#include "game/testing/bridge/BridgeCall.h"
#include "game/testing/bridge/BridgeHost.h"

#include <algorithm>
#include <map>

using engine::Json;

namespace {

// Comes on top of the command's own estimate: one that declares 5 seconds is waited for about 15.
constexpr double MainThreadGraceSeconds = 10;
// Length of one wait, and so about how late a closed connection is noticed.
constexpr double ClientCheckSeconds = 0.25;

/// By name in lower case. Only read once the server runs.
std::map<std::string, BridgeCommand>& Commands() {
    // Never freed, so connection threads can still read it while statics are destroyed at exit.
    static auto& commands = *new std::map<std::string, BridgeCommand>;
    return commands;
}

// The move is only a cast until the assignment, so the name is still whole when the key is made
// from it.
void Store(BridgeCommand command) { Commands()[engine::ToLower(command.name)] = std::move(command); }

// Both parameters are taken by value because the coroutine may resume after its caller has
// returned, when references would dangle.
engine::Task<BridgeResponse> AnswerOk(BridgeCommands::AsyncHandler handler, BridgeArgs args) {
    co_return BridgeResponse::Ok(co_await handler(std::move(args)));
}

BridgeResponse RunInPlace(const BridgeCommand& command, const BridgeArgs& args) {
    BridgeResponse response = command.handler(args).Result();
    response.Attach("run", BridgeHost::RunId());
    return response;
}

BridgeResponse RunOnMainThread(const BridgeCommand& command, const BridgeArgs& args, const BridgeRequest& request,
                               const engine::CancellationSource& cancellation) {
    // A negative estimate counts as 0, so the wait is never shorter than the grace time.
    const double deadline = engine::Time::Real() + std::max(command.duration(args), 0.f) + MainThreadGraceSeconds;
    // Shared, because the queue may still hold the call after this function has given up and
    // returned.
    const auto call = std::make_shared<BridgeCall>(command, args);
    // Waiters resume inside the cancel call, and must run on the main thread.
    const auto cancel = [&] { engine::MainThread::Post([cancellation] { cancellation.Cancel(); }); };
    BridgeHost::Enqueue(call);
    while (engine::Time::Real() < deadline) {
        if (auto response = call->Wait(ClientCheckSeconds)) return *response;
        if (!request.clientGone()) continue;
        // Has no effect on a command that has already started; that one can only react to its
        // cancelled token.
        call->TryAbandon();
        cancel();
        engine::Log::Info("[AgentBridge] {}: агент закрыл соединение, команда отменена", command.name);
        return BridgeResponse::Error(499, "агент закрыл соединение, команда отменена");
    }
    // True means that the command never started and never will. False means that it had started,
    // so its effects may be there although no answer came.
    const bool wasDropped = call->TryAbandon();
    cancel();
    return BridgeResponse::Error(
        503, "главный поток не ответил: игра свёрнута, зависла или ещё грузится",
        {{"commandDropped", wasDropped},
         {"secondsSinceLastFrame", engine::RoundToEven(BridgeHost::SecondsSinceLastFrame(), 1)},
         {"frame", BridgeHost::Frame()}});
}

Json Help(const BridgeArgs&) {
    std::vector<const BridgeCommand*> sorted;
    for (const auto& [key, command] : Commands()) sorted.push_back(&command);
    // Compares names as they were registered, while the map is ordered by the lower-case keys.
    std::sort(sorted.begin(), sorted.end(), [](auto* a, auto* b) { return a->name < b->name; });
    Json commands = Json::array();
    for (const BridgeCommand* command : sorted) commands.push_back({{"cmd", command->name}, {"usage", command->usage}});
    return {{"bridge", BridgeHost::Version},
            {"run", BridgeHost::RunId()},
            {"call", "GET|POST /<cmd>?arg=value, аргументы можно и телом: JSON-объект или a=1&b=2"},
            {"commands", std::move(commands)}};
}

}  // namespace

void BridgeCommands::Add(std::string name, std::string usage, Handler handler, bool anyThread) {
    auto answer = [handler = std::move(handler)](const BridgeArgs& args) {
        return engine::Task<BridgeResponse>::FromResult(BridgeResponse::Ok(handler(args)));
    };
    Store({std::move(name), std::move(usage), std::move(answer), anyThread ? Always : Never, OneFrame});
}

void BridgeCommands::AddAsync(std::string name, std::string usage, AsyncHandler handler,
                              std::function<float(const BridgeArgs&)> duration,
                              std::function<bool(const BridgeArgs&)> anyThread) {
    auto answer = [handler = std::move(handler)](BridgeArgs args) { return AnswerOk(handler, std::move(args)); };
    Store({std::move(name), std::move(usage), std::move(answer), std::move(anyThread), std::move(duration)});
}

void BridgeCommands::AddRaw(std::string name, std::string usage, RawHandler handler) {
    Store({std::move(name), std::move(usage), std::move(handler), Never, OneFrame});
}

bool BridgeCommands::IsEmpty() { return Commands().empty(); }

BridgeResponse BridgeCommands::Handle(const BridgeRequest& request) {
    const auto found = Commands().find(engine::ToLower(request.command));
    if (found == Commands().end()) {
        return BridgeResponse::Error(404, fmt::format("нет команды '{}', список: /help", request.command));
    }
    const BridgeCommand& command = found->second;
    const engine::CancellationSource cancellation;
    const BridgeArgs args(request.args, cancellation.Token());
    // Covers anyThread and duration too, as both get the arguments and may throw before the
    // handler is reached.
    try {
        return command.anyThread(args) ? RunInPlace(command, args)
                                       : RunOnMainThread(command, args, request, cancellation);
    } catch (...) {
        return BridgeResponse::Error(std::current_exception());
    }
}

void BridgeCommands::Register() {
    Add("help", "список команд", Help, true);
    Add(
        "ping", "жив ли мост и главный поток; отвечает и при зависшем главном потоке",
        [](const BridgeArgs&) { return BridgeHost::Ping(); }, true);
}
