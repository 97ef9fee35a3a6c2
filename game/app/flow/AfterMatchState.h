// The match is over and still on the screen while the player decides what comes next: alone, or with the party, whose
// leader decides and whose members follow the seats that the node gives them.
#pragma once

#include "game/app/flow/MatchState.h"

namespace Project::App {

class AfterMatchState final : public AppState {
public:
    /// The node may still place the party in the finished match; wait this long for it to update.
    static constexpr double PlayedMatchWaitSeconds = 20;
    /// For the results, before the player follows a party that is in the lobby or on the range already.
    static constexpr double ReadingSeconds = 10;

    AfterMatchState(std::shared_ptr<AppFlowContext> app, Contracts::GameMode mode, PartySeat next);

    std::string Name() const override { return "AfterMatch"; }
    AppStage Stage() const override { return AppStage::AfterMatch; }
    engine::Task<AppStatePtr> RunAsync(engine::CancellationToken cancellation) override;
    AppStatePtr Restart() override;

private:
    using Seat = Net::GameServer::SeatOffer;

    std::string Filter(const AppCommand& command) const;
    engine::Task<AppStatePtr> Handle(AppCommand command, engine::CancellationToken cancellation);
    engine::Task<AppStatePtr> LeaveParty(engine::CancellationToken cancellation);

    // The leader's choice
    void Decide(Contracts::AfterMatchChoice choice, const std::string& source);
    engine::Task<> SendDecision(Contracts::AfterMatchChoice choice);
    void RepeatDecision();
    bool IsNodeStillInPlayedMatch() const;
    int PartySize() const { return std::max(1, _app->party->Size()); }

    // The party's next seat
    void LoseSeat(Contracts::SeatCancelReason reason, std::optional<Seat> seat);
    AppStatePtr NextAfterEvents();
    AppStatePtr EnterArrivedSeat();
    /// False while the node's decision may still change.
    bool CloseDecision();
    AppStatePtr AfterLostSeat();
    AppStatePtr ToLobby(Contracts::LobbySeatSource source, Net::GameServer::LobbyNotice notice = {});

    const Contracts::GameMode _mode;  ///< of the finished match
    std::string _playedMatch;
    bool _wasInParty = false;  ///< when the match ended

    bool _isDecided = false;
    std::optional<Contracts::AfterMatchChoice> _choiceToRepeat;  ///< once the party is after the match
    std::optional<Contracts::AfterMatchChoice> _heldChoice;      ///< until the node can be reached

    std::optional<Seat> _arrivedSeat;  ///< not looked at yet
    std::optional<Seat> _partySeat;
    std::optional<Contracts::SeatCancelReason> _seatLostBy;
    bool _hasNoServers = false;

    bool _isDecisionClosed = false;  ///< the node may have forgotten it
    std::optional<double> _playedMatchWaitEndsAt;
    double _followsPartyAt = Never;
};

}  // namespace Project::App
