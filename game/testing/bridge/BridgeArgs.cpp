/*
 * Turns the JSON values of a command into typed arguments. The readers go through Find, which
 * makes text of whatever was sent, so the number 5 and the string "5" are parsed alike. Optional
 * readers take their fallback when nothing was given, and malformed input is refused with a
 * BridgeException that names the argument.
 */
#include "game/testing/bridge/BridgeArgs.h"

#include "engine/text/ParseNumber.h"
#include "engine/text/Unicode.h"
#include "game/testing/bridge/BridgeHost.h"

#include <cmath>

namespace {

template <class Number>
std::optional<Number> Parse(std::string_view text) {
    text = engine::Trim(text);
    // Drops a single plus, so "+5" is read as "5". "+-5" is left whole, or it would pass as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    return engine::ParseNumber<Number>(text);
}

template <class Number>
Number ParseOrRefuse(std::string_view name, const std::string& text, Number fallback, std::string_view expected) {
    // Only empty text takes the fallback. Text that does not parse is refused, so that a typing
    // error does not silently become the default.
    if (text.empty()) return fallback;
    if (auto number = Parse<Number>(text)) return *number;
    throw BridgeException(fmt::format("{}: ожидается {}, пришло '{}'", name, expected, text));
}

}  // namespace

std::optional<std::string> BridgeArgs::Find(std::string_view name) const {
    const engine::Json* value = engine::FindIgnoringCase(_values, name);
    // An explicit null counts as not given. Strings are taken out directly, which keeps JSON
    // quotes out of the text.
    if (!value || value->is_null()) return std::nullopt;
    return value->is_string() ? value->get<std::string>() : engine::ToText(*value);
}

// The fallback stands in for a missing or null value only; an empty string that was sent comes
// back empty.
std::string BridgeArgs::Str(std::string_view name, std::string_view fallback) const {
    return Find(name).value_or(std::string(fallback));
}

std::string BridgeArgs::RequireStr(std::string_view name) const {
    std::string text = Str(name);
    if (text.empty()) throw BridgeException(fmt::format("нужен аргумент {}", name));
    return text;
}

int32_t BridgeArgs::Int(std::string_view name, int32_t fallback) const {
    return ParseOrRefuse(name, Str(name), fallback, "целое число");
}

int64_t BridgeArgs::Long(std::string_view name, int64_t fallback) const {
    return ParseOrRefuse(name, Str(name), fallback, "целое число");
}

float BridgeArgs::Float(std::string_view name, float fallback) const {
    const float number = ParseOrRefuse(name, Str(name), fallback, "число");
    // It would pass every bound, and end up in the player's position.
    if (!std::isfinite(number)) throw BridgeException(fmt::format("{}: ожидается число, пришло '{}'", name, Str(name)));
    return number;
}

// Case and outer spaces do not matter: " ON " becomes "on" and gives true. A word outside both
// lists, such as "2", is refused.
bool BridgeArgs::Bool(std::string_view name, bool fallback) const {
    const std::string text = Str(name);
    if (text.empty()) return fallback;
    const std::string word = engine::ToLower(engine::Trim(text));
    if (word == "1" || word == "true" || word == "yes" || word == "on") return true;
    if (word == "0" || word == "false" || word == "no" || word == "off") return false;
    throw BridgeException(fmt::format("{}: ожидается 1 или 0, пришло '{}'", name, text));
}

bool BridgeArgs::RequireBool(std::string_view name) const {
    // Bool alone would answer false for a missing argument, so presence is checked first.
    if (!Has(name)) throw BridgeException(fmt::format("нужен аргумент {}=0|1", name));
    return Bool(name);
}

int64_t BridgeArgs::EnumMember(std::string_view name, std::span<const engine::EnumMember> members) const {
    const std::string text = RequireStr(name);
    const engine::EnumMember* member = engine::FindEnumMember(members, engine::Trim(text), true);
    // A match by name wins, and the number is looked up only without one. It must belong to a
    // listed member, so the result is always one of the enum's own values.
    if (auto number = Parse<int64_t>(text); number && !member) member = engine::FindEnumMember(members, *number);
    if (member) return member->value;
    std::string names;
    // Joins the names with commas for the refusal, so that the caller sees what is allowed.
    for (const auto& known : members) names += (names.empty() ? "" : ", ") + std::string(known.name);
    throw BridgeException(fmt::format("{}: допустимо {}", name, names));
}

void BridgeArgs::CheckRun() const {
    const std::string run = Str("run");
    // A caller that names no run is let through; the check is for those that send back the run id
    // they were given.
    if (run.empty() || run == BridgeHost::RunId()) return;
    throw BridgeException(
        fmt::format("курсор из запуска {}, а сейчас запуск {}: номера журнала и событий начались заново", run,
                    BridgeHost::RunId()),
        409);
}
