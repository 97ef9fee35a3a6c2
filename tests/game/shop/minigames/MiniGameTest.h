// One mini-game in its real window, for a player with coins.
#pragma once

#include "content/minigames/Machines.h"
#include "content/pictures/Currencies.h"
#include "content/ui/SceneUi.h"
#include "engine/math/Random.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/shop/minigames/GameControllerBase.h"
#include "game/shop/minigames/MiniGamesHost.h"
#include "tests/game/support/Stage.h"
#include "tests/support/Finger.h"

namespace engine::test {

// Base of the mini-game tests. A test calls Open first, since the price, the parts of the window
// and the state of play are all read through the window and game that it sets.
class MiniGameTest : public testing::Test {
protected:
    MiniGameTest() {
        // A fixed seed makes each run draw the same numbers.
        Random::Shared() = Random(18);
        MiniGames::InstallProfileHooks();
        SetCoins(1000);
    }

    // Loads a new scene with the window in it and points window and game at the new objects, so
    // references from an earlier call must not be used afterwards. Controller has to be the type
    // that the window really holds.
    template <class Controller = MiniGames::GameControllerBase>
    Controller& Open(const Template& made) {
        stage.Load([&] {
            SceneObject::Create("Controls").Add<LobbyStateController>();
            Content::AddSceneUi();
            window = made.Instantiate().Get<MiniGames::MiniGame>();
        });
        window->Open();
        game = window->Object().GetInChildren<MiniGames::GameControllerBase>();
        frames.Run(40);
        return *game.As<Controller>();
    }

    template <class Settings>
    static Settings SettingsOf() {
        return *Assets::FindAll<Settings>(MiniGamesSettings::Folder).at(0);
    }

    // Looked up at each call, so it follows a profile that a test puts in place of the old one.
    static ResourceData& Purse() { return DataBase::PlayerData().progress.resource; }
    static int32_t Coins() { return Purse().GetAmmount(ResourceType::Obolin); }
    static void SetCoins(int32_t coins) { Purse().resources[ResourceType::Obolin] = coins; }
    int32_t Price() const { return game->_paidStartElement->Price(); }

    SceneObject& Part(const std::string& path) const { return *window->_miniGameObj->Find(path); }
    void TapStart() { Finger(frames).Tap(Part("Panel/Start")); }
    // Read from the exit button, which is locked for as long as a play runs.
    bool IsPlaying() const { return !window->_exitButton->IsInteractable(); }
    bool IsRewardShown() const { return game->_popupPanel->Object().IsActive(); }
    /// Runs frames until the play is lost or its reward is shown.
    bool RunToResult(double frameSeconds = 0.1) {
        // Also true at once if no play has begun, so a test that must know that one did checks
        // IsPlaying first.
        return frames.RunUntil([this] { return !IsPlaying() || IsRewardShown(); }, 15, frameSeconds);
    }

    static Resource Read(const Picture& icon, const Label& amount) {
        // Any sprite but the gem's counts as coins.
        const bool isGem = icon.sprite == SpriteOf(ResourceType::Gem);
        return {isGem ? ResourceType::Gem : ResourceType::Obolin, std::stoi(amount.Text())};
    }
    Resource Shown() const { return Read(*game->_popupPanel->_rewardImage, *game->_popupPanel->_rewardText); }

    Stage stage;
    // Bound to a member of stage, which therefore has to be declared before it.
    Frames& frames = stage.frames;
    LogRecorder log;
    Ref<MiniGames::MiniGame> window;
    Ref<MiniGames::GameControllerBase> game;
};

}  // namespace engine::test
