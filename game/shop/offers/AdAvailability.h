// Keeps the player from being offered an ad that cannot be shown.
#pragma once

#include "engine/tasks/Task.h"
#include "engine/ui/controls/PushButton.h"

/// Hides its object until the first rewarded ad has loaded, and for good on a platform that has none.
class RewardAdAvailabilityObjectDisabler : public engine::Component {
public:
    void OnStart() override { HideWithoutAds().Forget(); }

private:
    engine::Task<> HideWithoutAds();
};

/// Greys a button while no ad is ready.
class RewardAdButton : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _button;
    engine::Ref<engine::SceneObject> _noAdNote;  ///< optional; shown while there is no ad
    bool (*_isAllowed)() = nullptr;              ///< optional extra condition

    void OnEnable() override { OnUpdate(); }
    void OnUpdate() override;
};
