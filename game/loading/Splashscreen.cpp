/*
 * Routes reports of waiting to the installed owner, or to the built-in view and the load screen
 * while there is none. The static methods look up the shared state on each call, so reports take
 * the new route as soon as Install has run. ShowView and HideView reach the built-in view past the
 * owner, and do nothing without a component. Failures go to a handler of their own, not to the
 * owner.
 */
#include "game/loading/Splashscreen.h"

#include "game/loading/LoadScreen.h"

namespace {

// Kept outside the component, so that an owner or a handler can be installed before a Splashscreen
// is created.
struct State {
    engine::Ref<Splashscreen> current;
    ISplashscreenOwner* owner = nullptr;
    Splashscreen::FailedHandler failed;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

}  // namespace

void Splashscreen::Waiting(SplashStage stage) {
    if (auto* owner = Get().owner) {
        owner->Show(stage, LoadStage::None);
    } else {
        ShowView(stage);
    }
}

void Splashscreen::Stage(LoadStage stage) {
    if (auto* owner = Get().owner) {
        owner->SetStep(stage);
    } else {
        LoadScreen::SetStage(stage);
    }
}

void Splashscreen::Step() {
    // Without an owner the report is dropped.
    if (auto* owner = Get().owner) owner->Progress();
}

void Splashscreen::Hide() {
    if (auto* owner = Get().owner) {
        owner->Hide();
    } else {
        HideView();
    }
}

void Splashscreen::Failed(SplashStage stage, AnalyticsErrorCode errorCode) {
    if (const auto& handler = Get().failed) {
        handler(stage, errorCode);
    } else {
        engine::Log::Error("[Splashscreen] {} failed ({}) before the app layer was installed", stage, errorCode);
    }
}

void Splashscreen::Install(ISplashscreenOwner& owner) { Get().owner = &owner; }
void Splashscreen::SetFailedHandler(FailedHandler handler) { Get().failed = std::move(handler); }

void Splashscreen::ShowView(SplashStage stage) {
    if (auto current = Get().current) current->BeginWait(stage);
}

void Splashscreen::HideView() {
    if (auto current = Get().current) current->EndWait();
}

void Splashscreen::ReloadPage() const {
    engine::Log::Error("<color=red><b>НАДО ПЕРЕЗАПУСТИТЬ ПРИЛОЖЕНИЕ</b></color> (на Web перезапуск автоматический)");
}

void Splashscreen::OnCreate() { Get().current = this; }

void Splashscreen::BeginWait(SplashStage stage) {
    if (stage == SplashStage::Startup) return;  // the start shows the load screen by itself
    _visualsShown = true;
    _canvas->SetActive(true);
    if (LoadScreen::IsInit()) {
        LoadScreen::Show(
            LoadScreen::TextOf(stage == SplashStage::Reconnection ? ReconnectionTextKey : ConnectionTextKey));
    }
}

void Splashscreen::EndWait() {
    // After a Startup wait alone the flag is still false, so the load screen that the start put up
    // is left alone.
    if (_visualsShown && LoadScreen::IsInit()) LoadScreen::Hide();
    _visualsShown = false;
    _canvas->SetActive(false);
}
