// Small animations of widgets. They run on real time, so they keep playing while the game is paused.
#pragma once

#include "engine/Engine.h"
#include "engine/ui/events/PointerEvent.h"

#include <numbers>

class UiTween {
public:
    using Apply = std::function<void(float)>;
    /// The one animation that runs on an element; none while it is at rest.
    using Slot = std::optional<engine::CancellationSource>;

    /// Applies the progress from 0 to 1, at once and then in every frame.
    static engine::Task<> Run(float duration, Apply apply, engine::CancellationToken ct);
    /// Applies the phase of an endless cycle, from 0 up to 1, until it is cancelled.
    static void Loop(float period, Apply apply, engine::CancellationToken ct);

    /// Cancels the slot's animation and returns a token for the next.
    static engine::CancellationToken Restart(Slot& slot, const engine::CancellationToken& parent);
    static void Stop(Slot& slot);

    static float EaseOut(float t) { return 1 - (1 - t) * (1 - t); }
    // Both go from 0 to 1 and back.
    static float PingPong(float t) { return t < 0.5f ? 2 * t : 2 - 2 * t; }
    static float Bump(float t) { return std::sin(std::numbers::pi_v<float> * t); }
};

/// Moves a part of a button down while it is pressed.
class PressShift : public engine::Component,
                   public engine::PointerDownHandler,
                   public engine::PointerUpHandler,
                   public engine::PointerExitHandler {
public:
    // Set by the scene
    engine::Ref<engine::Rectangle> Target;
    float Distance = 2;

    void OnPointerDown(engine::PointerEvent&) override;
    void OnPointerUp(engine::PointerEvent&) override { Release(); }
    void OnPointerExit(engine::PointerEvent&) override { Release(); }
    void OnDisable() override { Release(); }

private:
    void Release();

    engine::Vector2 _rest{0};
    bool _pressed = false;
};
