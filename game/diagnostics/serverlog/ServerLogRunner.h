// Writes the pulse of a game server into its log, and a warning as long as it waits for its configuration.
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
