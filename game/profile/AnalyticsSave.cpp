/*
 * Adds an event name to the current profile only if it is not there yet, and SaveEvent saves only
 * after such an addition. DataBase::PlayerData throws without a loaded profile.
 */
#include "game/profile/AnalyticsSave.h"

#include "game/profile/DataBase.h"

bool AnalyticsSave::HasEvent(std::string_view name) {
    return std::ranges::count(DataBase::PlayerData().progress.analyticsEvents.events, name) > 0;
}

bool AnalyticsSave::TryAddEvent(std::string_view name) {
    if (HasEvent(name)) return false;
    DataBase::PlayerData().progress.analyticsEvents.events.emplace_back(name);
    return true;
}

bool AnalyticsSave::SaveEvent(std::string_view name) {
    if (!TryAddEvent(name)) return false;
    DataBase::PlayerData().progress.Save();
    return true;
}
