/*
 * Runs one coroutine that takes the gradient's colour at the elapsed share of animationTime and
 * writes it to the renderers registered at that moment.
 */
#include "game/ui/widgets/HitBlink.h"

using namespace engine;

void HitBlink::AddRenderer(Renderer& renderer) {
    if (std::ranges::count(_renderers, Ref(renderer)) == 0) _renderers.push_back(renderer);
}

void HitBlink::RemoveRenderer(Renderer& renderer) { std::erase(_renderers, Ref(renderer)); }

void HitBlink::Play() {
    StopRoutine(_blink);
    _blink = StartRoutine(Blink());
}

Routine HitBlink::Blink() {
    for (float progress = 0; progress < 1;) {
        // The cap makes the last step evaluate the gradient at exactly 1, so a long frame still
        // ends on its final colour.
        progress = std::min(progress + Time::Delta() / animationTime, 1.f);
        SetBlinkColor(gradient.Evaluate(progress));
        co_yield {};
    }
}

void HitBlink::SetBlinkColor(const Color& color) {
    for (auto& renderer : _renderers) {
        if (renderer) renderer->Properties().SetColor(SurfaceProperty::BlinkColor, color);
    }
}
