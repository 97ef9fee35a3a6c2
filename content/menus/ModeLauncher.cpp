/*
 * Builds the window where a player picks a mode, with one card for each entry of the Modes table,
 * in its order. A card is a button that carries the components for changing room and for locking;
 * its icon and texts lie in a separate face, so that a lock can treat them as one. A click also
 * closes the window.
 */
#include "content/menus/ModeLauncher.h"

#include "content/menus/Modes.h"
#include "content/ui/WindowFrame.h"
#include "engine/ui/CanvasGroup.h"
#include "game/menus/lobby/LobbyWindows.h"
#include "game/menus/lobby/ModeLocks.h"
#include "game/menus/results/ChangeRoomButton.h"

using namespace engine;
using namespace Content;

namespace {

void AddLock(SceneObject& card, SceneObject& face, const char* hintKey) {
    card.Add<CanvasGroup>();
    card.Add<GameModeLockButton>([&](GameModeLockButton& lock) {
        // The face is the locked content, while the sign and the hint hang on the card beside it.
        // Inside the face they would be part of what is locked.
        lock._lockedContent = {face};
        lock._lockSign = AddSign(card, Icon::Lock, Placement::At(Anchor::TopRight, {-22, -22}, {56, 56})).Object();
        lock._hint = AddText(card, hintKey, Placement::Fill(32), TextLook::Heading, Anchor::Center).Object();
        lock._hint->SetActive(false);
    });
}

void AddCard(SceneObject& row, const Mode& mode, UI::Window& window) {
    // The button's own text stays empty, because the mode's name is written on the face below the
    // icon.
    PushButton& button = ui.Button(row, mode.name, "", Placement::Sized(0, 0), ButtonLook::Accent);
    SceneObject& card = button.Object();
    Picture& plate = *card.Get<Picture>();
    plate.color = mode.color;
    plate.plate = {.radius = 22, .bottomShade = {0.5f, 0.5f, 0.6f, 1}, .shadowBlur = 16};

    SceneObject& face = AddArea(card, "Face");
    AddSign(face, SpriteOf(mode.icon), Placement::At(Anchor::Top, {0, -64}, {180, 180}));
    AddText(face, mode.name, Placement::Side(Anchor::Top, 64, {20, 280}), TextLook::Heading, Anchor::Center)
        .SetSizeRange(24, 46);
    // Counted from the top, the icon ends at 64 + 180 = 244, the name fills 280 to 344, and this
    // place 356 to 476. The description and the party lock's reason share it, so they must not
    // show together.
    const Placement below = Placement::Side(Anchor::Top, 120, {32, 356});
    Label& about = AddText(face, mode.about, below, TextLook::Small, Anchor::Top);

    card.Add<ChangeRoomButton>([&](ChangeRoomButton& change) {
        change._gameMode = mode.type;
        change._trackLobbyMatchSelection = true;
    });
    card.Add<LockButonIfInParty>([&](LockButonIfInParty& lock) {
        lock._reason = AddValue(face, "Reason", below, TextLook::Small, Anchor::Top);
        lock._unlocked = about.Object();
    });
    // In the present table only the duel has a hint, so the other cards get no lock of this kind.
    if (mode.lockHint) AddLock(card, face, mode.lockHint);
    button.clicked.Subscribe(window, [&window] { window.Close(); });
}

}  // namespace

UI::Window& Content::AddModeLauncher() {
    const WindowFrame frame = AddWindowFrame("Mode Launcher", "Lobby.Modes", {1360, 700});
    auto& window = frame.Add<GameModeLauncherWindow>([](auto& made) { made._state = ControlState::DontMoveAndRotate; });
    SceneObject& row = AddEvenRow(frame.body, "Modes", Placement::Fill(), 28);
    for (const Mode& mode : Modes) AddCard(row, mode, window);
    return window;
}
