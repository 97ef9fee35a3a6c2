// What the node is asked for before a room can be entered, and what it answers.
#pragma once

#include "engine/tasks/Task.h"
#include "game/net/gameserver/EnterResult.h"

namespace Project::Net::GameServer {

enum class SeatRequestKind { Lobby, Play, Rejoin };

struct SeatRequest {
    SeatRequestKind kind{};
    Contracts::LobbySeatSource lobbySource{};
    Contracts::GameMode mode{};
    Contracts::PlaySource playSource{};
    std::string matchId;

    static SeatRequest Lobby(Contracts::LobbySeatSource source);
    static SeatRequest Play(Contracts::GameMode mode, Contracts::PlaySource source);
    static SeatRequest Rejoin(std::string matchId);

    std::string ToString() const;
    bool operator==(const SeatRequest&) const = default;
};

struct SeatRequestResult {
    std::optional<SeatOffer> seat;
    std::string code;  ///< why there is no seat

    static SeatRequestResult Assigned(SeatOffer seat) { return {std::move(seat), ""}; }
    static SeatRequestResult Refused(std::string code) {
        return {std::nullopt, code.empty() ? "unavailable" : std::move(code)};
    }

    bool IsOk() const { return seat.has_value(); }
    std::string ToString() const;
};

class ISeatProvider {
public:
    virtual ~ISeatProvider() = default;
    virtual engine::Task<SeatRequestResult> RequestSeatAsync(SeatRequest request, engine::CancellationToken token) = 0;
    /// Tells the node, without waiting for it, that a seat could not be entered.
    virtual void ReportFailed(const SeatOffer& seat, const EnterFailure& failure) = 0;
};

}  // namespace Project::Net::GameServer
