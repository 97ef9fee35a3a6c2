// Whole-file reads and writes, and this process's data folder.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Set once by the program, before anything is stored. The folder is made if it is missing, for its owner only.
void SetDataFolder(const std::filesystem::path& folder);
const std::filesystem::path& DataFolder();

/// False if another process has claimed the same folder. The claim ends with this process.
bool ClaimDataFolder();

/// None when the file cannot be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

/// Replaces the file atomically: after a crash or power loss it holds the old or the new content, never a part. Only
/// its owner can read it, who stays the same. Failures throw std::system_error.
void WriteFile(const std::filesystem::path& path, std::string_view content);

}  // namespace engine
