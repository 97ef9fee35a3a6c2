// A realtime connection to a fake node, on a stepped clock.
#pragma once

#include "game/net/realtime/RealtimeConnection.h"
#include "tests/game/net/realtime/TestClock.h"
#include "tests/support/Frames.h"

#include <deque>

namespace Project::Net::Realtime {

using engine::Json;

// Builds the error reply of the node. Without retryAfterMs the field is left out, not sent as 0,
// so the client has to choose the pause itself.
inline Json Refusal(std::string_view code, std::optional<int64_t> retryAfterMs = {}) {
    Json error{{"code", code}, {"message", "no"}};
    if (retryAfterMs) error["retryAfterMs"] = *retryAfterMs;
    return {{"error", error}};
}

/// Answers each type of request with its scripted replies in turn, and repeats the last.
/// A null means no reply.
class FakeNode final : public IRealtimeSocketFactory {
public:
    // The state of one link, shared by its Socket and the node, so a test can still read
    // closedWith after the client has destroyed the socket.
    struct Wire {
        // Deliveries wait here until the client calls Dispatch, just as real events would.
        std::deque<std::function<void(IRealtimeSocket&)>> arriving;
        // Set when the client closes, aborts or destroys its socket. A close by the node does not
        // set it; the client has to let go of the link first.
        bool isOver = false;
        std::optional<int> closedWith;  ///< by the client, with a close frame
    };

    // The address is recorded before anything can fail, so urls counts broken attempts as well.
    // The previous link must be over by now, which catches a client that opens two at once.
    std::unique_ptr<IRealtimeSocket> Create(const std::string& url) override {
        urls.push_back(url);
        if (isAddressBroken) throw std::invalid_argument("no address");
        if (wire) {
            EXPECT_TRUE(wire->isOver) << "a second link beside the first";
        }
        wire = std::make_shared<Wire>();
        return std::make_unique<Socket>(*this, wire);
    }

    // Needs a link to exist, as wire is null until the first Create succeeds.
    void Push(std::string text) {
        wire->arriving.push_back([text](IRealtimeSocket& socket) { socket.MessageReceived.Raise(text); });
    }
    void PushEvent(std::string_view type, Json body) { Push(Json{{"type", type}, {"body", body}}.dump()); }
    void Close(int code) {
        wire->arriving.push_back([code](IRealtimeSocket& socket) { socket.Closed.Raise(code); });
    }
    // The reason goes out before the close code, so the client knows it by the time Closed is
    // raised.
    void Close(std::string_view reason, int code = 1013) {
        PushEvent("session.closed", {{"reason", reason}});
        Close(code);
    }

    size_t Count(std::string_view type) const {
        return std::ranges::count_if(received, [&](const Json& message) { return message["type"] == type; });
    }
    // The result points into received, so it may dangle once another message is recorded. Without
    // a match it is a shared null.
    const Json& Last(std::string_view type) const {
        static const Json none;
        for (auto& message : received | std::views::reverse) {
            if (message["type"] == type) return message;
        }
        return none;
    }

    // A request type that is missing here gets no reply at all, which is how tests keep a chat
    // request pending.
    std::map<std::string, std::vector<Json>, std::less<>> answers{
        {"session.hello", {{{"body", {{"connId", "c"}}}}}},
        {"session.ping", {{{"body", Json::object()}}}},
        {"session.token", {{{"body", Json::object()}}}},
    };
    bool isReachable = true;
    bool isAddressBroken = false;
    std::vector<std::string> urls;  ///< of the attempts
    std::vector<Json> received;     ///< over all links
    std::shared_ptr<Wire> wire;     ///< of the last link

private:
    class Socket final : public IRealtimeSocket {
    public:
        Socket(FakeNode& node, std::shared_ptr<Wire> wire) : _node(node), _wire(std::move(wire)) {}
        ~Socket() override { _wire->isOver = true; }

        void Connect() override {
            // Reachability is read once, at the call. A link begun while the node is unreachable
            // stays silent even if isReachable turns true later.
            if (_node.isReachable) _wire->arriving.push_back([](IRealtimeSocket& socket) { socket.Opened.Raise(); });
        }
        void Send(std::string text) override {
            Json message = Json::parse(text);
            _node.received.push_back(message);
            auto answers = _node.answers.find(message["type"].get<std::string>());
            if (answers == _node.answers.end() || !message.contains("id")) return;
            // Copied before the list is shortened. With the replies [A, null], the first request
            // gets A and all later ones nothing. A list must hold at least one entry.
            Json answer = answers->second.front();
            if (answers->second.size() > 1) answers->second.erase(answers->second.begin());
            if (answer.is_null()) return;
            answer["type"] = message["type"];
            // The request's id ties the reply to it; the type alone would not tell two pings
            // apart.
            answer["replyTo"] = message["id"];
            _node.Push(answer.dump());
        }
        void Close(int code) override {
            _wire->closedWith = code;
            _wire->isOver = true;
        }
        void Abort() override { _wire->isOver = true; }
        void Dispatch() override {
            // A handler may destroy this socket. The local copy keeps the wire alive, and the
            // destructor sets isOver, so the loop ends without touching the dead object.
            for (auto wire = _wire; !wire->arriving.empty() && !wire->isOver;) {
                auto deliver = std::move(wire->arriving.front());
                // Removed before the call, because the handler may queue more: the reply to a
                // hello sent from Opened is delivered in this same loop.
                wire->arriving.pop_front();
                deliver(*this);
            }
        }

    private:
        FakeNode& _node;
        std::shared_ptr<Wire> _wire;
    };
};

struct FakeAuth final : IRealtimeAuth {
    const std::string& Token() const override { return token; }
    int Epoch() const override { return epoch; }
    std::optional<Api::SessionEndReason> EndReason() const override { return endReason; }
    engine::Event<const std::string&>& TokenChanged() override { return tokenChanged; }
    engine::Event<Api::SessionEndReason>& Ended() override { return ended; }

    engine::Task<Api::TokenRenewal> RefreshAsync(engine::CancellationToken cancellation) override {
        ++refreshes;
        if (renewal) return engine::Task<Api::TokenRenewal>::FromResult(*renewal);
        // With renewal empty the refresh hangs until the test completes slowRenewal or the caller
        // cancels.
        return engine::WithCancellation(slowRenewal.Task(), cancellation);
    }
    engine::Task<> RefreshIfDueAsync() override { return {}; }
    void ReportEnded(Api::SessionEndReason reason) override {
        // Stored before the event is raised, so a listener that asks EndReason already gets the
        // new value.
        endReason = reason;
        ended.Raise(reason);
    }

    // Changes the token within the same login: the epoch stays as it is.
    void Renew(std::string newToken) {
        token = std::move(newToken);
        tokenChanged.Raise(token);
    }
    void LogIn(std::string newToken) {
        // The epoch moves before Renew raises TokenChanged, so a listener can tell a new login
        // from a renewal.
        ++epoch;
        endReason.reset();
        Renew(std::move(newToken));
    }

    std::string token = "t1";
    int epoch = 1;
    std::optional<Api::SessionEndReason> endReason;
    int refreshes = 0;
    std::optional<Api::TokenRenewal> renewal = Api::TokenRenewal::Renewed;  ///< none: the slow one
    engine::CompletionSource<Api::TokenRenewal> slowRenewal;
    engine::Event<const std::string&> tokenChanged;
    engine::Event<Api::SessionEndReason> ended;
};

/// Answers when the test does.
struct FakeDiagnostics final : IConnectivityDiagnostics {
    bool NetworkAvailable() const override { return true; }
    engine::Task<ConnectivityDiagnosis> DiagnoseAsync(ConnectivityLink link, std::optional<Contracts::ErrorInfo>,
                                                      engine::CancellationToken cancellation) override {
        ++asked;
        EXPECT_EQ(link, expectedLink);
        // Each question gets its own source, so completing an earlier one cannot answer this one.
        answer = {};
        return engine::WithCancellation(answer.Task(), cancellation);
    }
    void Answer(ConnectivityState state) { answer.TrySetResult(ConnectivityDiagnosis{.state = state}); }

    ConnectivityLink expectedLink = ConnectivityLink::Node;
    int asked = 0;
    engine::CompletionSource<ConnectivityDiagnosis> answer;
};

struct NodeFixture : testing::Test {
    // Stops the connection while the fixture still exists, since its url and hello callbacks read
    // fields through this.
    ~NodeFixture() override { connection->Stop(); }

    virtual void Tick() { connection->Tick(); }
    /// Frames of a tenth of a second.
    void Run(double seconds) {
        // The clock moves before each Tick. The margin absorbs rounding: ten steps of 0.1 from 0
        // add up to slightly less than 1, and without it Run(1) would take an eleventh.
        for (double end = clock->now + seconds; clock->now < end - 1e-6;) {
            clock->now += 0.1;
            Tick();
        }
    }
    // A failed ASSERT_TRUE leaves only this helper; the calling test goes on.
    void GoOnline() {
        connection->Start();
        Run(0.3);
        ASSERT_TRUE(connection->IsOnline());
    }

    engine::test::LogRecorder log;
    std::shared_ptr<TestClock> clock = std::make_shared<TestClock>();
    std::shared_ptr<FakeNode> node = std::make_shared<FakeNode>();
    std::shared_ptr<FakeAuth> auth = std::make_shared<FakeAuth>();
    std::string url = "ws://node";
    bool isReadyForHello = true;
    std::shared_ptr<FakeDiagnostics> diagnostics = std::make_shared<FakeDiagnostics>();
    // The url and hello callbacks read the fields anew at each call, so tests can change them
    // between frames. The fixed random value makes pauses repeatable enough to compare to a
    // millionth of a second.
    std::shared_ptr<RealtimeConnection> connection = std::make_shared<RealtimeConnection>(RealtimeParts{
        .sockets = node,
        .url = [this] { return url; },
        .auth = auth,
        .hello = [this](const std::string& token) -> std::optional<Contracts::SessionHelloRequest> {
            if (!isReadyForHello) return {};
            return Contracts::SessionHelloRequest{.token = token, .protocol = 1, .appVersion = "1"};
        },
        .clock = clock,
        .random = [] { return 0.5; },
        .diagnostics = diagnostics,
    });
};

}  // namespace Project::Net::Realtime
