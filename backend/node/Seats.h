// Seats on game servers: a player who requests one gets a room and a ticket, and limited time to enter.
#pragma once

#include "backend/node/Fleet.h"
#include "backend/node/Node.h"

namespace Project::Backend {

class Seats {
public:
    Seats(Node& node, Fleet& fleet, Accounts& accounts, std::string ticketKey);

    /// Reserves seats in one room and returns it; null when no game server has one for them.
    Room* Give(const std::vector<int64_t>& players, Contracts::GameMode mode, Contracts::SeatReason reason);
    /// A seat beside the rest of the party, if that room has a place.
    void GiveIn(Room& room, int64_t player);
    /// A seat in a lobby. Waits for a game server if it must.
    std::string GiveLobby(Player& player, Contracts::SeatReason reason);

    /// The player could not take the seat in this room.
    engine::Event<int64_t, const std::string&> Missed;
    /// The player asks for a lobby because they have left their party's room.
    engine::Event<const Player&> Left;

    void Tick();

private:
    struct Seat {
        std::string id;
        Contracts::SeatKind kind{};
        Contracts::SeatReason reason{};
        Contracts::GameMode mode{};
        std::string roomId;  ///< empty until there is one
        double endsAt = 0;   ///< deadline for finding a room, then for entering it
        bool isAssigned = false;
    };

    void Play(Player& player, Contracts::GameMode mode);
    void Rejoin(Player& player, const std::string& matchId);

    Seat& NewSeat(int64_t player, Contracts::SeatKind kind, Contracts::SeatReason reason, Contracts::GameMode mode);
    void CheckBuild(const Player& player) const;
    void FindRoom(const Player& player, Seat& seat);
    void PutInto(Room& room, int64_t player, Seat& seat);
    void Assign(int64_t player, Seat& seat);
    Contracts::SeatAssignedEvent Describe(int64_t player, const Seat& seat);
    void Drop(int64_t player);
    void Miss(int64_t player);
    void Cancel(int64_t player, Contracts::SeatCancelReason reason);

    Node& _node;
    Fleet& _fleet;
    Accounts& _accounts;
    const std::string _ticketKey;
    std::map<int64_t, Seat> _seats;  ///< by player
};

}  // namespace Project::Backend
