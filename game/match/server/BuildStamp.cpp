/*
 * Reads the commit id of the build and accepts only lowercase hex of plausible length.
 */
#include "game/match/server/BuildStamp.h"

#include "engine/storage/Files.h"
#include "engine/text/Unicode.h"

namespace Project::GameServerHosting {

std::optional<std::string> BuildStamp::ReadSha(const std::filesystem::path& dataPath) {
    const std::string sha(engine::Trim(engine::ReadFile(dataPath / "build_sha.txt").value_or("")));
    const bool isHex = sha.find_first_not_of("0123456789abcdef") == std::string::npos;
    // An empty or absent file passes the hex test, and the length check turns it down.
    return isHex && sha.size() >= 7 && sha.size() <= 40 ? std::optional(sha) : std::nullopt;
}

}  // namespace Project::GameServerHosting
