#include "engine/scene/Hooks.h"

#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"

#include <vector>

namespace engine {

namespace {

struct RunningRoutine {
    RoutineId id;
    Ref<Component> owner;
    Routine routine;
    int64_t lastFrame = -1;
    bool stepping = false;
    bool stopped = false;
};

}  // namespace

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
            _list[place] = nullptr;
            place = -1;
            ++_gaps;
        }

        template <class Call>
        void ForEach(Call call) {
            Compact();
            ++_walks;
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

struct State {
    List lists[Hooks::Count] = {List(Hooks::PhysicsStep), List(Hooks::Update), List(Hooks::LateUpdate),
                                List(Hooks::Pause),       List(Hooks::Focus),  List(Hooks::Quit),
                                List(Hooks::Start)};
    std::vector<std::unique_ptr<RunningRoutine>> routines;
    RoutineId lastRoutine = 0;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

// The hooks that wait for OnStart; the others count from OnEnable on.
constexpr Hooks::Hook steppedHooks[] = {Hooks::PhysicsStep, Hooks::Update, Hooks::LateUpdate};
constexpr Hooks::Hook appHooks[] = {Hooks::Pause, Hooks::Focus, Hooks::Quit};
constexpr uint16_t steppedMask = 1 << Hooks::PhysicsStep | 1 << Hooks::Update | 1 << Hooks::LateUpdate;

bool Step(RunningRoutine& running) {
    running.lastFrame = Time::FrameCount();
    running.stepping = true;
    bool goesOn = running.routine.Step();
    running.stepping = false;
    return goesOn && !running.stopped;
}

template <class Which>
void StopRoutines(Which which) {
    auto& routines = Get().routines;
    std::vector<std::unique_ptr<RunningRoutine>> ended;
    for (size_t i = 0; i < routines.size(); ++i) {
        auto& running = routines[i];
        if (!running || !which(*running)) continue;
        // A routine that stops itself ends after its current step.
        running->stopped = true;
        if (!running->stepping) ended.push_back(std::move(running));
    }
}

}  // namespace

void Hooks::Call(Component& component, void (Component::*hook)()) {
    try {
        (component.*hook)();
    } catch (const std::exception& error) {
        Log::Exception(error, ShortTypeName(typeid(component)));
    }
}

void Hooks::Wake(Component& component) {
    if (component._doomed || !component._object->IsActiveInHierarchy()) return;
    if (!component._created) {
        component._created = true;
        Call(component, &Component::OnCreate);
    }
    // The hook may have disabled the component or its object again.
    if (component._running || !component._enabled || !component._object->IsActiveInHierarchy()) return;
    component._running = true;
    Call(component, &Component::OnEnable);
    if (!component._running) return;

    State& state = Get();
    for (Hook hook : appHooks) {
        if (component._hooks & 1 << hook) state.lists[hook].Add(component);
    }
    if (!component._started) {
        if (component._hooks & (steppedMask | 1 << Start)) state.lists[Start].Add(component);
        return;
    }
    for (Hook hook : steppedHooks) {
        if (component._hooks & 1 << hook) state.lists[hook].Add(component);
    }
}

void Hooks::Sleep(Component& component) {
    if (!component._running) return;
    component._running = false;
    for (List& list : Get().lists) list.Remove(component);
    StopRoutines([&](RunningRoutine& running) { return running.owner == Ref<Component>(component); });
    Call(component, &Component::OnDisable);
}

void Hooks::End(Component& component) {
    Sleep(component);
    if (component._lifetime) component._lifetime->Cancel();
    if (component._created) Call(component, &Component::OnDestroy);
    StopRoutines([&](RunningRoutine& running) { return running.owner == Ref<Component>(component); });
}

void Hooks::RunStart() {
    List& waiting = Get().lists[Start];
    // What a start hook creates starts in the same frame.
    while (!waiting.IsEmpty()) {
        waiting.ForEach([&](Component& component) {
            waiting.Remove(component);
            component._started = true;
            if (component._hooks & 1 << Start) Call(component, &Component::OnStart);
            if (!component._running) return;
            for (Hook hook : steppedHooks) {
                if (component._hooks & 1 << hook) Get().lists[hook].Add(component);
            }
        });
    }
}

void Hooks::RunPhysicsStep() {
    Get().lists[PhysicsStep].ForEach([](Component& component) { Call(component, &Component::OnPhysicsStep); });
}

void Hooks::RunUpdate() {
    Get().lists[Update].ForEach([](Component& component) { Call(component, &Component::OnUpdate); });
}

void Hooks::RunLateUpdate() {
    Get().lists[LateUpdate].ForEach([](Component& component) { Call(component, &Component::OnLateUpdate); });
}

void Hooks::RunRoutines() {
    auto& routines = Get().routines;
    size_t count = routines.size();
    for (size_t i = 0; i < count; ++i) {
        if (!routines[i] || routines[i]->lastFrame == Time::FrameCount()) continue;
        // Held by pointer: a step may start others and so move the list.
        RunningRoutine* running = routines[i].get();
        if (!Step(*running)) routines[i] = nullptr;
    }
    std::erase(routines, nullptr);
}

void Hooks::RunDestruction() { SceneObject::DestroyDoomed(); }

namespace {

template <class Call>
void Tell(Hooks::Hook hook, Call call) {
    Get().lists[hook].ForEach([&](Component& component) {
        try {
            call(component);
        } catch (const std::exception& error) {
            Log::Exception(error, ShortTypeName(typeid(component)));
        }
    });
}

}  // namespace

void Hooks::RunPause(bool paused) {
    Tell(Pause, [&](Component& component) { component.OnPause(paused); });
}
void Hooks::RunFocus(bool focused) {
    Tell(Focus, [&](Component& component) { component.OnFocus(focused); });
}
void Hooks::RunQuit() {
    Tell(Quit, [](Component& component) { component.OnQuit(); });
}

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    _enabled = enabled;
    if (enabled) {
        Hooks::Wake(*this);
    } else {
        Hooks::Sleep(*this);
    }
}

bool Component::IsActiveAndEnabled() const { return _enabled && _object && _object->IsActiveInHierarchy(); }

bool Component::IsBeingDestroyed() const { return !IsAlive() || _doomed || _object->IsBeingDestroyed(); }

CancellationToken Component::LifetimeToken() const {
    if (!_lifetime) {
        _lifetime = std::make_unique<CancellationSource>();
        if (!IsAlive()) _lifetime->Cancel();
    }
    return _lifetime->Token();
}

RoutineId Component::StartRoutine(Routine routine) {
    if (!IsAlive() || !IsActiveAndEnabled()) {
        Log::Error("A routine of {} can't start while its object is inactive", ShortTypeName(typeid(*this)));
        return 0;
    }
    RoutineId id = ++Get().lastRoutine;
    auto running = std::make_unique<RunningRoutine>(id, Ref<Component>(this), std::move(routine));
    RunningRoutine& first = *running;
    Get().routines.push_back(std::move(running));
    if (!Step(first)) {
        for (auto& entry : Get().routines) {
            if (entry.get() == &first) entry = nullptr;
        }
    }
    return id;
}

void Component::StopRoutine(RoutineId id) {
    StopRoutines([&](RunningRoutine& running) { return running.id == id; });
}

void Component::StopAllRoutines() {
    StopRoutines([&](RunningRoutine& running) { return running.owner == Ref<Component>(this); });
}

}  // namespace engine
