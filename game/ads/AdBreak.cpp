/*
 * Runs one ad break from request to end. Play restarts the timer, blocks movement and goes on to
 * Show, either directly or through Launch and CountDown; OnFinished then undoes it all when
 * AdManager reports the end. The newest instance and the time of the last ad are static, so they
 * outlast any single component.
 */
#include "game/ads/AdBreak.h"

#include "engine/tasks/Waits.h"
#include "game/ads/AdManager.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/profile/DateTimeUts.h"
#include "game/sdk/ads/AdLog.h"

namespace {

constexpr float FadeSeconds = 0.2f;

struct State {
    engine::Ref<AdBreak> instance;
    engine::UtcTime lastShowDate = DateTimeUts::Zero;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

}  // namespace

engine::Ref<AdBreak> AdBreak::Instance() { return Get().instance; }

engine::UtcTime& AdBreak::LastShowDate() { return Get().lastShowDate; }
void AdBreak::ResetTimer() { LastShowDate() = DateTimeUts::Now(); }

double AdBreak::ElapsedSeconds() {
    // Zero means that timing hasn't begun; without this the first call would return an enormous
    // time and an ad would be due at once.
    if (LastShowDate() == DateTimeUts::Zero) ResetTimer();
    return std::chrono::duration<double>(DateTimeUts::Now() - LastShowDate()).count();
}

void AdBreak::OnCreate() {
    if (const auto older = std::exchange(Get().instance, this)) older->Object().Destroy();
    // Kept because CountDown overwrites the alpha while it fades in.
    _colorStartBgA = _bg->color.a;
}

void AdBreak::OnDestroy() { _controls.Release(); }

void AdBreak::Play(const std::string& placement, bool useDelay) {
    if (_isRunning || !AdManager::CanShowInterstitial()) return;
    ResetTimer();
    AdLog("перерыв {}: {}", placement, useDelay ? "отсчёт" : "без отсчёта");
    _isRunning = true;
    _controls.Hold(ControlState::DontMoveAndRotate);
    if (useDelay) {
        Launch(placement).Forget();
    } else {
        Show(placement);
    }
}

engine::Task<> AdBreak::Launch(std::string placement) {
    try {
        co_await CountDown();
        Show(placement);
    } catch (const engine::OperationCanceled&) {
        // A cancelled countdown skips OnFinished; the controls are released in OnDestroy.
        throw;
    } catch (const std::exception& error) {
        engine::Log::Exception(error, "[Ad]");
        OnFinished();
    }
}

engine::Task<> AdBreak::CountDown() {
    _content->SetActive(true);
    int shown = 0;
    for (float t = 0; t < DelayToShow; t += engine::Time::Delta()) {
        _bg->color.a = std::min(t / FadeSeconds, 1.0f) * _colorStartBgA;
        // Rounded up, so with 3 seconds the label starts at 3, and at t = 1.2 it shows 2.
        const int left = int(std::ceil(DelayToShow - t));
        if (std::exchange(shown, left) != left) LocalizedTextBinding::SetText(_timer, "AD_BREAK_COUNTDOWN", left);
        co_await engine::NextFrame(LifetimeToken());
    }
}

void AdBreak::Show(const std::string& placement) {
    AdManager::ShowAd(placement, [self = engine::Ref<AdBreak>(this)] {
        // The ad can outlast this component, so the reference is tested first.
        if (self) self->OnFinished();
    });
}

void AdBreak::OnFinished() {
    _content->SetActive(false);
    _controls.Release();
    _isRunning = false;
}
