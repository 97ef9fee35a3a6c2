// Tints a body for a moment when it is hit.
#pragma once

#include "engine/draw/Gradient.h"
#include "engine/render/Renderer.h"

class HitBlink : public engine::Component {
public:
    // Set by the scene
    engine::Gradient gradient;  ///< the tint over one blink
    float animationTime = 1;    ///< in seconds

    /// Those that are seen now. Adding one twice is harmless.
    void AddRenderer(engine::Renderer& renderer);
    void RemoveRenderer(engine::Renderer& renderer);
    const std::vector<engine::Ref<engine::Renderer>>& Renderers() const { return _renderers; }

    /// Restarts if already playing.
    void Play();

private:
    engine::Routine Blink();
    void SetBlinkColor(const engine::Color& color);

    std::vector<engine::Ref<engine::Renderer>> _renderers;
    engine::RoutineId _blink = 0;
};
