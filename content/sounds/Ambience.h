// Ambience: a constant bed, occasional calls, and positional sources.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/scene/SceneObject.h"

namespace Content::Ambience {

using Clips = std::vector<engine::AudioClipPtr>;

/// One of the clips from one of the points.
struct Call {
    Clips clips;
    engine::Vector2 pause;  ///< the shortest and the longest, in seconds
    std::vector<engine::Vector3> points = {};
    float volume = 0.3f;
};

void Add(engine::SceneObject& place, engine::AudioClipPtr bed, float volume, const std::vector<Call>& calls);
/// Audible up to that distance, and muffled by walls.
void AddLoop(engine::SceneObject& place, const engine::Vector3& position, engine::AudioClipPtr clip, float volume,
             float distance);

/// Noise of that pitch, which swells `gusts` times a second: a breeze, surf, a storm.
engine::AudioClipPtr Wind(float hertz, float gusts);
engine::AudioClipPtr RunningWater();
Clips Birds();

}  // namespace Content::Ambience
