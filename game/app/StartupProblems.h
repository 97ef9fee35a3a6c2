// How a profile that could not be loaded is named to the player and to analytics.
#pragma once

#include "game/profile/saving/ISaveStorage.h"

namespace Project::App {

struct StartupProblems {
    static std::string CodeOf(LoadProgressOutcome outcome) {
        switch (outcome) {
            case LoadProgressOutcome::Ok: return "Ok";
            case LoadProgressOutcome::MalformedResponse: return "save_corrupt";
            case LoadProgressOutcome::SessionInvalid: return "token_invalid";
            default: return engine::EnumSnakeName(outcome);
        }
    }
};

}  // namespace Project::App
