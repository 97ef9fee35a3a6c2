// The client's side of a room: the scene that shows it.
#include "engine/scene/Scenes.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/match/scenes/MonoRoom.h"
#include "game/match/scenes/MonoRoomCoordinator.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::MatchAnalytics;

namespace {

// Shared by all rooms of the process, so subscriptions and a kept scene outlast the NetworkRoom
// they came from.
struct State {
    Event<> roomSpawned, roomReady, roomLeft, loadStarted, loaded, loadFailed;
    Event<LoadStage> step;
    bool isSceneOperationInProgress = false;
    // Good for one despawn: LeaveOnClient reads and resets it in one step.
    bool keepSceneOnDespawn = false;
    // The scene of a room that has left, held here until ReleaseDetachedScene destroys it.
    Ref<MonoRoom> detachedScene;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

/// Only one scene of a room is loaded or destroyed at a time, however many rooms come and go.
class SceneOperation {
public:
    // Only waits and claims nothing. The caller must construct a SceneOperation before its next
    // co_await, or another coroutine could begin in between.
    static auto MayBegin(CancellationToken token = {}) {
        return WaitUntil([] { return !Get().isSceneOperationInProgress; }, std::move(token));
    }

    // The claim lasts as long as the object, so it is given up on every way out of a coroutine,
    // exceptions included.
    SceneOperation() { Get().isSceneOperationInProgress = true; }
    SceneOperation(const SceneOperation&) = delete;
    ~SceneOperation() { Get().isSceneOperationInProgress = false; }
};

/// Assets are freed with their last user, and destroyed objects at the end of the frame.
Task<> UnloadUnusedAssetsAsync() { co_await NextFrame(); }

/// The scene room that came with this scene, and no other.
Ref<MonoRoom> TakeRoomOf(const std::string& scene, uint32_t counter) {
    auto& coordinator = MonoRoomCoordinator::Instance();
    const Ref<MonoRoom> room = coordinator.ReleaseRoomByCounter(counter);
    if (!room) {
        throw std::runtime_error("[NetworkRoom] ChangeRoomVariant: Scene " + scene + " has no registered room.");
    }
    // The scene's room registers itself when created, which should raise the counter by exactly
    // one. From 4 it must now be 5; at 6 another room has registered during the load, and which
    // one belongs to this scene is no longer certain.
    if (coordinator.roomCounter() != counter + 1) {
        throw std::runtime_error("[NetworkRoom] ChangeRoomVariant: Concurrent room registration in " + scene + ".");
    }
    return room;
}

}  // namespace

Event<>& NetworkRoom::ClientRoomSpawned() { return Get().roomSpawned; }
Event<>& NetworkRoom::ClientRoomReady() { return Get().roomReady; }
Event<>& NetworkRoom::ClientRoomLeft() { return Get().roomLeft; }
Event<>& NetworkRoom::ClientSceneLoadStarted() { return Get().loadStarted; }
Event<LoadStage>& NetworkRoom::ClientSceneStep() { return Get().step; }
Event<>& NetworkRoom::ClientSceneLoaded() { return Get().loaded; }
Event<>& NetworkRoom::ClientSceneLoadFailed() { return Get().loadFailed; }

// The load runs on by itself after this returns; its outcome shows only through the events. Index
// 0 is the waiting room and is not reported as a battle scene.
void NetworkRoom::ChangeVariantOnClient(int32_t index) {
    ClearWeaponObjects();
    if (index > 0) MatchAnalytics::BattleSceneLoading();
    LoadClientRoom(index).Forget();
}

Task<> NetworkRoom::LoadClientRoom(int32_t index) {
    ClientSceneLoadStarted().RaiseGuarded("ClientSceneLoadStarted");
    // False after a failure and also when a newer change has overtaken this one, so neither counts
    // as loaded.
    if (!co_await ChangeRoomVariant(index)) co_return;
    ClientSceneLoaded().RaiseGuarded("ClientSceneLoaded");
    // Only the first successful load gets past this line; later variants reuse the client side
    // that is already started.
    if (std::exchange(_clientRoomReadyRaised, true)) co_return;
    ClientRoomReady().RaiseGuarded("ClientRoomReady");
    StartClientSide();
}

std::string NetworkRoom::SceneNameOf(int32_t variant) const {
    if (variant == 0) return waitingRoomSceneName();
    const std::string game = gameRoomSceneName();
    // A name from gameRoomSceneName applies to every variant but 0. Otherwise `at` throws if the
    // variant has no entry, which ChangeRoomVariant catches as a failed load.
    return game.empty() ? _roomSceneNames.at(variant) : game;
}

// The latest call wins: it cancels the one before, waits for its turn, removes the old scene, then
// loads and initialises the new one. True only if the new scene has become the room's scene.
Task<bool> NetworkRoom::ChangeRoomVariant(int32_t index) {
    _isClientSceneReady = false;
    if (_sceneLoadCancellation) _sceneLoadCancellation->Cancel();
    const auto source = CancellationSource::Linked({LifetimeToken()});
    const CancellationToken token = source.Token();
    _sceneLoadCancellation = source;

    // Declared outside the try block so that the claim also covers the clean-up at the end. It
    // stays empty until the wait is over, because a call cancelled while waiting must not release
    // a claim held by another.
    std::optional<SceneOperation> operation;
    std::shared_ptr<Scene> scene;
    Ref<MonoRoom> room;
    bool isAdopted = false;
    try {
        co_await SceneOperation::MayBegin(token);
        if (!IsSpawned()) throw OperationCanceled();
        operation.emplace();
        if (index < 0 || index >= totalRoomCount()) {
            throw std::out_of_range(fmt::format("[NetworkRoom] ChangeRoomVariant: Invalid room variant {}, count {}.",
                                                index, totalRoomCount()));
        }
        // Taken out of the field before the first co_await, so that LeaveOnClient can't destroy
        // the same scene meanwhile.
        if (const Ref<MonoRoom> old = std::exchange(_roomSceneInstance, nullptr)) {
            co_await old->DestroyRoom();
            co_await UnloadUnusedAssetsAsync();
        }
        token.ThrowIfCancelled();

        const std::string name = SceneNameOf(index);
        // Must be read before the load, since TakeRoomOf compares against it.
        const uint32_t counter = MonoRoomCoordinator::Instance().roomCounter();
        scene = co_await Scenes::Load(name, SceneMode::Additive)->done.Task();
        room = TakeRoomOf(name, counter);
        // The load itself doesn't take the token, so cancellation is noticed here. By now the room
        // is known, and the end of the method can destroy it.
        token.ThrowIfCancelled();
        MatchAnalytics::RoomSceneLoaded(index > 0);
        ClientSceneStep().RaiseGuarded("ClientSceneStep", LoadStage::MapLoad);
        co_await room->BaseInit(this, token);
        co_await NextFrame(token);
        // The room may have despawned or moved to another variant during the waits, and such a
        // scene is not adopted.
        isAdopted = IsSpawned() && roomVariantIndex.Value() == index;
    } catch (const OperationCanceled&) {
    } catch (const std::exception& error) {
        Log::Error("[NetworkRoom] ChangeRoomVariant: Failed to load variant {}. {}", index, error.what());
        // An overtaken load or a room that has gone is no failure to the player, so the event
        // stays silent.
        if (!token.IsCancelled() && IsSpawned()) ClientSceneLoadFailed().RaiseGuarded("ClientSceneLoadFailed");
    }
    // A newer call may have stored its own source by now, which must remain cancellable.
    if (_sceneLoadCancellation == source) _sceneLoadCancellation.reset();
    if (isAdopted) {
        _roomSceneInstance = room;
        _isClientSceneReady = true;
        _loadedRoomVariantIndex = index;
    } else if (room) {
        // Done after the try block because C++ allows no co_await inside a catch handler.
        co_await room->DestroyRoom();
    } else if (scene && scene->IsLoaded()) {
        // Reached when the scene loaded but TakeRoomOf threw, so there is no room to unload it
        // through.
        co_await Scenes::Unload(scene);
    }
    co_return isAdopted;
}

void NetworkRoom::OnLateUpdate() {
    if (!_isClientSceneReady || !IsSpawned() || _loadedRoomVariantIndex != roomVariantIndex.Value()) return;
    if (!_roomSceneInstance || !_roomSceneInstance->IsInitialized()) return;
    try {
        ApplyClientRoomState();
    } catch (const std::exception& error) {
        // Stops further attempts on the following frames, so the failure is raised once until
        // another load succeeds.
        _isClientSceneReady = false;
        Log::Error("[NetworkRoom] The state of the room could not be applied. {}", error.what());
        ClientSceneLoadFailed().RaiseGuarded("ClientSceneLoadFailed");
    }
}

// Cancelling makes a load in progress clean up after itself; only a scene already adopted is
// handled here. It is deactivated at once, even if it is then kept.
void NetworkRoom::LeaveOnClient() {
    _isClientSceneReady = false;
    if (_sceneLoadCancellation) _sceneLoadCancellation->Cancel();
    const Ref<MonoRoom> scene = std::exchange(_roomSceneInstance, nullptr);
    if (scene) scene->DeactivateRoom();
    ClientRoomLeft().RaiseGuarded("ClientRoomLeft");
    if (std::exchange(Get().keepSceneOnDespawn, false)) {
        if (scene) Get().detachedScene = scene;
    } else {
        DestroyClientScene(scene).Forget();
    }
}

void NetworkRoom::KeepSceneOnNextDespawn() { Get().keepSceneOnDespawn = true; }

Task<> NetworkRoom::ReleaseDetachedScene() {
    Get().keepSceneOnDespawn = false;
    const Ref<MonoRoom> scene = std::exchange(Get().detachedScene, nullptr);
    if (scene) co_await DestroyClientScene(scene);
}

Task<> NetworkRoom::DestroyClientScene(Ref<MonoRoom> scene) {
    // Even without a scene this waits its turn, so it finishes only after the operation that was
    // running.
    co_await SceneOperation::MayBegin();
    const SceneOperation operation;
    if (!scene) co_return;
    co_await scene->DestroyRoom();
    co_await UnloadUnusedAssetsAsync();
}
