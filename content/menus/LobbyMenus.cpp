#include "content/menus/LobbyMenus.h"

#include "content/hud/HudParts.h"
#include "content/hud/LoadoutWindow.h"
#include "content/menus/ModeLauncher.h"
#include "content/ui/PlayerStrip.h"
#include "engine/ui/layout/GridLayout.h"
#include "game/menus/lobby/LobbyWindows.h"
#include "game/weapons/core/loadout/WeaponSelector.h"

using namespace engine;
using namespace Content;

namespace {

/// Between the thumbs, and the only thing on the screen in the accent colour.
void AddPlayButton(SceneObject& screen) {
    PushButton& play =
        AddButton(screen, "Lobby.Play", Placement::At(Anchor::Bottom, {0, 48}, {440, 128}), ButtonLook::Accent);
    play.Object().Get<Picture>()->plate.radius = 28;
    Label& text = *play.Object().GetInChildren<Label>(true);
    text.SetSizeRange(32, 64);

    UI::Window& launcher = AddModeLauncher();
    play.clicked.Subscribe(launcher, [&launcher] { launcher.Open(); });
    SceneObject::Create("Party Mode").Add<SwitcherPartyMode>([&](SwitcherPartyMode& switcher) {
        switcher._buttonPlay = play.Object();
        switcher._windowPlayGame = launcher;
    });
}

SceneObject& AddButtonGrid(SceneObject& screen) {
    SceneObject& buttons = AddArea(screen, "Buttons", Placement::At(Anchor::TopLeft, {36, -140}, {276, 484}));
    buttons.Add<GridLayout>([](GridLayout& grid) {
        grid.cellSize = {132, 112};
        grid.spacing = Vector2(12);
        grid.columns = 2;
    });
    return buttons;
}

void AddLoadout(const LobbyUi& lobby) {
    WeaponSelector& selector = AddLoadoutWindow();
    selector._offersOwnedWeapons = true;
    lobby.AddButton("Hud.Loadout", SpriteOf(HudIcon::Pistol), [&selector] { selector.StartSelectingWeapons(true); });
}

}  // namespace

PushButton& LobbyUi::AddButton(const char* key, const SpriteRef& icon, std::function<void()> action) const {
    PushButton& button = Content::AddButton(buttons, key, Placement::Sized(0, 0), ButtonLook::Quiet);
    button.Object().Get<Picture>()->color = Style::OverScene;
    Label& text = *button.Object().GetInChildren<Label>(true);
    text.Rect().SetPlace(Placement::Side(Anchor::Bottom, 36, {6, 6}));
    text.SetSizeRange(14, 22);
    AddSign(button.Object(), icon, Placement::At(Anchor::Top, {0, -14}, {54, 54}));
    SetSound(button, AudioUiController::UiSoundType::Popup);
    button.clicked.Subscribe(button, std::move(action));
    return button;
}

LobbyUi Content::AddLobbyUi(const SceneUi& scene) {
    const LobbyUi lobby{scene, AddButtonGrid(scene.screen)};
    AddPlayerStrip(lobby.screen);
    AddPlayButton(lobby.screen);

    // The buttons, in their order
    AddLoadout(lobby);
    return lobby;
}
