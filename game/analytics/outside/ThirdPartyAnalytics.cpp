/*
 * Carries the testers' setting through to every registered service and records in the preferences
 * which ones were stopped. When the mode changes, ApplyAll compares the state wanted for each
 * service with the last one known and calls its switch only if they differ. SubscribeAtLaunch
 * empties the registry, so it has to run before any service registers.
 */
#include "game/analytics/outside/ThirdPartyAnalytics.h"

#include "engine/storage/Preferences.h"
#include "game/diagnostics/tester/TesterMode.h"

#include <map>

using engine::Preferences;

namespace {

using OutsideSdk = ThirdPartyAnalytics::Sdk;

struct Registry {
    std::map<OutsideSdk, bool> current;  ///< true: stopped from here
    std::map<OutsideSdk, ThirdPartyAnalytics::Switch> switches;
    engine::Subscription modeChanged;
};

Registry& Switches() {
    static auto& registry = *new Registry;
    return registry;
}

/// Outlives the process: a service may remember that it was stopped.
std::string OffKey(OutsideSdk sdk) { return "TesterMode.SdkOff." + engine::EnumName(sdk); }

void Remember(OutsideSdk sdk, bool off) {
    Switches().current[sdk] = off;
    if (off) {
        Preferences::SetInt(OffKey(sdk), 1);
    } else {
        Preferences::Delete(OffKey(sdk));
    }
    Preferences::Save();
    engine::Log::Warning("[TesterMode] {}: {}", sdk, off ? "выключен на тестовом устройстве" : "включён обратно");
}

void ApplyTo(OutsideSdk sdk) {
    const auto wanted = ThirdPartyAnalytics::Wanted(sdk);
    const auto setter = Switches().switches.find(sdk);
    // With no wanted state the service keeps its own default, so one that was never stopped isn't
    // touched.
    if (!wanted || setter == Switches().switches.end()) return;
    if (auto known = Switches().current.find(sdk); known != Switches().current.end() && known->second == *wanted)
        return;
    try {
        setter->second(*wanted);
    } catch (const std::exception& error) {  // the next change tries again
        engine::Log::Exception(error);
        return;
    }
    // Reached only if the switch didn't throw, so a failed call leaves both the known state and
    // the stored key as they were.
    Remember(sdk, *wanted);
}

void ApplyAll() {
    // Walks a copy, so a registration made from inside a switch doesn't alter the loop; ApplyTo
    // looks up the current switch itself.
    const auto registered = Switches().switches;
    for (auto& [sdk, setter] : registered) ApplyTo(sdk);
}

}  // namespace

bool ThirdPartyAnalytics::Off() { return TesterMode::Get(TesterSetting::ThirdPartyAnalyticsOff); }

std::optional<bool> ThirdPartyAnalytics::Wanted(OutsideSdk sdk) {
    if (Off()) return true;
    // A stored 1 with the mode now off yields false, which restarts the service. Remember then
    // deletes the key, and later calls give nullopt.
    return Preferences::GetInt(OffKey(sdk)) == 1 ? std::optional(false) : std::nullopt;
}

void ThirdPartyAnalytics::Started(OutsideSdk sdk, std::optional<bool> off) {
    if (off) Remember(sdk, *off);
}

void ThirdPartyAnalytics::Register(OutsideSdk sdk, Switch setter) {
    Switches().switches[sdk] = std::move(setter);
    ApplyTo(sdk);
}

void ThirdPartyAnalytics::SubscribeAtLaunch() {
    Switches().current.clear();
    Switches().switches.clear();
    Switches().modeChanged = TesterMode::Changed().Subscribe(ApplyAll);
}
