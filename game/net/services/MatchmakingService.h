// Gets the player a seat on a game server: asks the node, waits until it has one, and remembers which have been used.
#pragma once

#include "game/net/gameserver/SeatRequest.h"
#include "game/net/services/NodeRequester.h"
#include "game/net/services/PartyService.h"
#include "game/net/services/RegionPingService.h"

#include <deque>
#include <list>

namespace Project::Net::Services {

enum class NodeStartStepKind { EnterSeat, StayInRoom, Rejoin, Lobby };
BOOST_DESCRIBE_ENUM(NodeStartStepKind, EnterSeat, StayInRoom, Rejoin, Lobby)

/// What the app does once the node has told where the player is.
struct NodeStartStep {
    NodeStartStepKind kind{};
    std::optional<GameServer::SeatOffer> seat = {};  ///< to enter
    std::string matchId = {};                        ///< to rejoin

    std::string ToString() const;
};

class MatchmakingService final : public GameServer::ISeatProvider,
                                 public std::enable_shared_from_this<MatchmakingService> {
public:
    /// Party and region measurements may be missing.
    explicit MatchmakingService(std::shared_ptr<NodeRequester> requests, std::shared_ptr<PartyService> party = {},
                                std::shared_ptr<RegionPingService> regions = {});
    ~MatchmakingService() override;

    using SeatTask = engine::Task<GameServer::SeatRequestResult>;
    SeatTask RequestSeatAsync(GameServer::SeatRequest request, engine::CancellationToken cancellation) override;
    /// For the player, or the whole party when the player leads one.
    SeatTask RequestPlay(Contracts::GameMode mode, Contracts::PlaySource source,
                         engine::CancellationToken cancellation = {});

    void ReportFailed(const GameServer::SeatOffer& seat, const GameServer::EnterFailure& failure) override;
    /// The player does not want this seat any more.
    void Abandon(const GameServer::SeatOffer& seat);
    /// The player is in the room.
    void MarkEntered(const GameServer::SeatOffer& seat);
    /// Prevents rejoining this match, or any match if the id is empty.
    void ForgetMatch(const std::string& matchId = {});
    NodeStartStep NextAfterSnapshot(bool isInReadyRoom) const;

    /// The one that can be entered now.
    const std::optional<GameServer::SeatOffer>& Seat() const { return _seat; }
    /// Whether it is this one.
    bool Holds(const std::string& seatId) const { return _seat && _seat->SeatId() == seatId; }
    /// The match that the player entered last; empty when that was the lobby.
    const std::string& CurrentMatchId() const { return _currentMatchId; }
    const std::optional<Contracts::PlayerLocation>& Location() const { return _location; }

    engine::Event<const GameServer::SeatOffer&> SeatAssigned;
    /// With the seat when it was the one that could be entered.
    engine::Event<const Contracts::SeatCancelledEvent&, const std::optional<GameServer::SeatOffer>&> SeatCancelled;

private:
    /// A request that waits for its seat.
    struct PendingSeat {
        std::string seatId;                           ///< that the node named; may be empty
        std::vector<GameServer::SeatOffer> received;  ///< since the request began
        std::string refusal;
        bool isLost = false;  ///< the node has to be asked again
    };

    void OnSnapshot(const Contracts::SessionHelloResponse& snapshot);
    void OnAssigned(const Contracts::SeatAssignedEvent& seat, bool isFromSnapshot);
    void OnCancelled(const Contracts::SeatCancelledEvent& event);

    template <class Request>
    SeatTask Ask(Request request, engine::CancellationToken cancellation);
    engine::Task<> WaitForRegions(engine::CancellationToken cancellation);
    std::optional<GameServer::SeatOffer> SeatFor(const PendingSeat& pending) const;
    std::string RefusalOf(const Realtime::RealtimeOutcome& outcome) const;

    bool IsSpent(const std::string& seatId) const;
    void Spend(std::string seatId);
    void Report(Contracts::SeatFailedRequest failure);
    /// Belongs to no service, so that it ends with the service's lifetime.
    static engine::Task<> Tell(std::shared_ptr<NodeRequester> requests, Contracts::SeatFailedRequest failure,
                               engine::CancellationToken lifetime);

    std::shared_ptr<NodeRequester> _requests;
    std::shared_ptr<PartyService> _party;
    std::shared_ptr<RegionPingService> _regions;

    std::optional<GameServer::SeatOffer> _seat;
    std::string _currentMatchId;
    std::optional<Contracts::PlayerLocation> _location;
    std::list<PendingSeat> _pending;
    std::deque<std::string> _known;  ///< the last ones that were assigned, oldest first
    std::deque<std::string> _spent;  ///< the last ones that were used, oldest first

    engine::CancellationSource _lifetime;
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::Net::Services
