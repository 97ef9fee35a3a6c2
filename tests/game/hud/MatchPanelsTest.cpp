/*
 * Builds the panels of a match one at a time and checks what a player would see and cause. Taps,
 * keys and passing time go in through the shared base class, while the state and clock of the
 * match come from the static GameShoteorStatus, which the death screen and the music follow.
 * Events are collected by handlers attached before the action, and looks are read from the
 * widgets' own fields. The death screen has a fixture of its own because its tests begin with the
 * same death in a running match.
 */
#include "content/hud/DuelPanels.h"
#include "content/hud/KillPanels.h"
#include "content/hud/LoadoutWindow.h"
#include "content/hud/MatchHud.h"
#include "content/hud/RatingTable.h"
#include "content/hud/RoundMusic.h"
#include "content/hud/WaitingPanels.h"
#include "content/testing/GadgetYard.h"
#include "engine/render/cameras/Camera.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/hud/MenuKeys.h"
#include "game/hud/kills/DieScreenDefmatch.h"
#include "game/hud/kills/KillFeed.h"
#include "game/hud/status/DeathmatchRatingTable.h"
#include "game/hud/status/MonoRoom1x1UI.h"
#include "game/hud/status/MusicRoundController.h"
#include "game/hud/waiting/MapSelectorWindow.h"
#include "game/match/maps/MapVotingConfig.h"
#include "game/ui/widgets/ScreenFlashes.h"
#include "game/weapons/core/loadout/WeaponSelector.h"
#include "tests/game/support/HudTest.h"

namespace engine::test {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

class DeathScreenTest : public HudTest {
protected:
    // The match must be running before the screen opens, since a finished one blocks the respawn.
    // The handler is attached first, so no respawn goes uncounted.
    void Die(bool withLoadout = true) {
        Load([&](SceneObject&) {
            screen = Content::AddDeathScreen();
            if (withLoadout) Content::AddLoadoutWindow()._offersOwnedWeapons = true;
        });
        screen->OnRespawn.SubscribeForever([this] { ++respawns; });
        GameShoteorStatus::SetState(ShooterModeStatus::GameRun);
        screen->Open();
    }

    Ref<DieScreenDefmatch> screen;
    int respawns = 0;
};

TEST_F(DeathScreenTest, RespawnsOnlyAfterTheWaitAlsoWithoutALoadoutWindow) {
    Die(false);
    Wait(1.5);
    // Half of the three-second wait is over, and the remaining 1.5 seconds are rounded up. Button
    // and key are both refused until it ends.
    EXPECT_EQ(TextOf("Timer"), "2");
    Tap("Hud.Respawn");
    Press({.tab = {}, .respawn = true});
    EXPECT_EQ(respawns, 0);

    // Makes 3.1 seconds in all, just past the wait.
    Wait(1.6);
    Tap("Hud.Respawn");
    EXPECT_EQ(respawns, 1);
    EXPECT_TRUE(UiController::Instance()->IsOnMainScreen());
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(DeathScreenTest, OpensTheLoadoutAndRespawnsOnceWhenThatCloses) {
    Die();
    Wait(0.9);
    EXPECT_FALSE(UiController::Instance()->HasOpenWindows());
    Wait(2.3);
    // The loadout is open by now, so the key must not respawn the player behind it. Closing the
    // loadout is what does.
    Press({.tab = {}, .respawn = true});
    EXPECT_EQ(respawns, 0);
    Tap("Close");
    EXPECT_EQ(respawns, 1);

    screen->Open();
    Wait(3.2);
    screen->RespawnAd();  // the loadout closes with the screen
    // One more than before. The loadout closing along with the screen must not add a second
    // respawn.
    EXPECT_EQ(respawns, 2);
}

TEST_F(DeathScreenTest, StaysInAFinishedMatch) {
    Die();
    // The match ends while the player is dead. After the full wait the loadout stays shut and the
    // button does nothing, so the death screen remains.
    GameShoteorStatus::SetState(ShooterModeStatus::GameFinish);
    Wait(3.2);
    EXPECT_FALSE(UiController::Instance()->HasOpenWindows());
    Tap("Hud.Respawn");
    EXPECT_EQ(respawns, 0);
    EXPECT_FALSE(UiController::Instance()->IsOnMainScreen());
}

using MatchPanelsTest = HudTest;

TEST_F(MatchPanelsTest, TheVoteTellsEachChoiceAndItsButtonGoesWithTheFirst) {
    Ref<MapSelectorWindow> vote;
    Ref<WeaponSelector> loadout;
    Load([&](SceneObject& screen) {
        vote = Content::AddMapVote(screen);
        loadout = Content::AddLoadoutWindow();
        loadout->_offersOwnedWeapons = true;
    });
    // The entries below refer to this name, so it has to be registered before Setup.
    Assets::Register<const Sprite>("Picture", {}, [] { return SpriteOf(Icon::Play); });
    const MapVotingConfig maps{
        std::vector<MapVotingEntry>(3, {AssetReference<Scene>("Summit"), AssetReference<const Sprite>("Picture")})};
    vote->Setup(&maps);
    // The second call must replace the entries. If it added three more, index 3 would exist and
    // the next check would not throw.
    vote->Setup(&maps);
    EXPECT_THROW(vote->SetVotesCount(3, 1), std::out_of_range);
    std::vector<std::pair<int, bool>> told;
    vote->OnSelectRoom.SubscribeForever([&](int map, bool on) { told.emplace_back(map, on); });

    const InputMainControol tab{.tab = {.pressDown = true, .pressed = true}};
    MenuKeys::SetTyping(true);
    Press(tab);
    EXPECT_FALSE(vote->IsActive());
    MenuKeys::SetTyping(false);
    Press(tab);
    // Typing ended just before this press, so the key still counts as used by the chat. The vote
    // opens at the fourth attempt, after the loadout is confirmed.
    EXPECT_FALSE(vote->IsActive()) << "the key that sent a message does nothing else";
    loadout->StartSelectingWeapons(true);
    Press(tab);
    EXPECT_FALSE(vote->IsActive()) << "it would be behind the loadout";
    Tap("Hud.Loadout.Confirm");
    Press(tab);
    Tap("Hud.Done");
    Tap("Hud.Vote");
    // Choosing another map first withdraws the old choice, hence the pair for map 0 with false
    // before the one for map 2. Entry names count from 1, reported maps from 0.
    for (const char* entry : {"Map Vote 1", "Map Vote 3", "Map Vote 3"}) Tap(entry);
    EXPECT_THAT(told, ElementsAre(Pair(0, true), Pair(0, false), Pair(2, true))) << "a double tap gives one vote";
    // Long enough for the next tap to count as a new one, which takes the vote back.
    Wait(0.3);
    Tap("Map Vote 3");
    EXPECT_EQ(told.back(), std::pair(2, false));
    vote->SetVotesCount(1, 4);
    EXPECT_EQ(TextOf("Map Vote 2"), "4");
    Tap("Hud.Done");
    // After the first Done, with no map chosen, the button was still there to tap. A choice has
    // been made since, so it is gone, although that choice was withdrawn.
    EXPECT_FALSE(Widget("Hud.Vote"));
}

TEST_F(MatchPanelsTest, ATableWithMoreRowsThanLinesShowsTheBestAndThePlayer) {
    Ref<DeathmatchRatingTable> table;
    Load([&](SceneObject& screen) { table = Content::AddRatingTable(screen, {0, 0}); });
    table->Init();
    std::vector<DeathmatchRatingLine::RatingLineContent> rows;
    // Scores run upwards from 0 and the player has the lowest, so the table has to sort: 11 comes
    // first and the player is 12th, beyond the lines there are. The last line is given to the
    // player with the true place.
    for (int score = 0; score < 12; ++score) rows.push_back({.isOwner = score == 0, .score = score});
    table->Show(rows);
    EXPECT_EQ(table->_deathmatchRatingLines.front()->_scoreTextes->Text(), "11");
    EXPECT_EQ(table->_deathmatchRatingLines.back()->_scoreTextes->Text(), "0");
    EXPECT_EQ(table->_deathmatchRatingLines.back()->_placeText->Text(), "12");
    EXPECT_EQ(TextOf("Your Place"), "Your place: 12");

    // Leaves the player with 0 and a rival with 1. The player moves to the second line, and the
    // lines after it must lose their old contents.
    rows.resize(2);
    table->Show(rows);
    EXPECT_EQ(table->_deathmatchRatingLines[1]->_lineBackgroundImages->color, table->_ownerLineColor);
    EXPECT_EQ(table->_deathmatchRatingLines[2]->_scoreTextes->Text(), "-");
}

TEST_F(MatchPanelsTest, TheFeedColoursTheOwnKillsAndDeathsAndForgetsThem) {
    Load([](SceneObject&) { Content::AddKillPanels(); });
    const uint64_t me = 0;  // without a game server
    KillFeed& feed = *Scenes::FindFirst<KillFeed>();
    feed.Send({me, 7, WeaponKey::SCAR, DamageType::Crit});
    // Here the player is both killer and victim. The colour of a death wins, and there is no
    // killer's name or weapon to show.
    feed.Send({me, me, WeaponKey::None, DamageType::Die});
    feed.Send({7, 8, WeaponKey::SCAR, DamageType::Default});
    const auto lines = Scenes::FindAll<KillFeedMesage>();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[0]->_frame->color, lines[0]->_frameYouKill);
    EXPECT_EQ(lines[1]->_frame->color, lines[1]->_frameYouDie);
    EXPECT_EQ(lines[1]->_killerText->Text(), "");
    EXPECT_FALSE(lines[1]->_weapon->Object().IsActive());
    EXPECT_EQ(lines[2]->_frame->color, lines[2]->_frameDefault);
    EXPECT_FALSE(lines[2]->_type->Object().IsActive());

    // A message is still there after 5.5 seconds and destroyed by 6.2, when its reference turns
    // false.
    Wait(5.5);
    EXPECT_TRUE(lines[0]);
    Wait(0.7);
    EXPECT_FALSE(lines[0]);
}

TEST_F(MatchPanelsTest, TheCountdownTakesThePlaceOfTheLastRoundsBanner) {
    Ref<MonoRoom1x1UI> duel;
    Load([&](SceneObject& screen) { duel = Content::AddDuelPanels(screen); });
    duel->InitTime(3);
    duel->TempEnableWin();
    EXPECT_TRUE(Widget("Hud.Round.Won"));
    // No time passes between the two calls, so it is the countdown that removes the banner, not a
    // timer.
    duel->StartWaitRoubnd();
    EXPECT_FALSE(Widget("Hud.Round.Won"));
}

TEST_F(MatchPanelsTest, RoundMusicStartsOnePieceWithEachTickOfARunningRound) {
    Load([](SceneObject&) { Content::AddRoundMusic(60); });
    MusicRoundController& music = *MusicRoundController::Instance();
    AudioSource& source = *music.Object().Get<AudioSource>();
    for (int round = 0; round < 2; ++round) {
        GameShoteorStatus::SetState(ShooterModeStatus::GameStartPause);
        GameShoteorStatus::SetTime(3);
        GameShoteorStatus::SetState(ShooterModeStatus::GameRun);
        // One second above the 60 given to AddRoundMusic, so there is silence. In the second round
        // this also shows that the music of the first has stopped.
        GameShoteorStatus::SetTime(61);
        EXPECT_FALSE(source.IsPlaying());
        for (const auto& piece : music._musics) {
            // The same time again still counts as a tick and moves on to the next piece. Each
            // round begins with the first piece.
            GameShoteorStatus::SetTime(10);
            EXPECT_EQ(source.clip, piece.Clip.clip);
            EXPECT_TRUE(source.IsPlaying());
        }
    }
}

TEST_F(MatchPanelsTest, AFlashInViewHoldsThenFades) {
    stage.Load([] {
        SceneObject::Create("Eye").Add<Camera>().Object().tag = Camera::MainTag;
        Content::DeveloperScenes::AddFlashes();
    });
    FlashBangFX& effect = *FlashBangFX::Instance();
    // A reference, so the later checks read the current colour and not a copy.
    const Color& veil = effect._flash->_background->color;
    // Behind the camera, which looks along positive z, so nothing is shown. The next flash is in
    // front and to the right, hence the positive x on the screen.
    effect.PlayFlashBangFX({0, 0, -5});
    EXPECT_EQ(veil.a, 0);
    effect.PlayFlashBangFX({1, 0, 5});
    EXPECT_GT(effect._flash->_flash1->Rect().AnchoredPosition().x, 0);
    // The checks fall at 0.9, 1.5 and 2.1 seconds: full white at first, half faded, then gone.
    // That fits one second of holding and one of fading.
    Wait(0.9);
    EXPECT_EQ(veil.a, 1);
    Wait(0.6);
    EXPECT_NEAR(veil.a, 0.5, 0.05);
    Wait(0.6);
    EXPECT_EQ(veil.a, 0);

    // None of the image fields is filled in, and playing must cope with that.
    EXPECT_NO_THROW(SceneObject::Create("Without pictures").Add<Flash>().PlayFlash({0, 0}));
}

}  // namespace
}  // namespace engine::test
