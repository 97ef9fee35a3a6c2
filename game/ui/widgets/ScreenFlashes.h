// Effects that cover the screen for a moment.
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"

/// A veil with a burst on it, which holds, then fades.
class Flash : public engine::Component {
public:
    // Set by the scene
    float _delay = 0;                      ///< seconds before it begins to fade
    engine::Ref<engine::Picture> _flash1;  ///< turns
    engine::Ref<engine::Picture> _flash2;
    engine::Ref<engine::Picture> _background;
    int32_t _degreeTurn = 360;

    /// In the units of the canvas, from its middle.
    void PlayFlash(const engine::Vector2& position);

    void OnStart() override;

private:
    bool IsComplete() const { return _flash1 && _flash2 && _background; }
    engine::Routine StartFlash(float delay, float fadeDuration);
    void SetStrength(float strength);

    engine::RoutineId _routine = 0;
};

/// Blinds the player with a flash in the world, when it is in view.
class FlashBangFX : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Canvas> _canvas;
    engine::Ref<Flash> _flash;
    engine::Ref<engine::Camera> _mainCamera;  ///< the scene's main camera when none is set

    /// The first one; none in a scene without one.
    static engine::Ref<FlashBangFX> Instance();

    void PlayFlashBangFX(const engine::Vector3& positionGranage);
    bool ObjectScreenCheck(const engine::Vector3& position) const;

    void OnCreate() override;

private:
    engine::Ref<engine::Camera> Eye() const;
};

/// For trying the flash out: the T key sets one off where this stands. It belongs in no scene that players see.
class FlashBang : public engine::Component {
public:
    void OnUpdate() override;
};

/// A picture that turns in four steps and is gone.
class ScytheFX : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _VFX;
    float _duration = 0;  ///< in seconds

    /// The first one; none in a scene without one.
    static engine::Ref<ScytheFX> Instance();

    void PlayFX();

    void OnCreate() override;
    void OnStart() override;

private:
    engine::Routine StartFlash(float duration);

    engine::RoutineId _routine = 0;
};
