/*
 * Loads the remote configuration in stages and keeps the parsed values for the game to read.
 * LoadAsync runs once: it initializes the service, sets the in-app defaults, applies what is
 * cached, then fetches, activates and applies again. All of it ends up in one shared Values, which
 * starts with usable defaults, so the getters work before or without a load. FreezeSessionValues
 * closes that store to later arrivals and gives the A/B labels to the analytics.
 * ConfigureABTestDefaults has to come before the defaults are set to have an effect on them.
 */
#include "game/analytics/outside/FirebaseRemoteConfigLoader.h"

#include "engine/core/TypeName.h"
#include "engine/device/DeviceProfile.h"
#include "engine/frame/Stopwatch.h"
#include "engine/sdk/FirebaseRemoteConfig.h"
#include "engine/text/Numbers.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"
#include "game/analytics/SdkInitializationAnalytics.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/profile/DateTimeUts.h"
#include "game/profile/PlayerProgress.h"

#include <fmt/ranges.h>

using engine::ConfigInfo;
using engine::FirebaseRemoteConfig;
using engine::Json;
using Project::Scripts::Analytics::Facades::SdkInitializationAnalytics;

namespace {

using TestMode = ABTestService::TestMode;

constexpr const char* TutorialEnabledKey = "tutorial_enabled";
constexpr const char* ABTestModeKey = "ab_test_mode";
constexpr const char* ABTestAcceptedVariantKey = "ab_test_accepted_variant";
constexpr const char* TestKey = "rc_test_value";  ///< sets nothing: shows in the log that values arrive
constexpr const char* OfferCountKey = "pre_match_weapon_offer_count";
constexpr const char* NewPlayerWeaponsKey = "new_player_weapons";
constexpr const char* NewPlayerBonusWeaponsKey = "new_player_bonus_weapons";
constexpr const char* NewPlayerBonusDurationKey = "new_player_bonus_duration_hours";
constexpr const char* NewPlayerDamageMultipliersKey = "new_player_damage_multipliers";
constexpr const char* NewPlayerAimMultipliersKey = "new_player_aim_multipliers";
constexpr std::string_view ABTestLabelPrefix = "abt_";  ///< each of these keys is a label for the analytics

// The list defaults are JSON text, as the server's values are, and go through the same readers. A
// mistake in one throws when Values is first created.
constexpr const char* DefaultNewPlayerWeapons =
    R"(["SCAR","P226","Fists","Grenade","Bow","Spray","Knife","SmokeGrenade"])";
constexpr const char* DefaultNewPlayerBonusWeapons =
    R"(["PaintballGun","M16","Uzi","Revolver","Scythe","JumpPadPlacer","FlashGrenade"])";
constexpr const char* DefaultNewPlayerDamageMultipliers = "[1.75,1.5,1.25]";
constexpr const char* DefaultNewPlayerAimMultipliers = "[1.5,1.3,1.15]";

// Both the default and the upper limit.
constexpr int MaxOfferCount = 4;
constexpr size_t MaxLoggedValueLength = 200;

// Parsing. Invalid values throw, stating what was expected.

std::vector<WeaponKey> ReadWeapons(const std::string& text) {
    const Json names = engine::ParseJson(text);
    if (!names.is_array()) throw std::invalid_argument("Expected a JSON array of weapon names.");
    std::vector<WeaponKey> weapons;
    for (const Json& item : names) {
        // Other types are turned into text, so that the error can name the offending item; null
        // becomes an empty name.
        const std::string name = item.is_string() ? item.get<std::string>()
                                 : item.is_null() ? ""
                                                  : engine::ToText(item);
        const auto weapon = engine::ParseEnum<WeaponKey>(name);
        if (!weapon || weapon == WeaponKey::None) throw std::invalid_argument("Unknown weapon name '" + name + "'.");
        // Drops repeats and keeps the order of first appearance: ["Bow","Knife","Bow"] gives Bow,
        // Knife. An empty array is valid and gives no weapons.
        if (std::ranges::count(weapons, *weapon) == 0) weapons.push_back(*weapon);
    }
    return weapons;
}

std::vector<float> ReadMultipliers(const std::string& text, const char* kind) {
    const Json numbers = engine::ParseJson(text);
    auto isMultiplier = [](const Json& item) {
        // The type is tested first, since reading a float from a string would throw a less helpful
        // error. The limits are tested on the float, which is the type that gets stored.
        return item.is_number() && std::isfinite(item.get<float>()) && item.get<float>() >= 1;
    };
    // An empty array passes and gives an empty list, so users of the multipliers can't count on a
    // first element.
    if (!numbers.is_array() || !std::ranges::all_of(numbers, isMultiplier)) {
        throw std::invalid_argument(
            fmt::format("Expected a JSON array of finite {} multipliers greater than or equal to 1.", kind));
    }
    return numbers.get<std::vector<float>>();
}

TestMode ReadTestMode(const std::string& text) {
    const auto mode = engine::ParseEnumSnakeName<TestMode>(text);
    if (!mode) throw std::invalid_argument("Expected disabled, testing or accepted.");
    return *mode;
}

int ReadVariant(int64_t variant) {
    // Checked as 64 bits, before the cast to int could cut a large number down into the valid
    // range.
    if (variant < 0 || variant >= ABTestService::VariantsCount) {
        throw std::invalid_argument(
            fmt::format("Expected an accepted variant from 0 to {}.", ABTestService::VariantsCount - 1));
    }
    return int(variant);
}

/// The bonus's end time must be representable.
double ReadHours(double hours) {
    // Has to come first: NaN compares false with everything and would pass the test against the
    // last date.
    if (!std::isfinite(hours)) throw std::invalid_argument("Expected a finite duration in hours.");
    // The hours from now until the latest representable time.
    const std::chrono::duration<double, std::ratio<3600>> left = engine::LatestTime - DateTimeUts::Now();
    if (hours > left.count()) throw std::out_of_range("The duration ends after the last date.");
    // A negative duration becomes 0 instead of an error: -5 gives 0.
    return std::max(hours, 0.0);
}

// What the getters return. The initial values hold until ApplyValues replaces them one by one.
struct Values {
    bool tutorialEnabled = true;
    // "none" until values are applied for the first time, then "remote" or "default".
    std::string tutorialEnabledSource = "none";
    TestMode abTestMode = TestMode::Testing;
    int abTestAcceptedVariant = 0;
    int preMatchWeaponOfferCount = MaxOfferCount;
    std::vector<WeaponKey> newPlayerWeapons = ReadWeapons(DefaultNewPlayerWeapons);
    std::vector<WeaponKey> newPlayerBonusWeapons = ReadWeapons(DefaultNewPlayerBonusWeapons);
    double newPlayerBonusDurationHours = 24;
    std::vector<float> newPlayerDamageMultipliers = ReadMultipliers(DefaultNewPlayerDamageMultipliers, "damage");
    std::vector<float> newPlayerAimMultipliers = ReadMultipliers(DefaultNewPlayerAimMultipliers, "aim");
    AnalyticsProperties abTests;

    // Set once by FreezeSessionValues and not reset here; from then on ApplyValues changes
    // nothing.
    bool areFrozen = false;
    bool loadStarted = false;
};

Values& Current() {
    static auto& values = *new Values;
    return values;
}

/// The service falls back to these for keys its server doesn't set.
Json Defaults() {
    // The test mode and variant come from the current state, not from constants, so that
    // ConfigureABTestDefaults can set them. A later call no longer reaches the service.
    return {
        {TutorialEnabledKey, true},
        {ABTestModeKey, engine::EnumSnakeName(Current().abTestMode)},
        {ABTestAcceptedVariantKey, Current().abTestAcceptedVariant},
        {TestKey, "in-app default"},
        {OfferCountKey, MaxOfferCount},
        {NewPlayerWeaponsKey, DefaultNewPlayerWeapons},
        {NewPlayerBonusWeaponsKey, DefaultNewPlayerBonusWeapons},
        {NewPlayerBonusDurationKey, 24.0},
        {NewPlayerDamageMultipliersKey, DefaultNewPlayerDamageMultipliers},
        {NewPlayerAimMultipliersKey, DefaultNewPlayerAimMultipliers},
    };
}

// Telling

void Trace(const std::string& message) {
    engine::Log::Info("<color=yellow>[FirebaseRemoteConfig] {}</color>", message);
}

std::string FormatTime(engine::UtcTime time) {
    // A fetch that never happened shows as a time at or near the 1970 epoch, so everything before
    // 1971 counts as never.
    const bool isNever = time < std::chrono::sys_days{std::chrono::year{1971} / 1 / 1};
    return isNever ? "never" : engine::FormatTime(time, "yyyy-MM-dd HH:mm:ss 'UTC'");
}

std::string Describe(const std::optional<ConfigInfo>& info) {
    if (!info) return "unreadable";
    const std::string fetched = FormatTime(info->fetchTime);
    // Success without a fetch time means that no fetch has taken place, so it isn't logged as a
    // success.
    if (fetched == "never" && info->lastFetchStatus == engine::LastFetchStatus::Success) return "none yet";
    std::string text = fmt::format("status {}, fetch time {}", info->lastFetchStatus, fetched);
    if (info->lastFetchStatus == engine::LastFetchStatus::Failure) {
        text += fmt::format(", reason {}, throttled until {}", info->lastFetchFailureReason,
                            FormatTime(info->throttledEndTime));
    }
    return text;
}

std::string Shorten(const std::string& value) {
    const std::string_view beginning = engine::CutUtf16(value, MaxLoggedValueLength);
    // Equal sizes mean that nothing was cut, and then no dots are added.
    return beginning.size() == value.size() ? value : std::string(beginning) + "...";
}

void LogValues(const FirebaseRemoteConfig& config) {
    const auto test = config.GetValue(TestKey);
    Trace(fmt::format("test '{}' = '{}' ({})", TestKey, test.StringValue(), test.source));

    std::vector<std::string> labels;
    // Copied into a map to log the labels in order of name, which makes two logs easy to compare.
    const std::map<std::string, std::string> sorted(Current().abTests.begin(), Current().abTests.end());
    for (auto& [name, value] : sorted) labels.push_back(name + "=" + value);
    Trace(fmt::format("A/B tests ({}): {}", labels.size(), fmt::join(labels, ", ")));

    std::vector<std::string> values;
    for (auto& [key, value] : config.AllValues()) {
        values.push_back(fmt::format("{}='{}' ({})", key, Shorten(value.StringValue()), value.source));
    }
    Trace(fmt::format("values ({}): {}", values.size(), fmt::join(values, ", ")));
}

// Applying

AnalyticsProperties ReadABTests(const FirebaseRemoteConfig& config) {
    AnalyticsProperties labels;
    for (auto& [key, value] : config.AllValues()) {
        // The bare prefix is skipped, as it would give a label without a name. "abt_shop" with the
        // value " b " becomes shop=b, and a blank value gives no label.
        if (!key.starts_with(ABTestLabelPrefix) || key.size() == ABTestLabelPrefix.size()) continue;
        const std::string_view label = engine::Trim(value.StringValue());
        if (!label.empty()) labels[key.substr(ABTestLabelPrefix.size())] = label;
    }
    return labels;
}

void ApplyTestGroups(const FirebaseRemoteConfig& config) {
    // Kept in a local until the variant has been read too. Either read can throw, and then neither
    // field changes, so a new mode is never paired with an old variant.
    const TestMode mode = ReadTestMode(config.GetValue(ABTestModeKey).StringValue());
    Current().abTestAcceptedVariant = ReadVariant(config.GetValue(ABTestAcceptedVariantKey).LongValue());
    Current().abTestMode = mode;
}

void ApplyOfferCount(const FirebaseRemoteConfig& config) {
    const int64_t count = config.GetValue(OfferCountKey).LongValue();
    // Too many is ignored, too few is raised to 0: 5 keeps the previous count, 3 is taken, -2
    // becomes 0. The comparison is made before the cast to int.
    if (count > MaxOfferCount) {
        engine::Log::Warning("[FirebaseRemoteConfigLoader] ApplyValues: Ignoring {}={}; maximum is {}.", OfferCountKey,
                             count, MaxOfferCount);
        return;
    }
    Current().preMatchWeaponOfferCount = int(std::max<int64_t>(count, 0));
}

/// A bad value keeps the old one and doesn't affect the others.
template <class Change>
void Apply(const char* problem, Change change) {
    // Works because the changes passed in parse first and assign last, so an exception leaves the
    // old value in place.
    try {
        change();
    } catch (const std::exception& error) {
        engine::Log::Warning("[FirebaseRemoteConfigLoader] ApplyValues: {}: {}", problem, error.what());
    }
}

/// False when it is too late for this launch.
bool ApplyValues(const FirebaseRemoteConfig& config) {
    auto& values = Current();
    // Tested before anything is touched, so a frozen session keeps all its values, labels
    // included.
    if (values.areFrozen) {
        Trace("values arrived after the session snapshot; they apply from the next launch");
        return false;
    }
    auto text = [&](const char* key) { return config.GetValue(key).StringValue(); };

    // Unlike the other values, labels don't survive a failed read. Clearing them also makes a test
    // that has left the configuration disappear.
    values.abTests = {};
    Apply("Unreadable A/B test labels", [&] { values.abTests = ReadABTests(config); });
    Apply("Invalid tutorial_enabled", [&] {
        const auto value = config.GetValue(TutorialEnabledKey);
        // Read before the source is set, so a value that can't be converted leaves both fields as
        // they were.
        values.tutorialEnabled = value.BooleanValue();
        values.tutorialEnabledSource = value.source == engine::ValueSource::RemoteValue ? "remote" : "default";
    });
    Apply("Invalid A/B test configuration", [&] { ApplyTestGroups(config); });
    Apply("Invalid new_player_damage_multipliers",
          [&] { values.newPlayerDamageMultipliers = ReadMultipliers(text(NewPlayerDamageMultipliersKey), "damage"); });
    Apply("Invalid new_player_aim_multipliers",
          [&] { values.newPlayerAimMultipliers = ReadMultipliers(text(NewPlayerAimMultipliersKey), "aim"); });
    Apply("Invalid pre_match_weapon_offer_count", [&] { ApplyOfferCount(config); });
    Apply("Invalid new_player_weapons", [&] { values.newPlayerWeapons = ReadWeapons(text(NewPlayerWeaponsKey)); });
    Apply("Invalid new_player_bonus_weapons",
          [&] { values.newPlayerBonusWeapons = ReadWeapons(text(NewPlayerBonusWeaponsKey)); });
    Apply("Invalid new_player_bonus_duration_hours", [&] {
        values.newPlayerBonusDurationHours = ReadHours(config.GetValue(NewPlayerBonusDurationKey).DoubleValue());
    });
    // Says that the values were not frozen, not that each was valid: rejected ones only leave a
    // warning.
    return true;
}

// Loading

struct Progress {
    // The stage is reported with a failure, so Begin must be called before the work it names.
    // Begin restarts only the step's clock; the total runs on.
    const char* stage = "initialize";
    engine::Stopwatch total;
    engine::Stopwatch step;

    void Begin(const char* next) {
        stage = next;
        step.Restart();
    }
};

// Only out_of_range counts as unreadable info. Other exceptions go on to LoadAsync and end the
// load.
std::optional<ConfigInfo> TryGetInfo(const FirebaseRemoteConfig& config) {
    try {
        return config.Info();
    } catch (const std::out_of_range& error) {
        Trace(std::string("fetch info unreadable: ") + error.what());
        return std::nullopt;
    }
}

engine::Task<> Initialize(std::shared_ptr<Progress> progress, double cacheExpiration) {
    // The expiration is in seconds and logged in hours: 5400 shows as 1.5.
    Trace(fmt::format("start: defaults {}, cache expiration {} h", Defaults().size(),
                      engine::FormatNumber(cacheExpiration / 3600, "0.##")));
    std::optional<ConfigInfo> previous;
    try {
        // The info is only needed for the log, so failing to read it doesn't stop the load. Other
        // errors do.
        previous = co_await FirebaseRemoteConfig::DefaultInstance().EnsureInitializedAsync();
    } catch (const std::out_of_range& error) {
        Trace(std::string("init info unreadable: ") + error.what());
    }
    Trace(fmt::format("initialized in {} ms, previous fetch: {}", progress->step.ElapsedMs(), Describe(previous)));
}

/// Whether the server has answered.
engine::Task<bool> Fetch(std::shared_ptr<Progress> progress, double cacheExpiration) {
    auto& config = FirebaseRemoteConfig::DefaultInstance();
    std::string message, failure;
    try {
        // Only downloads. GetValue keeps returning the old values until ActivateAsync.
        co_await config.FetchAsync(cacheExpiration);
    } catch (const std::exception& error) {
        // The plain message goes to the analytics, the fuller description to the log.
        message = error.what();
        failure = engine::Describe(error);
    }
    const auto info = TryGetInfo(config);
    // A fetch can fail by throwing or by its status. If it didn't throw and the info can't be
    // read, it counts as a success.
    if (failure.empty() && (!info || info->lastFetchStatus == engine::LastFetchStatus::Success)) {
        Trace(fmt::format("fetch OK in {} ms: {}", progress->step.ElapsedMs(), Describe(info)));
        co_return true;
    }
    Trace(fmt::format("fetch FAILED in {} ms: {}{}{}", progress->step.ElapsedMs(), Describe(info),
                      failure.empty() ? "" : ", ", failure));
    // Without an exception there is no message, so the described status is reported instead.
    SdkInitializationAnalytics::FirebaseConfigLoadFailed(progress->total.ElapsedMs(), progress->stage,
                                                         message.empty() ? Describe(info) : message);
    co_return false;
}

engine::Task<> LoadInStages(std::shared_ptr<Progress> progress) {
    auto& config = FirebaseRemoteConfig::DefaultInstance();
    const bool isDevelopment = engine::DeviceProfile::Current().isDevelopmentBuild;
    // With 0 no cached fetch counts as fresh, so a development build asks the server at each
    // launch.
    const double cacheExpiration = isDevelopment ? 0 : FirebaseRemoteConfig::DefaultCacheExpiration;
    co_await Initialize(progress, cacheExpiration);

    // Values cached by an earlier launch apply until the network answers.
    progress->Begin("defaults");
    // Before the first ApplyValues, which reads each key: one without a default or a cached value
    // would come back empty and be rejected by the list readers.
    co_await config.SetDefaultsAsync(Defaults());
    Trace(fmt::format("defaults set in {} ms", progress->step.ElapsedMs()));
    // Gives the game cached or default values while the fetch is still running.
    ApplyValues(config);

    progress->Begin("fetch");
    const bool isFetched = co_await Fetch(progress, cacheExpiration);
    bool isNew = false;
    if (isFetched) {
        progress->Begin("activate");
        // False means that the active values were already the latest, which is not an error.
        isNew = co_await config.ActivateAsync();
        Trace(fmt::format("activate in {} ms: {}", progress->step.ElapsedMs(),
                          isNew ? "new values applied" : "nothing new, active values are already the latest fetched"));
    }

    progress->Begin("apply");
    // Runs after a failed fetch too. It returns false if the session was frozen meanwhile, for
    // example during the fetch.
    const bool isApplied = ApplyValues(config);
    LogValues(config);
    // A failed fetch has already been reported by Fetch.
    if (isFetched) {
        SdkInitializationAnalytics::FirebaseConfigLoaded(progress->total.ElapsedMs(), isNew, isApplied);
    }
}

}  // namespace

engine::Task<> FirebaseRemoteConfigLoader::LoadAsync() {
    // A second call returns at once and doesn't wait for the first one to finish.
    if (std::exchange(Current().loadStarted, true)) co_return;
    // Shared with the stages, so that the handler below still knows the stage and the time when
    // one of them throws.
    auto progress = std::make_shared<Progress>();
    progress->total.Restart();
    progress->step.Restart();
    try {
        co_await LoadInStages(progress);
    } catch (const std::exception& error) {
        // The exception ends here, so whoever awaits this continues normally, with the values
        // applied so far.
        Trace("FAILED: " + engine::Describe(error));
        engine::Log::Exception(error);
        SdkInitializationAnalytics::FirebaseConfigLoadFailed(progress->total.ElapsedMs(), progress->stage,
                                                             error.what());
    }
    Trace(fmt::format("finished in {} ms", progress->total.ElapsedMs()));
}

void FirebaseRemoteConfigLoader::ConfigureABTestDefaults(TestMode mode, int acceptedVariant) {
    // An enum can hold a number that none of its members has. Both arguments are checked before
    // either is stored, so a throw changes nothing.
    if (!engine::FindEnumMember(engine::MembersOf<TestMode>(), int64_t(mode))) throw std::out_of_range("mode");
    if (acceptedVariant < 0 || acceptedVariant >= ABTestService::VariantsCount) {
        throw std::out_of_range("acceptedVariant");
    }
    Current().abTestMode = mode;
    Current().abTestAcceptedVariant = acceptedVariant;
}

void FirebaseRemoteConfigLoader::FreezeSessionValues() {
    // Only the first call passes the labels on. As ApplyValues stops at the same flag, later
    // arrivals can't make the stored labels differ from those the analytics got.
    if (!std::exchange(Current().areFrozen, true)) AnalyticsContext::SetAbTests(Current().abTests);
}

// This and the getters below read the live state: before the freeze, two calls may give different
// answers.
TestMode FirebaseRemoteConfigLoader::ABTestMode() { return Current().abTestMode; }
int FirebaseRemoteConfigLoader::ABTestAcceptedVariant() { return Current().abTestAcceptedVariant; }
bool FirebaseRemoteConfigLoader::TutorialEnabled() { return Current().tutorialEnabled; }
const std::string& FirebaseRemoteConfigLoader::TutorialEnabledSource() { return Current().tutorialEnabledSource; }
int FirebaseRemoteConfigLoader::PreMatchWeaponOfferCount() { return Current().preMatchWeaponOfferCount; }

// Replaces the weapons instead of adding to them: owned skins and the selection are both emptied,
// so it is meant for a profile with nothing to lose.
void FirebaseRemoteConfigLoader::ApplyNewPlayerWeapons(PlayerProgress& progress) {
    auto& owned = progress.weaponUnlockedStorage;
    owned.weaponSkins.clear();
    progress.weaponSelectStorage.selectedWeaponSkins.clear();
    // Each weapon gets the standard skin and no other.
    for (WeaponKey weapon : Current().newPlayerWeapons) owned.weaponSkins[weapon] = {PlayerProgress::StandardSkinKey};
    // Last, because the selection is to be bound to the new set of weapons, not to the emptied
    // one.
    owned.BindSelection(progress.weaponSelectStorage);
}

// A reference into the shared state, as with the multipliers below. ApplyValues may replace the
// contents until the freeze, so copy the list to keep it longer.
const std::vector<WeaponKey>& FirebaseRemoteConfigLoader::NewPlayerBonusWeapons() {
    return Current().newPlayerBonusWeapons;
}

// Never below 0. The end of the bonus was checked against the time of reading, not the time of
// this call.
double FirebaseRemoteConfigLoader::NewPlayerBonusDurationHours() { return Current().newPlayerBonusDurationHours; }

const std::vector<float>& FirebaseRemoteConfigLoader::NewPlayerDamageMultipliers() {
    return Current().newPlayerDamageMultipliers;
}

const std::vector<float>& FirebaseRemoteConfigLoader::NewPlayerAimMultipliers() {
    return Current().newPlayerAimMultipliers;
}
