// What the waiting room shows: what it waits for, and the vote on the map.
#pragma once

#include "engine/scene/SceneObject.h"

class MapSelectorWindow;
class WaitMatchPanel;

namespace Content {

WaitMatchPanel& AddWaitPanel(engine::SceneObject& hud);
/// With its button on the HUD.
MapSelectorWindow& AddMapVote(engine::SceneObject& hud);

}  // namespace Content
