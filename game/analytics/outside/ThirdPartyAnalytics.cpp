#include "game/analytics/outside/ThirdPartyAnalytics.h"

#include "engine/storage/Preferences.h"
#include "game/diagnostics/tester/TesterMode.h"

#include <map>

using engine::Preferences;

namespace {

using Sdk = ThirdPartyAnalytics::Sdk;

struct Registry {
    std::map<Sdk, bool> current;  ///< true: stopped from here
    std::map<Sdk, ThirdPartyAnalytics::Switch> switches;
    engine::Subscription modeChanged;
};

Registry& State() {
    static auto& registry = *new Registry;
    return registry;
}

/// Outlives the process: a service may remember that it was stopped.
std::string OffKey(Sdk sdk) { return "TesterMode.SdkOff." + engine::EnumName(sdk); }

void Remember(Sdk sdk, bool off) {
    State().current[sdk] = off;
    if (off) {
        Preferences::SetInt(OffKey(sdk), 1);
    } else {
        Preferences::Delete(OffKey(sdk));
    }
    Preferences::Save();
    engine::Log::Warning("[TesterMode] {}: {}", sdk, off ? "выключен на тестовом устройстве" : "включён обратно");
}

void Apply(Sdk sdk) {
    const auto wanted = ThirdPartyAnalytics::Wanted(sdk);
    const auto setter = State().switches.find(sdk);
    if (!wanted || setter == State().switches.end()) return;
    if (auto known = State().current.find(sdk); known != State().current.end() && known->second == *wanted) return;
    try {
        setter->second(*wanted);
    } catch (const std::exception& error) {  // the next change tries again
        engine::Log::Exception(error);
        return;
    }
    Remember(sdk, *wanted);
}

void ApplyAll() {
    const auto registered = State().switches;
    for (auto& [sdk, setter] : registered) Apply(sdk);
}

}  // namespace

bool ThirdPartyAnalytics::Off() { return TesterMode::Get(TesterSetting::ThirdPartyAnalyticsOff); }

std::optional<bool> ThirdPartyAnalytics::Wanted(Sdk sdk) {
    if (Off()) return true;
    return Preferences::GetInt(OffKey(sdk)) == 1 ? std::optional(false) : std::nullopt;
}

void ThirdPartyAnalytics::Started(Sdk sdk, std::optional<bool> off) {
    if (off) Remember(sdk, *off);
}

void ThirdPartyAnalytics::Register(Sdk sdk, Switch setter) {
    State().switches[sdk] = std::move(setter);
    Apply(sdk);
}

void ThirdPartyAnalytics::SubscribeAtLaunch() {
    State().current.clear();
    State().switches.clear();
    State().modeChanged = TesterMode::Changed().Subscribe(ApplyAll);
}
