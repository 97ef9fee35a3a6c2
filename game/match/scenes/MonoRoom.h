// The room of a scene: binds the scene's objects to the networked room that it shows. Each scene of a room holds one.
// The networked room starts it, and ends it with its scene.
#pragma once

#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"
#include "game/match/maps/AddressableMapLoader.h"

#include <optional>
#include <vector>

class NetworkRoom;

class MonoRoom : public engine::Component {
public:
    // Set by the scene
    engine::Ref<AddressableMapLoader> _addressableMapLoader;  ///< where the map is a scene of its own

    engine::Ref<NetworkRoom> networkRoom() const { return _networkRoom; }
    const engine::Ref<Map>& map() const { return _map; }
    bool IsInitialized() const { return _isInitialized; }

    /// Completes when the scene shows the room. The token cancels all of the scene room's waits, later ones too.
    engine::Task<> BaseInit(engine::Ref<NetworkRoom> networkRoom, engine::CancellationToken token);
    /// Stops following the networked room and leaves the scene as it is.
    void DeactivateRoom();
    /// Also unloads the scene. Repeated calls await the same operation.
    engine::Task<> DestroyRoom();

    void OnCreate() override;
    void OnDestroy() override;

protected:
    /// An override first awaits this one.
    virtual engine::Task<> Init();
    /// Whether the player's body is a shooter, which must be there before the map is loaded.
    virtual bool HasShooters() const { return true; }
    /// Moves the local player to the start position.
    virtual void SetStartPlayerPosition() = 0;

    /// Keeps the subscription until the room is deactivated.
    void Keep(engine::Subscription subscription) { _subscriptions.push_back(std::move(subscription)); }
    /// Runs once when the room is deactivated.
    void OnDeactivation(std::function<void()> release) { _onDestroy.push_back(std::move(release)); }
    /// Calls the handler with the variable's value now, and with each new one while the room is active.
    template <class Variable, class Handler>
    void Follow(Variable& variable, Handler handler) {
        Keep(variable.Changed().Subscribe([handler](const auto&, const auto& value) { handler(value); }));
        handler(variable.Value());
    }
    /// A random point; null if there are none.
    static engine::Ref<engine::SceneObject> PickAnyPoint(const MapSpawnPoints::Points& points);
    const engine::CancellationToken& InitializationToken() const { return _initializationToken; }

private:
    engine::Task<> LoadMap(engine::CancellationToken token);
    engine::Task<> DestroyScene();

    engine::Ref<NetworkRoom> _networkRoom;
    engine::Ref<Map> _map;
    bool _isInitialized = false;
    engine::CancellationToken _initializationToken;
    std::vector<engine::Subscription> _subscriptions;
    std::vector<std::function<void()>> _onDestroy;
    std::optional<engine::Task<>> _destroyTask;
};
