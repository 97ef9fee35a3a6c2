// Room scene objects whose destruction is replicated to everybody, including late joiners.
#pragma once

#include "engine/scene/Component.h"
#include "engine/tasks/Task.h"

#include <vector>

class NetworkDestructibleManager;
class NetworkRoom;

/// Whatever destroys its object here destroys it on every client.
class NetworkDestructible : public engine::Component {
public:
    // Set by the scene, through NetworkDestructibleManager::Add
    engine::Ref<NetworkDestructibleManager> _manager;
    int32_t _index = -1;

    void OnDestroy() override;
};

class NetworkDestructibleManager : public engine::Component {
public:
    // Set by the scene
    engine::Ref<NetworkRoom> _room;  ///< otherwise that of the MonoRoom on this object, or else the client's room
    std::vector<engine::Ref<NetworkDestructible>> _networkDestructibles;  ///< by index; none once destroyed

    /// Gives the object the next index. Every client must build the scene in the same order.
    NetworkDestructible& Add(engine::SceneObject& object);

    /// Reports to the server what was destroyed here.
    void ObjectDestroyed(int32_t index);
    void DestroyObjectByIndex(int32_t index);

    void OnStart() override { Bind().Forget(); }

private:
    engine::Task<> Bind();
    bool IsOfCurrentVariant() const;
    /// Clears the entry and returns what it held.
    engine::Ref<NetworkDestructible> Take(int32_t index);

    int32_t _variant = 0;
};
