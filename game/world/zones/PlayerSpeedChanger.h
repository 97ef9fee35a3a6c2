// A factor on the speed of the local player's body that is switched on and off: by zones, or by a heavy weapon.
#pragma once

#include "engine/core/Ref.h"

class OwnerController;

class PlayerSpeedChanger {
public:
    explicit PlayerSpeedChanger(float multiplier = 0) : _currentMultiplier(multiplier) {}
    PlayerSpeedChanger(const PlayerSpeedChanger&) = delete;

    void Activate();
    void Deactivate();
    /// 0 means no effect.
    void SetMultiplier(float multiplier);
    void ChangeMultiplier(float delta) { SetMultiplier(_currentMultiplier + delta); }
    void Reset() { SetMultiplier(0); }

private:
    void Register();
    void Unregister();

    float _currentMultiplier;
    bool _isActive = false;
    engine::Ref<OwnerController> _body;  ///< that it slows or speeds up now
    int _indexParametr = 0;
};
