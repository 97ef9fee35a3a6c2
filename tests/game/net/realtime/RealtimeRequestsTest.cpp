/*
 * Drives a realtime connection against a scripted node and checks how requests, subscriptions and
 * odd messages end. Replies are put into node->answers under the message type, events are pushed
 * by hand, and Run moves time on so that timeouts and reconnects can happen. The tests share the
 * fixture's connection, node and log, and a request made before GoOnline is refused. Failures of
 * the link come back as values in the result, not as exceptions.
 */
#include "game/net/contracts/messages/ChatMessages.h"
#include "tests/game/net/realtime/NodeFixture.h"

namespace Project::Net::Realtime {
namespace {

using Contracts::ChatMessageEvent;
using Contracts::ChatSendRequest;
using testing::ElementsAre;

struct RealtimeRequestsTest : NodeFixture {
    auto Send(engine::CancellationToken token = {}) { return connection->RequestAsync(ChatSendRequest{}, token); }
};

TEST_F(RealtimeRequestsTest, EveryRequestEndsInAResult) {
    // Asked before GoOnline, so it fails at once. The single message the node has received after
    // going online shows that the request was not queued for later.
    auto early = Send().Result();
    EXPECT_EQ(early.failure, RealtimeFailure::NotConnected);
    EXPECT_EQ(early.Code(), "unavailable");
    GoOnline();
    EXPECT_EQ(node->received.size(), 1u);

    struct Case {
        Json answer;
        RealtimeFailure failure;
        std::string_view code, text;
    };
    // A malformed body shares the code "timeout" with a missing answer, while an error object
    // without a code is still a refusal, whose text then ends in a space.
    for (auto& [answer, failure, code, text] : {
             Case{{{"body", {{"messageId", "m"}}}}, RealtimeFailure::None, "", "chat.send: ok"},
             Case{Refusal("rate_limited"), RealtimeFailure::Refused, "rate_limited", "chat.send: Refused rate_limited"},
             Case{{{"error", Json::object()}}, RealtimeFailure::Refused, "", "chat.send: Refused "},
             Case{{{"body", {{"messageId", Json::array()}}}},
                  RealtimeFailure::Malformed,
                  "timeout",
                  "chat.send: Malformed timeout"},
             Case{nullptr, RealtimeFailure::NoResponse, "timeout", "chat.send: NoResponse timeout"},
         }) {
        SCOPED_TRACE(text);
        node->answers["chat.send"] = {answer};
        auto task = Send();
        // Silence ends a request after 10 s, hence 10.1 for that case; the other answers arrive
        // within one short step.
        Run(failure == RealtimeFailure::NoResponse ? 10.1 : 0.1);
        auto result = task.Result();
        EXPECT_EQ(result.failure, failure);
        EXPECT_EQ(result.Code(), code);
        EXPECT_EQ(result.ToString(), text);
        EXPECT_EQ(result.value.messageId, result.IsOk() ? "m" : "");
    }

    engine::CancellationSource cancel;
    // The last case left the node silent for chat.send, so both requests stay open, and cancelling
    // one must not end the other.
    auto cancelled = Send(cancel.Token()), lost = Send();
    cancel.Cancel();
    EXPECT_EQ(cancelled.Result().failure, RealtimeFailure::Cancelled);
    EXPECT_EQ(Send(cancel.Token()).Result().failure, RealtimeFailure::Cancelled);
    connection->SimulateNetworkDrop();
    EXPECT_EQ(lost.Result().failure, RealtimeFailure::Disconnected);
    // The request had left before the link dropped, so the node may or may not have acted on it.
    EXPECT_TRUE(lost.Result().IsUnknownOutcome());
    Run(0.3);
    // Request ids start again with a new link: its hello has id 1, although several requests went
    // out before.
    EXPECT_EQ(node->Last("session.hello")["id"], 1);
}

TEST_F(RealtimeRequestsTest, WhoeverWaitsForALostLinkMayAskAgainAtOnce) {
    GoOnline();
    // The second request is made in the continuation of the first, while the connection is still
    // dropping or stopping. It has to fail right there, since the result is read without a Run in
    // between.
    auto retry = [](RealtimeConnection& connection) -> engine::Task<RealtimeFailure> {
        co_await connection.RequestAsync(ChatSendRequest{});
        co_return (co_await connection.RequestAsync(ChatSendRequest{})).failure;
    };
    auto dropped = retry(*connection);
    connection->SimulateNetworkDrop();
    EXPECT_EQ(dropped.Result(), RealtimeFailure::NotConnected);
    Run(0.3);
    auto stopped = retry(*connection);
    connection->Stop();
    EXPECT_EQ(stopped.Result(), RealtimeFailure::NotConnected);
}

TEST_F(RealtimeRequestsTest, SubscribersOutliveLinks) {
    std::vector<std::string> heard;
    // Subscribed first, so it throws before the two handlers below get the event. They must still
    // hear it, and the error must end up in the log.
    auto failing = connection->On<ChatMessageEvent>([](auto&) { throw std::runtime_error("broken"); });
    auto first = connection->On<ChatMessageEvent>([&](auto& event) { heard.push_back(event.text); });
    auto raw = connection->On("chat.message", [&](auto& event) { heard.push_back(event.type); });
    GoOnline();
    connection->SimulateNetworkDrop();
    Run(0.3);
    node->PushEvent("chat.message", {{"text", "hi"}});
    Run(0.1);
    EXPECT_THAT(heard, ElementsAre("hi", "chat.message"));
    EXPECT_TRUE(log.Contains("broken"));
    first.End();
    node->PushEvent("chat.message", {{"text", "hi"}});
    Run(0.1);
    // Two entries from the first event plus one from raw, as first has ended.
    EXPECT_EQ(heard.size(), 3u);
    EXPECT_THROW((void)connection->On("", [](auto&) {}), std::invalid_argument);
}

TEST_F(RealtimeRequestsTest, ASoundLinkSurvivesWhateverTheNodeSays) {
    std::vector<std::string> heard;
    auto chat = connection->On<ChatMessageEvent>([&](auto& event) { heard.push_back(event.text); });
    GoOnline();
    // The message object and its body add two levels to the brackets. nested(62) is 64 deep and
    // parses, though its "from" is unreadable, while nested(63) is 65 deep and counts as broken.
    auto nested = [](int depth) {
        return R"({"type":"chat.message","body":{"text":"deep","from":)" + std::string(depth, '[') +
               std::string(depth, ']') + "}}";
    };
    const std::string unread = "chat.message: body is not readable, skipped: ", broken = "Broken message from the node";
    const std::pair<std::string, std::string> cases[] = {
        {"", broken},
        {"nonsense", broken},
        {R"({"type":"chat.message","body":{"text":"h)", broken},
        {R"({"type":7,"body":{}})", broken},
        {R"({"type":"chat.message","id":"seven"})", broken},
        {R"({"type":"chat.message","replyTo":1.5})", broken},
        {"[]", broken},
        {nested(63), broken},
        {nested(100'000), broken},
        {nested(62), unread},
        {R"({"type":"chat.message","body":[1]})", unread},
        {R"({"type":"chat.message","body":{"text":{}}})", unread},
        {R"({"type":"session.notice","body":{"kind":[]}})", "session.notice is not readable"},
        {R"({"type":"party.rumour","body":{}})", "Unknown event party.rumour skipped."},
        {R"({"type":"session.profile","body":{}})", ""},
        {R"({"type":"chat.send","replyTo":99,"body":{}})", ""},
        {R"({"type":"seat.play","id":5,"body":{}})", ""},
    };
    for (auto& [message, line] : cases) {
        log.lines.clear();
        node->Push(message);
        connection->Tick();
        SCOPED_TRACE(message.substr(0, 100));
        // A case without an expected line must leave the log empty; the others write exactly one
        // entry.
        EXPECT_EQ(log.lines.size(), line.empty() ? 0u : 1u);
        EXPECT_EQ(log.Contains(line), !line.empty());
    }
    // The last case carries an id, which makes it a request from the node, so the client answers
    // it with replyTo 5 and an error.
    EXPECT_EQ(node->received.back().dump(), R"({"type":"seat.play","replyTo":5,"error":{"code":"unknown_type",)"
                                            R"("message":"Client does not handle seat.play"}})");
    node->PushEvent("chat.message", {{"text", "still here"}});
    Run(0.1);
    EXPECT_THAT(heard, ElementsAre("still here"));
    // A single url means that none of the messages above made the client connect anew.
    EXPECT_EQ(node->urls.size(), 1u);
}

}  // namespace
}  // namespace Project::Net::Realtime
