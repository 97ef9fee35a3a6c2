#include "engine/text/EnumNames.h"

#include "engine/text/Names.h"
#include "engine/text/Unicode.h"

#include <algorithm>

namespace engine {

EnumMember MakeEnumMember(const char* name, int64_t value) { return {name, SnakeCase(name), value}; }

const EnumMember* FindEnumMember(std::span<const EnumMember> members, int64_t value) {
    auto found = std::find_if(members.begin(), members.end(), [&](auto& member) { return member.value == value; });
    return found == members.end() ? nullptr : &*found;
}

const EnumMember* FindEnumMember(std::span<const EnumMember> members, std::string_view name, bool ignoreCase) {
    auto found = std::find_if(members.begin(), members.end(), [&](auto& member) {
        return member.name == name || (ignoreCase && EqualIgnoringCase(member.name, name));
    });
    return found == members.end() ? nullptr : &*found;
}

}  // namespace engine
