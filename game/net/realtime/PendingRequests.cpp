/*
 * Keeps requests by id until a reply, a cancellation, a deadline or a general failure ends them.
 * All of these go through End, which calls each request's callback once.
 */
#include "game/net/realtime/PendingRequests.h"

namespace Project::Net::Realtime {

int64_t PendingRequests::Add(double deadline, Ended ended, const engine::CancellationToken& cancellation) {
    int64_t id = ++_lastId;
    // Stored before Register, which may call End at once.
    _pending[id] = {deadline, std::move(ended), {}};
    auto registration = cancellation.Register([this, id] { End(id, RealtimeFailure::Cancelled); });
    // An already cancelled token has ended the request synchronously.
    if (auto pending = _pending.find(id); pending != _pending.end()) {
        pending->second.cancellation = std::move(registration);
    }
    return id;
}

void PendingRequests::End(int64_t id, RealtimeFailure failure, const Contracts::Envelope* reply) {
    // Taken out of the map before the callback runs, so the callback may add or end requests, and
    // a second End finds nothing.
    if (auto pending = _pending.extract(id)) pending.mapped().ended(failure, reply);
}

void PendingRequests::EndOverdue(double now) {
    // Ids are collected first because callbacks may change the map during the loop.
    std::vector<int64_t> overdue;
    for (auto& [id, pending] : _pending) {
        if (now >= pending.deadline) overdue.push_back(id);
    }
    for (int64_t id : overdue) End(id, RealtimeFailure::NoResponse);
}

void PendingRequests::EndAll(RealtimeFailure failure) {
    while (!_pending.empty()) End(_pending.begin()->first, failure);
}

void PendingRequests::SetDeadline(int64_t id, double deadline) {
    if (auto pending = _pending.find(id); pending != _pending.end()) pending->second.deadline = deadline;
}

void PendingRequests::GiveTimeUntil(double deadline) {
    // Only ever extends: with 20, deadlines of 10 and 30 become 20 and 30.
    for (auto& [id, pending] : _pending) pending.deadline = std::max(pending.deadline, deadline);
}

}  // namespace Project::Net::Realtime
