/*
 * Lists sample windows of the lobby, each with a name, a function that builds it and, where
 * needed, a step that brings it into the state to be seen. Builders first put the player's data
 * into the state that their window needs. That data is shared, and nothing here puts it back.
 */
#include "content/menus/LobbyMenus.h"
#include "content/menus/ModeLauncher.h"
#include "content/menus/NewPlayerBonus.h"
#include "game/menus/lobby/ModeLocks.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/loadout/NewPlayerBonusManager.h"
#include "tests/support/Finger.h"
#include "tests/windows/WindowList.h"

namespace engine::test {
namespace {

SceneObject& BuildLauncher(const Content::SceneUi&) {
    // Set before the launcher is added, so the duel is locked from the start, for all three
    // samples that use this builder.
    DataBase::PlayerData().progress.gameModeLock.game1vs1Locked = true;
    return Content::AddModeLauncher().Object();
}

const WindowList lobbyWindows({
    {"Lobby", [](const Content::SceneUi& ui) -> auto& { return Content::AddLobbyUi(ui).screen; }, [](auto&, auto&) {}},
    {"Modes", BuildLauncher},
    {"LockedMode", BuildLauncher,
     [](SceneObject& root, Frames& frames) {
         OpenWindow(root, frames);
         frames.Run(2);
         // The tap comes when the open window has had two frames.
         Finger(frames).Tap(*root.Find("Panel/Body/Modes/Lobby.Duel"));
     }},
    {"ModesOfAMember", BuildLauncher,
     [](SceneObject& root, Frames& frames) {
         OpenWindow(root, frames);
         auto refusal = Project::App::AppNotice::NoConnection;
         for (const auto& lock : root.GetAllInChildren<LockButonIfInParty>()) {
             lock->SwitcInteractable(refusal);
             // The first lock refuses for want of a connection, and all after it because the
             // leader starts the match, so one window shows both reasons.
             refusal = Project::App::AppNotice::LeaderStartsMatch;
         }
     }},
    {"NewPlayerBonus",
     [](auto&) -> auto& {
         // An entry left in the storage by an earlier window would otherwise still be there when
         // this one is built.
         DataBase::PlayerData().progress.simpleStorage.Remove(NewPlayerBonusManager::STORAGE_KEY);
         return Content::AddNewPlayerBonus().Object();
     }},
});

}  // namespace
}  // namespace engine::test
