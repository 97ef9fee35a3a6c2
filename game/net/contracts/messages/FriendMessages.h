// The friend list and what can be done with it.
#pragma once

#include "game/net/contracts/GameModes.h"
#include "game/net/contracts/ReleasePlatform.h"

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Project::Contracts {

// Covers the friend list on the realtime link: events bring a list of cards or a changed card, and
// requests act on one player. The requests inherit playerId and the Reply type from FriendsRequest
// and differ only in their MessageType, so that string alone tells an accept from a decline. Their
// common answer gives the relation that holds after the action.
enum class FriendRelation { Unknown, Friend, Incoming, Outgoing, None };
BOOST_DESCRIBE_ENUM(FriendRelation, Unknown, Friend, Incoming, Outgoing, None)

enum class PresenceStatus { Unknown, Offline, Online, Lobby, InMatch };
BOOST_DESCRIBE_ENUM(PresenceStatus, Unknown, Offline, Online, Lobby, InMatch)

/// Whether the two can play together.
enum class FriendCompat { Unknown, Ok, OtherPlatform, OtherVersion };
BOOST_DESCRIBE_ENUM(FriendCompat, Unknown, Ok, OtherPlatform, OtherVersion)

struct FriendPresence {
    PresenceStatus status{};
    // Optional, so that having no mode needs no special GameMode value.
    std::optional<GameMode> mode;
    bool inParty = false;
};
BOOST_DESCRIBE_STRUCT(FriendPresence, (), (status, mode, inParty))

struct FriendCard {
    int64_t playerId = 0;
    FriendRelation relation{};
    std::string name;
    std::optional<double> rating;
    // Empty means that nothing is said about the player's presence, whereas a record with Offline
    // is a statement.
    std::optional<FriendPresence> presence;
    // Starts as Unknown, so a card that was not filled in claims neither that the two can play
    // together nor that they cannot.
    FriendCompat compat{};
    std::optional<ReleasePlatform> platform;
};
BOOST_DESCRIBE_STRUCT(FriendCard, (), (playerId, relation, name, rating, presence, compat, platform))

struct FriendsListEvent {
    static constexpr const char* MessageType = "friends.list";

    std::vector<FriendCard> items;
    int32_t max = 0;
};
BOOST_DESCRIBE_STRUCT(FriendsListEvent, (), (items, max))

struct FriendsChangedEvent {
    static constexpr const char* MessageType = "friends.changed";

    // Test it before use, since the event can come without a card.
    std::optional<FriendCard> card;
};
BOOST_DESCRIBE_STRUCT(FriendsChangedEvent, (), (card))

/// The answer to each of the requests below.
struct FriendsResponse {
    // The struct has no MessageType, because requests with different types share it; the type of a
    // reply has to come from the request.
    FriendRelation relation{};  ///< after the action
};
BOOST_DESCRIBE_STRUCT(FriendsResponse, (), (relation))

struct FriendsRequest {
    using Reply = FriendsResponse;

    int64_t playerId = 0;
};
BOOST_DESCRIBE_STRUCT(FriendsRequest, (), (playerId))

struct FriendsRequestRequest : FriendsRequest {
    static constexpr const char* MessageType = "friends.request";
};
// Naming the base lets reflection reach the inherited playerId; the empty last list says that the
// struct adds no members of its own.
BOOST_DESCRIBE_STRUCT(FriendsRequestRequest, (FriendsRequest), ())

struct FriendsAcceptRequest : FriendsRequest {
    static constexpr const char* MessageType = "friends.accept";
};
BOOST_DESCRIBE_STRUCT(FriendsAcceptRequest, (FriendsRequest), ())

struct FriendsDeclineRequest : FriendsRequest {
    static constexpr const char* MessageType = "friends.decline";
};
BOOST_DESCRIBE_STRUCT(FriendsDeclineRequest, (FriendsRequest), ())

struct FriendsCancelRequest : FriendsRequest {
    static constexpr const char* MessageType = "friends.cancel";
};
BOOST_DESCRIBE_STRUCT(FriendsCancelRequest, (FriendsRequest), ())

struct FriendsRemoveRequest : FriendsRequest {
    static constexpr const char* MessageType = "friends.remove";
};
BOOST_DESCRIBE_STRUCT(FriendsRemoveRequest, (FriendsRequest), ())

}  // namespace Project::Contracts
