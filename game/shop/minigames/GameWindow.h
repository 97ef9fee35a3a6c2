// The window of a mini-game: loads the game's settings and initialises its controller with them.
#pragma once

#include "engine/assets/Assets.h"
#include "engine/core/TypeName.h"
#include "game/sdk/minigames/MiniGame.h"
#include "game/shop/minigames/MiniGamesSettings.h"

namespace MiniGames {

// Ties a mini-game window to a controller and one settings asset. The controller's type must offer
// the setters, Init overload and events used below.
template <class Controller, class Settings>
class GameWindow : public MiniGame {
public:
    // Set by the scene
    engine::Ref<Controller> _gameController;

    void OnCreate() override {
        const auto found = engine::Assets::FindAll<Settings>(MiniGamesSettings::Folder);
        const auto type = engine::ShortTypeName(typeid(Settings));
        // Exactly one settings asset must exist: none or several throw, rather than one being
        // picked by chance.
        if (found.empty()) throw std::runtime_error(fmt::format("Отсутствует файл {}!", type));
        if (found.size() > 1) throw std::runtime_error(fmt::format("Должен быть только один файл {}!", type));
        _settings = found.front();
        Init();
    }

    // Needs _settings, so OnCreate loads them first. The coin icon is set before the controller's
    // Init, because Build may already display prizes that use it.
    void Init() override {
        MiniGame::Init();
        _gameController->SetPaidStart(_settings->PaidStartPrice);
        _gameController->SetCoinIcon(_settings->CurrencyIcon);
        _gameController->Init(*_settings);
        _gameController->OnStartingGame.Subscribe(*this, [this] { OnStartGame(); });
        _gameController->OnEndinggGame.Subscribe(*this, [this] { OnEndGame(); });
    }

private:
    std::shared_ptr<const Settings> _settings;
};

}  // namespace MiniGames
