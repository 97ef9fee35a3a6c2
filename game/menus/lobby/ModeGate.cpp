/*
 * Answers an interaction with the first case that applies: the profile's lock, then a refusal by
 * the party's rules, then the request for the match.
 */
#include "game/menus/lobby/ModeGate.h"

#include "game/app/ClientApp.h"
#include "game/app/connection/NoticeQueue.h"
#include "game/localisation/LocalizationManager.h"
#include "game/menus/lobby/ModeLocks.h"
#include "game/menus/results/ChangeRoomButton.h"
#include "game/profile/DataBase.h"
#include "game/ui/Notification.h"

using namespace Project::App;

void ModeGate::OnInteract() {
    if (DataBase::PlayerData().progress.gameModeLock.IsLocked(_gameMode)) {
        Notification::Send([key = _lockHint] { return LocalizationManager::GetText(key); });
    } else if (const auto refusal = LockButonIfInParty::RefusalFor(_gameMode, ClientApp::Party().get())) {
        NoticeQueue::Send(*refusal);
    } else {
        // These are the sources a mode button sends too, so analytics sees gate and button alike.
        ChangeRoomButton::RequestMatch(_gameMode, "change_room_button", "button", true);
    }
}
