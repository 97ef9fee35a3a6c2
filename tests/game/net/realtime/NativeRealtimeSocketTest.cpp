/*
 * Connects a client socket to a WebSocket server on the same machine and records what the client
 * raises as strings in one list: "opened", the message texts, "failed" or the close code. The
 * client raises its events inside Dispatch, so tests decide when they appear by running frames
 * with or without it. The server's end is kept in peer, through which tests send and close.
 */
#include "engine/server/Server.h"
#include "game/net/realtime/NativeRealtimeSocketFactory.h"
#include "game/net/realtime/NetworkFaults.h"
#include "tests/support/Frames.h"

namespace Project::Net::Realtime {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct NativeRealtimeSocketTest : testing::Test {
    NativeRealtimeSocketTest() {
        server.RouteSocket("/node", [this](std::unique_ptr<engine::WebSocket> socket, auto&) {
            peer = std::move(socket);
            peer->Send("welcome");
        });
        server.Start();
        Connect();
    }

    // Handlers are attached before the socket connects, so no event is missed, and the list is
    // emptied so that it tells of the new socket alone.
    void Connect() {
        events.clear();
        socket = factory.Create(fmt::format("ws://127.0.0.1:{}/node", server.Port()));
        socket->Opened.SubscribeForever([this] { events.push_back("opened"); });
        socket->MessageReceived.SubscribeForever([this](auto& text) { events.push_back(text); });
        socket->Failed.SubscribeForever([this](auto&) { events.push_back("failed"); });
        socket->Closed.SubscribeForever([this](int code) { events.push_back(std::to_string(code)); });
        socket->Connect();
    }
    bool WaitForEvents(size_t count) {
        return frames.WaitFor([&] {
            socket->Dispatch();
            return events.size() >= count;
        });
    }

    engine::test::Frames frames;
    // Declared before server and so destroyed after it, because the route handler writes to peer.
    std::unique_ptr<engine::WebSocket> peer;
    engine::Server server{{.runsOnMainThread = true}};
    NativeRealtimeSocketFactory factory;
    std::unique_ptr<IRealtimeSocket> socket;
    std::vector<std::string> events;
};

TEST_F(NativeRealtimeSocketTest, DeliversInOrderAndOnlyWhenDispatched) {
    ASSERT_TRUE(WaitForEvents(2));
    peer->Send("bye");
    peer->Close(4006);
    frames.Run(5);
    EXPECT_THAT(events, ElementsAre("opened", "welcome"));
    ASSERT_TRUE(WaitForEvents(4));
    EXPECT_THAT(events, ElementsAre("opened", "welcome", "bye", "4006"));
    EXPECT_THROW(factory.Create("http://node"), std::exception);
}

TEST_F(NativeRealtimeSocketTest, TestersCanCutItOff) {
    ASSERT_TRUE(WaitForEvents(2));
    peer->Send("lost");
    NetworkFaults::Set(NetworkLinks::Node, true);
    // The cut discards the waiting "lost" and closes with 1006. The second Dispatch, after the cut
    // is lifted, shows that the text was not merely delayed.
    socket->Dispatch();
    NetworkFaults::Set(NetworkLinks::Node, false);
    socket->Dispatch();
    EXPECT_THAT(events, ElementsAre("opened", "welcome", "1006"));

    NetworkFaults::Set(NetworkLinks::Node, true);
    Connect();
    socket->Dispatch();
    socket->Dispatch();
    EXPECT_THAT(events, ElementsAre("failed", "1006"));
    Connect();
    // Node is still cut, yet an aborted socket reports neither "failed" nor "1006".
    socket->Abort();
    socket->Dispatch();
    EXPECT_THAT(events, IsEmpty());
}

}  // namespace
}  // namespace Project::Net::Realtime
