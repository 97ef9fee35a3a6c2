/*
 * Finds the folder of the remote configuration in this server's own settings and downloads the
 * configuration from it. The text from LoadGameServerConfig goes into
 * LoadServerMainConfigsAddress, and the address that gives goes into Download. The first two log
 * their failures and return a usable fallback, so a bad settings file shows up in the end as a
 * blank folder, which Download refuses. Nothing is shared between the steps but these strings.
 */
#include "game/match/server/ServerConfig.h"

#include "engine/frame/Stopwatch.h"
#include "engine/storage/Files.h"
#include "engine/text/Unicode.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/net/api/RetryWebRequest.h"

namespace Project::GameServerHosting {

using namespace engine;
using ServerLogging::ServerLog;
using ServerLogging::ServerLogLevel;

std::filesystem::path ServerConfig::GameServerConfigPath() { return DataFolder() / "GameServerSettings.json"; }

// The fallback is an empty object and not an empty string because the result is parsed next: "{}"
// parses and merely has no address.
std::string ServerConfig::LoadGameServerConfig() {
    const std::string path = GameServerConfigPath();
    const auto text = ReadFile(path);
    if (text && !IsBlank(*text)) {
        ServerLog::Info("server_config_read", {{"path", path}, {"bytes", text->size()}});
        return *text;
    }
    ServerLog::Write(ServerLogLevel::Critical, "server_config_missing",
                     {{"path", path}, {"reason", text ? "empty" : "not_found"}});
    if (!text) Log::Error("FileNotFound: {}", path);
    Log::Error("FileIsEmpty: {}", path);
    return "{}";
}

// A missing key is no error here and gives an empty address. Only text that can't be parsed, or an
// address of the wrong type, reaches the catch.
std::string ServerConfig::LoadServerMainConfigsAddress(const std::string& gameServerConfig) {
    try {
        return ParseJson(gameServerConfig).value("MainConfigsAddress", "");
    } catch (const std::exception& error) {
        ServerLog::Write(ServerLogLevel::Critical, "server_config_parse_failed",
                         {{"path", GameServerConfigPath().string()}}, &error);
        Log::Error(
            "Не получилось загрузить адресс для скачивания конфигов из настроек. Должно быть "
            "\"MainConfigsAddress\": \"https://host/folder/\"\n{}",
            error.what());
        return "";
    }
}

// Takes the address by value, since the coroutine still needs it after the request has suspended
// it. Failure is thrown, which Download turns into nullopt.
static Task<std::string> Fetch(std::string url) {
    const auto result = co_await RetryWebRequest(RetryPolicy::Transient).Get(url);
    // A successful status isn't enough: an HTML page served in place of the file would otherwise
    // pass for settings.
    if (result.success && IsJson(result.response)) co_return result.response;
    throw std::runtime_error(result.success
                                 ? url + " is not JSON"
                                 : fmt::format("{} could not be downloaded, status={}", url, result.statusCode));
}

/// Empty where there is none. As with the players, a broken one only leaves the built-in numbers.
static Task<std::string> FetchWeaponBalance(std::string url) {
    // A 404 or a blank body means that no balance was published, so it returns before the error
    // log below.
    constexpr int64_t notFound = 404;
    const auto result = co_await RetryWebRequest(RetryPolicy::Transient).Get(url);
    if (result.statusCode == notFound || (result.success && IsBlank(result.response))) co_return "";
    // A failed request or invalid JSON becomes a null value, which is not an object and so is
    // logged. "[1]" is logged too, while "{}" is dropped silently.
    const Json balance = result.success && IsJson(result.response) ? ParseJson(result.response) : Json();
    if (!balance.is_object()) Log::Error("{} is not a JSON object, status={}", url, result.statusCode);
    co_return balance.is_object() && !balance.empty() ? result.response : "";
}

// The files are fetched one after another. The player configuration and the game settings are
// required, and the first one to fail ends the download. The folder is put before the file names
// as it is, with no slash added.
Task<std::optional<ServerConfig>> ServerConfig::Download(std::string folder) {
    Stopwatch time;
    time.Restart();
    // Names the step in progress. It is moved on before each required step, so that the catch can
    // log which one failed.
    const char* missing = "configs_address_empty";
    try {
        if (IsBlank(folder)) throw std::invalid_argument("no folder is named");
        missing = "player_config_empty";
        const std::string playerSettings = co_await Fetch(folder + NetworkConfigLoader::PlayerConfigAddress);
        ServerConfig config;
        // Throws if the key is absent, which is then logged as a fault of the player
        // configuration.
        config.compatKey = Trim(ParseJson(playerSettings).at("COMPAT_KEY").get<std::string>());
        missing = "game_settings_empty";
        config.gameSettings = co_await Fetch(folder + NetworkConfigLoader::GameSettingsAddress);
        config.weaponBalance = co_await FetchWeaponBalance(folder + NetworkConfigLoader::WeaponBalanceAddress);
        ServerLog::Info("config_loaded", {{"url", folder},
                                          {"dur_ms", time.ElapsedMs()},
                                          {"player_bytes", playerSettings.size()},
                                          {"game_bytes", config.gameSettings.size()}});
        co_return config;
    } catch (const std::exception& error) {
        ServerLog::Write(ServerLogLevel::Critical, "config_load_failed",
                         {{"reason", missing}, {"url", folder}, {"dur_ms", time.ElapsedMs()}});
        Log::Error("The game server has no configuration: {}", error.what());
        co_return std::nullopt;
    }
}

}  // namespace Project::GameServerHosting
