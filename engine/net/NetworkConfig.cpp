/*
 * Derives template ids from their names and condenses the configuration into one number that peers
 * can compare. Both use the same hash, at 32 bits for ids and 64 for the configuration.
 */
#include "engine/net/NetworkConfig.h"

#include "engine/net/NetworkBehaviour.h"
#include "engine/net/NetworkSerializer.h"

#include <map>

namespace engine {

namespace {

/// FNV-1a.
template <class T>
T HashOf(std::span<const uint8_t> bytes, T basis, T prime) {
    T hash = basis;
    for (uint8_t byte : bytes) hash = (hash ^ byte) * prime;
    return hash;
}

}  // namespace

uint32_t NetworkConfig::IdOf(const Template* source) {
    if (!source) return 0;
    auto* name = reinterpret_cast<const uint8_t*>(source->name.data());
    return HashOf<uint32_t>({name, source->name.size()}, 2166136261, 16777619);
}

const Template* NetworkConfig::Find(uint32_t id) const {
    for (const Template* each : templates) {
        if (IdOf(each) == id) return each;
    }
    // The player template need not be in the list. An unknown id gives null, as does 0 when there
    // is no player template.
    return IdOf(playerTemplate) == id ? playerTemplate : nullptr;
}

uint64_t NetworkConfig::Hash() const {
    Bytes bytes;
    auto wire = NetworkSerializer::Writing(bytes);
    wire.Write(protocolVersion, tickRate, connectionApproval, identicalTemplates, variableLengthSafety, sceneManagement,
               callIdBytes);
    if (identicalTemplates) {
        // The map sorts by id, which makes the list's order irrelevant, and a player template that
        // is also listed counts once.
        std::map<uint32_t, const Template*> byId{{IdOf(playerTemplate), playerTemplate}};
        for (const Template* each : templates) byId.emplace(IdOf(each), each);
        for (const auto& [id, each] : byId) {
            wire.Write(id);
            const auto object = each ? each->Inspect<NetworkBehaviour>() : nullptr;
            // A template without a NetworkBehaviour adds only its id.
            if (object) wire.Write(object->Layout());
        }
    }
    return HashOf<uint64_t>(bytes, 14695981039346656037u, 1099511628211u);
}

}  // namespace engine
