// The requests of one link that wait for their reply. Each ends exactly once.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "game/net/realtime/RealtimeResult.h"

#include <map>

namespace Project::Net::Realtime {

class PendingRequests {
public:
    /// Runs when the request ends. The reply is there unless something failed, and may be a refusal.
    using Ended = std::function<void(RealtimeFailure failure, const Contracts::Envelope* reply)>;

    /// Returns the request's id, starting at 1.
    int64_t Add(double deadline, Ended ended, const engine::CancellationToken& cancellation = {});

    /// Does nothing when no such request waits.
    void End(int64_t id, RealtimeFailure failure, const Contracts::Envelope* reply = nullptr);
    void EndOverdue(double now);
    void EndAll(RealtimeFailure failure);

    void SetDeadline(int64_t id, double deadline);
    /// Extends all deadlines to at least this time.
    void GiveTimeUntil(double deadline);

private:
    struct Pending {
        double deadline;
        Ended ended;
        engine::CancellationRegistration cancellation;
    };

    std::map<int64_t, Pending> _pending;
    int64_t _lastId = 0;
};

}  // namespace Project::Net::Realtime
