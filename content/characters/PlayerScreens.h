// What the local player's body shows on the screen in a match.
#pragma once

#include "engine/scene/SceneObject.h"

class ViewShooterVFXController;
class WeaponsController;

namespace Content {

/// Health, hit markers and the direction of damage: for as long as the player lives.
engine::SceneObject& AddVitalsScreen(engine::SceneObject& parent, WeaponsController& weapons);
/// Flash, smoke and frost, behind the HUD.
ViewShooterVFXController& AddEffectsScreen(engine::SceneObject& parent);

}  // namespace Content
