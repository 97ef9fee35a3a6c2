// What makes a scene object do something. A class overrides the hooks that it needs; only those are called.
#pragma once

#include "engine/core/Ref.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Routine.h"

#include <array>
#include <cstdint>
#include <memory>
#include <type_traits>

namespace engine {

class SceneObject;

class Component : public Managed {
public:
    ~Component() override;

    /// Once, inside the call that first makes the object active.
    virtual void OnCreate() {}
    /// Synchronously, whenever the component or its object is enabled or disabled.
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    /// Once, before the first update.
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnPhysicsStep() {}
    /// In the destruction phase, while siblings and children can still be reached.
    virtual void OnDestroy() {}
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnQuit() {}

    // These two are called on inactive components too, for state that must be right before the object is shown.
    /// The component was added, or its object was reparented, with or without keeping its world pose.
    virtual void OnParentChange(bool /*keptWorldPose*/) {}
    /// Children were added, marked for destruction, reordered, activated or deactivated.
    virtual void OnChildrenChange() {}

    /// Throws MissingReference once the object is gone, as every use of a dead reference does.
    inline SceneObject& Object() const;

    bool IsEnabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    /// Enabled, on an object that is active with all its parents.
    bool IsActiveAndEnabled() const;

    /// Deferred: the component keeps working until the frame's destruction phase.
    void Destroy();
    bool IsBeingDestroyed() const;

    /// Cancelled when the component is destroyed.
    CancellationToken LifetimeToken() const;

    /// Runs the first step at once. Refused with an error in the log while the object is inactive.
    RoutineId StartRoutine(Routine routine);
    void StopRoutine(RoutineId id);
    void StopAllRoutines();

private:
    friend class SceneObject;
    friend class Hooks;
    friend struct ComponentAccess;

    static void RunRoutines();

    Ref<SceneObject> _object;
    mutable std::unique_ptr<CancellationSource> _lifetime;
    uint16_t _hooks = 0;  ///< which hooks the class overrides
    bool _enabled = true;
    bool _created = false;
    bool _running = false;  ///< between OnEnable and OnDisable
    bool _started = false;
    bool _doomed = false;
    std::array<int32_t, 7> _places{-1, -1, -1, -1, -1, -1, -1};  ///< its index in each hook's list
};

}  // namespace engine
