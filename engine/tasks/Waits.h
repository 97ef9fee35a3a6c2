// Waits for a point of the frame. They resume on the main thread, at the update point unless they say
// otherwise, with exactly one OnUpdate between two resumptions, and notice a cancelled token there.
#pragma once

#include "engine/core/Errors.h"
#include "engine/frame/Time.h"
#include "engine/tasks/Cancellation.h"

#include <coroutine>
#include <exception>
#include <vector>

namespace engine {

class FrameQueue;

/// One suspended coroutine in the queue of a frame point. Lives in that coroutine's frame.
class FrameWaiter {
public:
    FrameWaiter(FrameQueue& queue, CancellationToken token) : _queue(queue), _token(std::move(token)) {}
    FrameWaiter(const FrameWaiter&) = delete;
    virtual ~FrameWaiter();

    bool await_ready() {
        _token.ThrowIfCancelled();
        return IsReadyAtOnce();
    }
    void await_suspend(std::coroutine_handle<> waiting);
    void await_resume() const {
        if (_error) std::rethrow_exception(_error);
        if (_cancelled) throw OperationCanceled();
    }

protected:
    virtual bool IsReadyAtOnce() { return false; }
    virtual bool IsReady() { return true; }

private:
    friend class FrameQueue;
    bool ShouldResume();

    FrameQueue& _queue;
    CancellationToken _token;
    std::coroutine_handle<> _waiting;
    size_t _place = 0;
    bool _queued = false;
    bool _cancelled = false;
    std::exception_ptr _error;
};

/// The coroutines that wait for one point of the frame, in the order in which they came.
class FrameQueue {
public:
    static FrameQueue& UpdatePoint();
    static FrameQueue& PhysicsStep();
    static FrameQueue& EndOfFrame();

    /// Resumes the waiters that are ready. Those added meanwhile wait for the next call.
    void Resume();

private:
    friend class FrameWaiter;
    std::vector<FrameWaiter*> _waiters;
};

namespace detail {

class PointWait final : public FrameWaiter {
    using FrameWaiter::FrameWaiter;
};

class TimeWait final : public FrameWaiter {
public:
    TimeWait(double (*clock)(), double seconds, CancellationToken token)
        : FrameWaiter(FrameQueue::UpdatePoint(), std::move(token)), _clock(clock), _end(clock() + seconds) {}

private:
    // The epsilon covers rounding in summed frame times.
    bool IsReady() override { return _clock() >= _end - 1e-6; }

    double (*_clock)();
    double _end;
};

template <class Condition>
class ConditionWait final : public FrameWaiter {
public:
    ConditionWait(Condition condition, CancellationToken token)
        : FrameWaiter(FrameQueue::UpdatePoint(), std::move(token)), _condition(std::move(condition)) {}

private:
    bool IsReadyAtOnce() override { return _condition(); }
    bool IsReady() override { return _condition(); }

    Condition _condition;
};

}  // namespace detail

inline auto NextFrame(CancellationToken token = {}) {
    return detail::PointWait(FrameQueue::UpdatePoint(), std::move(token));
}
inline auto NextPhysicsStep(CancellationToken token = {}) {
    return detail::PointWait(FrameQueue::PhysicsStep(), std::move(token));
}
/// After drawing.
inline auto EndOfFrame(CancellationToken token = {}) {
    return detail::PointWait(FrameQueue::EndOfFrame(), std::move(token));
}

/// Game time. Even a delay of 0 takes a frame.
inline auto Delay(double seconds, CancellationToken token = {}) {
    return detail::TimeWait(&Time::Now, seconds, std::move(token));
}
inline auto DelayUnscaled(double seconds, CancellationToken token = {}) {
    return detail::TimeWait(&Time::UnscaledNow, seconds, std::move(token));
}
inline auto DelayReal(double seconds, CancellationToken token = {}) {
    return detail::TimeWait(&Time::Real, seconds, std::move(token));
}

/// Checks the condition at once, then once per frame.
template <class Condition>
auto WaitUntil(Condition condition, CancellationToken token = {}) {
    return detail::ConditionWait<Condition>(std::move(condition), std::move(token));
}

}  // namespace engine
