/*
 * Passes the app flow's hooks on to the game's own systems: match start, notices, updates, saves
 * and the polygon return. It keeps no state, so what a call does depends on what those systems
 * hold at that moment.
 */
#include "game/app/GameHooks.h"

#include "game/app/MatchStartFlow.h"
#include "game/app/PolygonReturnAfterRestart.h"
#include "game/app/connection/NoticeQueue.h"
#include "game/config/AppUpdateGate.h"
#include "game/localisation/LocalizationManager.h"
#include "game/profile/DataBase.h"
#include "game/profile/SaveLoadData.h"

namespace Project::App {

using namespace engine;
using Contracts::GameModes;

Task<> GameHooks::BeforeSoloMatchAsync(Contracts::GameMode mode, CancellationToken cancellation) {
    const auto offer = MatchStartFlow::BeforeMatchAsync();
    // With no handler set, an empty Task is returned and the match start has nothing to wait for.
    return offer ? offer(GameModes::ToGameModeType(mode), std::move(cancellation)) : Task<>();
}

void GameHooks::ShowNotice(AppNotice notice, int value) { NoticeQueue::Send(notice, value); }

void GameHooks::ShowServerText(const Contracts::TextByLanguage& text) {
    // Captures the text by value because the notice queue gets this function and may call it after
    // the argument is gone. The language is read at each call.
    const auto translate = [text] {
        const std::string language = Tessaro::LanguageCode(LocalizationManager::CurrentLanguage());
        return Contracts::LocalizedTexts::Pick(text, language);
    };
    // Nothing is queued if no translation is found now. A later call that finds none gives an
    // empty text.
    if (translate()) NoticeQueue::Send([translate] { return translate().value_or(""); });
}

void GameHooks::ShowUpdateRequired(const std::string& source) { AppUpdateGate::RequireFromServer(source); }

void GameHooks::SaveProgress() {
    // Without loaded progress there is nothing to write, so it only warns and returns.
    if (!DataBase::HasPlayerData()) return Log::Warning("[GameHooks] nothing to save: progress is not loaded.");
    SaveLoadData::SaveData(DataBase::PlayerData().progress);
}

void GameHooks::RememberOnlineMode(Contracts::GameMode mode) {
    PolygonReturnAfterRestart::RememberOnlineMode(GameModes::ToGameModeType(mode));
}

void GameHooks::ReloadPage() {
    Log::Warning("[GameHooks] page reload requested by the player");
    Log::Error("<color=red><b>НАДО ПЕРЕЗАГРУЗИТЬ СТРАНИЦУ</b></color> (перезагрузка есть только в веб-сборке)");
}

}  // namespace Project::App
