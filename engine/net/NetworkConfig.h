// What a server and its clients must agree on. A client whose hash differs is rejected.
#pragma once

#include "engine/scene/Template.h"

#include <cstdint>
#include <vector>

namespace engine {

struct NetworkConfig {
    uint16_t protocolVersion = 0;
    uint32_t tickRate = 30;  ///< times per second that changed variables and lists are sent
    bool connectionApproval = false;
    bool identicalTemplates = true;  ///< the templates and their layouts are included in the hash

    // Fixed here, but part of the configuration that peers compare.
    bool variableLengthSafety = false;
    bool sceneManagement = false;
    uint8_t callIdBytes = 4;

    /// The objects that can be spawned. Each has a NetworkBehaviour at its root.
    std::vector<const Template*> templates;
    /// Spawned for each client as soon as it is accepted, and owned by it.
    const Template* playerTemplate = nullptr;

    /// Covers exactly the fields above. The order of the templates doesn't matter.
    uint64_t Hash() const;

    /// A template's id on the wire; 0 for null.
    static uint32_t IdOf(const Template* source);
    const Template* Find(uint32_t id) const;
};

}  // namespace engine
