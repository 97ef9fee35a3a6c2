/*
 * Turns a status line kind into localised text, with a countdown if the server is unavailable.
 */
#include "game/app/connection/ConnectionTexts.h"

#include "engine/math/Rounding.h"
#include "game/localisation/LocalizationManager.h"
#include "game/sdk/TessaroInit.h"

namespace Project::App {

std::string ConnectionTexts::StatusLine(StatusLineKind kind, std::optional<double> nextAttemptIn) {
    if (kind == StatusLineKind::None || !Tessaro::TessaroInit::HasTexts()) return "";
    const std::string key = fmt::format("Connection.Status.{}", kind);
    if (kind != StatusLineKind::ServerUnavailable) return LocalizationManager::GetText(key);
    // Rounds up, so 0.2 seconds left still read as 1. At 0 or without a known time, the key ending
    // in "Now" is used.
    const int seconds = engine::ToWhole<int>(std::ceil(nextAttemptIn.value_or(0)));
    return seconds > 0 ? LocalizationManager::GetText(key, seconds) : LocalizationManager::GetText(key + "Now");
}

}  // namespace Project::App
