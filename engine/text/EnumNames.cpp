/*
 * Looks up enumeration members by value, name or snake-case name with linear searches that return
 * the first match, as a pointer into the caller's span or null.
 */
#include "engine/text/EnumNames.h"

#include "engine/text/Names.h"
#include "engine/text/Unicode.h"

#include <algorithm>

namespace engine {

// Keeps the name as a view, so its characters must outlive the member.
EnumMember MakeEnumMember(const char* name, int64_t value) { return {name, SnakeCase(name), value}; }

const EnumMember* FindEnumMember(std::span<const EnumMember> members, int64_t value) {
    auto found = std::find_if(members.begin(), members.end(), [&](auto& member) { return member.value == value; });
    return found == members.end() ? nullptr : &*found;
}

// With ignoreCase, an earlier member that differs only in case wins over a later exact match.
const EnumMember* FindEnumMember(std::span<const EnumMember> members, std::string_view name, bool ignoreCase) {
    auto found = std::find_if(members.begin(), members.end(), [&](auto& member) {
        return member.name == name || (ignoreCase && EqualIgnoringCase(member.name, name));
    });
    return found == members.end() ? nullptr : &*found;
}

const EnumMember* FindSnakeName(std::span<const EnumMember> members, std::string_view name) {
    auto found = std::find_if(members.begin(), members.end(), [&](auto& member) { return member.snakeName == name; });
    return found == members.end() ? nullptr : &*found;
}

const std::string& SnakeNameOf(std::span<const EnumMember> members, int64_t value) {
    // Static, because callers receive a reference.
    static const std::string unknown = "unknown";
    const EnumMember* member = FindEnumMember(members, value);
    if (!member) member = FindEnumMember(members, int64_t(0));
    return member ? member->snakeName : unknown;
}

}  // namespace engine
