/*
 * Turns polled conditions and delays into tasks. WaitUntil and Delay hand a Waiter to Add, and
 * Tick checks the listed waiters, pass after pass, until nothing asks for another one. A waiter
 * can end by its condition, deadline, an exception, cancellation or WakeDelays. Each way goes
 * through Take, which removes it from the list, so the first one decides the result and later ones
 * find nothing. Conditions and continuations may add or end waits, so the loops that finish
 * waiters go over copies.
 */
#include "game/net/services/TickScheduler.h"

#include <algorithm>
#include <stdexcept>

namespace Project::Net::Services {

using namespace engine;

namespace {

constexpr double StallGapSeconds = 1.0;

/// The sentinel owner for delays without one.
constexpr char AnyOwner = 0;

}  // namespace

TickScheduler::TickScheduler(std::shared_ptr<const Realtime::IRealtimeClock> clock) : _clock(std::move(clock)) {
    if (!_clock) throw std::invalid_argument("clock");
}

Task<bool> TickScheduler::WaitUntil(std::function<bool()> condition, double deadline, CancellationToken token) {
    if (!condition) throw std::invalid_argument("condition");
    return Add({std::move(condition), nullptr, Now(), deadline, {}, {}}, token);
}

Task<bool> TickScheduler::Delay(double seconds, CancellationToken token, const void* owner) {
    double now = Now();
    // The owner is never null here, because WakeDelays tells delays from condition waits by it.
    // Negative seconds count as zero, and even then the delay ends in a tick, not at once.
    return Add({nullptr, owner ? owner : &AnyOwner, now, now + std::max(seconds, 0.0), {}, {}}, token);
}

Task<bool> TickScheduler::Add(Waiter wait, const CancellationToken& token) {
    if (token.IsCancelled()) return Task<bool>::FromError(std::make_exception_ptr(OperationCanceled()));
    if (wait.condition && wait.condition()) return Task<bool>::FromResult(true);
    auto waiter = std::make_shared<Waiter>(std::move(wait));
    _waiters.push_back(waiter);
    // The callback holds a plain reference, since a shared pointer could keep the waiter alive
    // through its own registration.
    waiter->registration = token.Register([this, &cancelled = *waiter] {
        if (WaiterPtr taken = Take(cancelled)) taken->source.TryCancel();
    });
    _tickAgain = true;  // within a tick, the new wait still gets its first poll
    return waiter->source.Task();
}

void TickScheduler::WakeDelays(const void* owner) {
    for (const WaiterPtr& waiter : std::vector(_waiters)) {
        if (waiter->owner && (!owner || waiter->owner == owner)) Finish(*waiter, true);
    }
}

void TickScheduler::Tick() {
    _tickAgain = true;
    // A nested call only asks the running tick for one more pass.
    if (_ticking) return;
    _ticking = true;
    MoveDeadlinesAfterStall(Now());
    while (std::exchange(_tickAgain, false)) {
        // The copy also keeps a waiter alive while its own condition runs, even if that ends the
        // wait.
        _pass = _waiters;
        for (const WaiterPtr& waiter : _pass) Check(*waiter);
    }
    _pass.clear();
    _ticking = false;
}

void TickScheduler::MoveDeadlinesAfterStall(double now) {
    double last = std::exchange(_lastTickAt, now).value_or(now);
    if (now - last <= StallGapSeconds) return;
    for (const WaiterPtr& waiter : _waiters) {
        if (!waiter->condition) continue;
        // With the last tick at 10 and now 15, a deadline of 12 moves to 17 for a wait created at
        // 8, but to 14 for one created at 13. Delays are not moved.
        double gap = now - std::max(last, waiter->createdAt);
        if (gap > StallGapSeconds) waiter->deadline += gap;
    }
}

void TickScheduler::Check(Waiter& waiter) {
    // An earlier waiter in this pass may have ended this one.
    if (!IsOpen(waiter)) return;
    bool holds = false;
    try {
        holds = waiter.condition && waiter.condition();
    } catch (...) {
        if (WaiterPtr taken = Take(waiter)) taken->source.TrySetError(std::current_exception());
        return;
    }
    // A condition that holds wins even when the deadline has passed.
    if (holds || Now() >= waiter.deadline) Finish(waiter, holds);
}

void TickScheduler::Finish(Waiter& waiter, bool result) {
    if (WaiterPtr taken = Take(waiter)) taken->source.TrySetResult(result);
}

bool TickScheduler::IsOpen(const Waiter& waiter) const {
    return std::ranges::find(_waiters, &waiter, &WaiterPtr::get) != _waiters.end();
}

TickScheduler::WaiterPtr TickScheduler::Take(const Waiter& waiter) {
    auto place = std::ranges::find(_waiters, &waiter, &WaiterPtr::get);
    if (place == _waiters.end()) return nullptr;
    WaiterPtr taken = std::move(*place);
    _waiters.erase(place);
    taken->registration.End();
    return taken;
}

}  // namespace Project::Net::Services
