// The profile as JSON. Missing members keep their defaults, present ones replace the default entirely, and unknown ones
// round-trip unchanged.
#pragma once

#include "engine/json/Json.h"

#include <memory>

struct PlayerProgress;

class PlayerProgressJson {
public:
    static std::string Serialize(const PlayerProgress& progress);
    /// Null for blank text. Throws a JsonError if the text is not a profile.
    static std::shared_ptr<PlayerProgress> Deserialize(std::string_view json);
    static std::shared_ptr<PlayerProgress> FromJson(const engine::Json& json);
    static std::shared_ptr<PlayerProgress> Clone(const PlayerProgress& progress);
};
