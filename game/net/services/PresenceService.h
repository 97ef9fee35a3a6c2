// Who is in the player's lobby room, and how many players are online.
#pragma once

#include "game/net/contracts/messages/PresenceMessages.h"
#include "game/net/realtime/RealtimeConnection.h"

namespace Project::Net::Services {

class PresenceService {
public:
    explicit PresenceService(const std::shared_ptr<Realtime::RealtimeConnection>& connection);

    /// Empty while no lobby is known.
    const std::string& LobbyRoomId() const { return _lobbyRoomId; }
    /// In the order in which they joined.
    const std::vector<Contracts::LobbyMember>& LobbyMembers() const { return _members; }
    int LobbyCount() const { return int(_members.size()); }
    /// Null if the player is not in the lobby.
    const Contracts::LobbyMember* Find(int64_t playerId) const;
    void ClearLobby();

    int OnlineCount() const { return _onlineCount; }
    void SetOnline(int count);

    engine::Event<> LobbyReplaced;                               ///< the whole list, maybe by an empty one
    engine::Event<const Contracts::LobbyMember&> MemberUpdated;  ///< joined or changed
    engine::Event<int64_t> MemberLeft;
    engine::Event<int> OnlineChanged;

private:
    void OnSnapshot(const Contracts::SessionHelloResponse& snapshot);
    void OnLobby(const Contracts::PresenceLobbyEvent& lobby);
    void OnMember(const Contracts::PresenceLobbyMemberEvent& event);
    void OnLeft(const Contracts::PresenceLobbyLeftEvent& event);
    bool IsOurs(const std::string& roomId) const { return !_lobbyRoomId.empty() && roomId == _lobbyRoomId; }
    void Put(const Contracts::LobbyMember& member);

    std::string _lobbyRoomId;
    std::vector<Contracts::LobbyMember> _members;
    int _onlineCount = 0;
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::Net::Services
