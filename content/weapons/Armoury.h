// What a body needs to carry weapons: their models in either view, their audio, and the crosshairs.
#pragma once

#include "game/weapons/core/models/Crosshair.h"
#include "game/weapons/core/models/WeaponAudio.h"
#include "game/weapons/views/firstperson/WeaponFPSController.h"
#include "game/weapons/views/thirdperson/WeaponOutsideController.h"

namespace Content {

/// The container sits at the weapon camera's origin.
WeaponFPSController& AddFirstPersonWeapons(engine::SceneObject& container, OwnerController& owner,
                                           CameraWeaponAnimationRotation& cameraRotation);
WeaponWeaponOitsideControllerController& AddThirdPersonWeapons(engine::SceneObject& object,
                                                               AnimationOutsideWeapons& animation,
                                                               engine::SceneObject& leftHand,
                                                               engine::SceneObject& rightHand);

/// The local player's own weapons play as 2D sounds.
WeaponAudio& AddWeaponAudio(engine::SceneObject& parent, bool isOwn);

/// On a canvas of their own.
CrosshairSwitcher& AddCrosshairs(engine::SceneObject& parent);

}  // namespace Content
