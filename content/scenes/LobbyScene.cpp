/*
 * Builds the lobby in two forms, one for a networked room and one for a single player, from the
 * same ground. Build creates sky, camera, controls, UI and place, then hands back an object at
 * LobbySpawn. Each public builder passes that object to the component that brings its players in,
 * so Build has to run first.
 */
#include "content/scenes/LobbyScene.h"

#include "content/characters/LobbyCharacters.h"
#include "content/menus/LobbyMenus.h"
#include "content/menus/NewPlayerBonus.h"
#include "content/places/Sky.h"
#include "content/scenes/LobbyPlace.h"
#include "content/scenes/MainCamera.h"
#include "content/sounds/LobbySounds.h"
#include "content/sounds/WorldSounds.h"
#include "content/ui/AdBreakOverlay.h"
#include "content/ui/TouchControls.h"
#include "content/ui/UpdateScreen.h"
#include "game/ads/AdBreakController.h"
#include "game/character/FirstStart.h"
#include "game/character/SinglePlayerLobbyInitialization.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/match/scenes/MonoRoomLobby.h"
#include "game/menus/lobby/Announcements.h"

using namespace engine;

namespace {

/// Builds everything but the players. Returns the spawn point.
SceneObject& Build() {
    Content::AddSky();
    Content::AddMainCamera();
    SceneObject::Create("Controls").Add<LobbyStateController>();
    SceneObject::Create("First Start").Add<FirstStart>();
    Content::AddWorldSounds();
    // The inner call runs first and makes the scene UI, which the lobby UI then gets as its
    // argument.
    Content::AddLobbyUi(Content::AddSceneUi());
    Content::AddLobbyTouchControls();
    Content::AddAdBreak().Object().Add<AdBreakLobbyController>();
    Content::BuildLobbyPlace(SceneObject::Create("Place"));
    Content::AddLobbySounds();
    SceneObject& spawn = SceneObject::Create("Spawn");
    spawn.SetPosition(Content::LobbySpawn);
    return spawn;
}

}  // namespace

void Content::BuildLobbyScene() {
    SceneObject& spawn = Build();
    // Bonus, update notice and news belong to the networked lobby; put into Build, they would turn
    // up in the offline one too.
    AddNewPlayerBonus();
    UpdateScreen::AddNotice();
    SceneObject::Create("News").Add<Quorvane::Announcements::AnnouncementMonoTrigger>();
    SceneObject::Create("Room").Add<MonoRoomLobby>([&](MonoRoomLobby& room) {
        room._spawnPosirion = spawn;
        room._randomSpawnRadius = 4;  // the whole forecourt, so that arrivals seldom stand in each other
    });
}

void Content::BuildOfflineLobbyScene() {
    SceneObject& spawn = Build();
    SceneObject::Create("Player").Add<SinglePlayerLobbyInitialization>([&](SinglePlayerLobbyInitialization& player) {
        // Passed by address, so LobbyOwnCharacter has to outlive this component.
        player._ownerCharacter = &LobbyOwnCharacter;
        player._spawnPoint = spawn;
    });
}
