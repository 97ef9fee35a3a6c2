// The game servers that have registered, and the rooms on them with the players in each.
#pragma once

#include "backend/node/Links.h"
#include "game/net/contracts/messages/GameServerMessages.h"
#include "game/net/contracts/messages/Messages.h"

#include <set>

namespace Project::Backend {

struct Player;
struct Room;

struct GameServer {
    Link* link = nullptr;
    Contracts::GsHelloRequest hello;
    bool isDraining = false;
    double heardAt = 0;
    int64_t clockLeadMs = 0;                     ///< how far its clock is ahead of our real time
    std::map<std::string, Room> rooms;           ///< by their id
    std::map<int64_t, std::string> roomsToOpen;  ///< requested but not yet confirmed, by request id
    int64_t lastRequest = 0;
    bool warnsIfMissed = true;  ///< until a player has reached it, or the host has been warned

    /// With the addresses that players are sent to.
    std::string Name() const;
    /// It has probably hung: it reports more often than that.
    bool IsSilent() const;
    /// Null when it has no such room.
    Room* Find(const std::string& roomId);
};

struct Room {
    GameServer* server = nullptr;
    std::string id;
    Contracts::GameMode mode{};
    std::string matchId;  ///< empty where no match is played
    int capacity = 0;
    bool isOpen = false;      ///< the game server has made it
    bool isAccepting = true;  ///< takes players who were not in it before
    bool isPlaying = false;
    bool isFinished = false;
    std::set<int64_t> players;
    std::map<int64_t, double> absent;  ///< disconnected from this match, with their reconnect deadline
    std::set<int64_t> expected;        ///< hold a seat and are on their way
    std::set<int64_t> left;            ///< on purpose, and have not come back

    bool WaitsFor(int64_t player) const;
    /// Only who was in a Deathmatch may still come back to it, for the result.
    bool IsOverFor(int64_t player) const;
    /// The player is here, or has lost the link to the running match.
    bool HoldsPlaceOf(int64_t player) const;
    /// A single player is in this match, and nobody on the way.
    bool HasOneAlone() const;
    int FreePlaces() const;
    /// All who are here, on their way or due back.
    std::set<int64_t> People() const;
};

class Fleet : public Links {
public:
    /// The sizes of new rooms, by mode.
    using RoomSizes = std::map<Contracts::GameMode, int>;

    Fleet(engine::Server& server, std::string key, RoomSizes sizes);

    int SizeOf(Contracts::GameMode mode) const;

    /// A room with places for all of them, preferably a match in which somebody is alone, then one that others are in,
    /// or else a new one on the least loaded game server. Null when none can take them. The build and the failures of
    /// the one who asks count for all.
    Room* RoomFor(Player asker, Contracts::GameMode mode, const std::vector<int64_t>& players);
    /// Whether game servers are there, but all for other builds.
    bool HasOnlyOtherBuilds(const std::string& compatKey, const std::string& netConfigHash) const;

    Room* Find(const std::string& roomId);
    Room* FindMatch(const std::string& matchId);
    /// The player's current room.
    Room* RoomOf(int64_t player);
    /// The room that the player is on the way to.
    Room* RoomThatExpects(int64_t player);
    /// The match to which the player may come back, be it for the result.
    Room* RoomThatWaitsFor(int64_t player);

    /// Whether the results of a match are still to come.
    bool IsPlaying();

    void Kick(int64_t player, Contracts::KickReason reason);

    engine::Event<> ServerArrived;
    engine::Event<Room&> RoomOpened;
    /// Raised while the room still exists.
    engine::Event<Room&, Contracts::SeatCancelReason> RoomGone;
    engine::Event<const Contracts::GsMatchEndedRequest&> MatchEnded;
    /// The player has entered or left a room.
    engine::Event<int64_t> PlayerMoved;

private:
    std::vector<Room*> Rooms();
    template <class Condition>
    Room* FirstRoom(Condition condition);
    bool HasOthers(const GameServer& server, const std::vector<int64_t>& players);

    void OnMessage(Link& link, const Contracts::Envelope& message) override;
    void OnEnd(Link& link) override;
    void Greet(Link& link, const Contracts::Envelope& message);
    Contracts::GsHelloResponse TakeHello(Link& link, const Contracts::GsHelloRequest& hello);
    void TakeReply(GameServer& server, const Contracts::Envelope& reply);
    void TakeSnapshot(GameServer& server, const Contracts::GsSnapshotEvent& snapshot);
    void TakeRoom(GameServer& server, const Contracts::GsRoom& news);

    Room& OpenRoom(GameServer& server, Contracts::GameMode mode);
    void CloseRoom(Room& room, Contracts::SeatCancelReason reason);
    void Enter(Room& room, int64_t player);
    void Leave(Room& room, int64_t player, bool mayReturn);

    template <class Request>
    int64_t Ask(GameServer& server, const Request& request) {
        const int64_t id = ++server.lastRequest;
        server.link->Send(
            Contracts::Envelope::Request(Request::MessageType, id, Contracts::ContractJson::ToToken(request)));
        return id;
    }

    const std::string _key;
    const RoomSizes _sizes;
    Contracts::Messages<Link> _greeting;
    Contracts::Messages<GameServer> _messages;
    std::map<int64_t, GameServer> _servers;  ///< by the peer of their link
    int64_t _lastServer = 0;
};

}  // namespace Project::Backend
