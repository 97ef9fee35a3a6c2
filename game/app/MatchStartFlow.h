// Where the game may offer the player something before a match that they start alone.
#pragma once

#include "engine/tasks/Task.h"
#include "game/base/terms/GameModeType.h"

#include <functional>

namespace Project::App {

struct MatchStartFlow {
    using Offer = std::function<engine::Task<>(GameModeType mode, engine::CancellationToken cancellation)>;

    /// The match begins when it has ended. Empty while nothing is offered.
    static Offer& BeforeMatchAsync() {
        static auto& offer = *new Offer;
        return offer;
    }
};

}  // namespace Project::App
