// Opens the loadout where weapons may be changed at any time. The key for it works while the button is shown.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

/// A PushButton is on the same object.
class ChangeWeaponButton : public engine::Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { _keys.End(); }

private:
    engine::Subscription _keys;
};
