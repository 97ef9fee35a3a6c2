// Effects that last: a blob of burning fuel, and the cloud of a smoke grenade.
#pragma once

#include "content/effects/Particles.h"

class SmokeZone;
class TriggerZoneShooter;

namespace Effects {

/// Flames that rise from the object, however it is turned, and crackle.
void AddFire(SceneObject& parent);
/// Inactive until it is played.
SmokeZone& AddSmokeCloud(SceneObject& parent);

/// A sphere trigger that detects bodies, initially off. It blocks nothing.
TriggerZoneShooter& AddTrigger(SceneObject& parent, float radius);

}  // namespace Effects
