// The templates of what the local player's weapons launch.
#pragma once

#include "engine/scene/Template.h"

namespace OwnerBullets {

extern const engine::Template standard;
extern const engine::Template piercing;
extern const engine::Template exoBolt;
extern const engine::Template beam;

extern const engine::Template rocket;
extern const engine::Template shell;
extern const engine::Template paintball;
extern const engine::Template freezeBolt;
extern const engine::Template arrow;
extern const engine::Template stone;

extern const engine::Template grenade;
extern const engine::Template flashGrenade;
extern const engine::Template smokeGrenade;
extern const engine::Template molotov;
extern const engine::Template tripmine;

extern const engine::Template flame;
extern const engine::Template remoteFlame;

}  // namespace OwnerBullets
