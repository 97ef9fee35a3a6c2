/*
 * Takes a room from its registration with the coordinator to the unloading of its scene. BaseInit
 * stores the room and the token that Init needs, waits for the room's id, places the player and
 * only then marks the room as initialized. Deactivation undoes that mark and drops the
 * subscriptions.
 */
#include "game/match/MonoRoom.h"

#include "engine/scene/Scenes.h"
#include "game/match/MonoRoomCoordinator.h"
#include "game/match/NetworkRoom.h"
#include "game/startup/Splashscreen.h"

using namespace engine;

void MonoRoom::OnCreate() { MonoRoomCoordinator::Instance().SetNewMonoRoom(*this); }

void MonoRoom::OnDestroy() { DeactivateRoom(); }

Task<> MonoRoom::BaseInit(Ref<NetworkRoom> networkRoom, CancellationToken token) {
    _isInitialized = false;
    _initializationToken = token;
    _networkRoom = networkRoom;
    token.ThrowIfCancelled();
    Splashscreen::Stage(LoadStage::MatchPrepare);
    co_await Init();
    // Checked again after the wait, so that a cancelled start does not place the player.
    token.ThrowIfCancelled();
    SetStartPlayerPosition();
    _isInitialized = true;
}

Task<> MonoRoom::Init() {
    co_await WaitUntil([room = _networkRoom] { return !room->id.Value().IsEmpty(); }, _initializationToken);
}

void MonoRoom::DeactivateRoom() {
    _isInitialized = false;
    _subscriptions.clear();
}

Task<> MonoRoom::DestroyRoom() {
    // The task is kept, so repeated calls await the same unload.
    if (!_destroyTask) _destroyTask = DestroyScene();
    return *_destroyTask;
}

Task<> MonoRoom::DestroyScene() {
    DeactivateRoom();
    for (const std::shared_ptr<Scene>& scene : Scenes::Loaded()) {
        if (scene.get() == &Object().GetScene()) co_return co_await Scenes::Unload(scene);
    }
}
