/*
 * Sends real HTTP requests through WebApiTransport to a server on the loopback address, which
 * echoes method, content type and body. The fixture starts the server before a test asks for its
 * port, and the calls share one cancellation source.
 */
#include "game/net/api/WebApiTransport.h"

#include "engine/server/Server.h"
#include "game/net/realtime/NetworkFaults.h"
#include "tests/support/Frames.h"

namespace Project::Net::Api {
namespace {

struct WebApiTransportTest : testing::Test {
    WebApiTransportTest() {
        auto echo = [](const engine::ServerRequest& request) {
            auto* type = request.headers.Find("Content-Type");
            // Status 401 shows that an error status comes back with its body like any other
            // answer.
            return engine::ServerResponse{
                .status = 401, .body = fmt::format("{} {} {}", request.method, type ? *type : "-", request.body)};
        };
        for (const char* method : {"GET", "PUT", "POST"}) server.Route(method, "/x", echo);
        server.Start();
    }
    engine::Task<ApiHttpResponse> Send(std::string method, std::string body = {}, engine::HttpHeaders headers = {}) {
        return transport.SendAsync(
            {method, fmt::format("http://127.0.0.1:{}/x", server.Port()), body, std::move(headers)}, caller.Token());
    }

    engine::test::Frames frames;
    engine::Server server;
    WebApiTransport transport{10};
    engine::CancellationSource caller;
};

TEST_F(WebApiTransportTest, BringsBackWhatTheServerSays) {
    // All four requests are started while the list is built, before the first one is awaited.
    for (auto& [task, answer] : {
             std::pair{Send("GET"), "GET - "},
             {Send("PUT", "{ä}"), "PUT application/json; charset=utf-8 {ä}"},
             {Send("POST"), "POST application/json "},
             {Send("POST", "{}", {{"Content-Type", "text/x"}}), "POST text/x {}"},
         }) {
        ASSERT_TRUE(frames.WaitFor([&] { return task.IsDone(); }));
        EXPECT_EQ(task.Result().status, 401);
        EXPECT_EQ(task.Result().body, answer);
    }
    // A URL without a host gives status 0 at once, with no frame run.
    EXPECT_EQ(transport.SendAsync({"GET", "/v1/save", "", {}}, {}).Result().status, 0);
}

TEST_F(WebApiTransportTest, ABlockedLinkIsSilentUntilTheTimeIsUp) {
    Realtime::NetworkFaults::Set(Realtime::NetworkLinks::Http, true);
    auto silent = Send("GET"), cancelled = Send("GET");
    // 9.9 s is just short of the transport's 10 s limit, and the next two frames pass it.
    frames.Run(99, 0.1);
    EXPECT_FALSE(silent.IsDone());
    frames.Run(2, 0.1);
    EXPECT_EQ(silent.Result().status, 0);

    // The first of these calls has run out of time too, so a new one is needed that is still
    // waiting when the caller cancels.
    cancelled = Send("GET");
    caller.Cancel();
    frames.Run(1);
    EXPECT_TRUE(cancelled.IsCancelled());
}

}  // namespace
}  // namespace Project::Net::Api
