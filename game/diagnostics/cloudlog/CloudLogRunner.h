// Drives the journal from its first run to the end of the process: sends it, flushes it, and records context changes.
#pragma once

#include "engine/scene/SceneObject.h"

class CloudLogRunner : public engine::Component {
public:
    static void Ensure();

    void OnStart() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnQuit() override;

private:
    double _nextTick = 0;
    std::string _userId, _serverRegion, _platform;  ///< as they were last noted
    std::optional<engine::UtcTime> _pausedAt;
};
