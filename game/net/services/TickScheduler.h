// Condition waits with deadlines, and plain delays, all polled once per frame by the scheduler's owner.
#pragma once

#include "engine/tasks/Task.h"
#include "game/net/realtime/IRealtimeClock.h"

#include <functional>

namespace Project::Net::Services {

class TickScheduler {
public:
    explicit TickScheduler(std::shared_ptr<const Realtime::IRealtimeClock> clock);

    /// True as soon as the condition holds, false once Now reaches the deadline without it. When no tick came for more
    /// than a second, the deadline moves by the time that was lost: a frozen app could not poll.
    engine::Task<bool> WaitUntil(std::function<bool()> condition, double deadline,
                                 engine::CancellationToken token = {});

    /// False when the seconds are over, true when WakeDelays ended it early.
    engine::Task<bool> Delay(double seconds, engine::CancellationToken token = {}, const void* owner = nullptr);

    /// Ends this owner's delays early, or all delays if the owner is null.
    void WakeDelays(const void* owner = nullptr);

    void Tick();

    double Now() const { return _clock->Now(); }
    int Pending() const { return static_cast<int>(_waiters.size()); }

private:
    struct Waiter {
        std::function<bool()> condition;  ///< none for a pause
        const void* owner;                ///< only of pauses
        double createdAt;
        double deadline;
        engine::CompletionSource<bool> source;
        engine::CancellationRegistration registration;
    };
    using WaiterPtr = std::shared_ptr<Waiter>;

    engine::Task<bool> Add(Waiter waiter, const engine::CancellationToken& token);
    void MoveDeadlinesAfterStall(double now);
    void Check(Waiter& waiter);
    void Finish(Waiter& waiter, bool result);
    bool IsOpen(const Waiter& waiter) const;
    WaiterPtr Take(const Waiter& waiter);

    std::shared_ptr<const Realtime::IRealtimeClock> _clock;
    std::vector<WaiterPtr> _waiters;  ///< exactly those whose task is unfinished, in the order they came
    std::vector<WaiterPtr> _pass;     ///< the waiters of the current pass
    std::optional<double> _lastTickAt;
    bool _ticking = false;
    bool _tickAgain = false;
};

}  // namespace Project::Net::Services
