// Turns app flow and connection events into analytics events.
#pragma once

#include "game/app/IAppAnalytics.h"
#include "game/app/services/RealtimeServices.h"

namespace Project::App {

// The app flow calls the overrides, and the private On methods run from the events subscribed in
// Attach. The overrides do not need Attach: until then PartySize gives 1.
class GameAppAnalytics final : public IAppAnalytics {
public:
    // The clock must not be null, as it is read without a check.
    explicit GameAppAnalytics(std::shared_ptr<const Net::Realtime::IRealtimeClock> clock);

    /// Subscribes to the connections' events.
    void Attach(const ApiServices& api, std::shared_ptr<RealtimeServices> realtime);

    void MatchStartRequested(GameMode mode, Text path, Text source) override;
    // Starts the wait that ends with the next assigned seat.
    void SeatRequested(Text kind, Text source, GameMode mode, int attempt) override;
    void SeatRequestFailed(Text kind, Text code, int attempt) override;
    void SeatFailed(const SeatOffer& seat, const Net::GameServer::EnterFailure& failure, EnterTarget target) override;
    // Expected for each step of an entry; it picks out the ones that are reported. `isRecovery`
    // only changes the reported path.
    void EnterStep(const std::optional<SeatOffer>& seat, Net::GameServer::EnterStep step, EnterTarget target,
                   bool isRecovery) override;
    void MatchEntryFailed(GameMode mode, Text code, int seats) override;
    void LobbyEntered() override;
    void StartupCompleted(Text entry) override;
    // Also closes the match the player is coming from.
    void NextAction(GameMode mode, Text source) override;
    void MatchLeaveRequested(Text reason, Text source) override;
    void PartyRematchRequested(GameMode mode, int partySize, Text source) override;
    void PartyRematchByLeader(GameMode mode, int partySize) override;
    void GameServerDisconnected(const Net::GameServer::GameServerDisconnect& disconnect, bool inMatch) override;
    void ReconnectStarted(GameMode interrupted, EnterTarget target, Text reason) override;
    void ReconnectCompleted(Text result, int64_t durationMs, int attempts, Text code) override;
    void ProblemShown(const ConnectionProblemReport& report) override;
    void ProblemResolved(const ConnectionProblemReport& report, int64_t durationMs, int attempts,
                         Text resolvedBy) override;
    void SessionEnded(Net::Api::SessionEndReason reason, Text link, AppStage stage) override;
    void UpdateRequiredShown(Text) override {}  // AppUpdateAnalytics reports it
    void ConnectionScreenStuck(int64_t waitedMs, SplashStage stage) override;
    void LoadingFailed(Text code) override;

private:
    void OnNodeStatus(Net::Realtime::RealtimeStatus status);
    void OnNodeConnected(const Net::Realtime::RealtimeConnected& connected);
    void OnSeatAssigned(const SeatOffer& seat);
    // `moment` must come from the same clock, in seconds.
    int64_t MillisecondsSince(double moment) const;
    int PartySize() const;

    std::shared_ptr<const Net::Realtime::IRealtimeClock> _clock;
    std::shared_ptr<RealtimeServices> _realtime;  ///< null until attached
    // Set by SeatRequested, emptied by the next assigned seat.
    std::optional<double> _seatRequestedAt;
    // Set at the first Connecting status and kept from then on, which also marks that the start
    // has been reported.
    std::optional<double> _nodeStartedAt;
    bool _wasNodeWindowShown = false;  ///< since the node was last reached
    // The handlers capture this object. Declared last, so it is destroyed first, while the fields
    // the handlers use still exist.
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::App
