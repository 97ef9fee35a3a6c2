// The builders of what the local player's weapons launch and leave behind.
#pragma once

#include "engine/scene/SceneObject.h"

namespace OwnerBullets {

// The builders add to the root they are given and don't look for earlier parts, so a second call
// on the same root would double them.
void Standard(engine::SceneObject& root);
void Piercing(engine::SceneObject& root);
void ExoBolt(engine::SceneObject& root);
void Beam(engine::SceneObject& root);

void Rocket(engine::SceneObject& root);
void Shell(engine::SceneObject& root);
void Paintball(engine::SceneObject& root);
void FreezeBolt(engine::SceneObject& root);
void Arrow(engine::SceneObject& root);
void Stone(engine::SceneObject& root);

// Unlike the shots above, these get a solid collider and a Rigidbody on the root itself, as
// PortalGem does.
void Grenade(engine::SceneObject& root);
void FlashGrenade(engine::SceneObject& root);
void SmokeGrenade(engine::SceneObject& root);
void Molotov(engine::SceneObject& root);
void Tripmine(engine::SceneObject& root);

void PadShot(engine::SceneObject& root);
void PortalShot(engine::SceneObject& root);
void PortalGem(engine::SceneObject& root);

void Pad(engine::SceneObject& root);
void Flame(engine::SceneObject& root);
// The same fire as Flame, without its trigger zone.
void RemoteFlame(engine::SceneObject& root);

}  // namespace OwnerBullets
