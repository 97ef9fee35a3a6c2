// Where everybody is: what friends see of a player, who is in a lobby together, and how many are online.
#pragma once

#include "backend/node/Fleet.h"
#include "backend/node/Node.h"

namespace Project::Backend {

class Presence {
public:
    Presence(Node& node, Fleet& fleet, Accounts& accounts);

    Contracts::FriendPresence Of(int64_t player);

    void Tick();

private:
    Contracts::PlayerLocation Locate(int64_t player);
    /// Null outside of lobbies.
    const Room* LobbyOf(int64_t player);
    Contracts::LobbyMember Describe(int64_t player);
    void Update(int64_t player);
    void TellMembers(int64_t player);
    template <class Event>
    void SendToLobby(const std::string& roomId, const Event& event) {
        const Room* lobby = _fleet.Find(roomId);
        if (!lobby) return;
        for (int64_t member : lobby->players) _node.Send(member, event);
    }

    Node& _node;
    Fleet& _fleet;
    Accounts& _accounts;
    std::map<int64_t, std::string> _lobbies;  ///< the lobby room in which others see each player
    std::vector<int64_t> _arrivals;           ///< the same players, in the order in which they came
    int _toldOnline = 0;                      ///< the number that everybody knows; 0 when a newcomer has another
    double _countsOnlineAt = 0;
};

}  // namespace Project::Backend
