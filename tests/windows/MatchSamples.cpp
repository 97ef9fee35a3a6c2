/*
 * Lists the windows of a match, from the waiting room to the results, each with a name, a function
 * that builds it and mostly a step that fills it with made-up content. The object that the builder
 * returns is the root in which the step looks for its panels, though some steps reach them through
 * Instance() instead. Entries share a builder where only the content differs, and steps build on
 * one another, such as ShowTable on ShowReward. Badges and weapons come from the static data,
 * which must be loaded by then.
 */
#include "content/hud/DuelPanels.h"
#include "content/hud/KillPanels.h"
#include "content/hud/LoadoutWindow.h"
#include "content/hud/WaitingPanels.h"
#include "content/hud/WeaponPanel.h"
#include "content/maps/Maps.h"
#include "content/menus/ResultScreens.h"
#include "game/hud/kills/DieScreenDefmatch.h"
#include "game/hud/kills/KillFeed.h"
#include "game/hud/kills/KillMessages.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/hud/loadout/WeaponInfoPanel.h"
#include "game/hud/loadout/WeaponSelectorWindow.h"
#include "game/hud/status/DeathmatchRatingTable.h"
#include "game/hud/status/MonoRoom1x1UI.h"
#include "game/hud/waiting/MapSelectorWindow.h"
#include "game/hud/waiting/WaitMatchPanel.h"
#include "game/match/modes/NetworkRoomShooter.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/match/scenes/MonoRoom1x1.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/menus/results/FinalScreens.h"
#include "game/menus/results/FinishReward.h"
#include "game/menus/results/NextMatch.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/loadout/WeaponSelector.h"
#include "tests/windows/WindowList.h"

namespace engine::test {
namespace {

using Content::SceneUi;

// Lengths from 2 to 15 characters show how the panels cope with short and long names. ShowTable
// takes the first eight, so the list must not get shorter than that.
constexpr const char* names[] = {"Maximilian_2000", "Ada",  "NightOwl", "Kiko", "Player48213", "Bo",
                                 "Vortex",          "Mira", "Tango",    "Quill"};

SpriteRef Badge() { return DataBase::StaticData().ratingSpriteCollection->GetSpriteByRating(0); }
// The result is dereferenced at once, so the key must be one that has an item in the storage.
WeaponItem& Item(WeaponKey key) { return *DataBase::StaticData().weaponStorege->GetWeaponItem(key); }

void ShowWeapons(SceneObject& root, Frames&) {
    using enum WeaponKey;
    std::vector<WeaponsController::WeaponContainer> weapons;
    // Four weapons of different kinds, all with the "Standard" name beside their key.
    for (WeaponKey key : {SCAR, P226, Knife, Grenade}) weapons.push_back({{key, "Standard"}, nullptr});
    SwitchWeaponsPanel::Instance()->SetNewWeapons(weapons);
    Ammo ammo;
    ammo.Set(100, 300);
    WeaponInfoPanel& info = *root.GetInChildren<WeaponInfoPanel>(true);
    // The panel and its reserve are switched on before the ammo is written to them.
    info.SetActive(true);
    info.SetActiveReserve(true);
    info.UpdateWarheads(ammo);
}

void ShowKills(SceneObject& root, Frames&) {
    using enum KillFeedMesage::KillType;
    KillFeed& feed = *root.GetInChildren<KillFeed>();
    // One message of each of three types. This one has a weapon but no sprite for the damage, the
    // second has both, and the third has neither a first name nor a weapon.
    feed.Send({Default, names[0], names[4], Item(WeaponKey::RPG).killFeedSprite, nullptr});
    feed.Send(
        {Kill, names[1], names[2], Item(WeaponKey::AWP).killFeedSprite, feed.GetDamageTypeSprite(DamageType::Crit)});
    feed.Send({Die, "", names[1], nullptr, feed.GetDamageTypeSprite(DamageType::Die)});
    root.GetInChildren<KillMessage>()->Show(names[2]);
    // Both the message for a kill and the one for a death are shown, together with the feed, so
    // that a single window covers them all.
    root.GetInChildren<DieMessage>()->Show({names[0], Item(WeaponKey::M16).sprite, Badge(), 87.2f});
}

void ShowVote(SceneObject& root, Frames& frames) {
    MapSelectorWindow& vote = *root.Get<MapSelectorWindow>();
    // The maps are set up before the window opens.
    vote.Setup(Content::Maps::VotingConfig().get());
    vote.SetVotesCount(1, 10);
    OpenWindow(root, frames);
    // Picks the second map, so the voting config needs at least two.
    root.GetAllInChildren<Toggle>()[1]->SetIsOn(true);
}

void ShowDuel(SceneObject& root, Frames&) {
    MonoRoom1x1UI& duel = *root.Get<MonoRoom1x1UI>();
    // The braces copy both sides, but their members are pointers, so the texts and badges still
    // land in the panel itself. The owner gets the first name and the remote player the second.
    for (int index = 0; const auto& side : {duel._owner, duel._remote}) {
        side.login->SetText(names[index++]);
        side.rating->SetText("1250");
        side.ping->SetText("Ping: 120");
        side.badge->sprite = Badge();
    }
    // Both duel samples start from this value and then set up their own clock or round.
    duel.ChangeTimerValue(3);
}

void ShowReward(SceneObject& root) {
    // The root itself must carry the screen, while the reward and the timer may hang below it.
    // ShowTable and the duel's results both end here.
    root.Get<UI::ScreenUI>()->Open();
    root.GetInChildren<FinishRewardInfo>()->SetData(1250, 37, 140, 3);
    root.GetInChildren<NextGameTimer>()->StartNextRoom();
}

void ShowTable(SceneObject& root, Frames&) {
    std::vector<DeathmatchRatingLine::RatingLineContent> rows;
    for (int i = 0; i < 8; ++i)
        rows.push_back({i == 2, nullptr, Badge(), names[i], 2400 - 310 * i, 23 - 3 * i, 2 * i, i % 3});
    DeathmatchRatingTable& table = *root.GetInChildren<DeathmatchRatingTable>(true);
    // The table is initialised before it gets its rows, and the screen opens only after that, in
    // ShowReward.
    table.Init();
    table.Show(rows);
    ShowReward(root);
}

template <class Room>
SceneObject& AddRoom() {
    // The results are built on a room's object, so this makes one that carries nothing but the
    // room component.
    return SceneObject::Create("Room").Add<Room>().Object();
}

// A deathmatch and a duel need different room components, which is why the duel's results below
// don't use this builder.
SceneObject& BuildResults(const SceneUi&) { return Content::AddDeathmatchResults(AddRoom<MonoRoomDeathmatch>()); }
SceneObject& BuildDuel(const SceneUi& ui) { return Content::AddDuelPanels(ui.screen).Object(); }

// The lambdas return auto& because plain auto would try to copy the scene object. Entries without
// a step, such as "LeaveMatch", give only the name and the builder.
const WindowList matchWindows({
    {"WeaponPanel", [](const SceneUi& ui) -> auto& { return Content::AddWeaponPanel(ui.screen).Object(); },
     ShowWeapons},
    {"Kills", [](auto&) -> auto& { return Content::AddKillPanels(); }, ShowKills},
    {"DeathScreen", [](auto&) -> auto& { return Content::AddDeathScreen().Object(); },
     [](SceneObject& root, Frames&) { root.Get<DieScreenDefmatch>()->Open(); }},
    {"Loadout", [](auto&) -> auto& { return Content::AddLoadoutWindow()._windowSelector->Object(); },
     [](SceneObject&, Frames&) {
         // The set must be there before the selection starts, as that is what there is to choose
         // from. The step needs no root: the selector is reached through Instance().
         WeaponSelector::SetWeaponSet(DataBase::StaticData().weaponStorege->Weapons());
         WeaponSelector::Instance()->StartSelectingWeapons(true);
     }},
    {"WaitingRoom",
     [](const SceneUi& ui) -> auto& {
         // Two panels share the screen here, so the screen itself is returned and the step can
         // find the waiting panel below it.
         Content::AddWaitPanel(ui.screen);
         Content::AddMapVote(ui.screen);
         return ui.screen;
     },
     [](SceneObject& root, Frames&) {
         // One player of ten, so the room is still waiting.
         root.GetInChildren<WaitMatchPanel>()->SetPlayersCount(1, 10);
         root.GetInChildren<WaitMatchPanel>()->SetPlayersToStart(10);
     }},
    {"MapVote", [](const SceneUi& ui) -> auto& { return Content::AddMapVote(ui.screen).Object(); }, ShowVote},
    {"DuelCountdown", BuildDuel,
     [](SceneObject& root, Frames& frames) {
         // ShowDuel fills in both players first, and the type of the clock is set before the wait
         // for the round starts.
         ShowDuel(root, frames);
         root.Get<MonoRoom1x1UI>()->SetTimerType(TimerType::BigClock);
         root.Get<MonoRoom1x1UI>()->StartWaitRoubnd();
     }},
    {"DuelRoundLost", BuildDuel,
     [](SceneObject& root, Frames& frames) {
         ShowDuel(root, frames);
         // The round gets its time before the loss is shown.
         root.Get<MonoRoom1x1UI>()->InitTime(3);
         root.Get<MonoRoom1x1UI>()->TempEnableLose();
     }},
    {"DeathmatchResults", BuildResults, ShowTable},
    {"ResultsInParty", BuildResults,
     [](SceneObject& root, Frames& frames) {
         // The same table as in "DeathmatchResults". Then the buttons give way to the party's
         // waiting notice, so the two are not seen together.
         ShowTable(root, frames);
         root.Find("Buttons")->SetActive(false);
         root.Find("Party Wait")->SetActive(true);
     }},
    {"DuelResults", [](auto&) -> auto& { return Content::AddDuelResults(AddRoom<MonoRoom1x1>()); },
     [](SceneObject& root, Frames&) {
         // The outcome is set before ShowReward opens the screen.
         root.Get<FinalScreen1x1>()->SetFinalType(FinalScreen1x1::FinishType::Draw);
         ShowReward(root);
     }},
    {"LeaveMatch", [](auto&) -> auto& { return Content::AddMatchExitQuestion().Object(); }},
    {"LeaveRange", [](auto&) -> auto& { return Content::AddRangeExitQuestion().Object(); }},
});

}  // namespace
}  // namespace engine::test
