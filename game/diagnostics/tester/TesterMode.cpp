/*
 * Holds the device's tester mark and settings in the preferences, with a copy in memory that Load
 * fills on first use. For a tester a setting is on unless its bit stands in one of two masks: off,
 * which is saved, or offUntilRestart, which lives in memory only. TurnOn, TurnOff and Set update
 * the memory and the preferences first and then call Report, so subscribers to Changed find the
 * new values.
 */
#include "game/diagnostics/tester/TesterMode.h"

#include "engine/storage/Preferences.h"
#include "engine/text/EnumNames.h"
#include "game/diagnostics/cloudlog/CloudLog.h"
#include "game/diagnostics/tester/TesterRegistry.h"

#include <atomic>

using engine::Log;
using engine::Preferences;

namespace {

constexpr const char* StateKey = "TesterMode.State";
constexpr TesterSetting Settings[] = {TesterSetting::PasswordFree, TesterSetting::CloudLog,
                                      TesterSetting::ThirdPartyAnalyticsOff};

// State and masks are atomic so that other threads can read them. The flag isLoaded is not, so the
// first Load has to be over before other threads ask.
struct Loaded {
    std::atomic<TesterState> state = TesterState::Undecided;
    std::atomic<int32_t> off = 0;  ///< the bits of settings that are switched off permanently
    std::atomic<int32_t> offUntilRestart = 0;
    bool isLoaded = false;
    engine::Event<> changed;
};

Loaded& Current() {
    static auto& current = *new Loaded;
    return current;
}

// The enumerator's number is the shift: CloudLog is 1 and gives 2, ThirdPartyAnalyticsOff is 2 and
// gives 4.
int32_t Bit(TesterSetting setting) { return 1 << int(setting); }

// The enumerator's name is part of the stored key, so renaming one loses the choice saved under
// it.
std::string OverrideKey(TesterSetting setting) { return "TesterMode.Override." + engine::EnumName(setting); }

/// Every launch keeps the device out of outside analytics again, whatever was tried in the last one.
bool IsKept(TesterSetting setting) { return !TesterMode::Weakens(setting); }

Loaded& Load() {
    Loaded& current = Current();
    if (current.isLoaded) return current;
    const int32_t state = Preferences::GetInt(StateKey, int32_t(TesterState::Undecided));
    // Any other stored number, such as -1, counts as undecided.
    current.state = state == 0 || state == 1 ? TesterState(state) : TesterState::Undecided;
    current.off = 0;
    for (TesterSetting setting : Settings) {
        // A missing key reads as 1, which is on; only switching off is ever stored.
        if (IsKept(setting) && Preferences::GetInt(OverrideKey(setting), 1) != 1) current.off |= Bit(setting);
    }
    current.isLoaded = true;
    return current;
}

void SetState(TesterState state) {
    Loaded& current = Load();
    current.state = state;
    // A new state starts from the defaults, with no override left in memory or in the preferences.
    current.off = 0;
    current.offUntilRestart = 0;
    Preferences::SetInt(StateKey, int32_t(state));
    for (TesterSetting setting : Settings) Preferences::Delete(OverrideKey(setting));
    Preferences::Save();
}

const char* YesOrNo(bool value) { return value ? "да" : "нет"; }
const char* UntilRestart(TesterSetting setting) { return TesterMode::IsUntilRestart(setting) ? " до перезапуска" : ""; }

void Report(std::string_view what) {
    Log::Warning("[TesterMode] {}. {}", what, TesterMode::Describe());
    Current().changed.RaiseGuarded([](const std::exception& error) { Log::Exception(error); });
}

}  // namespace

TesterState TesterMode::State() { return Load().state; }

void TesterMode::TurnOn(std::string_view source) {
    if (IsOn()) return;
    SetState(TesterState::On);
    Report(fmt::format("Устройство стало тестовым ({})", source));
}

void TesterMode::TurnOff() {
    // An undecided device passes this test and becomes Off, which is a decision: the server's list
    // can no longer turn the mode on.
    if (State() == TesterState::Off) return;
    SetState(TesterState::Off);
    Report("Режим тестировщика снят с устройства");
}

bool TesterMode::Get(TesterSetting setting) {
    const Loaded& current = Load();
    // With off at 2 and offUntilRestart at 4 the union is 6, so only PasswordFree, bit 1, is still
    // on.
    return IsOn() && !((current.off | current.offUntilRestart) & Bit(setting));
}

void TesterMode::Set(TesterSetting setting, bool value) {
    if (!IsOn()) return Log::Warning("[TesterMode] {}: режим выключен, настройка не меняется", Name(setting));
    if (value == Get(setting)) return;
    Loaded& current = Current();
    // Both masks and the key are cleared first, so "on" leaves no trace and "off" is recorded in
    // exactly one mask.
    current.off &= ~Bit(setting);
    current.offUntilRestart &= ~Bit(setting);
    Preferences::Delete(OverrideKey(setting));
    if (!value && IsKept(setting)) {
        current.off |= Bit(setting);
        Preferences::SetInt(OverrideKey(setting), 0);
    } else if (!value) {
        current.offUntilRestart |= Bit(setting);
    }
    Preferences::Save();
    Report(fmt::format("{}: {}{}", Name(setting), YesOrNo(value), UntilRestart(setting)));
}

bool TesterMode::IsUntilRestart(TesterSetting setting) { return Load().offUntilRestart & Bit(setting); }

bool TesterMode::HasWeakening() {
    // Get is false for every setting outside the tester mode, so without this test each ordinary
    // device would count as weakened.
    return IsOn() &&
           std::ranges::any_of(Settings, [](TesterSetting setting) { return Weakens(setting) && !Get(setting); });
}

std::string TesterMode::Name(TesterSetting setting) {
    switch (setting) {
        case TesterSetting::PasswordFree: return "окно без пароля";
        case TesterSetting::CloudLog: return "журнал в облако";
        case TesterSetting::ThirdPartyAnalyticsOff: return "Firebase, AppMetrica, AppsFlyer выключены";
    }
    return engine::EnumName(setting);
}

std::string TesterMode::Describe() {
    std::string text = "Режим тестировщика: ";
    if (IsOn()) {
        text += "включён";
        for (TesterSetting setting : Settings) {
            text += fmt::format("; {}: {}{}", Name(setting), YesOrNo(Get(setting)), UntilRestart(setting));
        }
    } else {
        // Tells a device that was taken off from one that never decided.
        text += State() == TesterState::Off ? "снят" : "выключен";
        text += fmt::format("; журнал в облако: {}", YesOrNo(CloudLog::IsEnabled()));
    }
    return text + "; список на сервере: " + TesterRegistry::ServerDescription();
}

engine::Event<>& TesterMode::Changed() { return Current().changed; }

void TesterMode::LoadAtLaunch() {
    Loaded& current = Current();
    // Existing subscriptions are lost here, so TesterRegistry::SyncAtLaunch has to come later.
    // Clearing isLoaded makes Load read the preferences anew.
    current.changed.Clear();
    current.offUntilRestart = 0;
    current.isLoaded = false;
    Load();
}

void TesterMode::LogAtLaunch() { Log::Info("[TesterMode] {}", Describe()); }
