/*
 * Lays the lobby's controls over a scene and connects each to the window it opens. AddLobbyUi
 * first makes the grid for the tiles and bundles it with the scene's own parts in a LobbyUi, which
 * it hands to the functions that add tiles. These mostly follow one pattern: create the window,
 * then add a button whose click opens it. Tiles appear in the order of the calls, and the player
 * strip has to come before the name button.
 */
#include "content/menus/LobbyMenus.h"

#include "content/hud/HudParts.h"
#include "content/hud/LoadoutWindow.h"
#include "content/menus/ModeLauncher.h"
#include "content/minigames/MiniGamesMenu.h"
#include "content/shop/ShopScreen.h"
#include "content/social/ChatWindow.h"
#include "content/social/FriendsWindow.h"
#include "content/social/LeaderboardWindow.h"
#include "content/social/NameWindow.h"
#include "content/social/PartyPanels.h"
#include "content/social/SocialParts.h"
#include "content/ui/PlayerStrip.h"
#include "engine/device/DeviceProfile.h"
#include "engine/ui/layout/GridLayout.h"
#include "game/menus/lobby/LobbyWindows.h"
#include "game/menus/lobby/PlayerInfo.h"
#include "game/social/friends/FriendLists.h"
#include "game/weapons/core/loadout/WeaponSelector.h"

using namespace engine;
using namespace Content;

namespace {

/// Between the thumbs, and the only thing on the screen in the accent colour.
void AddPlayButton(SceneObject& screen) {
    PushButton& play =
        AddButton(screen, "Lobby.Play", Placement::At(Anchor::Bottom, {0, 48}, {440, 128}), ButtonLook::Accent);
    play.Object().Get<Picture>()->plate.radius = 28;
    Label& text = LabelOf(play);
    text.SetSizeRange(32, 64);

    UI::Window& launcher = AddModeLauncher();
    play.clicked.Subscribe(launcher, [&launcher] { launcher.Open(); });
    // The switcher is given the same button and window that were connected above, so both must
    // exist by now.
    SceneObject::Create("Party Mode").Add<SwitcherPartyMode>([&](SwitcherPartyMode& switcher) {
        switcher._buttonPlay = play.Object();
        switcher._windowPlayGame = launcher;
    });
}

/// The mouse is free for the buttons here, so nobody would find this out.
void AddLookHint(SceneObject& screen) {
    AddReadout(screen, "Look Hint", Placement::At(Anchor::BottomRight, {-36, 0}, {560, 40}), 24, Anchor::Right,
               "Lobby.LookAround");
}

SceneObject& AddButtonGrid(SceneObject& screen) {
    SceneObject& buttons = AddArea(screen, "Buttons", Placement::At(Anchor::TopLeft, {36, -140}, {420, 360}));
    buttons.Add<GridLayout>([](GridLayout& grid) {
        // Three columns take 3 * 132 + 2 * 12 = 420 and three rows 3 * 112 + 2 * 12 = 360, exactly
        // the size of the area. A tenth tile would start a fourth row outside it.
        grid.cellSize = {132, 112};
        grid.spacing = Vector2(12);
        grid.columns = 3;
    });
    return buttons;
}

void AddLoadout(const LobbyUi& lobby) {
    WeaponSelector& selector = AddLoadoutWindow();
    // Set on the selector itself, so it holds however the selection is started, not just from the
    // tile below.
    selector._offersOwnedWeapons = true;
    lobby.AddButton("Hud.Loadout", SpriteOf(HudIcon::Pistol), [&selector] { selector.StartSelectingWeapons(true); });
}

void AddNameButton(SceneObject& screen) {
    // Starts at 492, which is 36 past the right edge of the button grid at 36 + 420.
    PushButton& button = AddIconButton(screen, "Change Name", SpriteOf(SocialIcon::Pencil),
                                       Placement::At(Anchor::TopLeft, {492, -44}, {64, 64}));
    PlaceOverScene(button).plate.radius = 32;
    UI::Window& window = AddNameWindow();
    button.clicked.Subscribe(window, [&window] { window.Open(); });
    // Needs a PlayerInfo somewhere below the screen already, as the result is used without a
    // check. AddLobbyUi therefore calls this after AddPlayerStrip.
    screen.GetInChildren<PlayerInfo>(true)->_changeNameButton = button.Object();
}

void AddCompany(const LobbyUi& lobby) {
    FriendListManager& lists = AddFriendsWindow();
    // The friends window belongs to the list manager. The tile and the party bar both get this one
    // window, so there is no second copy to keep in step.
    UI::Window& friends = *lists._friendsWindow;
    PushButton& tile = lobby.AddButton("Social.Friends", SpriteOf(SocialIcon::Friends), [&friends] { friends.Open(); });
    ShowRequestsOn(tile.Object(), lists);
    AddPartyBar(lobby.screen, friends);
    AddSocialPopUps();
    AddChat(lobby.screen, true);
}

void AddLeaderboard(const LobbyUi& lobby) {
    UI::Window& window = AddLeaderboardWindow();
    lobby.AddButton("Social.Leaderboard", SpriteOf(SocialIcon::Trophy), [&window] { window.Open(); });
}

}  // namespace

PushButton& LobbyUi::AddButton(const char* key, const SpriteRef& icon, std::function<void()> action) const {
    // The namespace is spelled out because the member's own name hides the free function here. The
    // size is zero since the grid gives its tiles their size.
    PushButton& button = Content::AddButton(buttons, key, Placement::Sized(0, 0), ButtonLook::Quiet);
    PlaceOverScene(button);
    Label& text = LabelOf(button);
    text.Rect().SetPlace(Placement::Side(Anchor::Bottom, 36, {6, 6}));
    text.SetSizeRange(14, 22);
    AddSign(button.Object(), icon, Placement::At(Anchor::Top, {0, -14}, {54, 54}));
    SetSound(button, AudioUiController::UiSoundType::Popup);
    // The action is a bare function with no known target, so the button itself stands as the
    // subscriber, where other buttons name their window.
    button.clicked.Subscribe(button, std::move(action));
    return button;
}

LobbyUi Content::AddLobbyUi(const SceneUi& scene) {
    // The grid is held by reference, so each copy of the LobbyUi, including the returned one, adds
    // its tiles to the same grid.
    const LobbyUi lobby{scene, AddButtonGrid(scene.screen)};
    AddPlayerStrip(lobby.screen);
    AddNameButton(lobby.screen);
    AddPlayButton(lobby.screen);
    // The hint is about looking around with a mouse, so phones go without it.
    if (!DeviceProfile::Current().IsPhone()) AddLookHint(lobby.screen);

    // The buttons, in their order
    AddLoadout(lobby);
    AddShop(lobby);
    AddMiniGames(lobby);
    AddCompany(lobby);
    AddLeaderboard(lobby);
    return lobby;
}
