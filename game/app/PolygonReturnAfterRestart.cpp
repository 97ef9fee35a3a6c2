/*
 * Remembers the last online mode in the preferences and, at the next startup, combines it with how
 * the previous run ended to choose between the polygon and the lobby. The two methods share two
 * stored keys: the mode name and the number of returns in a row. Only entering a different mode
 * resets the count.
 */
#include "game/app/PolygonReturnAfterRestart.h"

#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "engine/text/EnumNames.h"
#include "game/diagnostics/PreviousRunExit.h"

namespace Project::App {

using engine::Preferences;

namespace {

/// A full disk must not keep the player from entering a room.
void Save() {
    try {
        Preferences::Save();
    } catch (const std::exception& error) {
        engine::Log::Warning("[Restart] the last mode was not saved: {}", error.what());
    }
}

}  // namespace

void PolygonReturnAfterRestart::RememberOnlineMode(GameModeType mode) {
    const std::string name = engine::EnumName(mode);
    const bool endsRow = mode != GameModeType::Polygon && Preferences::GetInt(ReturnsInRowKey) != 0;
    // Writes nothing when neither the name nor the count would change, as on entering the polygon
    // again.
    if (!endsRow && Preferences::GetText(LastModeKey) == name) return;
    Preferences::SetText(LastModeKey, name);
    if (endsRow) Preferences::SetInt(ReturnsInRowKey, 0);
    Save();
}

bool PolygonReturnAfterRestart::ShouldReturn() {
    const auto& exit = PreviousRunExit::Current();
    const std::string mode = Preferences::GetText(LastModeKey);
    const int returns = Preferences::GetInt(ReturnsInRowKey);
    const bool diedJustNow = exit && exit->DiedUnexpectedly() && exit->agoMs <= MaxDeathAgeMs;
    // With a limit of 3, stored counts 0, 1 and 2 allow a return and 3 leads to the lobby.
    const bool result = diedJustNow && mode == engine::EnumName(GameModeType::Polygon) && returns < MaxReturnsInRow;
    engine::Log::Info("[Restart] прошлый запуск: {}; последний режим {}, возвратов в полигон подряд {} - {}",
                      exit ? exit->Describe() : "причина неизвестна", mode.empty() ? "неизвестен" : mode, returns,
                      result ? "возвращаем в полигон" : "ведём в лобби");
    if (result) {
        // Counted before the return takes place, so a crash during it counts too.
        Preferences::SetInt(ReturnsInRowKey, returns + 1);
        Save();
    }
    return result;
}

}  // namespace Project::App
