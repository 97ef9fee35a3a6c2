// Logs a game server's heartbeat, and a warning while it waits for its configuration.
#pragma once

#include "engine/scene/Component.h"

namespace Project::ServerLogging {

class ServerLogRunner final : public engine::Component {
public:
    void OnStart() override;
    void OnQuit() override;

    /// One line about the server's health.
    static void Emit();

private:
    engine::Routine WatchConfig();
    engine::Routine Pulse();
};

}  // namespace Project::ServerLogging
