// Tints the whole screen when the player is hurt or healed.
#pragma once

#include "engine/ui/Picture.h"

class HealthScreenIndicator : public engine::Component {
public:
    enum class IndicatorType { Damage = 0, Regen = 1, Heal = 2 };

    // Set by the scene
    engine::Ref<engine::Picture> _imageScreen;
    float _timeOut = 1;  ///< seconds until a full tint has faded
    engine::Color _damageColor;
    engine::Color _regenColor;
    engine::Color _healColor;

    /// A tint that fades; with newPlay it replaces the one that is fading, otherwise it adds to it. The power is its
    /// opacity, and 0 does nothing.
    void PlayOne(float power, IndicatorType type, bool newPlay);
    /// A tint that stays.
    void Play(float power, IndicatorType type);
    void Stop() { Reset(); }
    void Reset();

    void OnUpdate() override;
    void OnDisable() override { Reset(); }

private:
    void Show(float power, IndicatorType type);

    IndicatorType _currentType = IndicatorType::Damage;
    float _progress = 0;
    bool _isFading = false;
};
