/*
 * Handles components' enabled state and lifetime, and runs their routines from one global list.
 * StartRoutine takes the first step at once; RunRoutines then steps each routine at most once a
 * frame. Ended entries only become null, and RunRoutines erases them after its loop, because a
 * step may start or stop routines while the list is being walked.
 */
#include "engine/scene/Component.h"

#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "engine/scene/Hooks.h"
#include "engine/scene/SceneObject.h"

#include <vector>

namespace engine {

namespace {

struct RunningRoutine {
    RoutineId id;
    Ref<Component> owner;
    Routine routine;
    int64_t lastFrame = -1;
    // Set while the routine's own code is on the call stack, when it must not be destroyed.
    bool stepping = false;
    bool stopped = false;
};

struct RoutineList {
    std::vector<std::unique_ptr<RunningRoutine>> running;
    RoutineId last = 0;
};

RoutineList& Routines() {
    static auto& routines = *new RoutineList;
    return routines;
}

// False means that the routine has ended or was stopped during the step, and that the caller must
// clear its entry.
bool Step(RunningRoutine& running) {
    running.lastFrame = Time::FrameCount();
    running.stepping = true;
    bool goesOn = running.routine.Step();
    running.stepping = false;
    return goesOn && !running.stopped;
}

template <class Which>
void StopRoutines(Which which) {
    auto& routines = Routines().running;
    // Destroyed after the loop: ending a routine runs its locals' destructors, which may change
    // the list.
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

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    // Set before the hooks run, so that they see the new state.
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
        // A token first asked for after the component's end is cancelled from the start.
        if (!IsAlive()) _lifetime->Cancel();
    }
    return _lifetime->Token();
}

RoutineId Component::StartRoutine(Routine routine) {
    if (!IsAlive() || !IsActiveAndEnabled()) {
        Log::Error("A routine of {} can't start while its object is inactive", ShortTypeName(typeid(*this)));
        return 0;
    }
    RoutineId id = ++Routines().last;
    auto running = std::make_unique<RunningRoutine>(id, Ref<Component>(this), std::move(routine));
    // Stays valid if the step makes the list grow, since the list holds only pointers.
    RunningRoutine& first = *running;
    Routines().running.push_back(std::move(running));
    if (!Step(first)) {
        // Searches by address and clears the entry without erasing it, because this call may come
        // from a step inside RunRoutines.
        for (auto& entry : Routines().running) {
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

void Component::RunRoutines() {
    auto& routines = Routines().running;
    // Routines started during this pass lie beyond the count and have already had their first
    // step.
    size_t count = routines.size();
    for (size_t i = 0; i < count; ++i) {
        if (!routines[i] || routines[i]->lastFrame == Time::FrameCount()) continue;
        // Held by pointer: a step may start others and so move the list.
        RunningRoutine* running = routines[i].get();
        if (!Step(*running)) routines[i] = nullptr;
    }
    std::erase(routines, nullptr);
}

}  // namespace engine
