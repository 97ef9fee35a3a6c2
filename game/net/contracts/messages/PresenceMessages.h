// Who is in the lobby, and how many are online.
#pragma once

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Project::Contracts {

// Used both in the full list of a room and in the event about a single member, so the two always
// carry the same fields.
struct LobbyMember {
    int64_t playerId = 0;
    std::string name;
    std::optional<double> rating;
    bool inParty = false;
};
BOOST_DESCRIBE_STRUCT(LobbyMember, (), (playerId, name, rating, inParty))

struct PresenceLobbyEvent {
    static constexpr const char* MessageType = "presence.lobby";

    std::string roomId;
    // The whole list for the room, whereas the next two events each concern one player.
    std::vector<LobbyMember> members;
};
BOOST_DESCRIBE_STRUCT(PresenceLobbyEvent, (), (roomId, members))

struct PresenceLobbyMemberEvent {
    static constexpr const char* MessageType = "presence.lobbyMember";

    std::string roomId;
    // Must be checked before it is read, since an event without a member is representable.
    std::optional<LobbyMember> member;
};
BOOST_DESCRIBE_STRUCT(PresenceLobbyMemberEvent, (), (roomId, member))

struct PresenceLobbyLeftEvent {
    static constexpr const char* MessageType = "presence.lobbyLeft";

    std::string roomId;
    int64_t playerId = 0;
};
BOOST_DESCRIBE_STRUCT(PresenceLobbyLeftEvent, (), (roomId, playerId))

struct PresenceOnlineEvent {
    // Also embedded in SessionHelloResponse, so a count can arrive with the hello as well as by
    // itself.
    static constexpr const char* MessageType = "presence.online";

    int32_t count = 0;
};
BOOST_DESCRIBE_STRUCT(PresenceOnlineEvent, (), (count))

}  // namespace Project::Contracts
