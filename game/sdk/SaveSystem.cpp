/*
 * Stores one JSON record in the device preferences and checks its text before it is parsed into a
 * type. LoadAsync goes through Read and IsValidJson, and falls back to a default record when the
 * check fails. Init uses that path to fill the player's data.
 */
#include "game/sdk/SaveSystem.h"

#include "engine/core/Log.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Waits.h"
#include "engine/text/Unicode.h"

using engine::Json;
using engine::Preferences;
using engine::Task;

namespace Tessaro {

namespace {

// The single slot for every type: saving a record of another type replaces the one before.
constexpr const char* Key = "saveLocal";

/// Empty when it is valid.
std::string Fault(const std::string& jsonString) {
    // The cheap checks on the trimmed text come first, so that plain text or a cut-off record is
    // turned down without parsing.
    const std::string_view text = engine::Trim(jsonString);
    if (text.empty()) return "IsNullOrWhiteSpace";
    const bool isObject = text.starts_with('{') && text.ends_with('}');
    const bool isList = text.starts_with('[') && text.ends_with(']');
    if (!isObject && !isList) return "json doesn't starts or ends with { or [ symbols";
    try {
        const Json json = engine::ParseJson(text);
        // "{}" is refused because it holds nothing to load, but "[]" passes.
        return json.is_object() && json.empty() ? "json has no value or object" : "";
    } catch (const engine::JsonError&) {
        return "json cannot parse";
    }
}

}  // namespace

// Takes at least two frames, one inside Read and one here. The data is already set during the
// second.
Task<> SaveSystem::Init() {
    engine::Log::Info("INIT SAVESYSTEM");
    _playerData = co_await LoadAsync<Tessaro::PlayerData>();
    co_await engine::NextFrame();
}

// Logs the verdict as a warning in both cases, so a "true" in the log is no problem.
bool SaveSystem::IsValidJson(const std::string& jsonString) {
    const std::string fault = Fault(jsonString);
    engine::Log::Warning("IsValidJson: {}", fault.empty() ? "true" : "false - " + fault);
    return fault.empty();
}

// The text is taken before the wait, so a Write during that frame does not show in the result.
Task<std::string> SaveSystem::Read() {
    std::string text = Preferences::GetText(Key);
    co_await engine::NextFrame();
    co_return text;
}

void SaveSystem::Write(const std::string& json) { Preferences::SetText(Key, json); }

}  // namespace Tessaro
