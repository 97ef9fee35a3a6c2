/*
 * Shows a localised text with a changing number of dots. Enabling starts a loop that waits for the
 * SDK layer and then redraws until disabling cancels it. A language change redraws at once with
 * the current dots.
 */
#include "game/loading/LoadingText.h"

#include "game/sdk/TessaroInit.h"

void LoadingText::OnCreate() {
    if (!_tmpText) _tmpText = Object().Get<engine::Label>();
    _languageSubscription = LocalizationSubscription::Subscribe(*this, &LoadingText::Refresh);
}

void LoadingText::OnEnable() {
    _running = engine::CancellationSource::Linked({LifetimeToken()});
    Run(_running.Token()).Forget();
}

engine::Task<> LoadingText::Run(engine::CancellationToken cancellation) {
    co_await engine::WaitUntil(&Tessaro::TessaroInit::IsInitialized, cancellation);
    // Counts 0, 1, 2, 3 and then 0 again, since (3 + 1) % 4 is 0.
    for (_dots = 0;; _dots = (_dots + 1) % 4) {
        Refresh();
        co_await engine::Delay(1, cancellation);
    }
}

void LoadingText::Refresh() {
    _tmpText->SetText(LocalizationManager::GetText(_keyLocalisation) + std::string(_dots, '.'));
}
