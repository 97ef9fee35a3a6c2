// The scenes of the rooms in which players shoot: waiting room, Deathmatch, duel and range.
#pragma once

namespace Content {

inline constexpr const char* RangeSceneName = "Polygon";

void RegisterMatchScenes();

}  // namespace Content
