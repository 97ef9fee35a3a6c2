// All that lies over a scene in which the player shoots, one call for each kind of scene. Health and crosshair come
// with the player's body.
#pragma once

#include "content/ui/SceneUi.h"

class MonoRoom1x1;
class MonoRoomDeathmatch;
class MonoRoomPreShooter;

namespace Content {

struct MatchHud : SceneUi {
    engine::SceneObject& panels;  ///< a canvas that is seen together with the main screen, below its menu
};

/// What they all have: menu and weapon panel. A scene without a room needs no more.
MatchHud AddShooterHud();

// These also set the fields by which the room reaches its panels.
MatchHud AddDeathmatchHud(MonoRoomDeathmatch& room);
MatchHud AddDuelHud(MonoRoom1x1& room);
MatchHud AddWaitingRoomHud(MonoRoomPreShooter& room);
MatchHud AddRangeHud();

}  // namespace Content
