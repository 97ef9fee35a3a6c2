/*
 * Lets any code run routines on one registered component through static calls. Init must have
 * registered a holder first; without one, starting and stopping only log an error.
 */
#include "game/character/CoroutineHolder.h"

#include "engine/Engine.h"
#include "game/base/inhouse/InstanceSlot.h"

using engine::Ref;

static constexpr auto& Registered = InstanceSlot<CoroutineHolder>;

static Ref<CoroutineHolder> Find() {
    if (!Registered()) engine::Log::Error("[CoroutineHolder] The holder does not exist");
    return Registered();
}

// Tells whether any holder is registered, so a second instance also reports true.
bool CoroutineHolder::IsInitialized() const { return bool(Registered()); }

void CoroutineHolder::Init() {
    if (!Registered()) Registered() = *this;
}

engine::RoutineId CoroutineHolder::CoroutineStart(engine::Routine routine) {
    auto holder = Find();
    return holder ? holder->StartRoutine(std::move(routine)) : 0;
}

void CoroutineHolder::CoroutineStop(engine::RoutineId routine) {
    if (auto holder = Find()) holder->StopRoutine(routine);
}
