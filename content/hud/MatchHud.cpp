/*
 * Puts together the HUD of each kind of scene from the parts that the other HUD files build.
 * AddShooterHud makes the common base, and the other functions add to it their panels, the loadout
 * window, the chat and a way to leave. Where there is a room, they also store the panels in its
 * fields, through which the room reaches them later. The order matters where one part refers to
 * another: the toast and the match table need panels that already exist.
 */
#include "content/hud/MatchHud.h"

#include "content/hud/DuelPanels.h"
#include "content/hud/HudParts.h"
#include "content/hud/KillPanels.h"
#include "content/hud/LoadoutWindow.h"
#include "content/hud/RatingTable.h"
#include "content/hud/RoundMusic.h"
#include "content/hud/WaitingPanels.h"
#include "content/hud/WeaponPanel.h"
#include "content/menus/ResultScreens.h"
#include "content/social/ChatWindow.h"
#include "content/ui/Toast.h"
#include "engine/device/DeviceProfile.h"
#include "game/hud/kills/DieScreenDefmatch.h"
#include "game/hud/loadout/ChangeWeaponButton.h"
#include "game/hud/status/DeathmatchRatingTable.h"
#include "game/hud/status/MonoRoom1x1UI.h"
#include "game/hud/status/StatusTexts.h"
#include "game/hud/waiting/MapSelectorWindow.h"
#include "game/hud/waiting/WaitMatchPanel.h"
#include "game/hud/waiting/WaitingStartRoundWindowTeam.h"
#include "game/match/scenes/MonoRoom1x1.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/match/scenes/MonoRoomPreShooter.h"
#include "game/weapons/core/loadout/SetterStartWeaponSet.h"
#include "game/weapons/core/loadout/WeaponSelector.h"

using namespace engine;
using namespace Content;

namespace {

void AddPing(SceneObject& panels) {
    Label& text = AddReadout(panels, "Ping", Placement::At(Anchor::BottomLeft, {24, 12}, {200, 32}), 22, Anchor::Left);
    text.Object().Add<PingText>([&](PingText& ping) { ping._text = text; });
}

// The label is returned because two hold it: the GameTime on the plate and, in a Deathmatch, the
// room.
Label& AddClock(SceneObject& panels) {
    const Placement place = Placement::At(Anchor::Top, {0, -20}, {190, 72});
    SceneObject& plate = AddPlate(panels, "Clock", place, Style::OverScene).Object();
    Label& text = AddReadout(plate, "Time", Placement::Fill({8, 0}), 48);
    plate.Add<GameTime>([&](GameTime& time) { time._timerText = text; });
    return text;
}

/// The scene begins with the choice of weapons.
void AddStartLoadout(WeaponSetType offer) {
    AddLoadoutWindow().Object().Add<SetterStartWeaponSet>([&](SetterStartWeaponSet& setter) {
        setter._type = offer;
        // Only the range offers All. The matches offer Save, and ammunition stays limited there.
        setter._infiniteAmmo = offer == WeaponSetType::All;
    });
}

void AddChangeWeaponButton(SceneObject& panels) {
    // This takes the first corner place, which the table's button has in a Deathmatch, so a scene
    // can have only one of the two.
    PushButton& button = AddCornerButton(panels, "Change Weapons", SpriteOf(HudIcon::Pistol), 0);
    button.Object().Add<ChangeWeaponButton>();
    AddKeyPrompt(button, PreparedButton::WeaponChangeWeapon);
}

/// In the menu, and for scenes that cost nothing to leave also as a button where a finger can reach it.
void AddExit(const MatchHud& hud, UI::Window& question, bool isFree) {
    // The question is captured by reference, so it must live as long as the menu entry and the
    // button that open it.
    const auto ask = [&question] { question.Open(); };
    hud.AddMenuEntry("Hud.Leave", Icon::Exit, ask, ButtonLook::Danger);
    // A match passes false and has the menu entry alone. The waiting room and the range pass true,
    // and on a phone get a button in the second place, beside the one that changes weapons.
    if (!isFree || !DeviceProfile::Current().IsPhone()) return;
    AddCornerButton(hud.panels, "Leave", SpriteOf(Icon::Exit), 1).clicked.Subscribe(question, ask);
}

void AddMatchTable(SceneObject& room, SceneObject& panels, DieScreenDefmatch& deathScreen) {
    // The component sits on the room and not on the table, which is inactive at first and could
    // not switch itself on.
    room.Add<DeathmatchRating>([&](DeathmatchRating& rating) {
        rating._ratingTable = AddRatingTable(ui.Screen("Match Table", Style::Menus + 2).Object(), {0, 20});
        rating._ratingTable->Object().SetActive(false);
        rating._buttonSwitchTable = AddCornerButton(panels, "Table", SpriteOf(HudIcon::Table), 0);
        AddKeyPrompt(*rating._buttonSwitchTable, PreparedButton::Tab);
        // This leaves only the callback. What follows is for phones, which have no Tab key to
        // reach the table with while the death screen is up.
        if (!DeviceProfile::Current().IsPhone()) return;
        // As a child of the death screen, this second button is there only while the player is
        // dead. It has the same corner place as the first, but on a layer high enough to be
        // reached.
        SceneObject& aboveLoadout = ui.Screen("Table Button", Style::Menus + 2, &deathScreen.Object()).Object();
        AddCornerButton(aboveLoadout, "Table", SpriteOf(HudIcon::Table), 0).clicked.Subscribe(rating, [&rating] {
            rating.Switch();
        });
        // No key is let go here to close it, and it would cover the enemies.
        deathScreen.OnRespawn.Subscribe(rating, [&rating] { rating.SetActive(false); });
    });
}

}  // namespace

MatchHud Content::AddShooterHud() {
    // The initialisers run in order, so the scene's UI exists before the panels' canvas is made.
    // `panels` is a reference and can't be set later.
    const MatchHud hud{AddSceneUi(), ui.Screen("Hud", Panels).Object()};
    hud.panels.Add<UI::ScreenSpaceUI>();
    AddKeyPrompt(hud.menuButton, PreparedButton::Esc);  // the mouse aims here, and can't reach it
    AddWeaponPanel(hud.panels);
    return hud;
}

MatchHud Content::AddDeathmatchHud(MonoRoomDeathmatch& room) {
    const MatchHud hud = AddShooterHud();
    hud.toast.SetAnchoredPosition({0, -100});
    DieScreenDefmatch& deathScreen = AddDeathScreen();
    // The timer covers 116 to 246 from the top, so 250 is just below it.
    MoveToast(hud.toast, deathScreen._textTimer->Object(), 250);
    room._timerText = AddClock(hud.panels);
    // The clock ends at 20 + 72 = 92 from the top, and the hint follows at 96.
    room._aloneHint = AddReadout(hud.panels, "Alone", Placement::At(Anchor::Top, {0, -96}, {560, 36}), 26,
                                 Anchor::Center, "Hud.Alone")
                          .Object();
    AddPing(hud.panels);
    AddKillPanels();
    AddMatchTable(room.Object(), hud.panels, deathScreen);
    AddStartLoadout(WeaponSetType::Save);
    room.Object().Add<DeathmathRevival>([&](DeathmathRevival& revival) { revival._dieScreen = deathScreen; });
    // The first piece lasts 45 seconds: begun at 60, it ends just as the closing piece is due at
    // 15. A duel begins it at 30, so there only its first 15 seconds fit.
    AddRoundMusic(60);
    MoveToast(hud.toast, AddDeathmatchResults(room.Object()), 50);
    AddChat(hud.screen, false);
    AddExit(hud, AddMatchExitQuestion(), false);
    return hud;
}

MatchHud Content::AddDuelHud(MonoRoom1x1& room) {
    const MatchHud hud = AddShooterHud();
    hud.toast.SetAnchoredPosition({0, -94});
    // This has to come first, because the toast below is tied to a window that is reached through
    // this field.
    room._room1x1UI = AddDuelPanels(hud.panels);
    // The feed is below the score. The message is also below the round's banner and the countdown, and behind the
    // result of the duel.
    AddKillPanels(104, 380, Overlays);
    AddStartLoadout(WeaponSetType::Save);
    AddRoundMusic(30);
    MoveToast(hud.toast, room._room1x1UI->_waitingStartWindow->Object(), 8);
    MoveToast(hud.toast, AddDuelResults(room.Object()), 8);
    AddChat(hud.screen, false);
    AddExit(hud, AddMatchExitQuestion(), false);
    return hud;
}

MatchHud Content::AddWaitingRoomHud(MonoRoomPreShooter& room) {
    const MatchHud hud = AddShooterHud();
    hud.toast.SetAnchoredPosition({0, -216});
    room._waitMatchPanel = AddWaitPanel(hud.panels);
    room._mapSelectorWindow = AddMapVote(hud.panels);
    MoveToast(hud.toast, room._mapSelectorWindow->Object(), 22);
    AddPing(hud.panels);
    // No SetterStartWeaponSet is added here, unlike in the matches and on the range, so this scene
    // doesn't begin with a choice of weapons.
    AddLoadoutWindow()._offersOwnedWeapons = true;
    AddChangeWeaponButton(hud.panels);
    AddChat(hud.screen, false);
    AddExit(hud, AddMatchExitQuestion(), true);
    return hud;
}

MatchHud Content::AddRangeHud() {
    const MatchHud hud = AddShooterHud();
    AddPing(hud.panels);
    AddStartLoadout(WeaponSetType::All);
    AddChangeWeaponButton(hud.panels);
    AddChat(hud.screen, false);
    AddExit(hud, AddRangeExitQuestion(), true);
    return hud;
}
