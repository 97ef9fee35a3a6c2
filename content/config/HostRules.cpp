#include "content/config/HostRules.h"

#include "content/DataFiles.h"
#include "content/weapons/WeaponCatalogue.h"
#include "engine/storage/Files.h"
#include "game/config/ConfigJson.h"
#include "game/config/JObjects.h"
#include "game/match/modes/GameSettings.h"
#include "game/menus/lobby/Announcements.h"
#include "game/net/contracts/RoomSettings.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"

#include <fmt/ranges.h>

using engine::Json;

namespace {

constexpr const char* balanceFile = "WeaponBalance.json";

struct HostPlayerSettings {
    std::string COMPAT_KEY;
    std::optional<std::string> API_URL, NODE_URL;  // the backend writes its own
    std::optional<int32_t> DisconnectTimeoutMS;
    Json CONNECTION_POLICY;  // a wrong value keeps its default
};
BOOST_DESCRIBE_STRUCT(HostPlayerSettings, (), (COMPAT_KEY, API_URL, NODE_URL, DisconnectTimeoutMS, CONNECTION_POLICY))

void CheckPlayerSettings(const std::string& text) {
    const auto settings = ReadConfig<HostPlayerSettings>(text, StrictConfigJson);
    if (settings.COMPAT_KEY.empty()) throw engine::JsonValueError("COMPAT_KEY expects a text, and is missing");
}

/// No rule is a negative number, but for the slopes of curves.
void RefuseNegativeRules(const Json& json, const std::string& path = "") {
    if (json.is_number() && json.get<double>() < 0) {
        throw engine::JsonValueError(fmt::format("{} expects no negative number, got {}", path, engine::ToText(json)));
    }
    if (!json.is_structured()) return;
    for (auto& [name, value] : json.items()) {
        if (!name.ends_with("Curve")) RefuseNegativeRules(value, path.empty() ? name : path + "." + name);
    }
}

/// One attack has to fit into what a client may send, and a flight into the physics. Takes the weapons as they are
/// exported, where every fraction has a point.
void RefuseHugeNumbers(const Json& json, const std::string& path = "") {
    constexpr std::string_view countsOfOneAttack[]{"AttackCount", "BouncesNumber", "Count", "MaxReflectCount"};
    for (auto& [name, value] : json.items()) {
        const std::string member = path.empty() ? name : path + "." + name;
        const bool isCount = std::ranges::count(countsOfOneAttack, name) > 0;
        const int most = isCount ? 256 : 100'000;
        if ((isCount || value.is_number_float()) && value > most) {
            throw engine::JsonValueError(
                fmt::format("{} expects {} or less, got {}", member, most, engine::ToText(value)));
        }
        if (value.is_structured()) RefuseHugeNumbers(value, member);
    }
}

/// Every weapon has to be in the file. Those that came with an update since it was written get their built-in numbers.
std::string WithNewWeapons(const std::string& text) {
    Json balance = engine::ParseJson(text, {.uniqueMembers = true});
    if (balance.empty()) return text;
    WeaponItems items = WeaponCatalogue::Items();
    const Json builtIn = engine::ParseJson(WeaponBalanceConfig::Export(items));
    if (const auto weapons = balance.find("Weapons"); weapons != balance.end() && weapons->is_object()) {
        for (auto& [name, numbers] : builtIn["Weapons"].items()) weapons->emplace(name, Json(numbers));
    }
    const std::string whole = engine::ToText(balance);  // half the size, for players on slow lines
    for (auto& item : items) item = item->CreateRuntimeCopy();
    WeaponBalanceConfig::PrepareImport(items, whole)();
    RefuseHugeNumbers(engine::ParseJson(WeaponBalanceConfig::Export(items)));
    return whole;
}

/// What is served of the host's file.
std::string ReadRules(const std::string& name, std::string text) {
    if (!name.ends_with(".json")) return text;
    RefuseNegativeRules(engine::ParseJson(text));
    if (name == "GameSettings.json") GameSettings::Check(text);
    if (name == "RoomSettings.json") Project::Contracts::RoomSettings::Read(text);
    if (name == "PlayerSettings.json") CheckPlayerSettings(text);
    if (name == "LaunchConfig.json") ReadConfig<JObjectLaunchConfig>(text, StrictConfigJson);
    if (name.starts_with("Announcements/")) {
        Quorvane::Announcements::CheckFile(text, name == "Announcements/Daily.json");
    }
    return name == balanceFile ? WithNewWeapons(text) : text;
}

}  // namespace

void HostRules::Export(const std::filesystem::path& folder) {
    auto documents = DataFiles::In("config");
    documents[balanceFile] = WeaponBalanceConfig::Export(WeaponCatalogue::Items());
    for (const auto& [path, text] : documents) {
        if (exists(folder / path)) continue;  // keep the user's file
        create_directories((folder / path).parent_path());
        engine::WriteFile(folder / path, text);
        fmt::print("{}\n", (folder / path).string());
    }
}

std::map<std::string, std::string> HostRules::Load(const std::filesystem::path& folder) {
    auto documents = DataFiles::In("config");
    if (!is_directory(folder)) throw std::runtime_error(fmt::format("{} is not a folder", folder.string()));
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string path = entry.path().lexically_relative(folder);
        // Everything served is public, so skip dot files such as .git.
        if (!entry.is_regular_file() || path.starts_with('.') || path.find("/.") != path.npos) continue;
        if (!documents.contains(path)) {
            if (entry.path().extension() != ".json") continue;  // notes, or what an editor has left
            throw std::runtime_error(fmt::format("{} is none of the rules, whose files are {}", entry.path().string(),
                                                 fmt::join(std::views::keys(documents), ", ")));
        }
        const auto text = engine::ReadFile(entry);
        if (!text) throw std::runtime_error(fmt::format("{} can't be read", entry.path().string()));
        try {
            documents[path] = ReadRules(path, *text);
        } catch (const engine::JsonSyntaxError& error) {
            throw std::runtime_error(fmt::format("{} is not JSON: {}", entry.path().string(), error.what()));
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", entry.path().string(), error.what()));
        }
    }
    return documents;
}
