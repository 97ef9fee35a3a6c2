// The aiming marks of the HUD, one for each type. Their parts move apart with the weapon's spread and with each shot.
#pragma once

#include "engine/math/Curve.h"
#include "engine/scene/SceneObject.h"

#include "game/weapons/core/data/CrosshairType.h"

namespace engine {
class Picture;
class Rectangle;
}  // namespace engine
enum class ViewType : int32_t;

class Crosshair : public engine::Component {
public:
    // Set by the scene
    CrosshairType type = CrosshairType::Standard;
    float _distanceMultiplier = 90;  ///< from the centre, for each unit of offset
    float _changeSpeed = 0.1f;       ///< fraction of the way to the target offset in a second
    engine::Curve _shotOffsetCurve;  ///< extra offset as a factor, from 0 to 1
    float _shotOffsetTime = 0.2f;
    std::vector<engine::Ref<engine::Picture>> _visibleParts;

    void SetDefaultOffset(float offset) { _defaultOffset = offset; }
    void PlayAttackAnimation();
    void SetScale(float scale);

    virtual void SetCurrentOffset(float offset) { _currentOffset = offset; }
    /// Fades, unless the crosshair is inactive or already in that state.
    virtual void SetVisible(bool enabled);
    virtual void SetTransparency(float alpha);
    virtual void SetActive(bool enabled);

    void OnUpdate() override;
    void OnDisable() override;

private:
    float _currentTransparency = 0;
    float _defaultOffset = 0;
    float _currentOffset = 0;
    float _shotProgress = 1;  ///< 1 while no shot is shown
    bool _isVisible = false;
};

class CrosshairStandard : public Crosshair {
public:
    struct Part {
        engine::Ref<engine::Rectangle> img;
        engine::Vector2 offsetDirection;
    };

    // Set by the scene
    std::vector<Part> _parts;

    void SetCurrentOffset(float offset) override;
};

/// Shows the crosshair of the current weapon.
class CrosshairSwitcher : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<Crosshair>> _crosshairs;

    /// The one that was made last.
    static engine::Ref<CrosshairSwitcher> Instance();
    static void SetViewType(ViewType view);

    void ChangeCrosshair(CrosshairType type);
    /// Null for None. For a missing type, logs an error and returns the first crosshair.
    engine::Ref<Crosshair> GetCrosshair(CrosshairType type) const;
    engine::Ref<Crosshair> Current() const { return _currentCrosshair; }
    void Hide();

    void SetSpread(float spread);
    void PlayAttackAnimation();
    virtual void SetVisible(bool enabled);
    /// Hides nothing in third person, where no scope takes the crosshair's place.
    virtual void SetVisibleInScope(bool enabled);
    void RecalculateResolution();

    void OnCreate() override;
    void OnEnable() override { RecalculateResolution(); }

private:
    engine::Ref<Crosshair> _currentCrosshair;
    float _spread = 0;  ///< also set while none is shown, for the next one
};
