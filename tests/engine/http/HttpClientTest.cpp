/*
 * Sends requests to servers in the same process and checks what comes back: answers, failures,
 * timeouts, cancellation, redirects and progress. Server gives proper answers, while RawPeer
 * writes bytes by hand to break off, stall or answer in pieces. A request's task completes while
 * frames run, so the tests step frames until it is done. Values shared with a peer are atomic,
 * since its handler runs at the same time as the test.
 */
#include "engine/http/HttpClient.h"

#include "engine/server/Server.h"
#include "tests/support/Frames.h"
#include "tests/support/RawPeer.h"
#include "tests/support/SlowLookup.h"

#include <fmt/format.h>

#include <atomic>

namespace engine {

using test::RawConnection;
using test::RawPeer;

class HttpClientTest : public testing::Test {
protected:
    static std::string Address(int port, std::string_view path = "/") {
        return fmt::format("http://127.0.0.1:{}{}", port, path);
    }
    // Steps frames until the task is done, since blocking here would keep it from completing.
    HttpResponse Ask(HttpRequest request) {
        auto task = HttpClient::Send(std::move(request));
        EXPECT_TRUE(frames.WaitFor([&] { return task.IsDone(); }));
        return task.Result();
    }

    test::Frames frames;
};

TEST_F(HttpClientTest, SendsMethodsBytesAndHeaders) {
    Server server;
    for (std::string method : {"GET", "POST", "PUT"}) {
        server.Route(method, "/echo", [](const ServerRequest& request) {
            // Sent as "X-Id" and looked up as "x-id": the case of header names doesn't matter.
            auto* id = request.headers.Find("x-id");
            return ServerResponse{.status = 201, .body = request.method + (id ? *id : "none") + request.body};
        });
    }
    server.Start();

    // The length is given because the text starts with a zero byte, where a plain C string would
    // end.
    std::string bytes("\0\xff raw\n", 7);
    // HEAD has no route of its own: the GET route answers it, with the status but without a body.
    // The large PUT covers bodies that don't fit into one read or write.
    for (auto& [method, body, answer] : {std::tuple<std::string, std::string, std::string>{"GET", "", "GET7"},
                                         {"HEAD", "", ""},
                                         {"POST", bytes, "POST7" + bytes},
                                         {"POST", "", "POST7"},
                                         {"PUT", std::string(1'000'000, 'x'), "PUT7" + std::string(1'000'000, 'x')}}) {
        HttpResponse response =
            Ask({.method = method, .url = Address(server.Port(), "/echo"), .headers = {{"X-Id", "7"}}, .body = body});
        EXPECT_EQ(response.status, 201) << method << response.error;
        EXPECT_TRUE(response.Succeeded());
        // Compared inside EXPECT_TRUE, so that a mismatch doesn't print a million characters.
        EXPECT_TRUE(response.body == answer) << method;
    }
}

TEST_F(HttpClientTest, AnErrorStatusKeepsItsBody) {
    Server server;
    server.Route("GET", "/busy", [](const ServerRequest&) { return ServerResponse{.status = 503, .body = "later"}; });
    server.Start();
    HttpResponse response = Ask({.url = Address(server.Port(), "/busy")});
    EXPECT_EQ(response.status, 503);
    EXPECT_EQ(response.body, "later");
    // An error status is still an answer, so there is no failure; only Succeeded goes by the
    // status.
    EXPECT_EQ(response.failure, HttpFailure::None);
    EXPECT_FALSE(response.Succeeded());
}

TEST_F(HttpClientTest, ARequestThatCannotBeBuiltIsAResult) {
    // These have no address, no host, a scheme other than the web's, a space in the method, a line
    // break that would add a second header, or a header without a name.
    for (HttpRequest request : {
             HttpRequest{.url = ""},
             HttpRequest{.url = "/v1/save"},
             HttpRequest{.url = "file:///etc/passwd"},
             HttpRequest{.method = "G ET", .url = "http://127.0.0.1/"},
             HttpRequest{.url = "http://127.0.0.1/", .headers = {{"X-Id", "1\r\nX-Other: 2"}}},
             HttpRequest{.url = "http://127.0.0.1/", .headers = {{"", "1"}}},
         }) {
        auto task = HttpClient::Send(request);
        // No frame has run yet: a request that can't be built is finished when Send returns, and
        // it reports the fault in its result instead of throwing.
        ASSERT_TRUE(task.IsDone());
        EXPECT_EQ(task.Result().failure, HttpFailure::InvalidRequest);
        EXPECT_NE(task.Result().error, "");
    }
}

TEST_F(HttpClientTest, APeerThatBreaksOffGivesNoAnswer) {
    // The first cases end before the headers, the body or the last chunk is complete, or don't
    // speak HTTP. The last two go over the limit of 1000 bytes, one by its declared length and one
    // only by what arrives.
    for (const std::string& answer : std::vector<std::string>{
             "",
             "HTTP/1.1 200 OK\r\nContent-Le",
             "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly this",
             "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n5\r\nhel",
             "220 this is no web server\r\n",
             "HTTP/1.1 200 OK\r\nContent-Length: 2000\r\n\r\n",
             "HTTP/1.1 200 OK\r\n\r\n" + std::string(2000, 'x'),
         }) {
        RawPeer peer([&](RawConnection& connection) {
            // Takes in the whole request first, so that the client is already waiting for the
            // answer when the connection ends.
            connection.ReadUntil("\r\n\r\n");
            connection.Send(answer);
        });
        HttpResponse response = Ask({.url = Address(peer.port), .maxBodyBytes = 1000});
        EXPECT_EQ(response.failure, HttpFailure::NoAnswer) << answer;
        // Nothing of a broken answer is passed on, not even a status of 200 that had already
        // arrived.
        EXPECT_EQ(response.status, 0);
        EXPECT_EQ(response.body, "");
        EXPECT_NE(response.error, "");
    }
}

TEST_F(HttpClientTest, TimeoutsFollowTheRealClock) {
    std::atomic<bool> isDropped = false;
    RawPeer peer([&](RawConnection& connection) {
        connection.ReadUntil("\r\n\r\n");
        connection.Send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nslow");
        // Returns when the client closes the connection; it is empty because nothing follows the
        // request.
        isDropped = connection.ReadAll().empty();
    });
    auto task = HttpClient::Send({.url = Address(peer.port), .timeout = 2});
    // 19 frames of 0.1 s make 1.9 s, just under the timeout of 2; the next frame reaches it. The
    // headers that have arrived don't stop the count.
    frames.Run(19, 0.1);
    EXPECT_FALSE(task.IsDone());
    frames.Run(1, 0.1);
    ASSERT_TRUE(task.IsDone());
    EXPECT_EQ(task.Result().failure, HttpFailure::TimedOut);
    EXPECT_EQ(task.Result().status, 0);
    EXPECT_TRUE(frames.WaitFor([&] { return isDropped.load(); }));
}

TEST_F(HttpClientTest, CancellingDropsTheConnection) {
    std::atomic<int> stage = 0;
    RawPeer peer([&](RawConnection& connection) {
        connection.ReadUntil("\r\n\r\n");
        stage = 1;
        connection.ReadAll();
        stage = 2;
    });
    CancellationSource cancellation;
    auto task = HttpClient::Send({.url = Address(peer.port)}, cancellation.Token());
    // Waits until the peer has read the request, so that the cancellation meets one that is under
    // way.
    ASSERT_TRUE(frames.WaitFor([&] { return stage == 1; }));
    cancellation.Cancel();
    frames.Run(1);
    EXPECT_TRUE(task.IsCancelled());
    EXPECT_TRUE(frames.WaitFor([&] { return stage == 2; }));
    // With a token that is already cancelled, the task is cancelled as soon as Send returns.
    EXPECT_TRUE(HttpClient::Send({.url = Address(peer.port)}, cancellation.Token()).IsCancelled());
}

TEST_F(HttpClientTest, DoesNotWaitForALookupThatNobodyNeedsAnyMore) {
    auto task = HttpClient::Send({.url = "http://slow.example/", .timeout = 1});
    ASSERT_TRUE(frames.WaitFor([] { return test::SlowLookup::isAsked.load(); }));
    // One frame of 1 s uses up the timeout while the lookup is still held back, so the task has to
    // end without it.
    frames.Run(1, 1);
    EXPECT_TRUE(task.IsDone());
    EXPECT_FALSE(test::SlowLookup::hasAnswered);
    // Lets the lookup finish within this test, so that it isn't left waiting into the next one.
    test::SlowLookup::mayAnswer = true;
    EXPECT_TRUE(frames.WaitFor([] { return test::SlowLookup::hasAnswered.load(); }));
}

TEST_F(HttpClientTest, ARedirectToAnotherHostLosesTheAuthorization) {
    auto tell = [](const ServerRequest& request) {
        return ServerResponse{.body = request.headers.Find("Authorization") ? "known" : "stranger"};
    };
    Server other;
    other.Route("GET", "/goal", tell);
    other.Start();

    Server server;
    server.Route("GET", "/goal", tell);
    std::string elsewhere = fmt::format("http://localhost:{}/goal", other.Port());
    server.Route("GET", "/away", [&](const ServerRequest&) {
        return ServerResponse{.status = 302, .headers = {{"Location", elsewhere}}};
    });
    server.Route("GET", "/here", [](const ServerRequest&) {
        return ServerResponse{.status = 302, .headers = {{"Location", "/goal"}}};
    });
    server.Start();

    HttpHeaders headers{{"Authorization", "Bearer secret"}};
    EXPECT_EQ(Ask({.url = Address(server.Port(), "/here"), .headers = headers}).body, "known");
    EXPECT_EQ(Ask({.url = Address(server.Port(), "/away"), .headers = headers}).body, "stranger");
}

TEST_F(HttpClientTest, ManyRequestsRunAtOnce) {
    Server server;
    server.Route("GET", "/{number}",
                 [](const ServerRequest& request) { return ServerResponse{.body = request.Parameter("number")}; });
    server.Start();
    std::vector<Task<HttpResponse>> tasks;
    // All 200 are sent before a frame runs, so they are open together. Each answer repeats its
    // number, which shows that none was given to the wrong task.
    for (int i = 0; i < 200; ++i) {
        tasks.push_back(HttpClient::Send({.url = Address(server.Port(), fmt::format("/{}", i))}));
    }
    auto all = WhenAll(tasks);
    ASSERT_TRUE(frames.WaitFor([&] { return all.IsDone(); }));
    for (int i = 0; i < 200; ++i) EXPECT_EQ(tasks[i].Result().body, std::to_string(i));
}

TEST_F(HttpClientTest, TellsProgress) {
    std::atomic<bool> mayFinish = false;
    RawPeer peer([&](RawConnection& connection) {
        connection.ReadUntil("\r\n\r\n");
        // Sends half of the body and holds back the rest until the test has seen (5, 10), bytes
        // received and bytes expected. Otherwise both halves could arrive together and be reported
        // as one.
        connection.Send("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nfive5");
        while (!mayFinish) std::this_thread::yield();
        connection.Send("five5");
    });
    std::vector<std::pair<int64_t, int64_t>> progress;
    auto task = HttpClient::Send({.url = Address(peer.port), .onProgress = [&](int64_t received, int64_t expected) {
                                      progress.emplace_back(received, expected);
                                  }});
    EXPECT_TRUE(
        frames.WaitFor([&] { return !progress.empty() && progress.back() == std::pair<int64_t, int64_t>(5, 10); }));
    mayFinish = true;
    EXPECT_TRUE(frames.WaitFor([&] { return task.IsDone(); }));
    EXPECT_EQ(task.Result().body, "five5five5");
}

TEST_F(HttpClientTest, ATestCanAnswerItself) {
    // Takes the place of the network: Send passes the request to this coroutine, and the delay
    // inside it ends only as frames move the clock.
    HttpClient::UseSender([](HttpRequest request, CancellationToken) -> Task<HttpResponse> {
        co_await DelayReal(1);
        co_return HttpResponse{.status = 200, .body = request.url};
    });
    auto task = HttpClient::Send({.url = "https://example.com/"});
    EXPECT_TRUE(frames.RunUntil([&] { return task.IsDone(); }));
    EXPECT_EQ(task.Result().body, "https://example.com/");
}

}  // namespace engine
