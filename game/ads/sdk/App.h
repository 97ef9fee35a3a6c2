// What the game tells the platform that it is published on, and asks of it.
#pragma once

#include "engine/frame/Time.h"

#include <optional>

namespace Tessaro {

class App {
public:
    /// The player can act.
    void GameReady() { _gameReadySentAt = float(engine::Time::Real()); }
    /// Seconds since the process started.
    std::optional<float> GameReadySentAt() const { return _gameReadySentAt; }

private:
    std::optional<float> _gameReadySentAt;
};

}  // namespace Tessaro
