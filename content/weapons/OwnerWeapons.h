// Builds the weapons of the local player. They are behaviour only; what is seen of them are their models.
#pragma once

#include "engine/scene/SceneObject.h"

namespace OwnerWeapons {

/// For a kind that needs nothing but its component.
template <class Kind>
void Plain(engine::SceneObject& root) {
    root.Add<Kind>();
}

void Minigun(engine::SceneObject& root);
void Chainsaw(engine::SceneObject& root);
void JumpPadPlacer(engine::SceneObject& root);
void PortalGun(engine::SceneObject& root);

}  // namespace OwnerWeapons
