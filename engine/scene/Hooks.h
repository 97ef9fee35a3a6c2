// Hook dispatch. Each hook has a list of just the running components that override it.
#pragma once

#include "engine/scene/Component.h"

#include <cstdint>
#include <type_traits>

namespace engine {

class Hooks {
public:
    /// The hooks that have lists. A component's mask has a bit for each that its class overrides.
    enum Hook : uint8_t { PhysicsStep, Update, LateUpdate, Pause, Focus, Quit, Start, Count };
    /// The hooks without lists: they are called at once, on the object that they concern.
    enum TreeHook : uint8_t { ParentChange = Count, ChildrenChange };

    template <class T>
    static constexpr uint16_t OverriddenBy() {
        uint16_t mask = 0;
        if constexpr (!std::is_same_v<decltype(&T::OnPhysicsStep), void (Component::*)()>) mask |= 1 << PhysicsStep;
        if constexpr (!std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()>) mask |= 1 << Update;
        if constexpr (!std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>) mask |= 1 << LateUpdate;
        if constexpr (!std::is_same_v<decltype(&T::OnPause), void (Component::*)(bool)>) mask |= 1 << Pause;
        if constexpr (!std::is_same_v<decltype(&T::OnFocus), void (Component::*)(bool)>) mask |= 1 << Focus;
        if constexpr (!std::is_same_v<decltype(&T::OnQuit), void (Component::*)()>) mask |= 1 << Quit;
        if constexpr (!std::is_same_v<decltype(&T::OnStart), void (Component::*)()>) mask |= 1 << Start;
        if constexpr (!std::is_same_v<decltype(&T::OnParentChange), void (Component::*)(bool)>)
            mask |= 1 << ParentChange;
        if constexpr (!std::is_same_v<decltype(&T::OnChildrenChange), void (Component::*)()>)
            mask |= 1 << ChildrenChange;
        return mask;
    }

    static void RunPhysicsStep();
    static void RunStart();
    static void RunUpdate();
    static void RunRoutines();
    static void RunLateUpdate();
    static void RunDestruction();
    static void RunPause(bool paused);
    static void RunFocus(bool focused);
    static void RunQuit();

private:
    friend class Component;
    friend class SceneObject;

    static void Wake(Component& component);
    static void Sleep(Component& component);
    static void End(Component& component);
};

}  // namespace engine
