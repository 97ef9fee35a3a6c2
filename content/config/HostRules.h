// The rules that whoever hosts the game can change: a folder of files that take the place of those beside this one.
#pragma once

#include <filesystem>
#include <map>
#include <string>

namespace HostRules {

/// Writes the built-in files that the folder lacks, with all the numbers of every weapon.
void Export(const std::filesystem::path& folder);

/// The built-in files by their path, with the folder's in their place. Throws, naming the file and the member, where
/// the game couldn't be played by them, or not as they are meant.
std::map<std::string, std::string> Load(const std::filesystem::path& folder);

}  // namespace HostRules
