/*
 * Works out where a player is from the fleet's rooms and the node's connections, and passes it on
 * to apps. The events subscribed to in the constructor lead to Update, which tells a lobby about
 * one player, or to TellMembers, which tells one player about a whole lobby. Update keeps the
 * order of arrival that TellMembers reads, so it has to run first for a player who moves. The
 * online count goes out separately, from Tick.
 */
#include "backend/node/Presence.h"

#include "engine/frame/Time.h"

namespace Project::Backend {

using namespace Contracts;

Presence::Presence(Node& node, Fleet& fleet, Accounts& accounts) : _node(node), _fleet(fleet), _accounts(accounts) {
    _node.Greeting.SubscribeForever([this](Player& player, SessionHelloResponse& snapshot) {
        snapshot.location = Locate(player.id);
        snapshot.online = PresenceOnlineEvent{_node.OnlineCount()};
        _toldOnline = 0;
    });
    // The app forgets its lobby when it restarts.
    _node.Connected.SubscribeForever([this](Player& player) { TellMembers(player.id); });
    _node.Changed.SubscribeForever([this](int64_t player) { Update(player); });
    // The app also forgets it when it enters the same lobby again.
    _fleet.PlayerMoved.SubscribeForever([this](int64_t player) {
        // Comes before TellMembers because Update, which listens to this event, puts the player
        // into _arrivals. The other way round, the list would lack the player it is sent to.
        _node.Changed.Raise(player);
        TellMembers(player);
    });
}

PlayerLocation Presence::Locate(int64_t player) {
    const Room* room = _fleet.RoomOf(player);
    if (!room) room = _fleet.RoomThatWaitsFor(player);
    if (!room) return {.kind = LocationKind::None};
    if (room->mode == GameMode::Lobby) return {LocationKind::Lobby, room->id, {}, room->mode};
    return {LocationKind::Match, room->id, room->matchId, room->mode};
}

const Room* Presence::LobbyOf(int64_t player) {
    const Room* room = _fleet.RoomOf(player);
    return room && room->mode == GameMode::Lobby ? room : nullptr;
}

FriendPresence Presence::Of(int64_t player) {
    const Player* known = _node.Find(player);
    const Room* room = _fleet.RoomOf(player);
    FriendPresence presence{.status = PresenceStatus::Offline, .inParty = known && !known->partyId.empty()};
    // A room counts before the connection, so a player whose app is cut off still shows as in the
    // lobby or match while the fleet has them there.
    if (room) {
        presence.status = room->mode == GameMode::Lobby ? PresenceStatus::Lobby : PresenceStatus::InMatch;
        presence.mode = room->mode;
    } else if (_node.IsOnline(player)) {
        presence.status = PresenceStatus::Online;
    }
    return presence;
}

LobbyMember Presence::Describe(int64_t player) {
    const Account account = _accounts.Get(player);
    return {account.id, account.name, account.rating, Of(player).inParty};
}

/// Notifies the player's lobby, and the one that the player has left.
void Presence::Update(int64_t player) {
    if (!_accounts.Find(player)) return;  // a game server may report an unknown player
    const Room* room = LobbyOf(player);
    const std::string lobby = room ? room->id : "";
    // From lobby A to B, this yields A and stores B: A hears of the leaving, B of the member, and
    // the player goes to the end of _arrivals. If the lobby is the same, only the member's
    // description is sent again and the order stays.
    const std::string last = std::exchange(_lobbies[player], lobby);
    if (!room) _lobbies.erase(player);
    if (last != lobby) {
        std::erase(_arrivals, player);
        if (room) _arrivals.push_back(player);
        SendToLobby(last, PresenceLobbyLeftEvent{last, player});
    }
    SendToLobby(lobby, PresenceLobbyMemberEvent{lobby, Describe(player)});
}

void Presence::TellMembers(int64_t player) {
    const Room* lobby = LobbyOf(player);
    if (!lobby) return;
    PresenceLobbyEvent event{lobby->id, {}};
    for (int64_t member : _arrivals) {
        if (lobby->players.contains(member)) event.members.push_back(Describe(member));
    }
    _node.Send(player, event);
}

/// Not for each player who comes or goes: the count goes to everybody.
void Presence::Tick() {
    constexpr double period = 2;
    if (engine::Time::Real() < _countsOnlineAt) return;
    _countsOnlineAt = engine::Time::Real() + period;
    const int online = _node.OnlineCount();
    // If the count goes from 10 to 12 and back within the two seconds, nothing is sent. After a
    // greeting has set _toldOnline to 0, a count of 10 is sent again.
    if (std::exchange(_toldOnline, online) != online) _node.SendToAll(PresenceOnlineEvent{online});
}

}  // namespace Project::Backend
