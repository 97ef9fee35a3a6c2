// Where players wait for a match: a round deck in the evening sky, with a little to climb and jump on.
#pragma once

#include "game/match/maps/MapSpawnPoints.h"

namespace Content {

/// Into the scene that is being built, with its sky. Returns where players appear.
MapSpawnPoints::Points AddWaitingDeck();

}  // namespace Content
