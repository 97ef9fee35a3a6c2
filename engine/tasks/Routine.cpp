/*
 * Steps a routine by resuming its coroutine once the condition it last yielded holds.
 */
#include "engine/tasks/Routine.h"

#include "engine/core/Log.h"
#include "engine/frame/Time.h"

namespace engine {

namespace {

RoutineWait After(double (*clock)(), double seconds) {
    // The end is fixed when the wait is made: 0.5 s from 10 ends at 10.5, and the tolerance
    // absorbs rounding.
    return {[clock, end = clock() + seconds] { return clock() >= end - 1e-6; }};
}

}  // namespace

RoutineWait RoutineWait::Seconds(double seconds) { return After(&Time::Now, seconds); }
RoutineWait RoutineWait::RealSeconds(double seconds) { return After(&Time::Real, seconds); }

bool Routine::Step() {
    promise_type& promise = _handle.promise();
    if (promise.wait.isOver && !promise.wait.isOver()) return true;
    promise.wait = {};
    _handle.resume();
    // An escaped exception also ends the routine, so it is logged once.
    if (promise.error) Log::Exception(promise.error);
    return !_handle.done();
}

}  // namespace engine
