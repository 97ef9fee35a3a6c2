/*
 * Holds configuration as three maps of text: defaults, fetched values and active values. A fetch
 * fills only the fetched map; activation copies it to the active one and saves it, and the
 * constructor loads that copy at the next launch. Lookups never see fetched values that haven't
 * been activated. Conversion to numbers or truth values happens at reading, so a badly typed value
 * fails there and not at the fetch.
 */
#include "engine/sdk/FirebaseRemoteConfig.h"

#include "engine/storage/Files.h"
#include "engine/tasks/Waits.h"
#include "engine/text/ParseNumber.h"
#include "engine/text/TimeText.h"

#include <algorithm>
#include <array>

namespace engine {

namespace {

// Matching is exact and case-sensitive: "true" is accepted, "True" throws.
constexpr std::array truths{"1", "true", "t", "yes", "y", "on"};
constexpr std::array falsehoods{"0", "false", "f", "no", "n", "off", ""};

std::filesystem::path ActiveValuesPath() { return DataFolder() / "remote_config_active.json"; }

template <class T>
T Read(const std::string& text, const char* type) {
    if (const auto number = ParseNumber<T>(text)) return *number;
    throw std::invalid_argument("'" + text + "' is not a " + type);
}

}  // namespace

int64_t ConfigValue::LongValue() const {
    // A key that was never set reads as 0, without an attempt to parse its text.
    return source == ValueSource::StaticValue ? 0 : Read<int64_t>(text, "whole number");
}
double ConfigValue::DoubleValue() const {
    return source == ValueSource::StaticValue ? 0 : Read<double>(text, "number");
}
bool ConfigValue::BooleanValue() const {
    if (std::ranges::count(truths, text)) return true;
    if (std::ranges::count(falsehoods, text)) return false;
    throw std::invalid_argument("'" + text + "' is not a truth value");
}

FirebaseRemoteConfig& FirebaseRemoteConfig::DefaultInstance() {
    static auto& instance = *new FirebaseRemoteConfig;
    return instance;
}

RemoteConfigAnswers& FirebaseRemoteConfig::Answers() {
    static auto& answers = *new RemoteConfigAnswers;
    return answers;
}

FirebaseRemoteConfig::FirebaseRemoteConfig() {
    auto text = ReadFile(ActiveValuesPath());
    if (!text) return;
    try {
        Json json = ParseJson(*text);
        // Assigned before the time is read, so a file with good values but a bad time still
        // supplies its values.
        _active = ToValues(json.at("values"));
        _info.fetchTime = FromUnixMilliseconds(json.at("fetchTime").get<int64_t>());
    } catch (const std::exception& error) {
        Log::Exception(error, "FirebaseRemoteConfig");
    }
    // Without this, activating before any fetch would replace the saved values with an empty map.
    _fetched = _active;
}

FirebaseRemoteConfig::Values FirebaseRemoteConfig::ToValues(const Json& json) {
    if (!json.is_object()) throw std::invalid_argument("Remote values are not a JSON object");
    Values values;
    // Strings are taken without JSON quotes, so "5" and 5 both end up as the text 5.
    for (auto& [key, value] : json.items()) values[key] = value.is_string() ? value.get<std::string>() : ToText(value);
    return values;
}

Task<ConfigInfo> FirebaseRemoteConfig::EnsureInitializedAsync() {
    co_await NextFrame();
    co_return Info();
}

Task<> FirebaseRemoteConfig::SetDefaultsAsync(Json defaults) {
    // Replaces the whole earlier set; if the conversion throws, that set stays.
    _defaults = ToValues(defaults);
    co_return;
}

Task<> FirebaseRemoteConfig::FetchAsync(double) {
    const RemoteConfigAnswers& answers = Answers();
    _info.lastFetchStatus = LastFetchStatus::Pending;
    co_await DelayReal(answers.seconds);
    // Failure is recorded up front, so any throw below, also from reading or parsing the file,
    // leaves the right status behind.
    _info.lastFetchStatus = LastFetchStatus::Failure;
    _info.lastFetchFailureReason = FetchFailureReason::Error;
    if (answers.isThrottled) {
        _info.lastFetchFailureReason = FetchFailureReason::Throttled;
        _info.throttledEndTime = Time::Utc() + std::chrono::hours(1);
        throw std::runtime_error("Fetches are throttled");
    }
    if (!answers.fetchError.empty()) throw std::runtime_error(answers.fetchError);

    // A missing file counts as a successful, empty fetch.
    auto text = ReadFile(answers.source.empty() ? DataFolder() / "remote_config.json" : answers.source);
    // Parsing finishes before the assignment, so a malformed file keeps the previously fetched
    // values.
    _fetched = text ? ToValues(ParseJson(*text)) : Values();
    _info.lastFetchStatus = LastFetchStatus::Success;
    _info.fetchTime = Time::Utc();
}

Task<bool> FirebaseRemoteConfig::ActivateAsync() {
    // Compared by content before the copy: fetching an unchanged file and activating it gives
    // false.
    bool isNew = _active != _fetched;
    _active = _fetched;
    // Saved even when no value changed, because the fetch time may be newer.
    WriteFile(ActiveValuesPath(), ToText({{"fetchTime", UnixMilliseconds(_info.fetchTime)}, {"values", _active}}));
    co_return isNew;
}

ConfigInfo FirebaseRemoteConfig::Info() const {
    // EnsureInitializedAsync reads through here too, so it fails with the same error.
    if (!Answers().infoError.empty()) throw std::out_of_range(Answers().infoError);
    return _info;
}

ConfigValue FirebaseRemoteConfig::GetValue(const std::string& key) const {
    // An active value hides the default for its key, even when both texts are equal.
    if (auto place = _active.find(key); place != _active.end()) return {place->second, ValueSource::RemoteValue};
    if (auto place = _defaults.find(key); place != _defaults.end()) return {place->second, ValueSource::DefaultValue};
    return {};
}

std::map<std::string, ConfigValue> FirebaseRemoteConfig::AllValues() const {
    std::map<std::string, ConfigValue> all;
    for (auto& [key, text] : _active) all[key] = {text, ValueSource::RemoteValue};
    // Keeps entries that exist already: active a=1 with defaults a=2, b=3 gives a=1 as remote and
    // b=3 as default.
    for (auto& [key, text] : _defaults) all.try_emplace(key, ConfigValue{text, ValueSource::DefaultValue});
    return all;
}

}  // namespace engine
