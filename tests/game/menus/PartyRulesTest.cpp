/*
 * Puts one player into parties of different size and leadership and asks the lobby's rule whether
 * a mode may be started. The party reaches the service as pushed updates once the client is
 * online, so the rule is tested on what the server reported.
 */
#include "game/menus/lobby/ModeLocks.h"
#include "game/net/services/PartyService.h"
#include "tests/game/net/services/ServiceFixture.h"

namespace Project::Net::Services {
namespace {

using PartyRulesTest = ServiceFixture;

TEST_F(PartyRulesTest, OnlyTheLeaderStartsAMatchAndOnlyTwoADuel) {
    using enum App::AppNotice;
    using enum GameModeType;
    constexpr int me = 1;
    const auto party = std::make_shared<PartyService>(requests);
    EXPECT_EQ(LockButonIfInParty::RefusalFor(Deathmatch, nullptr), std::nullopt);
    // A party service that isn't online yet refuses even modes that a missing service allows, so
    // this has to come before GoOnline.
    EXPECT_EQ(LockButonIfInParty::RefusalFor(Deathmatch, party.get()), NoConnection);
    node->answers["session.hello"] = {Reply({{"you", {{"playerId", me}}}})};
    GoOnline();
    EXPECT_EQ(LockButonIfInParty::RefusalFor(Game1vs1, party.get()), std::nullopt);

    const struct {
        int size, leader;
        GameModeType mode;
        std::optional<App::AppNotice> refusal;
    } cases[] = {
        {2, 2, Deathmatch, LeaderStartsMatch}, {3, me, Deathmatch, std::nullopt}, {3, me, Game1vs1, DuelPartyOfTwo},
        {2, me, Game1vs1, std::nullopt},       {1, me, Game1vs1, DuelPartyOfTwo},
    };
    // The rev rises with each push, and since it is raised before the check, the message counts
    // cases from 1.
    for (int rev = 0; const auto& one : cases) {
        Json members = Json::array();
        for (int id = 1; id <= one.size; ++id) members.push_back({{"playerId", id}, {"state", "lobby"}});
        Hear("party.updated",
             {{"party", {{"partyId", "p"}, {"rev", ++rev}, {"leaderId", one.leader}, {"members", members}}}});
        EXPECT_EQ(LockButonIfInParty::RefusalFor(one.mode, party.get()), one.refusal) << "case " << rev;
    }
}

}  // namespace
}  // namespace Project::Net::Services
