// Names in the spellings that other programs expect.
#pragma once

#include <string>
#include <string_view>

namespace engine {

enum class Naming { AsDeclared, CamelCase, PascalCase, SnakeCase };

std::string Spell(std::string_view name, Naming naming);

/// "PlayerId" is "playerId" and "URLBase" is "urlBase".
std::string CamelCase(std::string_view name);
/// "playerId" is "PlayerId".
std::string PascalCase(std::string_view name);
/// "SourceNotFound" is "source_not_found".
std::string SnakeCase(std::string_view name);

/// A flag as logs write it.
constexpr const char* FlagText(bool isOn) { return isOn ? "True" : "False"; }

}  // namespace engine
