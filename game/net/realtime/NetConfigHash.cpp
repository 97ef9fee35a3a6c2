/*
 * Writes a network config's hash as zero-padded hex text and prefers the scene's hash to the one
 * built into the app.
 */
#include "game/net/realtime/NetConfigHash.h"

#include "engine/assets/Assets.h"
#include "engine/net/NetworkManager.h"
#include "engine/text/Unicode.h"

namespace Project::Net::Realtime {

// Works on a copy, so setting connectionApproval leaves the manager's own config alone.
std::string NetConfigHash::Of(engine::NetworkConfig config) {
    config.connectionApproval = true;  // as it is once a client connects
    return fmt::format("{:016x}", config.Hash());
}

std::string NetConfigHash::Scene() {
    struct Known {
        engine::Ref<engine::NetworkManager> manager;
        std::string hash;
    };
    static auto& known = *new Known;
    auto manager = engine::NetworkManager::Instance();
    if (!manager) return "";
    // Hashed once per manager; later changes to the same manager's config don't show in the
    // result.
    if (known.manager != manager) known = {manager, Of(manager->config)};
    return known.hash;
}

const std::string& NetConfigHash::Baked() {
    // Read on the first call and never destroyed, so the reference stays valid during shutdown.
    static auto& hash = *new std::string([] {
        auto text = engine::Assets::Find<std::string>("Net/NetConfigHash");
        return std::string(text ? engine::Trim(*text) : "");
    }());
    return hash;
}

std::string NetConfigHash::Current() {
    std::string scene = Scene();
    return scene.empty() ? Baked() : scene;
}

}  // namespace Project::Net::Realtime
