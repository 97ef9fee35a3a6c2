/*
 * Follows a link through its life: waiting for a token and an address, opening, hello, pings,
 * resuming and the end. The fixture turns what the connection raises into one list of strings, so
 * tests can check the order across different events. Time passes only through Run or a direct jump
 * of the clock, and the fake node's scripted replies decide how each step goes.
 */
#include "game/net/contracts/messages/ChatMessages.h"
#include "tests/game/net/realtime/NodeFixture.h"

namespace Project::Net::Realtime {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

/// The life of a link, from the first attempt to its end.
struct RealtimeConnectionTest : NodeFixture {
    RealtimeConnectionTest() {
        // The text depends on IsOnline at the moment of the call, so the list also proves that the
        // connection counts as online before its snapshot is handed out.
        subscriptions.push_back(connection->SnapshotReceived.Subscribe(
            [this](auto&) { events.push_back(connection->IsOnline() ? "snapshot" : "snapshot while offline"); }));
        subscriptions.push_back(
            connection->NoticeReceived.Subscribe([this](auto& notice) { events.push_back(notice.text.at("en")); }));
        subscriptions.push_back(
            connection->StatusChanged.Subscribe([this](auto status) { events.push_back(engine::EnumName(status)); }));
        subscriptions.push_back(connection->Connected.Subscribe([this](const RealtimeConnected& link) {
            events.push_back(fmt::format("{} after {} attempts, {:.0f} s", link.isReconnect ? "again" : "first",
                                         link.attempts, link.offlineSeconds));
        }));
        subscriptions.push_back(
            connection->Dropped.Subscribe([this](auto& drop) { events.push_back(engine::EnumName(drop.cause)); }));
    }

    std::vector<std::string> events;
    std::vector<engine::Subscription> subscriptions;
};

TEST_F(RealtimeConnectionTest, GoesOnlineInTheOrderThatItsListenersRelyOn) {
    node->answers["session.hello"] = {
        {{"body",
          {{"connId", "c"}, {"region", {{"id", "eu"}}}, {"notice", {{"kind", "info"}, {"text", {{"en", "hi"}}}}}}}}};
    GoOnline();
    EXPECT_THAT(events, ElementsAre("Connecting", "snapshot", "hi", "Online", "first after 1 attempts, 0 s"));
    EXPECT_TRUE(log.Contains("[RealtimeConnection] Online: conn c, region eu, attempts 1, offline 0."));
    // Comparing the serialized text fixes the order of the fields and the empty ones too, not just
    // the values.
    EXPECT_EQ(node->received[0].dump(),
              R"({"type":"session.hello","id":1,"body":{"token":"t1","protocol":1,"appVersion":"1","compatKey":"",)"
              R"("netConfigHash":""}})");

    events.clear();
    // Start on a live link and the second Stop both do nothing, so "Closed" is the only new entry.
    connection->Start();
    connection->Stop();
    connection->Stop();
    EXPECT_THAT(events, ElementsAre("Closed"));
    EXPECT_EQ(node->wire->closedWith, 1000);
    EXPECT_EQ(connection->EndReason(), RealtimeEndReason::Stopped);

    // Stop ends the history as well: the next link is reported as "first", not "again".
    connection->Start();
    Run(0.3);
    EXPECT_EQ(events.back(), "first after 1 attempts, 0 s");
}

TEST_F(RealtimeConnectionTest, AListenerThatDropsTheLinkStopsWhatWouldFollow) {
    auto dropping = connection->SnapshotReceived.Subscribe([this](auto&) {
        // Only the first link is dropped; without the condition the listener would cut each new
        // one and the connection could not recover.
        if (node->urls.size() == 1) connection->SimulateNetworkDrop();
    });
    connection->Start();
    Run(0.2);
    // Neither "Online" nor "first" appears, because the drop happened inside the snapshot's own
    // event. The status change still comes before the cause.
    EXPECT_THAT(events, ElementsAre("Connecting", "snapshot", "Reconnecting", "SocketClosed"));
    Run(0.3);
    EXPECT_EQ(events.back(), "again after 1 attempts, 0 s");
}

TEST_F(RealtimeConnectionTest, WaitsUntilThereIsSomethingToSay) {
    auth->token = "";
    connection->Start();
    Run(5);
    auth->token = "t1";
    isReadyForHello = false;
    Run(5);
    // Ten seconds without a token or a hello open no socket, and this waiting counts neither as an
    // attempt nor as a failure.
    EXPECT_THAT(node->urls, IsEmpty());
    EXPECT_EQ(connection->Attempts(), 0);
    EXPECT_FALSE(connection->AttemptFailed());
    isReadyForHello = true;
    Run(0.5);
    EXPECT_EQ(events.back(), "first after 1 attempts, 0 s");
}

TEST_F(RealtimeConnectionTest, WithoutAnAddressItAsksForOneNowAndThen) {
    // A blank address is treated like an empty one.
    url = " ";
    connection->Start();
    Run(65);
    EXPECT_EQ(std::ranges::count(log.lines, "[RealtimeConnection] NODE_URL is empty: the node is not connected.",
                                 &engine::LogLine::message),
              1);
    // The address is asked for about every 30 s, so after 65 s the next time is at 90, 25 s away.
    // The log line came only once all the same.
    EXPECT_NEAR(*connection->NextAttemptIn(), 25, 0.5);
    url = "ws://node";
    node->isAddressBroken = true;
    // Passes the 90 s mark, where Create throws. The exception is caught and logged, and the
    // connection tries again by itself.
    Run(26);
    EXPECT_TRUE(log.Contains("[RealtimeConnection] Socket for ws://node was not created: no address"));
    EXPECT_TRUE(connection->AttemptFailed());
    node->isAddressBroken = false;
    Run(2);
    EXPECT_TRUE(connection->IsOnline());
}

TEST_F(RealtimeConnectionTest, GivesUpOnALinkThatDoesNotGetOnline) {
    node->isReachable = false;
    connection->Start();
    // Opening may take 10 s: at that point the link is still tried, and 0.2 s later it is given
    // up.
    Run(10);
    EXPECT_EQ(events.back(), "Connecting");
    Run(0.2);
    EXPECT_EQ(events.back(), "OpenTimeout");
    node->isReachable = true;
    node->answers["session.hello"] = {nullptr};
    // After a pause of 1 s the next link opens, and its hello has 10 s of its own, so the old
    // cause is still the last entry here.
    Run(11);
    EXPECT_EQ(events.back(), "OpenTimeout");
    Run(0.3);
    EXPECT_EQ(events.back(), "HelloTimeout");
    // This body does not fit the hello's contract. The second pause is 2 s, so 2.2 s suffice to
    // reach the third attempt and its failure.
    node->answers["session.hello"] = {{{"body", {{"you", 7}}}}};
    Run(2.2);
    EXPECT_EQ(events.back(), "HelloMalformed");
    EXPECT_EQ(connection->Attempts(), 3);
}

TEST_F(RealtimeConnectionTest, KeepsAnIdleLinkAliveAndNoticesADeadOne) {
    GoOnline();
    // A refused ping still proves that the node is alive; only the missing third reply ends the
    // link.
    node->answers["session.ping"] = {{{"body", Json::object()}}, Refusal("internal"), nullptr};
    Run(65);
    EXPECT_EQ(node->Count("session.ping"), 2u);
    EXPECT_EQ(node->Last("session.ping")["body"].dump(), "{}");
    EXPECT_TRUE(connection->IsOnline());
    // The third ping goes out at about 90 s. At 95 s its reply is still awaited, and by 101 s the
    // link has been replaced.
    Run(30);
    EXPECT_EQ(connection->Status(), RealtimeStatus::Online);
    Run(6);
    // A reconnection adds the snapshot, "Online" and "again" after the cause, which puts the cause
    // fourth from the end.
    EXPECT_EQ(events[events.size() - 4], "PingTimeout");
    EXPECT_EQ(events.back(), "again after 1 attempts, 0 s");
}

TEST_F(RealtimeConnectionTest, ChecksTheLinkWhenTheAppComesBack) {
    GoOnline();
    node->answers["session.ping"] = {{{"body", Json::object()}}, nullptr};
    auto request = connection->RequestAsync(Contracts::ChatSendRequest{});
    for (bool isAlive : {true, false}) {
        // The clock jumps without a Tick, as when the app is suspended. The minute away must not
        // time out the pending request.
        clock->now += 60;
        connection->OnResumed();
        Run(4.8);
        EXPECT_FALSE(request.IsDone());
        EXPECT_TRUE(connection->IsOnline());
        // A fresh request, so that the one pending in the second round has not already waited
        // through the first.
        if (isAlive) request = connection->RequestAsync(Contracts::ChatSendRequest{});
    }
    // The ping sent on resuming had 5 s for its reply: 4.8 s were not enough to fail the link, 5.2
    // s are.
    Run(0.4);
    // Entries 0 to 3 come from going online and 4 is "Reconnecting", so the cause is at 5.
    EXPECT_EQ(events[5], "ResumeCheckFailed");
    EXPECT_FALSE(request.Result().IsOk());
}

TEST_F(RealtimeConnectionTest, AnAbsenceDoesNotFailALinkThatIsJustOpening) {
    node->isReachable = false;
    connection->Start();
    Run(1);
    clock->now += 60;
    connection->OnResumed();
    // The link is 61 s old by the clock, far beyond the limit of 10 s, yet after the resume it
    // gets about 5 s more before it fails.
    Run(4.8);
    EXPECT_EQ(events.back(), "Connecting");
    Run(0.4);
    EXPECT_EQ(events.back(), "OpenTimeout");
}

TEST_F(RealtimeConnectionTest, PlayersMayActThroughAShortLoss) {
    std::vector<bool> changes;
    auto available = connection->ActionsAvailabilityChanged.Subscribe([&](bool now) { changes.push_back(now); });
    connection->Start();
    EXPECT_FALSE(connection->AvailableForActions());
    Run(0.3);
    node->isReachable = false;
    connection->SimulateNetworkDrop();
    // Actions stay available for the first 3 s of a loss, so listeners hear nothing at 2.9 s and
    // get false by 3.1 s.
    Run(2.9);
    EXPECT_THAT(changes, ElementsAre(true));
    EXPECT_NEAR(clock->now - *connection->OfflineSince(), 2.9, 1e-6);
    Run(0.2);
    EXPECT_THAT(changes, ElementsAre(true, false));
    node->isReachable = true;
    // The attempt begun while the node was unreachable cannot open any more. It must time out
    // first, and the next one succeeds within these 10 s.
    Run(10);
    EXPECT_THAT(changes, ElementsAre(true, false, true));
    EXPECT_FALSE(connection->OfflineSince());
}

}  // namespace
}  // namespace Project::Net::Realtime
