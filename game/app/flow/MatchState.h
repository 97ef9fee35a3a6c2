// The player is in a match, until they have their reward, leave, or lose the room.
#pragma once

#include "game/app/flow/RoomState.h"

namespace Project::App {

/// What the party does next, as far as the node has announced during a match.
struct PartySeat {
    std::optional<Net::GameServer::SeatOffer> offer = {};
    Contracts::SeatCancelReason lostBy{};  ///< Unknown while it holds
};

class MatchState final : public RoomState {
public:
    using RoomState::RoomState;

    /// This long before the seat for the party's next match expires, the player moves on without the reward.
    static constexpr double SeatReserveSeconds = 15;

    std::string Name() const override { return "Match"; }
    AppStage Stage() const override { return AppStage::Match; }
    engine::Task<AppStatePtr> RunAsync(engine::CancellationToken cancellation) override;
    AppStatePtr Restart() override;
    bool RestartLeadsToLobby() const override;

private:
    std::string Filter(const AppCommand& command) const;
    engine::Task<AppStatePtr> Handle(AppCommand command, engine::CancellationToken cancellation);
    engine::Task<AppStatePtr> Leave(AppCommand command, engine::CancellationToken cancellation);
    /// Keeps running even though the match continues without the player.
    static engine::Task<> LeaveParty(std::shared_ptr<AppFlowContext> app);
    /// When the wait for the reward ends.
    double SeatDeadline() const;
    bool CanRejoin() const;
    bool IsAloneOnRange() const;

    Contracts::GameMode _mode{};
    PartySeat _next;
};

}  // namespace Project::App
