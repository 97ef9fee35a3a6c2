// Grants soft currency for a rewarded ad, a few times a day. Hides at the daily limit until midnight.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"
#include "game/base/inhouse/Timer.h"

class DailyObolin : public engine::Component {
public:
    // Set by the scene
    int32_t _amount = 0;
    int32_t _maxCollectCount = 3;
    engine::Ref<engine::Label> _textRewardCount;
    engine::Ref<engine::Label> _textResourceCount;
    engine::Ref<engine::PushButton> _collectButton;

    void RefreshDailyLimit();
    void TryCollect();

    void OnCreate() override;
    void OnStart() override;

private:
    void UpdateInfo();

    Timer _timer;  ///< to the next midnight
};
