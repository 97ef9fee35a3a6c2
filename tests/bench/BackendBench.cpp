// The real backend process under load on loopback: its rate of saves over a minute, and its memory with 3,000 players.
#include "engine/Engine.h"
#include "engine/http/HttpClient.h"
#include "engine/websocket/WebSocketClient.h"
#include "tests/bench/support/Requests.h"
#include "tests/support/TemporaryData.h"
#include "tests/system/support/Process.h"

#include <benchmark/benchmark.h>
#include <sys/resource.h>

using namespace engine;

namespace {

// The order of the members matters: the process needs the directory, and the address is read from
// the log of the process. They are destroyed in reverse, so the directory goes last.
struct RunningBackend {
    test::TemporaryData data;
    // Found relative to the benchmark's own executable, so the working directory doesn't matter.
    test::Process process{{std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../halvex-backend",
                           "--data", data.path / "backend"},
                          data.path / "backend.log"};
    std::string url = process.WaitForLog(R"(listening on (http://\S+))");
};

// Each player has one save under way at a time and sends the next as soon as the answer is here.
// The parameters are taken by value because the coroutine outlives the call that starts it.
Task<> SaveWithoutPause(std::string url, int player, double until, std::shared_ptr<int64_t> saved) {
    const std::string token = co_await test::LogIn(url, player);
    const Json document{{"schemaVersion", 4}, {"data", {{"filling", std::string(4000, 'x')}}}};
    for (int64_t id = 1; Time::Real() < until; ++id) {
        const HttpResponse answer = co_await HttpClient::Send(
            {.method = "PUT",
             .url = url + "/v1/save",
             .headers = {{"Authorization", "Bearer " + token}, {"X-Request-Id", std::to_string(id)}},
             .body = ToText({{"saveId", id}, {"document", document}})});
        *saved += answer.Succeeded();
    }
}

void SavesOf64Players(benchmark::State& state) {
    constexpr double minute = 60, sample = 5;
    for (auto _ : state) {
        const RunningBackend backend;
        const auto saved = std::make_shared<int64_t>();
        // Counts from zero over the given time: 1,500 saves in 5 s give 300 per second.
        const auto rateOver = [&](double seconds) {
            *saved = 0;
            test::RunFor(seconds);
            return double(*saved) / seconds;
        };
        std::vector<Task<>> players;
        // The load lasts 65 s, the sum of the three spans below (5 + 55 + 5), so that it doesn't
        // end before the last sample.
        for (int i = 0; i < 64; ++i)
            players.push_back(SaveWithoutPause(backend.url, i, Time::Real() + minute + sample, saved));
        state.counters["first 5 s"] = rateOver(sample);
        // Only passes the time up to the 60 s mark; its rate isn't reported.
        rateOver(minute - sample);
        state.counters["after 60 s"] = rateOver(sample);
        state.counters["MiB"] = backend.process.MemoryMiB("VmRSS");
        // Lets the last requests finish while the backend still runs.
        test::RunUntil([&] { return std::ranges::all_of(players, &Task<>::IsDone); });
    }
}
// A single pass already takes more than a minute, so the library must not choose the number of
// runs itself.
BENCHMARK(SavesOf64Players)->Iterations(1)->Unit(benchmark::kSecond);

void MemoryOf3000Players(benchmark::State& state) {
    rlimit descriptors{};
    getrlimit(RLIMIT_NOFILE, &descriptors);
    // Each link takes a descriptor here and another in the backend, and 3,000 exceed the usual
    // soft limit of 1,024. This has to come before the backend starts, since a child process
    // inherits the limit.
    descriptors.rlim_cur = descriptors.rlim_max;
    setrlimit(RLIMIT_NOFILE, &descriptors);
    for (auto _ : state) {
        const RunningBackend backend;
        state.counters["MiB empty"] = backend.process.MemoryMiB("VmRSS");
        std::vector<std::unique_ptr<WebSocketClient>> links;
        int welcomed = 0;
        for (int player = 0; player < 3000; ++player) {
            const std::string token = test::Await(test::LogIn(backend.url, player));
            auto& link = *links.emplace_back(std::make_unique<WebSocketClient>("ws" + backend.url.substr(4) + "/node"));
            link.MessageReceived.SubscribeForever(
                [&](const std::string& text) { welcomed += text.find("connId") != text.npos; });
            link.Connect();
            link.Send(ToText({{"type", "session.hello"}, {"id", 1}, {"body", {{"token", token}, {"protocol", 1}}}}));
        }
        // Gives the backend up to 30 s to answer all the hellos, and stops early once each link is
        // welcomed.
        test::RunFor(30, [&] {
            for (const auto& link : links) link->Dispatch();
            return welcomed == int(links.size());
        });
        // Counted apart from the welcomes, as a link may be greeted and then closed; the memory
        // figure means little unless both are 3,000.
        state.counters["held"] = double(std::ranges::count_if(links, [](const auto& link) { return link->IsOpen(); }));
        state.counters["welcomed"] = welcomed;
        state.counters["MiB"] = backend.process.MemoryMiB("VmRSS");
    }
}
BENCHMARK(MemoryOf3000Players)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
