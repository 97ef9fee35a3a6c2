/*
 * Talks raw HTTP to a BridgeServer over a socket and checks parsing, refusals, load and the choice
 * of a port. The handler is Echo, so an answer shows exactly which command and arguments the
 * server made of the bytes. One test skips the socket and calls BridgeConnection::ParseTarget
 * directly.
 */
#include "game/testing/bridge/BridgeConnection.h"
#include "game/testing/bridge/BridgeServer.h"
#include "tests/support/Frames.h"
#include "tests/support/OwnNetwork.h"
#include "tests/support/RawPeer.h"

#include <future>

using namespace testing;
using engine::Json;
using engine::test::RawConnection;

namespace {

constexpr int Port = 7900;

/// Answers with what it was asked.
BridgeResponse Echo(const BridgeRequest& request) {
    return BridgeResponse::Ok({{"command", request.command}, {"args", request.args}});
}

struct BridgeServerTest : Test {
    BridgeServerTest() {
        engine::test::EnterOwnNetwork();
        // Five ports are tried from Port upwards, 7900 to 7904, and this server gets the first.
        server = BridgeServer::TryStart(Port, 5, Echo);
    }

    static std::string Ask(const std::string& request) {
        auto connection = RawConnection::To(Port);
        connection.Send(request);
        // Ending the sending side tells the server that no more will come. The request with
        // Content-Length 9 and four bytes of body needs this to be refused instead of awaited.
        connection.EndSending();
        return connection.ReadAll();
    }

    std::unique_ptr<BridgeServer> server;
};

TEST(BridgeRequests, ReadCommandAndArguments) {
    struct Case {
        const char *target, *body, *command, *args;
    };
    // An empty path means help, and a slash at the end is dropped. In a query '+' is a space, an
    // empty pair is skipped, and a name without '=' gets "1". The broken escape %zz stays as it
    // is. The body wins over the query: count=1 becomes "5" from a form, or the number 5 from
    // JSON, which keeps its types.
    for (const Case& c : {
             Case{"/", "", "help", "{}"},
             Case{"/ping/", "", "ping", "{}"},
             Case{"/log.tail?count=5&grep=a+b&&all", "", "log.tail", R"({"count":"5","grep":"a b","all":"1"})"},
             Case{"/x?count=1&b=%D0%AF%zz", "count=5", "x", R"({"count":"5","b":"Я%zz"})"},
             Case{"/x?count=1", " {\"count\": 5, \"deep\": [true]} ", "x", R"({"count":5,"deep":[true]})"},
         }) {
        const BridgeRequest request = BridgeConnection::ParseTarget(c.target, c.body);
        EXPECT_EQ(request.command, c.command) << c.target;
        EXPECT_EQ(engine::ToText(request.args), c.args) << c.target;
    }
    EXPECT_THROW(BridgeConnection::ParseTarget("/x", "{oops"), BridgeException);

    std::string form, object = "{\"a\":0";
    // The bound is inclusive, so the form holds one argument more than MaxArguments, and the
    // object two more because of its leading "a". The names differ, since repeated ones would
    // merge and stay under the limit.
    for (size_t i = 0; i <= BridgeConnection::MaxArguments; ++i) {
        form += fmt::format("a{}&", i);
        object += fmt::format(",\"a{}\":0", i);
    }
    EXPECT_THROW(BridgeConnection::ParseTarget("/x", form), BridgeException);
    EXPECT_THROW(BridgeConnection::ParseTarget("/x", object + "}"), BridgeException);
}

TEST_F(BridgeServerTest, AnswersEachRequestAndRefusesWhatItMust) {
    // The filler alone is as long as the limit, so the request line takes the headers over it. No
    // blank line follows: the refusal must come without the end of the headers.
    const std::string tooLong = "GET /x HTTP/1.1\r\nA: " + std::string(BridgeConnection::MaxHeaderBytes, 'a');
    const std::string page = R"("error":"запросы из браузера мост не принимает")";
    struct Case {
        std::string request, status, answer;
    };
    // The method does not matter, and header names ignore case. Content-Length 3 cuts "a=b&c" to
    // "a=b"; there 100 Continue comes first and the real answer follows in the same text. Marks of
    // a browser give 403, as does a Host that merely begins with 127.0.0.1. A length of 1048577,
    // one byte over 1 MiB, is refused, as is -1, while "many" counts as no body.
    for (const Case& c : {
             Case{"DELETE /x HTTP/1.1\r\n\r\n", "200 OK", R"({"ok":true,"command":"x","args":{}})"},
             Case{"POST /x HTTP/1.1\r\ncontent-length: 3\r\nExpect: 100-Continue\r\n\r\na=b&c", "100 Continue",
                  R"("args":{"a":"b"})"},
             Case{"GET /x HTTP/1.1\r\norigin: http://evil\r\n\r\n", "403 Forbidden", page},
             Case{"GET /x HTTP/1.1\r\nsec-fetch-mode: cors\r\n\r\n", "403 Forbidden", page},
             Case{"GET /x HTTP/1.1\r\nReferer: about:blank\r\n\r\n", "403 Forbidden", page},
             Case{"GET /x HTTP/1.1\r\nSec-WebSocket-Key: AA==\r\n\r\n", "403 Forbidden", page},
             Case{"GET /x HTTP/1.1\r\nHost: page.example:7900\r\n\r\n", "403 Forbidden", page},
             Case{"GET /x HTTP/1.1\r\nhost: 127.0.0.1.page.example\r\n\r\n", "403 Forbidden", page},
             Case{"GET /x HTTP/1.1\r\nHost: LocalHost:7900\r\n\r\n", "200 OK", R"("command":"x")"},
             Case{"GET /x HTTP/1.1\r\nHost: [::1]\r\n\r\n", "200 OK", R"("command":"x")"},
             Case{"POST /x HTTP/1.1\r\nContent-Length: 1048577\r\n\r\n", "413 Payload Too Large",
                  "слишком большое тело"},
             Case{"POST /x HTTP/1.1\r\nContent-Length: -1\r\n\r\n", "413 Payload Too Large", "слишком большое тело"},
             Case{"POST /x HTTP/1.1\r\nContent-Length: many\r\n\r\n", "200 OK", R"("args":{})"},
             Case{tooLong, "431 Request Header", "слишком длинные заголовки"},
             Case{"nonsense\r\n\r\n", "400 Bad Request", "не HTTP-запрос"},
             Case{"POST /x HTTP/1.1\r\nContent-Length: 9\r\n\r\nhalf", "400 Bad Request", "не HTTP-запрос"},
         }) {
        const std::string answer = Ask(c.request);
        EXPECT_THAT(answer, StartsWith("HTTP/1.1 " + c.status)) << c.request.substr(0, 60);
        EXPECT_THAT(answer, HasSubstr(c.answer));
        // The JSON must follow the blank line directly, with Connection: close as the last header.
        EXPECT_THAT(answer, HasSubstr("\r\nConnection: close\r\n\r\n{"));
    }
}

TEST_F(BridgeServerTest, ServesManyAtOnceWhileOthersDawdle) {
    // These connections stay open with half a request line, so a server that handled one at a time
    // would be stuck on the first.
    std::vector<RawConnection> slow;
    for (int i = 0; i < 50; ++i) {
        slow.push_back(RawConnection::To(Port));
        slow.back().Send("GET /x HT");
    }
    std::vector<std::future<std::string>> answers;
    for (int i = 0; i < 200; ++i) {
        answers.push_back(std::async(std::launch::async, Ask, fmt::format("GET /{} HTTP/1.1\r\n\r\n", i)));
    }
    for (int i = 0; i < 200; ++i) {
        // The quotes around the number keep the answer for 10 from passing as that for 1.
        EXPECT_THAT(answers[size_t(i)].get(), HasSubstr(fmt::format(R"("command":"{}")", i)));
    }
    // Completes "GET /x HT". The sending side stays open here, so the blank line alone must be
    // enough for an answer.
    slow[0].Send("TP/1.1\r\n\r\n");
    EXPECT_THAT(slow[0].ReadAll(), HasSubstr("200 OK"));
}

TEST_F(BridgeServerTest, TakesTheNextPortUntilNoneIsLeft) {
    // Keeps the servers alive so that their ports stay taken. The fixture holds 7900, these get
    // 7901 to 7904, and a sixth start finds nothing and returns null.
    std::vector<std::unique_ptr<BridgeServer>> others;
    for (int port = Port + 1; port < Port + 5; ++port) {
        others.push_back(BridgeServer::TryStart(Port, 5, Echo));
        ASSERT_TRUE(others.back());
        EXPECT_EQ(others.back()->Port, port);
    }
    EXPECT_FALSE(BridgeServer::TryStart(Port, 5, Echo));
}

}  // namespace
