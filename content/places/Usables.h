// Things that the player can use, and the widgets that stand in the world.
#pragma once

#include "content/places/Blocks.h"

class PopUpInteractions;

namespace Content {

/// For widgets; 200 of their units are a metre. Read from the side that its back faces.
SceneObject& AddWorldCanvas(SceneObject& place, const char* name, const Vector3& position);
/// The text of that key, at most that many metres wide.
void AddLettering(SceneObject& place, const char* textKey, const Vector3& position, float width);

/// Makes the object usable within a box above its origin. Returns the prompt, with the text of that key, for the
/// InteractObject that the caller adds to the same object.
PopUpInteractions& MakeUsable(SceneObject& thing, const Vector3& size, const char* textKey);

/// Opens the loadout. Its front faces the given direction.
void AddWeaponsBasket(SceneObject& place, const Vector3& foot, float yaw);

}  // namespace Content
