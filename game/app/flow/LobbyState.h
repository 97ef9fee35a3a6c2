// The player walks in the lobby, until they or their party want to play.
#pragma once

#include "game/app/flow/RoomState.h"

namespace Project::App {

class LobbyState final : public RoomState {
public:
    /// The notice tells why the player is back.
    explicit LobbyState(std::shared_ptr<AppFlowContext> app, Net::GameServer::LobbyNotice notice = {});

    std::string Name() const override { return "Lobby"; }
    AppStage Stage() const override { return AppStage::Lobby; }
    engine::Task<AppStatePtr> RunAsync(engine::CancellationToken cancellation) override;
    AppStatePtr Restart() override;

private:
    std::string Filter(const AppCommand& command) const;
    AppStatePtr NextAfterEvents();
    AppStatePtr EnterPushedSeat();

    // These query the node alongside the running state. The resulting seat arrives as a push.
    engine::Task<> StartAsLeader(AppCommand command, engine::CancellationToken cancellation);
    void FollowParty(const engine::CancellationToken& cancellation);
    engine::Task<> JoinLate(std::string matchId, engine::CancellationToken cancellation);

    const Net::GameServer::LobbyNotice _notice;
    std::optional<Net::GameServer::SeatOffer> _pushedSeat;
    bool _isStarting = false;
    std::string _lateMatch;  ///< the party's, which this client asks to join
    std::optional<engine::CancellationSource> _joiningLate;
};

}  // namespace Project::App
