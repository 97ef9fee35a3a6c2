// Puts a weapon into a dummy's hand, for show.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "game/base/terms/WeaponKey.h"

class MannequinWeapon : public engine::Component {
public:
    // Set by the scene. An AnimationOutsideWeapons is on the same object.
    WeaponKey _startingWeapon = WeaponKey::SCAR;
    engine::Ref<engine::SceneObject> _modelContainerL;
    engine::Ref<engine::SceneObject> _modelContainerR;

    void OnStart() override { ShowStartingWeapon().Forget(); }

private:
    engine::Task<> ShowStartingWeapon();
    void Show();
};
