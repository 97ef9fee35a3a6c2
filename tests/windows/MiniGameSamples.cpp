/*
 * Registers window samples for the mini-games: the lobby that leads to them and the game windows
 * themselves. Menu and Game each turn a few arguments into a WindowSample, whose first lambda
 * builds the scene objects and whose second opens and fills them. The list is made during static
 * initialisation and the lambdas run later, so what they capture has to last until then.
 */
#include "content/menus/LobbyMenus.h"
#include "content/minigames/Machines.h"
#include "content/pictures/Currencies.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "game/profile/DataBase.h"
#include "game/sdk/minigames/MiniGame.h"
#include "game/shop/minigames/GameControllerBase.h"
#include "tests/windows/WindowList.h"

namespace engine::test {
namespace {

using Controller = MiniGames::GameControllerBase;

// The name must belong to a root in the object's scene, since the search result is dereferenced as
// it is.
SceneObject& RootBeside(const SceneObject& object, std::string_view name) {
    const auto& roots = object.GetScene().Roots();
    return **std::ranges::find(roots, name, &SceneObject::name);
}

WindowSample Menu(const std::string& name, bool isConfirmed) {
    return {"MiniGames" + name,
            [isConfirmed](const Content::SceneUi& ui) -> SceneObject& {
                // Stored before the tile is clicked: apart from the sample name, this flag is all
                // that differs between Offer and Choice.
                Preferences::SetInt("saveConfirmMinigames", isConfirmed);
                Preferences::Save();
                Content::AddLobbyUi(ui);
                return RootBeside(ui.screen, "Sdk Canvas");
            },
            [](SceneObject& root, Frames&) { Click(RootBeside(root, "Ui"), "MiniGames.Tile"); }};
}

/// `cover` names an overlay to show over the game; only that overlay is checked.
WindowSample Game(const std::string& name, const Template& window, const char* cover = "",
                  void (*show)(Controller&) = nullptr) {
    // The template is captured by reference and must outlive the sample. An empty `cover` selects
    // the whole window.
    return {"MiniGame" + name,
            [&window, cover](auto&) -> SceneObject& {
                DataBase::PlayerData().progress.resource.resources[ResourceType::Obolin] = 12500;
                SceneObject& root = window.Instantiate();
                return *cover ? *root.Find(cover) : root;
            },
            [show](SceneObject& shown, Frames&) {
                // `shown` may be an overlay inside the game, so the game is sought upwards from it
                // and the controller downwards from the game.
                const auto game = shown.GetInParents<MiniGames::MiniGame>();
                game->Open();
                if (show) show(*game->Object().GetInChildren<Controller>());
            }};
}

const WindowList miniGameWindows({
    Menu("Offer", false),
    Menu("Choice", true),
    Game("Slots", Content::SlotMachineWindow),
    Game("Wheel", Content::LuckyWheelWindow),
    Game("Knife", Content::HitRewardWindow),
    Game("Drop", Content::CoinDropWindow),
    Game("Reward", Content::SlotMachineWindow, "Window/Reward",
         [](Controller& game) { game._popupPanel->Show(SpriteOf(ResourceType::Obolin), 300); }),
    Game("TooFewCoins", Content::SlotMachineWindow, "Window/Launch From Ad",
         [](Controller& game) { game._panelLaunchFromAd->Show({}, SpriteOf(ResourceType::Obolin)); }),
});

}  // namespace
}  // namespace engine::test
