/*
 * Runs a queued command as a coroutine on the main thread and hands its response, through a
 * promise, to the thread that waits for it. The compare-and-swap on the state settles the race
 * between starting and abandoning, so an abandoned call never reaches its handler. A
 * std::exception from the handler becomes an error response, and only those with status 500 are
 * logged as well.
 */
#include "game/testing/bridge/BridgeCall.h"

#include "game/testing/bridge/BridgeHost.h"
#include "game/testing/bridge/BridgeLog.h"
#include "game/testing/bridge/commands/BridgeAnalytics.h"

#include <chrono>

void BridgeCall::Run() {
    if (Leave(State::Queued, State::Started)) Execute().Forget();
}

std::optional<BridgeResponse> BridgeCall::Wait(double seconds) {
    if (_answer.wait_for(std::chrono::duration<double>(seconds)) != std::future_status::ready) return std::nullopt;
    return _answer.get();
}

engine::Task<> BridgeCall::Execute() {
    // From before the command, so that the agent can ask for exactly what it caused.
    const engine::Json cursor = {
        {"log", BridgeLog::NextSeq()}, {"event", BridgeAnalytics::NextSeq()}, {"run", BridgeHost::RunId()}};
    BridgeResponse response;
    try {
        response = co_await _command.handler(_args);
        response.Attach("cursor", cursor);
    } catch (const std::exception& error) {
        response = BridgeResponse::Error(std::current_exception());
        if (response.Status() == 500) {
            engine::Log::Warning("[AgentBridge] {} упала: {}", _command.name, engine::Describe(error));
        }
    }
    _response.set_value(std::move(response));
}
