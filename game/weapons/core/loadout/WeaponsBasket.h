// A chest of weapons that opens when the player comes near. Using it opens the loadout.
#pragma once

#include "engine/animation/Animator.h"
#include "game/weapons/core/loadout/WeaponSelector.h"
#include "game/world/interaction/InteractObject.h"

class WeaponsBasket : public InteractObject {
public:
    // Set by the scene
    engine::Ref<engine::Animator> _animator;  ///< has the bool "InOpen"

    void Hovered() override {
        InteractObject::Hovered();
        _animator->SetBool("InOpen", true);
    }
    void Unhovered() override {
        InteractObject::Unhovered();
        if (_animator) _animator->SetBool("InOpen", false);
    }

protected:
    void OnInteract() override {
        if (const auto selector = WeaponSelector::Instance()) selector->StartSelectingWeapons(true);
    }
};
