/*
 * Builds the lobby's way into the mini-games: a tile, a window with an illustrated button for each
 * game, and a canvas that also carries an offer dialog and the portal buttons. Pressing the tile
 * opens the choice at once if the controller reports the offer as confirmed; otherwise it asks for
 * the offer, whose confirmation opens the same choice. The table of games pairs each label with
 * the window it opens and the function that draws its picture.
 */
#include "content/minigames/MiniGamesMenu.h"

#include "content/menus/LobbyMenus.h"
#include "content/minigames/Cabinet.h"
#include "content/minigames/Machines.h"
#include "content/pictures/Currencies.h"
#include "game/sdk/TessaroInit.h"
#include "game/sdk/portal/PortalButtons.h"
#include "game/sdk/portal/TessaroUIController.h"
#include "game/shop/minigames/MiniGamesHost.h"

using namespace engine;
using namespace Content;
using namespace Tessaro;
using MiniGames::HostedWindow;

namespace {

void DrawSlots(SceneObject& picture) {
    for (const float x : {-78.f, 0.f, 78.f}) {
        SceneObject& reel = AddPlate(picture, "Reel", Centered({x, 0}, {72, 140}), Color::Rgb(0xFFFBF0), 10).Object();
        // The symbols run from the commonest to the rarest, so this shows the rarest one on all
        // three reels.
        AddSign(reel, MiniGamePictures::Symbols().back(), Placement::Fill(6));
    }
}

void DrawWheel(SceneObject& picture) {
    AddDisc(picture, "Rim", {0, 0}, 200, Brass);
    for (int i = 0; i < 6; ++i) {
        Picture& slice = AddDisc(picture, "Slice", {0, 0}, 180, Color::Hsv(float(i) / 6, 0.7f, 0.95f));
        slice.fill = Fill::Clockwise;
        // The slices are stacked, not laid side by side: they fill 6/6, 5/6, 4/6 and so on down to
        // 1/6 of the circle. Each later one covers all but a sixth of the one before, so they must
        // be added from the largest to the smallest.
        slice.fillAmount = 1 - float(i) / 6;
    }
    AddDisc(picture, "Hub", {0, 0}, 40, Brass);
    AddSign(picture, MiniGamePictures::Pointer(), Centered({0, 96}, {32, 54}));
}

void DrawKnife(SceneObject& picture) {
    for (int ring = 0; ring < 4; ++ring) {
        // The diameters are 200, 150, 100 and 50. Going from the outside in leaves a ring of each
        // disc visible around the next.
        AddDisc(picture, "Ring", {0, 0}, 200 - 50 * float(ring), ring % 2 ? Style::Bad : Color::Rgb(0xE8B070));
    }
    // The picture points upwards, so a turn of 45 degrees aims it up and to the left, at the
    // middle of the target. The middle is about 74 away and half the knife's length is 80, so the
    // tip just reaches it.
    AddSign(picture, MiniGamePictures::Knife(), Centered({52, -52}, {40, 160}))
        .Object()
        .SetLocalRotation(Euler(0, 0, 45));
}

void DrawDrop(SceneObject& picture) {
    for (int row = 0; row < 3; ++row) {
        for (int i = 0; i < row + 2; ++i) {
            // Centres each row on x = 0 and shifts it by half a gap against its neighbours: the
            // first has pegs at -31 and 31, the second at -62, 0 and 62.
            AddDisc(picture, "Peg", {62 * (float(i) - float(row + 1) / 2), 14 - 50 * float(row)}, 20, Color::White);
        }
    }
    AddSign(picture, SpriteOf(ResourceType::Obolin), Centered({6, 68}, {72, 72}));
}

struct Game {
    const char* name;
    // A reference, because the button keeps the template's address and a copy would be a different
    // object. Binding it does not read the template, so it does not matter which file's globals
    // are constructed first.
    const Template& window;
    void (*draw)(SceneObject& picture);
};

// From right to left: TessaroUIController reverses their order.
const Game games[] = {{"MiniGames.Drop", CoinDropWindow, DrawDrop},
                      {"MiniGames.Knife", HitRewardWindow, DrawKnife},
                      {"MiniGames.Wheel", LuckyWheelWindow, DrawWheel},
                      {"MiniGames.Slots", SlotMachineWindow, DrawSlots}};

/// The games' windows are made when this is first opened.
SceneObject& AddChoice(SceneObject& canvas) {
    const WindowFrame frame = AddWindowFrame("Mini-games", "MiniGames.Title", {1300, 600});
    frame.root.SetParent(&canvas, false);
    frame.root.Add<HostedWindow>();
    SceneObject& row = AddEvenRow(frame.body, "Games", Placement::Fill(), 20);
    for (const Game& game : games) {
        PushButton& button = AddButton(row, game.name, Placement::Sized(0, 0));
        LabelOf(button).Rect().SetPlace(Placement::Side(Anchor::Bottom, 92, {12, 14}));
        SetSound(button, AudioUiController::UiSoundType::Popup);
        // An area without a size serves as the origin that the drawing functions place their parts
        // around. It sits 48 above the button's middle to leave the bottom strip to the label.
        game.draw(AddArea(button.Object(), "Picture", Centered({0, 48}, {0, 0})));
        button.Object().Add<MinigameButton>([&](MinigameButton& opener) { opener._miniGame = &game.window; });
    }
    return frame.root;
}

MinigamesPopupHolder& AddOffer(SceneObject& canvas) {
    const Dialog dialog = AddDialog("Mini-games Offer", "MiniGames.Title", "MiniGames.Offer");
    dialog.root.SetParent(&canvas, false);
    dialog.root.Add<HostedWindow>();
    // The holder sits on the canvas and not on the dialog it controls, so hiding the dialog does
    // not switch off the holder.
    return canvas.Add<MinigamesPopupHolder>([&](MinigamesPopupHolder& holder) {
        holder._popupPanel = dialog.root;
        holder._button = dialog.AddAnswer("MiniGames.Confirm", ButtonLook::Accent);
    });
}

/// Only web portals show any of them.
void AddPortalButtons(SceneObject& canvas, TessaroUIController& controller) {
    SceneObject& screen = ui.Screen("Portal", Style::Hud, &canvas).Object();
    SceneObject& column = ui.Column(screen, "Buttons", Placement::At(Anchor::Right, {-36, 0}, {88, 200})).Object();
    const auto add = [&](const char* name, Icon icon) -> PushButton& {
        PushButton& button = AddIconButton(column, name, icon, Placement::Sized(88, 88));
        // Hidden from the start, so the column stays empty until something switches a button on.
        button.Object().SetActive(false);
        return button;
    };
    controller._collectionButton = add("Portal Collection", Icon::Play);
    // This is the one component here that is also handed its button.
    controller._collectionButton->Object().Add<CollectionsButton>()._button = controller._collectionButton;
    controller._leaderboardButton = add("Portal Leaderboard", Icon::Menu);
    controller._leaderboardButton->Object().Add<LeaderboardButton>();
    controller._socialButton = add("Portal Social", Icon::Plus);
    controller._socialButton->Object().Add<SocialButton>();
    controller._loginButton = add("Portal Login", Icon::Lock);
    controller._loginButton->Object().Add<LoginSystem>();
    // The chat entry is stored as a plain object and gets no component of its own here.
    controller._chatButton = add("Portal Chat", Icon::Next).Object();
}

}  // namespace

void Content::AddMiniGames(const LobbyUi& lobby) {
    SceneObject& canvas = SceneObject::Create("Sdk Canvas");
    SceneObject& choice = AddChoice(canvas);
    // The callback sets the popup holder, which the subscription below already needs.
    TessaroUIController& controller = canvas.Add<TessaroUIController>([&](TessaroUIController& made) {
        made._tessaroCanvas = canvas;
        made._minigamesPopupHolder = AddOffer(canvas);
        AddPortalButtons(canvas, made);
    });
    controller._minigamesPopupHolder->OnConfirmMinigames.Subscribe(choice, [&choice] { choice.SetActive(true); });

    // Both captures refer to objects in the scene and not to locals, so they stay usable after
    // this function returns, for as long as the canvas exists.
    lobby.AddButton("MiniGames.Tile", MiniGamePictures::Die(), [&controller, &choice] {
        // Runs on each press, before either path can lead to a game.
        MiniGames::InstallProfileHooks();
        if (controller.IsConfirmMinigames()) return choice.SetActive(true);
        TessaroInit::Instance()->App().ShowMinigamesPopup();
    });
}
