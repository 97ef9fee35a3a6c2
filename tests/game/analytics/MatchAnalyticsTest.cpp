/*
 * Reports the steps of matches to the MatchAnalytics facade and compares what comes out in two
 * streams: the detailed events, read with TakeNames or Last, and the product lines with their
 * small JSON texts. The shared AnalyticsContext remembers the flow of the current and the last
 * match, so the order of the calls decides what is sent. The remaining tests cover ranking, stuck
 * connections, performance figures and kills. Simulated frames supply the waiting times.
 */
#include "game/analytics/MatchAnalytics.h"

#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/AnalyticsScopes.h"
#include "game/analytics/probes/MatchKillTracker.h"
#include "game/analytics/probes/MatchPerformanceProbe.h"
#include "game/analytics/probes/MatchStageTracker.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/world/KillManager.h"
#include "tests/game/support/AnalyticsObserver.h"

namespace {

using Project::Scripts::Analytics::Facades::MatchAnalytics;
using testing::ElementsAre;
using testing::IsEmpty;
using enum GameModeType;

class MatchAnalyticsTest : public engine::test::AnalyticsTest {
protected:
    // The calls follow the order of a real start. The false tells that the loaded scene is not yet
    // that of the battle; the full walk below passes true for that one.
    void PlayUntilPreMatch(GameModeType mode) {
        MatchAnalytics::MatchStartRequested(mode, AnalyticsConnectionPath::Solo);
        MatchAnalytics::RoomSpawned();
        MatchAnalytics::RoomSceneLoaded(false);
        MatchAnalytics::PreMatchStarted();
    }
    // Jumps straight into a match and throws away what that reported, so the lists compared
    // afterwards begin with the test's own steps.
    void Enter(GameModeType mode) {
        MatchAnalytics::MatchStartRequested(mode, AnalyticsConnectionPath::Solo);
        MatchAnalytics::MatchEntered(mode, 0);
        seen.TakeNames();
        seen.TakeProducts();
    }
    // Needs at least one event that has not been taken yet, and at() throws if the property is
    // missing. The reference points into that event, so copy the text before taking the events.
    const std::string& Last(const char* property) const { return seen.events.back().properties.at(property); }

    const AnalyticsContext& context = AnalyticsContext::Instance();
};

TEST_F(MatchAnalyticsTest, FollowsAMatchFromTheWishToPlayToTheNextOne) {
    PlayUntilPreMatch(Deathmatch);
    // 15 seconds in the prematch fall into the range "10-30s" of the prematch_ready line.
    frames.Run(15, 1);
    MatchAnalytics::BattleSceneLoading();
    MatchAnalytics::RoomSceneLoaded(true);
    MatchAnalytics::MapLoadStarted();
    MatchAnalytics::MapLoaded("Harbour", true, 5, -1);
    MatchAnalytics::PlayersChanged(3, 10);
    MatchAnalytics::MatchEntered(Deathmatch, 7);
    // PlayersChanged(3, 10) came just before, so the match counts as started without being full.
    EXPECT_EQ(Last("started_incomplete"), "1");
    EXPECT_EQ(Last("connection_path"), "solo");
    // Entering again repeats the match_entered event but not the product line match_start, which
    // stands only once in the list below.
    MatchAnalytics::MatchEntered(Deathmatch, 7);
    // These events come with passing time and not from a call, so they would fall between the
    // steps compared here.
    std::erase_if(seen.events, [](auto& event) { return event.eventName.ends_with("time_step"); });
    EXPECT_THAT(seen.TakeNames(), ElementsAre("match_start_requested", "match_room_spawned", "match_room_scene_loaded",
                                              "match_pre_entered", "match_battle_scene_loading", "match_map_loaded",
                                              "match_entered", "match_entered"));

    const NetworkRaitingValues rating[] = {{.NetworkID = 1, .Score = 5}, {.NetworkID = 2, .Score = 9}};
    // The player is number 2, whose 9 points beat 5, hence first place and a win.
    MatchAnalytics::MatchFinished(rating, 2, false);
    EXPECT_EQ(Last("outcome"), "win");
    EXPECT_EQ(Last("place"), "1");
    EXPECT_EQ(seen.events.back().mapName, "Harbour");
    EXPECT_FALSE(context.IsMatchFlow());

    MatchAnalytics::FinishScreenOpened();
    // The second opening adds nothing: postmatch_shown is expected once.
    MatchAnalytics::FinishScreenOpened();
    MatchAnalytics::RematchClicked(Game1vs1, "button", 0, true);
    // A source of blanks is reported as "unknown".
    MatchAnalytics::RematchClicked(Deathmatch, " ", 0, true);
    EXPECT_EQ(Last("party_size"), "1");
    EXPECT_EQ(Last("source"), "unknown");
    // Sends no event itself; its source turns up in the match_next_action line.
    MatchAnalytics::NextActionRequestedBy(MatchAnalytics::NextActionSource::Button);
    MatchAnalytics::NextAction(Deathmatch);
    // Only the first choice after a match is reported. Deathmatch follows Deathmatch, which makes
    // the destination "same_mode".
    MatchAnalytics::NextAction(Deathmatch);
    EXPECT_THAT(seen.TakeNames(), ElementsAre("match_finished", "postmatch_shown", "rematch_clicked",
                                              "party_rematch_clicked", "match_next_action"));
    EXPECT_THAT(seen.TakeProducts(),
                ElementsAre(R"(match_attempt {"mode":"deathmatch"})", R"(prematch_enter {"mode":"deathmatch"})",
                            R"(prematch_ready {"deathmatch":{"wait":"10-30s"}})",
                            R"(match_start {"deathmatch":{"via_prematch":"yes"}})",
                            R"(match_finish {"deathmatch":{"outcome":"win"}})",
                            R"(match_next_action {"finish":{"destination":"same_mode","source":"button"}})"));
}

TEST_F(MatchAnalyticsTest, TellsWhereThePlayerLeft) {
    MatchAnalytics::MatchStartRequested(Game1vs1, AnalyticsConnectionPath::Solo);
    seen.TakeProducts();
    // Leaving before the room exists gives just a product line with the stage "connecting", and no
    // detailed event.
    MatchAnalytics::MatchExited();
    EXPECT_THAT(seen.TakeNames(), ElementsAre("match_start_requested"));
    EXPECT_THAT(seen.TakeProducts(), ElementsAre(R"(match_exit {"1x1":{"stage":"connecting"}})"));

    PlayUntilPreMatch(Game1vs1);
    seen.TakeNames();
    seen.TakeProducts();
    MatchAnalytics::MatchExited();
    // The player's own exit has already ended this flow, so the opponent leaving must not report
    // it a second time.
    MatchAnalytics::PreMatchAbandonedByOpponent();
    EXPECT_THAT(seen.TakeNames(), ElementsAre("match_pre_abandoned"));
    EXPECT_THAT(seen.TakeProducts(), ElementsAre(R"(match_exit {"1x1":{"stage":"prematch","wait":"0-10s"}})"));

    Enter(Deathmatch);
    // Names the source for the exit that follows; "menu" is what exit_source shows, not the text
    // given to MatchExited.
    MatchAnalytics::ExitRequestedBy("menu");
    MatchAnalytics::MatchExited("bored");
    EXPECT_EQ(Last("exit_source"), "menu");
    EXPECT_THAT(seen.TakeNames(), ElementsAre("match_leave_requested"));

    Enter(Polygon);
    MatchAnalytics::MatchExited();
    // The polygon has no winner, so its outcome is empty, and it must not appear in the product
    // lines at all.
    EXPECT_EQ(Last("outcome"), "");
    EXPECT_THAT(seen.TakeNames(), ElementsAre("match_finished"));
    EXPECT_THAT(seen.TakeProducts(), testing::Not(testing::Contains(testing::HasSubstr("polygon"))));
}

TEST_F(MatchAnalyticsTest, FollowsAPartyIntoItsRematch) {
    Enter(Game1x1WithBet);
    MatchAnalytics::MatchFinished({}, 0, false);
    MatchAnalytics::FinishScreenOpened();
    // A copy, because the context goes on to the next match before the comparison at the end.
    const std::string finished = context.lastFinishedMatch.matchFlowId;
    MatchAnalytics::NextActionByParty(Game1vs1, 2);
    EXPECT_EQ(Last("source"), "party");
    MatchAnalytics::MatchGameServerConnectStarted(Game1vs1, AnalyticsConnectionPath::PartyMember);
    // Only the first entry counts as the party's rematch; the second gives a plain match_entered.
    for (int times = 0; times < 2; ++times) MatchAnalytics::MatchEntered(Game1vs1, 0);
    EXPECT_THAT(seen.TakeNames(), ElementsAre("match_finished", "postmatch_shown", "match_next_action",
                                              "match_game_server_connect_started", "match_entered",
                                              "party_rematch_entered", "match_entered"));
    EXPECT_EQ(context.previousMatchFlowId, finished);
}

TEST_F(MatchAnalyticsTest, RanksThePlayerAndTellsTheOutcome) {
    // Both have the same wins and losses but different scores, so the mode decides which of them
    // counts.
    const NetworkRaitingValues duel[] = {{.NetworkID = 1, .Win = 5, .Lose = 5, .Score = 9},
                                         {.NetworkID = 2, .Win = 5, .Lose = 5, .Score = 1}};
    const auto second = MatchStanding::Build(duel, 2, Game1vs1);
    EXPECT_EQ(second.place, 2);
    // The scores of 9 and 1 still order the places in a duel, while the equal wins count as a tie.
    EXPECT_EQ(second.tiedWithMe, 1);
    EXPECT_EQ(second.scoreTop, 9);
    EXPECT_EQ(MatchStanding::Build(duel, 1, Game1vs1).place, 1);
    // Number 3 is not in the rating, so there is no standing to report.
    EXPECT_FALSE(MatchStanding::Build(duel, 3, Game1vs1).isSet);

    // Returns a copy of the text, since the Enter of the next call empties the events.
    auto outcome = [&](GameModeType mode, uint64_t me, bool opponentLeft) {
        Enter(mode);
        MatchAnalytics::MatchFinished(duel, me, opponentLeft);
        return Last("outcome");
    };
    // Equal wins make the duel a draw despite the scores; in Deathmatch below the same figures are
    // a defeat.
    EXPECT_EQ(outcome(Game1x1WithBet, 2, false), "draw");
    // An opponent who left takes precedence over the draw that the figures would give.
    EXPECT_EQ(outcome(Game1vs1, 2, true), "opponent_left");
    EXPECT_EQ(outcome(Deathmatch, 2, false), "lose");
    EXPECT_EQ(outcome(Deathmatch, 3, false), "");
    // A player who is missing from the rating gets no place property at all, rather than an
    // invented number.
    EXPECT_EQ(seen.events.back().properties.count("place"), 0u);
}

TEST_F(MatchAnalyticsTest, TellsOnceThatAStepDoesNotCome) {
    // Takes all events, so a report counts only once, and joins the step reached with the one that
    // did not come, as in "10>11".
    auto stuck = [&] {
        std::vector<std::string> steps;
        for (auto& event : std::exchange(seen.events, {})) {
            if (event.eventName != "match_connect_stuck") continue;
            steps.push_back(event.properties.at("step") + ">" + event.properties.at("stuck_step"));
        }
        return steps;
    };
    PlayUntilPreMatch(Deathmatch);
    MatchAnalytics::BattleSceneLoading();
    frames.Run(19, 1);
    EXPECT_THAT(stuck(), IsEmpty());
    // 59 seconds in all. The report must come once and not repeat while the step stays missing.
    frames.Run(40, 1);
    EXPECT_THAT(stuck(), ElementsAre("10>11"));

    MatchAnalytics::MatchStartRequested(Deathmatch, AnalyticsConnectionPath::Solo);
    frames.Run(9, 1);
    // A new start begins a new wait, so the two stretches of 9 seconds must not be added up to 18.
    MatchAnalytics::MatchStartRequested(Deathmatch, AnalyticsConnectionPath::Solo);
    frames.Run(9, 1);
    EXPECT_THAT(stuck(), IsEmpty());
}

TEST_F(MatchAnalyticsTest, MeasuresTheMatch) {
    using Probe = MatchPerformanceProbe;
    MatchAnalytics::MatchStartRequested(Deathmatch, AnalyticsConnectionPath::Solo);
    // Measured before the match was entered, so it must not count.
    Probe::AddRoundTrip(500);
    EXPECT_FALSE(Probe::HasRtt());
    MatchAnalytics::MatchEntered(Deathmatch, 0);
    for (double ms : {10, 20, 30, 40}) Probe::AddRoundTrip(ms);
    // Both figures fit ranges of 10 ms that are reported by their middle. Half of the four samples
    // is reached at 20, in the range 20 to 30, which gives 25; nine tenths need the fourth, 40,
    // which gives 45.
    EXPECT_EQ(Probe::RttP50Ms(), 25);
    EXPECT_EQ(Probe::RttP90Ms(), 45);

    // Nine quick frames, a slow one, and a pause of 1.2 seconds that must be left out.
    for (double seconds : {0.01, 0.01, 0.01, 0.01, 0.01, 0.01, 0.01, 0.01, 0.01, 0.1, 1.2}) {
        frames.Run(1, seconds);
        Probe::Tick();
    }
    // The slowest of the ten counted frames took 0.1 seconds, which is 10 frames per second.
    EXPECT_EQ(Probe::FpsP10(), 10);
    // Ten frames in 9 * 0.01 + 0.1 = 0.19 seconds are 52.6 per second, rounded to 53. With the
    // pause it would be about 8.
    EXPECT_EQ(Probe::FpsAvg(), 53);
}

TEST_F(MatchAnalyticsTest, CountsTheKillsOfThisPlayer) {
    MatchKillTracker::Subscribe();
    // Subscribing twice must not count a kill twice.
    MatchKillTracker::Subscribe();
    MatchStageTracker::Subscribe();
    engine::SceneObject::Create("Network").Add<MultiplayerManager>();
    const uint64_t me = MultiplayerManager::GetMyNetworkID();
    Enter(Deathmatch);
    // The first argument is the killer. Killing oneself and being killed by another both leave the
    // count alone.
    KillManager::SI_RegisterKill(me, me, WeaponKey::RPG, DamageType::Default);
    KillManager::SI_RegisterKill(me + 1, me, WeaponKey::RPG, DamageType::Default);
    for (auto weapon : {WeaponKey::M16, WeaponKey::Knife, WeaponKey::Knife}) {
        KillManager::SI_RegisterKill(me, me + 1, weapon, DamageType::Crit);
    }
    EXPECT_EQ(MatchKillTracker::KillsByWeaponWire(), "Knife:2,M16:1");
    EXPECT_THAT(seen.TakeNames(), ElementsAre("match_first_kill"));
    GameShoteorStatus::SetState(ShooterModeStatus::GameRun);
    GameShoteorStatus::SetState(ShooterModeStatus::None);
    // The status None does not wipe the stage reached before it.
    EXPECT_EQ(context.matchStage, "run");

    // Entering the next match clears the kills.
    Enter(Deathmatch);
    EXPECT_EQ(MatchKillTracker::KillsByWeaponWire(), "");
}

}  // namespace
