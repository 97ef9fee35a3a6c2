// How an attempt to enter a room by a seat ended.
#pragma once

#include "game/net/gameserver/SeatOffer.h"

namespace Project::Net::GameServer {

/// How far an entry had come when it failed.
enum class EnterStage { Connect, Enter, RoomLoad };
BOOST_DESCRIBE_ENUM(EnterStage, Connect, Enter, RoomLoad)

/// Codes of failures on this side. The others are the game server's own.
struct EnterFailureCodes {
    static constexpr const char* NoRoute = "no_route";
    static constexpr const char* NoTicket = "no_ticket";
    static constexpr const char* TransportConfig = "transport_config";
    static constexpr const char* StartClientFailed = "start_client_failed";
    static constexpr const char* RoomTimeout = "room_timeout";
};

struct EnterFailure {
    Contracts::SeatFailReason reason{};
    std::optional<std::string> code;
    int attempts = 0;
    Contracts::RouteKind routeKind{};  ///< of the last attempt
    int64_t elapsedMs = 0;
    EnterStage stage{};

    bool IsRejected() const { return reason == Contracts::SeatFailReason::Rejected; }
    bool IsCancelled() const { return reason == Contracts::SeatFailReason::Cancelled; }
    /// What the node is told.
    Contracts::SeatFailedRequest ToSeatFailed(const std::string& seatId) const;
    std::string ToString() const;
};

struct EnterResult {
    SeatOffer seat;
    std::optional<EnterFailure> failure;  ///< none when the room was entered
    int attempts = 0;
    Contracts::RouteKind routeKind{};
    int64_t elapsedMs = 0;

    static EnterResult Entered(SeatOffer seat, int attempts, Contracts::RouteKind routeKind, int64_t elapsedMs);
    static EnterResult Failed(SeatOffer seat, EnterFailure failure);

    bool IsOk() const { return !failure; }
    std::string ToString() const;
};

}  // namespace Project::Net::GameServer
