/*
 * Stores the choice as two integers in the preferences, one that says whether there is a choice
 * and one that says which. NextConfigs reads them afresh, while Configs keeps its first reading
 * for the whole run. Parse turns typed words into the same choice.
 */
#include "game/config/LaunchOverrides.h"

#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Unicode.h"

using engine::Log;
using engine::Preferences;

namespace {

constexpr int32_t DevValue = 0;
constexpr int32_t ProdValue = -1;

}  // namespace

std::optional<ConfigsChoice> LaunchOverrides::Configs() {
    // A static local is initialized once, so the first call settles the value and the warning
    // appears at most once.
    static const auto configs = [] {
        auto stored = NextConfigs();
        if (stored) Log::Warning("[LaunchOverrides] Из тестового окна: конфиги {}", *stored);
        return stored;
    }();
    return configs;
}

std::optional<ConfigsChoice> LaunchOverrides::NextConfigs() {
    return Decode(Preferences::GetInt(ForceRegionKey), Preferences::GetInt(ForcedRegionKey, ProdValue));
}

void LaunchOverrides::SaveForNextLaunch(ConfigsChoice configs) {
    // Fixes this run's value before the keys change. Otherwise a first call to Configs after the
    // save would return the new choice already in this run.
    Configs();
    Preferences::SetInt(ForceRegionKey, 1);
    Preferences::SetInt(ForcedRegionKey, configs == ConfigsChoice::Dev ? DevValue : ProdValue);
    Preferences::Save();
    Log::Warning("[LaunchOverrides] Со следующего запуска конфиги: {}", configs);
}

std::optional<ConfigsChoice> LaunchOverrides::Parse(std::string_view text) {
    const std::string word = engine::ToLower(engine::Trim(text));
    if (word == "dev") return ConfigsChoice::Dev;
    // The region names don't pick a folder: both mean Prod, which leaves the choice to the
    // player's region.
    for (const char* production : {"prod", "off", "auto", "ru", "usa"}) {
        if (word == production) return ConfigsChoice::Prod;
    }
    return {};
}

std::optional<ConfigsChoice> LaunchOverrides::Decode(int32_t forceRegion, int32_t forcedRegion) {
    if (forceRegion != 1) return {};
    // With the first value at 1, 0 gives Dev and anything else Prod, as does a missing second key,
    // which is read as -1.
    return forcedRegion == DevValue ? ConfigsChoice::Dev : ConfigsChoice::Prod;
}
