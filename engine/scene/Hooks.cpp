/*
 * Keeps an ordered list of components for each hook and calls the hook on those in it. Wake
 * creates and enables a component, then enters it in the lists that its mask asks for; Sleep takes
 * it out again. A component that has not started waits in the Start list until RunStart moves it
 * on to the stepped lists. Flags are set before the matching hook runs, since hooks may come back
 * into these functions.
 */
#include "engine/scene/Hooks.h"

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

#include <array>
#include <vector>

namespace engine {

/// A list of components that stays in order and may change during iteration.
struct ComponentAccess {
    class List {
    public:
        explicit List(Hooks::Hook hook) : _hook(hook) {}

        void Add(Component& component) {
            int32_t& place = component._places[_hook];
            if (place >= 0) return;
            // Some lists, such as those of OnPause and OnQuit, may go for hours without an iteration.
            if (_gaps > _list.size() / 2) Compact();
            place = static_cast<int32_t>(_list.size());
            _list.push_back(&component);
        }

        void Remove(Component& component) {
            int32_t& place = component._places[_hook];
            if (place < 0) return;
            // The slot is emptied, not erased, so that the places of the others and the index of a
            // running walk stay right.
            _list[place] = nullptr;
            place = -1;
            ++_gaps;
        }

        template <class Call>
        void ForEach(Call call) {
            Compact();
            ++_walks;
            // What a call adds lands past this count and waits for the next walk. Indexes are used
            // because adding may move the vector's storage.
            size_t count = _list.size();
            for (size_t i = 0; i < count; ++i) {
                if (Component* component = _list[i]) call(*component);
            }
            --_walks;
        }

        bool IsEmpty() {
            Compact();
            return _list.empty();
        }

    private:
        void Compact() {
            // A hook may trigger a nested iteration, such as a focus change.
            if (_gaps == 0 || _walks > 0) return;
            _gaps = 0;
            size_t kept = 0;
            // Closing up [A, null, B] gives [A, B], and B's place goes from 2 to 1.
            for (Component* component : _list) {
                if (!component) continue;
                component->_places[_hook] = static_cast<int32_t>(kept);
                _list[kept++] = component;
            }
            _list.resize(kept);
        }

        Hooks::Hook _hook;
        std::vector<Component*> _list;
        size_t _gaps = 0;
        int _walks = 0;  ///< in progress
    };
};

namespace {

using List = ComponentAccess::List;

using HookLists = std::array<List, Hooks::Count>;

// Each list stands at the index of its own enum value, which AddToLists and CallAll rely on. The
// array is never freed, so it can still be used during program exit.
HookLists& Lists() {
    static auto& lists =
        *new HookLists{List(Hooks::PhysicsStep), List(Hooks::Update), List(Hooks::LateUpdate), List(Hooks::Pause),
                       List(Hooks::Focus),       List(Hooks::Quit),   List(Hooks::Start)};
    return lists;
}

// The hooks that wait for OnStart; the others count from OnEnable on.
constexpr int steppedHooks = 1 << Hooks::PhysicsStep | 1 << Hooks::Update | 1 << Hooks::LateUpdate;
constexpr int appHooks = 1 << Hooks::Pause | 1 << Hooks::Focus | 1 << Hooks::Quit;

void AddToLists(Component& component, int hooks) {
    for (int hook = 0; hook < Hooks::Count; ++hook) {
        if (hooks & 1 << hook) Lists()[hook].Add(component);
    }
}

// Logs an exception under the component's type and returns, so that a walk goes on to the next
// component.
template <class... Args>
void Call(Component& component, void (Component::*hook)(Args...), Args... args) {
    try {
        (component.*hook)(args...);
    } catch (const std::exception& error) {
        Log::Exception(error, ShortTypeName(typeid(component)));
    }
}

template <class... Args>
void CallAll(Hooks::Hook list, void (Component::*hook)(Args...), Args... args) {
    Lists()[list].ForEach([&](Component& component) { Call(component, hook, args...); });
}

}  // namespace

void Hooks::Wake(Component& component) {
    if (component._doomed || !component._object->IsActiveInHierarchy()) return;
    if (!component._created) {
        // Set first: if OnCreate switches its object off and on again, the nested Wake must not
        // call it a second time.
        component._created = true;
        Call(component, &Component::OnCreate);
    }
    // The hook may have disabled the component or its object again.
    if (component._running || !component._enabled || !component._object->IsActiveInHierarchy()) return;
    component._running = true;
    Call(component, &Component::OnEnable);
    // OnEnable may have led to Sleep. If the component was then woken again, the nested call has
    // listed it already, and Add ignores the repeat.
    if (!component._running) return;

    AddToLists(component, component._hooks & appHooks);
    if (component._started) {
        AddToLists(component, component._hooks & steppedHooks);
    } else if (component._hooks & (steppedHooks | 1 << Start)) {
        Lists()[Start].Add(component);
    }
}

void Hooks::Sleep(Component& component) {
    if (!component._running) return;
    component._running = false;
    for (List& list : Lists()) list.Remove(component);
    component.StopAllRoutines();
    Call(component, &Component::OnDisable);
}

// OnDisable comes first, then the cancelled token, then OnDestroy, which is left out if OnCreate
// never ran. Routines are stopped again because the last hooks may have started some.
void Hooks::End(Component& component) {
    Sleep(component);
    if (component._lifetime) component._lifetime->Cancel();
    if (component._created) Call(component, &Component::OnDestroy);
    component.StopAllRoutines();
}

void Hooks::RunStart() {
    List& waiting = Lists()[Start];
    // What a start hook creates starts in the same frame.
    while (!waiting.IsEmpty()) {
        waiting.ForEach([&](Component& component) {
            // Removed and marked as started before the hook, so a component that OnStart disables
            // goes straight to the stepped lists when it wakes again.
            waiting.Remove(component);
            component._started = true;
            if (component._hooks & 1 << Start) Call(component, &Component::OnStart);
            if (component._running) AddToLists(component, component._hooks & steppedHooks);
        });
    }
}

void Hooks::RunPhysicsStep() { CallAll(PhysicsStep, &Component::OnPhysicsStep); }
void Hooks::RunUpdate() { CallAll(Update, &Component::OnUpdate); }
void Hooks::RunRoutines() { Component::RunRoutines(); }
void Hooks::RunLateUpdate() { CallAll(LateUpdate, &Component::OnLateUpdate); }
void Hooks::RunDestruction() { SceneObject::DestroyDoomed(); }
void Hooks::RunPause(bool paused) { CallAll(Pause, &Component::OnPause, paused); }
void Hooks::RunFocus(bool focused) { CallAll(Focus, &Component::OnFocus, focused); }
void Hooks::RunQuit() { CallAll(Quit, &Component::OnQuit); }

}  // namespace engine
