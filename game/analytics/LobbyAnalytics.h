// Tells the analytics what the player does in the lobby. Nothing collects it yet.
#pragma once

#include <cstdint>
#include <string>

namespace Project::Scripts::Analytics::Facades {

class LobbyAnalytics {
public:
    /// A new visit each time.
    static void LobbyEntered() {}

    static void FriendInviteSent(const std::string& /*source*/, int /*partySize*/, const std::string& /*inviteId*/) {}
    static void FriendJoinedParty(int /*partySize*/, const std::string& /*inviteId*/) {}
    static void FriendRequestSent() {}
    static void PartyJoined() {}
};

}  // namespace Project::Scripts::Analytics::Facades
