/*
 * Drives one connection through an hour of the stepped clock, with a random trouble after each 0.1
 * to 5 s, then puts the node in order and expects a working link. The path is not checked, only
 * the result: the connection is online, no request hangs and the node has the current token.
 */
#include "engine/math/Random.h"
#include "game/net/contracts/messages/ChatMessages.h"
#include "tests/game/net/realtime/NodeFixture.h"

namespace Project::Net::Realtime {
namespace {

struct RealtimeHourTest : NodeFixture {};

/// Anything that can happen to a link, in any order: afterwards the connection must still work.
TEST_F(RealtimeHourTest, SurvivesAnHourOfTrouble) {
    // The fixed seed gives the same troubles on each run, so a failure can be repeated.
    engine::Random chance(7);
    // Copies of the good replies, since the troubles overwrite the node's lists and its replies
    // use them up.
    const std::vector<Json> hello = node->answers["session.hello"], ping = node->answers["session.ping"];
    int open = 0, logins = 1;
    auto ask = [](RealtimeConnection& connection, int& open) -> engine::Task<> {
        // Rises before the wait and falls after it, so a request that is not completed leaves the
        // count above 0.
        ++open;
        co_await connection.RequestAsync(Contracts::ChatSendRequest{});
        --open;
    };
    const std::function<void()> troubles[] = {
        [&] { node->Close(chance.Range(4001, 4009)); },
        [&] { node->Close(chance.Range(1000, 1014)); },
        [&] { node->Push("{\"type\":"); },
        [&] { node->isReachable = false; },
        [&] { node->isReachable = true; },
        [&] { node->answers["session.hello"] = {Refusal("token_expired"), Refusal("unavailable"), hello[0]}; },
        [&] { node->answers["session.ping"] = {nullptr, ping[0]}; },
        [&] { auth->Renew(fmt::format("renewed at {}", clock->now)); },
        [&] { auth->LogIn(fmt::format("login {}", ++logins)); },
        [&] { connection->SimulateNetworkDrop(); },
        [&] { connection->RetryNow(); },
        [&] { connection->TakeBackFromAnotherCopy(); },
        [&] { diagnostics->Answer(ConnectivityState(chance.Range(0, 4))); },
        [&] {
            clock->now += 60;
            connection->OnResumed();
        },
        [&] { ask(*connection, open).Forget(); },
        [&] { ask(*connection, open).Forget(); },
    };

    connection->Start();
    for (double end = clock->now + 3600; clock->now < end;) {
        Run(chance.Range(0.1f, 5.0f));
        troubles[chance.Range(0, int(std::size(troubles)))]();
        if (connection->Status() == RealtimeStatus::Closed) {
            // Start closes again at once while auth holds an end reason, so the login that clears
            // it has to come first.
            auth->LogIn(fmt::format("login {}", ++logins));
            connection->Start();
        }
    }
    // Guards against a quiet run that would prove nothing: the troubles must have cost many links.
    EXPECT_GT(node->urls.size(), 100u);

    node->isReachable = true;
    node->answers["session.hello"] = hello;
    node->answers["session.ping"] = ping;
    // After a close with 4006 no attempt is scheduled, so mending the node alone might not bring
    // the link back.
    connection->TakeBackFromAnotherCopy();
    Run(60);
    EXPECT_TRUE(connection->IsOnline());
    EXPECT_EQ(open, 0);
    // A new login travels in the hello and a renewal in session.token, so the current token may
    // have come by either.
    const Json &token = node->Last("session.token"), &greeting = node->Last("session.hello");
    EXPECT_TRUE(greeting["body"]["token"] == auth->token || token["body"]["token"] == auth->token);
}

}  // namespace
}  // namespace Project::Net::Realtime
