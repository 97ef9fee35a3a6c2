/*
 * Parks coroutines in per-frame queues and, on each Resume(), continues those that are ready,
 * cancelled or failed in their check. Emptied slots are nulled and closed up only at the end, so
 * places stay valid during the pass.
 */
#include "engine/tasks/Waits.h"

namespace engine {

FrameWaiter::~FrameWaiter() {
    if (_queued) _queue._waiters[_place] = nullptr;
}

void FrameWaiter::await_suspend(std::coroutine_handle<> waiting) {
    _waiting = waiting;
    _place = _queue._waiters.size();
    _queued = true;
    _queue._waiters.push_back(this);
}

bool FrameWaiter::ShouldResume() {
    // Cancellation comes first; IsReady() is then not asked.
    if (_token.IsCancelled()) return _cancelled = true;
    try {
        return IsReady();
    } catch (...) {
        _error = std::current_exception();
        return true;
    }
}

// Never destroyed: coroutines still waiting at process exit are left alone.
FrameQueue& FrameQueue::UpdatePoint() {
    static auto& queue = *new FrameQueue;
    return queue;
}
FrameQueue& FrameQueue::PhysicsStep() {
    static auto& queue = *new FrameQueue;
    return queue;
}
FrameQueue& FrameQueue::EndOfFrame() {
    static auto& queue = *new FrameQueue;
    return queue;
}

void FrameQueue::Resume() {
    // Waiters added by resumed coroutines lie beyond this count and wait for the next pass.
    size_t count = _waiters.size();
    for (size_t i = 0; i < count; ++i) {
        FrameWaiter* waiter = _waiters[i];
        if (!waiter || !waiter->ShouldResume()) continue;
        // Cleared before resuming, which may destroy the waiter.
        _waiters[i] = nullptr;
        waiter->_queued = false;
        waiter->_waiting.resume();
    }
    // Slots A, null, C become A, C, and C's place goes from 2 to 1.
    size_t kept = 0;
    for (FrameWaiter* waiter : _waiters) {
        if (!waiter) continue;
        waiter->_place = kept;
        _waiters[kept++] = waiter;
    }
    _waiters.resize(kept);
}

}  // namespace engine
