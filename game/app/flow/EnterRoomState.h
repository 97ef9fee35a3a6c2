// The player is entering a room: the lobby, a match, the range, or a match that was interrupted.
#pragma once

#include "game/app/flow/AppState.h"

namespace Project::App {

struct RoomEntryOptions {
    AppStage stage = AppStage::Lobby;  ///< that the entry belongs to
    bool isRecovery = false;           ///< of a room that was lost
    Net::GameServer::LobbyNotice notice{};
    std::string source = {};            ///< what asked for the match, for analytics
    Contracts::GameMode interrupted{};  ///< the match that was lost
    bool leaveFirst = false;            ///< the room that the player is in
    std::optional<double> startedAt{};  ///< defaults to now; set when continuing an earlier entry
};

class EnterRoomState final : public AppState {
public:
    /// If the node has already given a seat, the entry starts with it.
    EnterRoomState(std::shared_ptr<AppFlowContext> app, Net::GameServer::RoomEntryGoal goal,
                   std::optional<Net::GameServer::SeatOffer> seat, RoomEntryOptions options);

    static AppStatePtr ToLobby(std::shared_ptr<AppFlowContext> app, Contracts::LobbySeatSource source,
                               RoomEntryOptions options = {});

    std::string Name() const override;
    AppStage Stage() const override { return _options.stage; }
    engine::Task<AppStatePtr> RunAsync(engine::CancellationToken cancellation) override;
    AppStatePtr Restart() override;
    bool RestartLeadsToLobby() const override;

    bool IsRecovery() const { return _options.isRecovery; }

private:
    /// Messages from the node and the game server during the entry.
    struct Run;

    using Outcome = Net::GameServer::RoomEntryOutcome;
    using Seat = Net::GameServer::SeatOffer;

    void AnnounceRequest();
    engine::Task<Outcome> EnterAsync(std::shared_ptr<Run> run, engine::CancellationToken cancellation);
    void OnSeatAssigned(Run& run, const Seat& seat) const;
    void OnSeatFailed(Run& run, const Seat& seat, const Net::GameServer::EnterFailure& failure);
    void OnStep(Run& run, Net::GameServer::EnterStep step);

    AppStatePtr Replace(const Run& run) const;
    engine::Task<AppStatePtr> After(Outcome outcome, engine::CancellationToken cancellation);
    AppStatePtr Entered(const Net::GameServer::EnterResult& entered);
    AppStatePtr BackToLobby(Contracts::LobbySeatSource source, Net::GameServer::LobbyNotice notice = {}) const;
    void ReportFailure(const Outcome& outcome);
    int64_t ElapsedMs() const;
    /// Options for an entry that continues this one.
    RoomEntryOptions NextOptions(bool leaveFirst) const;

    const Net::GameServer::RoomEntryGoal _goal;
    const std::optional<Seat> _seat;
    const RoomEntryOptions _options;
    const double _startedAt;
};

}  // namespace Project::App
