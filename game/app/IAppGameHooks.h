// The hooks through which the app flow calls the game.
#pragma once

#include "engine/tasks/Task.h"
#include "game/app/connection/AppNotice.h"
#include "game/net/contracts/GameModes.h"
#include "game/net/contracts/LocalizedTexts.h"

namespace Project::App {

class IAppGameHooks {
public:
    virtual ~IAppGameHooks() = default;

    /// Before a player who is alone gets a seat in a match.
    virtual engine::Task<> BeforeSoloMatchAsync(Contracts::GameMode mode, engine::CancellationToken cancellation) = 0;
    /// Shows a short notice; `value` is formatted into its text.
    virtual void ShowNotice(AppNotice notice, int value = 0) = 0;
    virtual void ShowServerText(const Contracts::TextByLanguage& text) = 0;
    /// `source` says who asked for the update: "api", "node" or "game_server".
    virtual void ShowUpdateRequired(const std::string& source) = 0;
    virtual void SaveProgress() = 0;
    virtual void RememberOnlineMode(Contracts::GameMode mode) = 0;
};

}  // namespace Project::App
