// Things whose use the other players of the room see or hear, such as a jump pad. Each has an index that is the same on
// every client, and the room relays what happened to it.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"

#include <map>

class NetworkInteractableObject;
class NetworkRoom;

/// Goes on the object of the scene's MonoRoom.
class NetworkInteractableManager : public engine::Component {
public:
    // Set by the scene
    engine::Ref<NetworkRoom> _room;  ///< that of the MonoRoom when none is set

    static engine::Ref<NetworkInteractableManager> Instance();

    /// False when another object has the index.
    bool RegisterInteractable(NetworkInteractableObject& object, int32_t index);
    void UnregisterInteractable(NetworkInteractableObject& object, int32_t index);

    // To the other clients. Dropped while the room is not ready, and once it has gone on to another map.
    void TriggerVoid(int32_t index);
    void TriggerInt(int32_t index, int32_t value);
    // From them
    void InvokeVoid(int32_t index);
    void InvokeInt(int32_t index, int32_t value);

    void OnCreate() override;
    void OnStart() override { Bind().Forget(); }

private:
    engine::Task<> Bind();
    bool IsCurrent() const;
    bool CanSend() const;
    engine::Ref<NetworkInteractableObject> Receiver(int32_t index) const;

    int32_t _variant = 0;
    std::map<int32_t, engine::Ref<NetworkInteractableObject>> _networkInteractableObjects;
};

class NetworkInteractableObject : public engine::Component {
public:
    // Set by the scene
    bool _invokeActionsIfOwner = false;  ///< the client that triggers it raises the event too
    int32_t _index = -1;                 ///< negative: receives nothing

    void SetIndex(int32_t index);

    void TriggerVoidAction();
    void TriggerIntAction(int32_t value);
    void InvokeVoidAction() { OnVoidAction.Raise(); }
    void InvokeIntAction(int32_t value) { OnIntAction.Raise(value); }

    engine::Event<> OnVoidAction;
    engine::Event<int32_t> OnIntAction;

    void OnStart() override;
    void OnEnable() override { Register(); }
    void OnDisable() override { Unregister(); }

private:
    void Register();
    void Unregister();

    engine::Ref<NetworkInteractableManager> _manager;
    bool _hasStarted = false;
};
