// The commit a build was made from. Packaging writes it to "build_sha.txt" beside the programs.
#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace Project::GameServerHosting {

struct BuildStamp {
    /// None without such a file, or when it holds no commit.
    static std::optional<std::string> ReadSha(const std::filesystem::path& dataPath);
};

}  // namespace Project::GameServerHosting
