/*
 * Keeps the lobby roster and the online count in step with what the connection delivers. A lobby
 * event sets the room id and the whole list; member and left events then edit that list, but only
 * if they carry the same room id, so they have no effect until a lobby is known. Each snapshot
 * drops the lobby if the player is no longer in that room. State changes before the matching event
 * is raised, so listeners already read the new values.
 */
#include "game/net/services/PresenceService.h"

namespace Project::Net::Services {

using namespace Contracts;

PresenceService::PresenceService(const std::shared_ptr<Realtime::RealtimeConnection>& connection) {
    if (!connection) throw std::invalid_argument("connection");
    _subscriptions.push_back(connection->SnapshotReceived.Subscribe([this](auto& snapshot) { OnSnapshot(snapshot); }));
    _subscriptions.push_back(connection->On<PresenceLobbyEvent>([this](auto& lobby) { OnLobby(lobby); }));
    _subscriptions.push_back(connection->On<PresenceLobbyMemberEvent>([this](auto& event) { OnMember(event); }));
    _subscriptions.push_back(connection->On<PresenceLobbyLeftEvent>([this](auto& event) { OnLeft(event); }));
    _subscriptions.push_back(connection->On<PresenceOnlineEvent>([this](auto& event) { SetOnline(event.count); }));
}

void PresenceService::OnSnapshot(const SessionHelloResponse& snapshot) {
    if (snapshot.online) SetOnline(snapshot.online->count);
    const auto& place = snapshot.location;
    // A location without a room id is read as an empty one, which IsOurs never accepts. With "A"
    // known, a snapshot that says lobby "B" also clears the list.
    const bool isStillThere = place && place->kind == LocationKind::Lobby && IsOurs(place->roomId.value_or(""));
    if (!isStillThere) ClearLobby();
}

void PresenceService::OnLobby(const PresenceLobbyEvent& lobby) {
    _lobbyRoomId = lobby.roomId;
    _members.clear();
    for (auto& member : lobby.members) {
        if (member.playerId) Put(member);  // a null among them has no id
    }
    LobbyReplaced.Raise();
}

void PresenceService::OnMember(const PresenceLobbyMemberEvent& event) {
    if (!event.member || !IsOurs(event.roomId)) return;
    Put(*event.member);
    MemberUpdated.Raise(*event.member);
}

void PresenceService::OnLeft(const PresenceLobbyLeftEvent& event) {
    if (!IsOurs(event.roomId)) return;
    // A leave for a player who is not listed raises nothing.
    if (std::erase_if(_members, [&](auto& member) { return member.playerId == event.playerId; })) {
        MemberLeft.Raise(event.playerId);
    }
}

// Replacing in place keeps the member's position in the join order.
void PresenceService::Put(const LobbyMember& member) {
    auto place = std::ranges::find(_members, member.playerId, &LobbyMember::playerId);
    if (place == _members.end()) {
        _members.push_back(member);
    } else {
        *place = member;
    }
}

const LobbyMember* PresenceService::Find(int64_t playerId) const {
    auto place = std::ranges::find(_members, playerId, &LobbyMember::playerId);
    // Points into the list, so the next change to the members may invalidate it.
    return place == _members.end() ? nullptr : &*place;
}

void PresenceService::ClearLobby() {
    // Keeps repeated snapshots without a lobby from raising LobbyReplaced again.
    if (_lobbyRoomId.empty() && _members.empty()) return;
    _lobbyRoomId.clear();
    _members.clear();
    LobbyReplaced.Raise();
}

void PresenceService::SetOnline(int count) {
    if (std::exchange(_onlineCount, count) != count) OnlineChanged.Raise(count);
}

}  // namespace Project::Net::Services
