// Connects the loadout window to the player's weapons: holds the offered weapons, opens the window, applies the choice.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/weapons/core/WeaponSet.h"

namespace UI {
class WeaponSelectorWindow;
}

class WeaponSelector : public engine::Component {
public:
    // Set by the scene
    engine::Ref<UI::WeaponSelectorWindow> _windowSelector;
    bool _offersOwnedWeapons = false;  ///< for scenes in which nobody sets what is on offer

    /// The newest one; none in a scene without one.
    static engine::Ref<WeaponSelector> Instance();
    /// What is on offer from now on, also in later scenes.
    static void SetWeaponSet(WeaponSet set);
    /// With every loadout that is applied.
    static engine::Event<const std::vector<WeaponId>&>& OnSelectWeaponsEvent();

    /// False, with an error in the log, when some slot has nothing on offer.
    bool StartSelectingWeapons(bool canClose);
    void StopSelectingWeapons();
    /// Arms the player with the last choice, without a window.
    void TakeSavedWeapons();
    /// One for each category, in their order.
    void SetNewWeapons(const std::vector<WeaponId>& weapons);

    /// The window closed, with or without a choice.
    engine::Event<> OnWeaponsSelectionCompleted;

    /// With its object.
    void Destroy();
    void OnCreate() override;

private:
    void OfferOwnedWeapons();
};
