/*
 * Sets up the tutorial's widgets in Init and drives the card, markers and skip button in
 * OnLateUpdate, where it also passes the skip and back keys to the skip button.
 */
#include "game/tutorial/cards/TutorialUi.h"
#include "game/input/InputListeneer.h"

#include "engine/input/Input.h"
#include "game/tutorial/TutorialSettings.h"
#include "game/ui/MainScreen.h"
#include "game/ui/UiController.h"

using namespace engine;

void TutorialUi::Init(const TutorialContent& content, const TutorialSettings& settings, bool isMobile,
                      const CancellationToken& life) {
    _isMobile = isMobile;
    _markers->Init(settings);
    _hints->Init(content, isMobile, life);
    _toast->Init(settings.ToastSeconds, life);
    _card->Init(settings.OkFlashSeconds, life);
    _skip->Init(_pauseExitButton, isMobile);
    _result->Init(life);
    _ready = true;
}

void TutorialUi::HideGameplayUi() {
    _hints->HideAll();
    _markers->HideAll();
    _toast->Hide();
}

void TutorialUi::OnLateUpdate() {
    if (!_ready) return;
    _card->Tick();
    _markers->Tick(_enemies);
    const auto shell = UiController::Instance();
    // Without a shell or a main screen the pause menu counts as closed, and the skip button keeps
    // its own place.
    _skip->Tick(shell && shell->MainScreen() && shell->MainScreen()->InFocus());

    // The ticks above go on while the menu keys are blocked; only the keys below are ignored.
    if (InputListeneer::AreMenuKeysBlocked()) return;
    if (_isMobile && Input::WentDown(Button::Escape)) _skip->HandleBack();
    if (!_isMobile && Input::WentDown(SkipKey)) _skip->OpenByKey();
}
