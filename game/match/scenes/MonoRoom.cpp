/*
 * Runs the scene half of a room on the client. On creation it registers with the coordinator, from
 * which the NetworkRoom that loaded the scene takes it. BaseInit then waits for the local shooter,
 * loads the map if there is a loader, and runs Init before the room counts as initialised.
 * DestroyRoom undoes this and unloads the scene.
 */
#include "game/match/scenes/MonoRoom.h"

#include "engine/math/Random.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Unicode.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/character/OwnerShooterController.h"
#include "game/loading/Splashscreen.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/match/scenes/MonoRoomCoordinator.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::MatchAnalytics;

static bool IsLocalShooterReady() {
    const Ref<PlayerNetworkShooter> shooter = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    return shooter && shooter->OwnerShooterControllerInstance() && shooter->OwnerShooterControllerInstance()->IsInit();
}

void MonoRoom::OnCreate() { MonoRoomCoordinator::Instance().SetNewMonoRoom(*this); }

void MonoRoom::OnDestroy() {
    DeactivateRoom();
    GameShoteorStatus::SetState(ShooterModeStatus::None);
}

Task<> MonoRoom::BaseInit(Ref<NetworkRoom> networkRoom, CancellationToken token) {
    _isInitialized = false;
    _initializationToken = token;
    _networkRoom = networkRoom;
    // Init and the start position come later and may rely on the shooter, so rooms that have
    // shooters wait for it first.
    if (HasShooters()) co_await WaitUntil(IsLocalShooterReady, token);
    token.ThrowIfCancelled();
    if (_addressableMapLoader) co_await LoadMap(token);
    Splashscreen::Stage(LoadStage::MatchPrepare);
    co_await Init();
    token.ThrowIfCancelled();
    SetStartPlayerPosition();
    // Set last, because NetworkRoom::OnLateUpdate applies no state to the room before this.
    _isInitialized = true;
}

Task<> MonoRoom::LoadMap(CancellationToken token) {
    const int32_t variant = _networkRoom->roomVariantIndex.Value();
    MatchAnalytics::MapLoadStarted();
    _map = co_await WithCancellation(_addressableMapLoader->BeginLoad(variant, _networkRoom->MapVotingConfig()), token);
    token.ThrowIfCancelled();
    MatchAnalytics::MapLoaded(_map->Object().GetScene().name, variant > 0, _addressableMapLoader->SharedWaitMs(),
                              _addressableMapLoader->WeaponsWaitMs());
}

Task<> MonoRoom::Init() {
    // Holds the room back until its id has arrived over the network.
    co_await WaitUntil([room = _networkRoom] { return !IsBlank(room->id.Value().View()); }, _initializationToken);
}

Ref<SceneObject> MonoRoom::PickAnyPoint(const MapSpawnPoints::Points& points) {
    return points.empty() ? nullptr : points[size_t(Random::Shared().Range(0, int(points.size())))];
}

void MonoRoom::DeactivateRoom() {
    _isInitialized = false;
    _subscriptions.clear();
    // The list is emptied before the callbacks run, so a second call, as from OnDestroy after
    // DestroyRoom, releases nothing twice. One that throws doesn't keep the rest from running.
    for (const auto& release : std::exchange(_onDestroy, {})) {
        try {
            release();
        } catch (const std::exception& error) {
            Log::Error("[MonoRoom] DeactivateRoom: Failed to release a room subscription. {}", error.what());
        }
    }
}

Task<> MonoRoom::DestroyRoom() {
    // Only the first call starts the work; later ones await the same task.
    if (!_destroyTask) _destroyTask = DestroyScene();
    return *_destroyTask;
}

Task<> MonoRoom::DestroyScene() {
    DeactivateRoom();
    if (_addressableMapLoader) co_await _addressableMapLoader->UnloadAsync();
    _map = nullptr;
    // Unload needs the shared pointer, so the room's own scene is looked up by address among those
    // loaded. If it isn't there, nothing is unloaded.
    for (const std::shared_ptr<Scene>& scene : Scenes::Loaded()) {
        if (scene.get() == &Object().GetScene()) co_return co_await Scenes::Unload(scene);
    }
}
