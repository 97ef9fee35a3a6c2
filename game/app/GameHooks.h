// The game's implementation of the app flow's hooks.
#pragma once

#include "game/app/IAppGameHooks.h"

namespace Project::App {

class GameHooks final : public IAppGameHooks {
public:
    engine::Task<> BeforeSoloMatchAsync(Contracts::GameMode mode, engine::CancellationToken cancellation) override;
    void ShowNotice(AppNotice notice, int value) override;
    void ShowServerText(const Contracts::TextByLanguage& text) override;
    void ShowUpdateRequired(const std::string& source) override;
    void SaveProgress() override;
    void RememberOnlineMode(Contracts::GameMode mode) override;

    /// Only a web page can be reloaded: here it is just logged.
    static void ReloadPage();
};

}  // namespace Project::App
