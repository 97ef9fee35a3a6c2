// Enters a room for a goal: requests seats, enters them, and retries as the policy says.
#pragma once

#include "game/net/gameserver/IRoomEnterer.h"
#include "game/net/gameserver/RoomEntryPolicy.h"
#include "game/net/realtime/ConnectivityDiagnosis.h"
#include "game/net/services/TickScheduler.h"

namespace Project::Net::GameServer {

/// The last five are the ends that a decision can lead to.
enum class RoomEntryOutcomeKind { Entered, GoToLobby, ShowError, UpdateRequired, SessionEnded, Cancelled };
BOOST_DESCRIBE_ENUM(RoomEntryOutcomeKind, Entered, GoToLobby, ShowError, UpdateRequired, SessionEnded, Cancelled)

struct RoomEntryOutcome {
    RoomEntryOutcomeKind kind{};
    std::optional<EnterResult> entered = {};
    LobbyNotice notice{};
    std::string code = {};
    int failedSeats = 0;
    std::optional<EnterFailure> lastFailure = {};

    /// Throws if the decision doesn't end the entry.
    static RoomEntryOutcome From(const RoomEntryDecision& decision, int failedSeats,
                                 std::optional<EnterFailure> lastFailure);
    std::string ToString() const;
};

/// What the player is shown while an entry waits.
struct RoomEntryProblem {
    std::optional<Realtime::ConnectivityDiagnosis> diagnosis;
    std::optional<EnterFailure> lastFailure;
    int failedSeats = 0;
    double nextAttemptIn = 0;  ///< seconds
};

class RoomEntryFlow : public std::enable_shared_from_this<RoomEntryFlow> {
public:
    /// Works without diagnostics too.
    RoomEntryFlow(std::shared_ptr<IRoomEnterer> enterer, std::shared_ptr<ISeatProvider> seats, RoomEntryPolicy policy,
                  std::shared_ptr<Services::TickScheduler> scheduler,
                  std::shared_ptr<Realtime::IConnectivityDiagnostics> diagnostics = nullptr);

    /// With a seat that the node has given, that one comes first.
    engine::Task<RoomEntryOutcome> RunAsync(RoomEntryGoal goal, std::optional<SeatOffer> seat = {},
                                            engine::CancellationToken token = {});
    /// The player doesn't want to wait.
    void RetryNow();

    const std::optional<RoomEntryProblem>& Problem() const { return _problem; }
    engine::Event<const SeatOffer&, const EnterFailure&> SeatFailed;
    engine::Event<const std::optional<RoomEntryProblem>&> ProblemChanged;

private:
    struct Run {
        const RoomEntryGoal goal;
        const engine::CancellationToken token;
        std::optional<SeatOffer> offer;
        SeatRequest request;
        int failedSeats = 0;
        int failedSinceRetry = 0;
        int seenRetries = 0;  ///< when failedSinceRetry was last counted
        std::optional<EnterFailure> lastFailure = {};
    };
    using RunPtr = std::shared_ptr<Run>;

    engine::Task<RoomEntryOutcome> Try(RunPtr run);
    /// Nothing when a room has to be tried next.
    engine::Task<std::optional<RoomEntryOutcome>> FindSeat(RunPtr run);
    engine::Task<std::optional<RoomEntryOutcome>> EnterSeat(RunPtr run);
    /// None when no answer came in time.
    engine::Task<std::optional<SeatRequestResult>> RequestSeat(RunPtr run);
    engine::Task<> Pause(RunPtr run, RoomEntryDecision decision);
    void CountFailure(Run& run) const;
    void SetProblem(std::optional<RoomEntryProblem> problem);

    const std::shared_ptr<IRoomEnterer> _enterer;
    const std::shared_ptr<ISeatProvider> _seats;
    const RoomEntryPolicy _policy;
    const std::shared_ptr<Services::TickScheduler> _scheduler;
    const std::shared_ptr<Realtime::IConnectivityDiagnostics> _diagnostics;
    int _retries = 0;
    std::optional<RoomEntryProblem> _problem;
};

}  // namespace Project::Net::GameServer
