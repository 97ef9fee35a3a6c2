/*
 * Runs animations frame by frame as coroutines on unscaled time, with slots through which Restart
 * and Stop cancel them, and shifts a part of a button while it is pressed.
 */
#include "game/tutorial/cards/UiTween.h"

#include "engine/ui/Rectangle.h"

using namespace engine;

Task<> UiTween::Run(float duration, Apply apply, CancellationToken ct) {
    apply(0);
    for (float elapsed = 0; elapsed < duration;) {
        co_await NextFrame(ct);
        elapsed += Time::UnscaledDelta();
        apply(std::min(elapsed / duration, 1.f));
    }
}

static Task<> Cycle(float period, UiTween::Apply apply, CancellationToken ct) {
    // The remainder carries over, so the rhythm holds: with a period of 1.1, 1.09 plus 0.02 goes
    // on at 0.01.
    for (float elapsed = 0; !ct.IsCancelled(); elapsed = std::fmod(elapsed + Time::UnscaledDelta(), period)) {
        apply(elapsed / period);
        co_await NextFrame(ct);
    }
}

void UiTween::Loop(float period, Apply apply, CancellationToken ct) {
    Cycle(period, std::move(apply), std::move(ct)).Forget();
}

CancellationToken UiTween::Restart(Slot& slot, const CancellationToken& parent) {
    Stop(slot);
    return slot.emplace(CancellationSource::Linked({parent})).Token();
}

void UiTween::Stop(Slot& slot) {
    // The slot is emptied before the cancel, so anything that runs in response already finds it
    // free.
    if (const Slot running = std::exchange(slot, std::nullopt)) running->Cancel();
}

void PressShift::OnPointerDown(PointerEvent&) {
    // Another press while down would record the shifted place as the resting one.
    if (!Target || std::exchange(_pressed, true)) return;
    _rest = Target->AnchoredPosition();
    Target->SetAnchoredPosition(_rest - Vector2(0, Distance));
}

void PressShift::Release() {
    if (Target && std::exchange(_pressed, false)) Target->SetAnchoredPosition(_rest);
}
