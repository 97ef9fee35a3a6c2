/*
 * Loads the server's keys from a file and fills in those that are missing with random ones.
 */
#include "game/net/contracts/ServerKeys.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/storage/Files.h"
#include "engine/text/Hex.h"
#include "game/net/contracts/ContractJson.h"

namespace Project::Contracts {

ServerKeys ServerKeys::Load(const std::filesystem::path& file) {
    ServerKeys keys;
    if (std::filesystem::exists(file)) {
        auto text = engine::ReadFile(file);
        // Going on with empty keys here would replace the existing ones in the file.
        if (!text) throw std::runtime_error("Cannot read the keys in " + file.string());
        keys = ContractJson::Deserialize<ServerKeys>(*text);
    }
    bool isComplete = true;
    for (std::string* key : {&keys.accessTokens, &keys.tickets, &keys.gameServers, &keys.service}) {
        if (!key->empty()) continue;
        *key = engine::ToHex(engine::SecureRandomBytes(32));
        isComplete = false;
    }
    // Written only when a key was made; keys already present are kept as they were.
    if (!isComplete) engine::WriteFile(file, ContractJson::Serialize(keys));
    return keys;
}

}  // namespace Project::Contracts
