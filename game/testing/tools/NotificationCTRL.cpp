/*
 * Sends one notification per press, passing its text as a function that looks up the localised
 * string.
 */
#include "game/testing/tools/NotificationCTRL.h"

#include "engine/input/Input.h"
#include "game/localisation/LocalizationManager.h"
#include "game/ui/Notification.h"

void NotificationCTRL::OnUpdate() {
    if (!engine::Input::WentDown(engine::Button::LeftCtrl)) return;
    Notification::Send([] { return LocalizationManager::GetText("Notification_CRL"); });
}
