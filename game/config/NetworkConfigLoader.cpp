/*
 * Runs the start of the game up to usable configuration: picks a folder address, downloads five
 * files from it, falls back to the cached set, reads the player settings and passes the update
 * gate. Load drives these steps in order, and they share the texts in _configs. A text that is
 * blank means that the file is missing, whatever the cause, and EmptyConfigName turns this into
 * the decision between going on, using the cache and trying again. _loadComplete is set last, so
 * whoever waits for it finds all values read.
 */
#include "game/config/NetworkConfigLoader.h"

#include "engine/device/DeviceProfile.h"
#include "engine/tasks/Waits.h"
#include "game/analytics/StartupFlowAnalytics.h"
#include "game/base/addresses/AliasURL.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/config/AppUpdateGate.h"
#include "game/config/ConfigJson.h"
#include "game/config/GameLaunchConfiguration.h"
#include "game/diagnostics/DebugMode.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/diagnostics/serverlog/ServerLogState.h"
#include "game/loading/Splashscreen.h"
#include "game/net/api/RetryWebRequest.h"

using engine::IsBlank;
using engine::Log;
using engine::Task;
using Project::Scripts::Analytics::Facades::StartupFlowAnalytics;
using Project::ServerLogging::ServerLog;
using Project::ServerLogging::ServerLogLevel;
using Project::ServerLogging::ServerLogState;

namespace {

constexpr double RetrySeconds = 5;

// Allocated once and not destroyed, so references to it stay valid until the process ends.
std::string& ChosenFolder() {
    static auto& folder = *new std::string;
    return folder;
}

// IsJson is tested first, so a broken text gives false here instead of an exception from
// ParseJson.
bool IsJsonObject(const std::string& text) { return engine::IsJson(text) && engine::ParseJson(text).is_object(); }

// The value is taken by copy because its line breaks are replaced in place, to keep each
// configuration on one log line.
void LogConfig(std::string_view name, std::string value, bool highlight = false) {
    if (value.empty()) {
        Log::Info("[NetworkConfigLoader] {}: <i>empty</i>", name);
        return;
    }
    // Pairs go first, so that "a\r\nb" becomes "a b" with one space; the next step alone would
    // leave two.
    for (size_t at; (at = value.find("\r\n")) != std::string::npos;) value.replace(at, 2, " ");
    std::ranges::replace_if(value, [](char c) { return c == '\r' || c == '\n'; }, ' ');
    const std::string line = fmt::format("<b>[NetworkConfigLoader] {}:</b> {}", name, value);
    Log::Info("{}", highlight ? "<color=green>" + line + "</color>" : line);
}

}  // namespace

const std::string& NetworkConfigLoader::MainConfigsAddress() { return ChosenFolder(); }

Task<> NetworkConfigLoader::Load() {
    const double startedAt = engine::Time::Real();
    const auto elapsed = [startedAt] { return int64_t((engine::Time::Real() - startedAt) * 1000); };

    // This has to come before Download, which builds each URL from the chosen folder.
    ChosenFolder() = co_await ChooseFolder();
    co_await Download();

    // Kept for the analytics at the end, since EmptyConfigName no longer tells what failed once
    // the cached set is in place.
    const std::string failedConfig = EmptyConfigName();
    NetworkConfigCache::Lookup cached;
    if (!failedConfig.empty()) cached = NetworkConfigCache::Load(MainConfigsAddress());
    if (cached.entry) {
        Log::Warning("[NetworkConfigLoader] Сеть не отдала конфиги, запуск по кэшу от {} мин назад ({})",
                     cached.entry->AgeMinutes(), cached.entry->address);
        // Copies only the ConfigSet part of the entry and replaces all five texts, so files from
        // the failed download don't mix with cached ones.
        _configs = *cached.entry;
    } else if (!failedConfig.empty()) {
        // The player settings may have arrived although another file did not. Their values are
        // then in place during the wait below, and are read again after it.
        if (!IsBlank(_configs.playerConfig)) ReadPlayerSettings();
        ServerLog::Write(ServerLogLevel::Critical, "config_load_failed",
                         {{"reason", failedConfig}, {"url", MainConfigsAddress()}, {"dur_ms", elapsed()}});
        ServerLogState::Current().isConfigReady = true;  // so that nobody waits forever
        StartupFlowAnalytics::ConfigLoadFailed(AnalyticsErrorCode::ConfigEmpty, failedConfig, cached.miss, elapsed());
        Splashscreen::Failed(SplashStage::Startup, AnalyticsErrorCode::ConfigEmpty);
        // Each round fetches the files afresh, and Download overwrites a required text even with
        // an empty one. The loop therefore ends only when a single round has delivered all four
        // required files. The cache is not asked again.
        while (!EmptyConfigName().empty()) {
            co_await engine::DelayReal(RetrySeconds, LifetimeToken());
            co_await Download();
        }
    }
    // A cached set isn't written back, as that would give it a new time and hide its real age. The
    // set is saved before a broken weapon balance is dropped, which does no harm, because the next
    // line also runs on a set from the cache.
    if (!cached.entry) NetworkConfigCache::Save(MainConfigsAddress(), _configs);
    DropBrokenWeaponBalance();
    // Has to run before Finish, which opens the getters to the rest of the game by setting
    // _loadComplete.
    ReadPlayerSettings();
    ServerLogState::Current().isConfigReady = true;
    LogAllConfigs();
    ServerLog::Info("config_loaded", {{"url", MainConfigsAddress()},
                                      {"dur_ms", elapsed()},
                                      {"room_bytes", _configs.roomConfig.size()},
                                      {"player_bytes", _configs.playerConfig.size()},
                                      {"game_bytes", _configs.gameSettings.size()},
                                      {"launch_bytes", _configs.launchConfig.size()}});
    if (cached.entry) {
        StartupFlowAnalytics::ConfigLoadedFromCache(failedConfig, cached.entry->AgeMinutes(), elapsed());
    } else {
        StartupFlowAnalytics::ConfigLoaded(elapsed());
    }
    Finish();
}

Task<std::string> NetworkConfigLoader::ChooseFolder() {
    if (GameLaunchConfiguration::IsRegionForced()) {
        std::string forced = GameLaunchConfiguration::GetForcedConfigsAddress();
        // The address is known already. This call settles the region that later callers of
        // DetectRegion will get, since the first call in a process decides it.
        co_await RegionDetector::DetectRegion(GameLaunchConfiguration::ForcedDetectionRegion());
        co_return forced;
    }
    const Region region = co_await RegionDetector::DetectRegion();
    co_return region == Region::Ru ? URIAddresses::MainConfigsProdactionRU() : URIAddresses::MainConfigsProdactionUSA();
}

// A required file that fails comes back as an empty text and replaces what an earlier round had.
// Only weaponBalance keeps its former value while the set is incomplete.
Task<> NetworkConfigLoader::Download() {
    auto room = LoadTextFromURL(RoomConfigAddress);
    auto player = LoadTextFromURL(PlayerConfigAddress);
    auto game = LoadTextFromURL(GameSettingsAddress);
    auto launch = LoadTextFromURL(LaunchConfigAddress);
    // The flag selects the other retry policy and makes a 404 an expected answer.
    auto balance = LoadTextFromURL(WeaponBalanceAddress, true);
    _configs.roomConfig = co_await room;
    _configs.playerConfig = co_await player;
    _configs.gameSettings = co_await game;
    _configs.launchConfig = co_await launch;
    // An incomplete set is replaced as a whole, so it doesn't wait for the large file.
    if (EmptyConfigName().empty()) _configs.weaponBalance = co_await balance;
}

/// Empty when there is none.
Task<std::string> NetworkConfigLoader::LoadTextFromURL(std::string configName, bool optional) {
    // No separator is added, so the chosen address has to end with one. The name is a parameter by
    // value, because a reference could dangle while the coroutine is suspended.
    const std::string url = MainConfigsAddress() + configName;
    try {
        const RetryPolicy& policy = optional ? RetryPolicy::Durable : RetryPolicy::Transient;
        auto result = co_await RetryWebRequest(policy).Get(url, LifetimeToken());
        if (result.success) {
            DebugMode::Log("<b><color=yellow>Get:</color> {}</b>\n{}", configName, result.response);
            co_return result.response;
        }
        // The absence of an optional file is a normal state and gets an information line; other
        // failures, also of that file, are logged as errors.
        if (optional && result.statusCode == 404) {
            Log::Info("[NetworkConfigLoader] Необязательного конфига \"{}\" нет по адресу {}, запуск без него",
                      configName, url);
        } else {
            Log::Error("[NetworkConfigLoader] Не удалось загрузить конфиг \"{}\" по адресу {}\nstatus={}", configName,
                       url, result.statusCode);
        }
    } catch (const engine::OperationCanceled&) {  // the app ends
    } catch (const std::exception& error) {
        Log::Error("[NetworkConfigLoader] Исключение при загрузке конфига \"{}\" по адресу {}\n{}", configName, url,
                   error.what());
    }
    // Failed requests, cancellation and exceptions all end here, so callers need to test only for
    // a blank text.
    co_return "";
}

/// The analytics name of the first missing piece; empty when all are present.
std::string NetworkConfigLoader::EmptyConfigName() const {
    // The order decides which name is reported when several pieces are missing. The address comes
    // first, as without it the files can't arrive either. Text of nothing but white space counts
    // as missing, and weaponBalance isn't looked at.
    if (IsBlank(MainConfigsAddress())) return "configs_address_empty";
    if (IsBlank(_configs.roomConfig)) return "room_config_empty";
    if (IsBlank(_configs.playerConfig)) return "player_config_empty";
    if (IsBlank(_configs.gameSettings)) return "game_settings_empty";
    if (IsBlank(_configs.launchConfig)) return "launch_config_empty";
    return "";
}

/// It is optional, so a broken one must not block the start.
void NetworkConfigLoader::DropBrokenWeaponBalance() {
    // A missing file is fine and stays as it is. A text such as "[1, 2]" is valid JSON but not an
    // object, so it is dropped.
    if (IsBlank(_configs.weaponBalance) || IsJsonObject(_configs.weaponBalance)) return;
    Log::Error("[NetworkConfigLoader] {} is not a JSON object, so the game starts without it", WeaponBalanceAddress);
    _configs.weaponBalance.clear();
}

// Each reader parses the player settings on its own, and the first and last catch their JSON
// errors, so a wrong value for one doesn't keep the others from being read.
void NetworkConfigLoader::ReadPlayerSettings() {
    ReadTransportSettings();
    ReadConnectionPolicy();
    ReadServiceAddresses();
}

void NetworkConfigLoader::ReadTransportSettings() {
    try {
        // If reading throws, the assignment doesn't happen and the timeout keeps its former value,
        // which is unset at first.
        _transportDisconnectTimeoutMs = ReadConfig<JObjectPlayerSettings>(_configs.playerConfig).DisconnectTimeoutMS;
    } catch (const engine::JsonError& error) {
        Log::Error("[NetworkConfigLoader] DisconnectTimeoutMS не прочитан: {}", error.what());
    }
}

void NetworkConfigLoader::ReadConnectionPolicy() {
    std::vector<std::string> problems;
    // The policy is replaced even when there are problems; they only lead to warnings.
    _connectionPolicy = Project::App::ConnectionPolicy::FromPlayerSettings(_configs.playerConfig, problems);
    for (const std::string& problem : problems) Log::Warning("[NetworkConfigLoader] {}", problem);
}

void NetworkConfigLoader::ReadServiceAddresses() {
    try {
        const engine::Json settings = engine::ParseJson(_configs.playerConfig);
        if (!settings.is_object()) throw engine::JsonValueError("The file is not a JSON object");
        // A missing member and a null both give an empty text, and white space around a value is
        // cut off. A value of another type throws, which ends the reading of the members after it
        // too.
        const auto read = [&](const char* member) -> std::string {
            const engine::Json* value = engine::Find(settings, member);
            if (!value || value->is_null()) return "";
            if (!value->is_string()) throw engine::JsonValueError(std::string(member) + " is not a string");
            return std::string(engine::Trim(value->get_ref<const std::string&>()));
        };
        // The members are assigned one at a time. If NODE_URL is a number, _apiUrl has already
        // been set, while _nodeUrl and _compatKey keep their former values.
        _apiUrl = AliasURL::GetLinkWithAlias(read("API_URL"));
        _nodeUrl = read("NODE_URL");
        _compatKey = read("COMPAT_KEY");
    } catch (const engine::JsonError& error) {
        Log::Error("[NetworkConfigLoader] API_URL, NODE_URL, COMPAT_KEY не прочитаны: {}", error.what());
    }
    // Tested outside the try block, so it also reports an address that is empty because the
    // parsing failed.
    if (_apiUrl.empty()) {
        Log::Error("[NetworkConfigLoader] В PlayerSettings.json нет API_URL: вход и сохранения недоступны.");
    }
    if (_compatKey.empty()) {
        Log::Warning(
            "[NetworkConfigLoader] В PlayerSettings.json нет COMPAT_KEY: ключ совместимости будет по платформе и "
            "версии.");
    }
}

std::optional<JObjectLaunchConfig> NetworkConfigLoader::ParseLaunchConfig() const {
    try {
        return ReadConfig<JObjectLaunchConfig>(_configs.launchConfig);
    } catch (const engine::JsonError& error) {
        Log::Error("[NetworkConfigLoader] Error parsing LaunchConfig: {}", error.what());
        // Finish still runs the update gate in this case, with an empty optional.
        return {};
    }
}

void NetworkConfigLoader::Finish() {
    AppUpdateGate::Evaluate(ParseLaunchConfig());
    if (AppUpdateGate::BlocksStartup()) {
        ServerLog::Info("app_update_required", {{"current", engine::DeviceProfile::Current().appVersion},
                                                {"required", AppUpdateGate::RequiredVersion()}});
        AppUpdateGate::ShowRequiredScreen();
        // Leaves _loadComplete false, so code that waits for it doesn't start the game behind the
        // update screen.
        return;
    }
    _loadComplete = true;
}

void NetworkConfigLoader::LogAllConfigs() const {
    LogConfig("MainConfigsAddress", MainConfigsAddress());
    LogConfig("roomConfig", _configs.roomConfig);
    LogConfig("playerConfig", _configs.playerConfig, true);
    LogConfig("gameSettings", _configs.gameSettings);
    LogConfig("launchConfig", _configs.launchConfig);
    LogConfig("weaponBalance", _configs.weaponBalance);
}
