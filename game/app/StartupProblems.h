// Maps a profile load failure to its player-facing and analytics names.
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
