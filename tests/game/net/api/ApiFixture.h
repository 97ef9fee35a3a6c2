// An API client against a fake server.
#pragma once

#include "engine/tasks/Waits.h"
#include "game/net/api/ApiClient.h"
#include "tests/support/Frames.h"

#include <map>

namespace Project::Net::Api {

/// Returns the scripted responses for each path in turn, and repeats the last.
class FakeServer final : public IApiTransport {
public:
    // Notes the request and picks its answer before the wait, so requests that are cancelled or
    // still under way count too. The two lists grow together, so one index fits both.
    engine::Task<ApiHttpResponse> SendAsync(ApiHttpRequest request, engine::CancellationToken cancellation) override {
        requests.push_back(request);
        sentAt.push_back(engine::Time::Real());
        std::string path = request.url.substr(std::string_view("http://api").size());
        auto& waiting = answers[path.substr(0, path.find('?'))];
        // A path without a script gets an empty response, which the client takes for no response.
        ApiHttpResponse answer = waiting.empty() ? ApiHttpResponse{} : waiting.front();
        if (waiting.size() > 1) waiting.erase(waiting.begin());
        co_await engine::DelayReal(latency, cancellation);
        co_return answer;
    }

    // A missing header reads as "none", so a test can compare it like any other.
    const std::string& Header(size_t request, std::string_view name) const {
        static const std::string none = "none";
        const std::string* value = requests.at(request).headers.Find(name);
        return value ? *value : none;
    }

    std::map<std::string, std::vector<ApiHttpResponse>> answers;
    double latency = 0;
    std::vector<ApiHttpRequest> requests;
    std::vector<double> sentAt;
};

// Builds a refusal in the server's own error format. A code that the catalog doesn't know gets
// status 400.
inline ApiHttpResponse Refusal(std::string_view code, std::optional<int64_t> retryAfterMs = {},
                               const engine::Json& details = nullptr) {
    Contracts::ErrorResponse body{Contracts::ErrorInfo::Create(code, {}, retryAfterMs, details)};
    return {Contracts::ErrorCatalog::HttpStatusOf(code).value_or(400), Contracts::ContractJson::Serialize(body)};
}

struct ApiFixture : testing::Test {
    // Runs frames in steps of 0.05 until the task is done, so measured times are slightly coarse
    // and tests allow for that.
    template <class T>
    T Finish(engine::Task<T> task, double atMost = 1000) {
        EXPECT_TRUE(frames.RunUntil([&] { return task.IsDone(); }, atMost, 0.05));
        return task.Result();
    }
    /// Between the sending of two requests.
    double Pause(size_t before) const { return server.sentAt.at(before + 1) - server.sentAt.at(before); }

    engine::test::Frames frames;
    engine::test::LogRecorder log;
    FakeServer& server = *new FakeServer;  ///< owned by the client
    // Takes over the server above, which must therefore be made first. The random source gives
    // 0.5, the middle of the spread, so pauses equal the schedule.
    std::shared_ptr<ApiClient> api = std::make_shared<ApiClient>(
        std::unique_ptr<IApiTransport>(&server), [] { return "http://api//"; }, App::ConnectionPolicy::Default(),
        [] { return 0.5; });
};

}  // namespace Project::Net::Api
