// Experiments that web portals run with their players. On Android everybody is in the first group; the game's own are
// ABTestService's.
#pragma once

#include "engine/tasks/Task.h"

#include <optional>
#include <string>

namespace Tessaro {

class Experiments {
public:
    void Init() {}
    std::string GetCohortGamePush(int /*numberExperiment*/) const { return "a"; }
    engine::Task<std::optional<std::string>> GetFlagsYandexAsync(std::string /*flagName*/) const {
        co_return std::nullopt;
    }
};

}  // namespace Tessaro
