// The profile as JSON. What the text lacks keeps its default, what it has replaces the default as a whole, and what
// this build does not know goes out again as it came in.
#pragma once

#include "engine/json/Json.h"

#include <memory>

struct PlayerProgress;

class PlayerProgressJson {
public:
    static std::string Serialize(const PlayerProgress& progress);
    /// None for a blank text. Raises a JsonError when the text is no profile.
    static std::shared_ptr<PlayerProgress> Deserialize(std::string_view json);
    static std::shared_ptr<PlayerProgress> FromJson(const engine::Json& json);
    static std::shared_ptr<PlayerProgress> Clone(const PlayerProgress& progress);
};
