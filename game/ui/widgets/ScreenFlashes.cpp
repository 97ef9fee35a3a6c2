/*
 * Plays short picture effects as coroutines that change rotation and alpha each frame. A world
 * position passes through FlashBangFX, which checks that the camera sees it and converts it to
 * canvas coordinates, before Flash draws there. Starting an effect again stops its running
 * coroutine first, so two never write to the same pictures.
 */
#include "game/ui/widgets/ScreenFlashes.h"

#include "engine/input/Input.h"
#include "engine/render/cameras/Camera.h"
#include "game/base/inhouse/InstanceSlot.h"

using namespace engine;

namespace {

void ReportIncomplete(const char* component) {
    Log::Error("{}: one or more of its scene objects are not assigned.", component);
}

void Turn(Picture& picture, float degrees) { picture.Object().SetLocalRotation(Euler(0, 0, degrees)); }

/// Replaces the instance of a scene that is being unloaded.
template <class Effect>
void KeepFirst(Effect& effect) {
    // A live earlier instance wins, and the newcomer destroys its own object.
    if (InstanceSlot<Effect>() && !InstanceSlot<Effect>()->IsBeingDestroyed()) return effect.Object().Destroy();
    InstanceSlot<Effect>() = effect;
}

}  // namespace

void Flash::OnStart() {
    if (!IsComplete()) ReportIncomplete("Flash");
}

void Flash::PlayFlash(const Vector2& position) {
    if (!IsComplete()) return;
    _flash1->Rect().SetAnchoredPosition(position);
    _flash2->Rect().SetAnchoredPosition(position);
    SetStrength(1);
    StopRoutine(_routine);
    _routine = StartRoutine(StartFlash(_delay, 1));
}

Routine Flash::StartFlash(float delay, float fadeDuration) {
    const float total = delay + fadeDuration;
    // The turn is added to the angle found here, so the picture need not start at 0.
    const float startAngle = _flash1->Object().LocalEulerAngles().z;
    for (float elapsed = 0; elapsed < total;) {
        elapsed += Time::Delta();
        Turn(*_flash1, startAngle + Lerp(0, float(_degreeTurn), elapsed / total));
        // The share is negative until the delay is over, so the hold at full strength relies on
        // Lerp clamping. With a delay of 0.5 and a fade of 1, an elapsed time of 1 gives a
        // strength of 0.5: alpha 0.5 for the background and 0.25 for each burst.
        SetStrength(Lerp(1, 0, (elapsed - delay) / fadeDuration));
        co_yield {};
    }
}

void Flash::SetStrength(float strength) {
    _background->color.a = strength;
    _flash1->color.a = _flash2->color.a = strength / 2;
}

Ref<FlashBangFX> FlashBangFX::Instance() { return InstanceSlot<FlashBangFX>(); }

void FlashBangFX::OnCreate() { KeepFirst(*this); }

Ref<Camera> FlashBangFX::Eye() const { return _mainCamera ? _mainCamera : Camera::Main(); }

bool FlashBangFX::ObjectScreenCheck(const Vector3& position) const {
    if (!Eye()) return false;
    const Vector3 seen = Eye()->WorldToViewport(position);
    // Viewport coordinates run from 0 to 1 across the screen. The test of z is needed because a
    // point behind the camera can also project into that range.
    return seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1 && seen.z > 0;
}

void FlashBangFX::PlayFlashBangFX(const Vector3& positionGranage) {
    if (!ObjectScreenCheck(positionGranage)) return;
    const Vector2 screen(Eye()->WorldToScreen(positionGranage));
    // Without a point on the canvas no flash is played.
    if (const auto point = _canvas->Rect().ScreenToLocal(screen, _canvas->ViewCamera().Get()))
        _flash->PlayFlash(*point);
}

void FlashBang::OnUpdate() {
    const auto effect = FlashBangFX::Instance();
    if (effect && Input::WentDown(Button::T)) effect->PlayFlashBangFX(Object().Position());
}

Ref<ScytheFX> ScytheFX::Instance() { return InstanceSlot<ScytheFX>(); }

void ScytheFX::OnCreate() { KeepFirst(*this); }

void ScytheFX::OnStart() {
    if (!_VFX) ReportIncomplete("ScytheFX");
}

void ScytheFX::PlayFX() {
    if (!_VFX) return;
    _VFX->color.a = 1;
    StopRoutine(_routine);
    _routine = StartRoutine(StartFlash(_duration));
}

Routine ScytheFX::StartFlash(float duration) {
    constexpr float steps = 4, degreesOfStep = 36;
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += Time::Delta();
        // Rounding down makes the turn jump: with a duration of 1, an elapsed time of 0.6 gives
        // floor(2.4) = 2 steps, or 72 degrees. The cap holds a late last frame at 144.
        Turn(*_VFX, degreesOfStep * std::min(std::floor(elapsed / duration * steps), steps));
        co_yield {};
    }
    Turn(*_VFX, 0);
    _VFX->color.a = 0;
}
