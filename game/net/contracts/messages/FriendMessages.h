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

enum class FriendRelation { Unknown, Friend, Incoming, Outgoing, None };
BOOST_DESCRIBE_ENUM(FriendRelation, Unknown, Friend, Incoming, Outgoing, None)

enum class PresenceStatus { Unknown, Offline, Online, Lobby, InMatch };
BOOST_DESCRIBE_ENUM(PresenceStatus, Unknown, Offline, Online, Lobby, InMatch)

/// Whether the two can play together.
enum class FriendCompat { Unknown, Ok, OtherPlatform, OtherVersion };
BOOST_DESCRIBE_ENUM(FriendCompat, Unknown, Ok, OtherPlatform, OtherVersion)

struct FriendPresence {
    PresenceStatus status{};
    std::optional<GameMode> mode;
    bool inParty = false;
};
BOOST_DESCRIBE_STRUCT(FriendPresence, (), (status, mode, inParty))

struct FriendCard {
    int64_t playerId = 0;
    FriendRelation relation{};
    std::string name;
    std::optional<double> rating;
    std::optional<FriendPresence> presence;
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

    std::optional<FriendCard> card;
};
BOOST_DESCRIBE_STRUCT(FriendsChangedEvent, (), (card))

struct FriendsRequestResponse {
    static constexpr const char* MessageType = "friends.request";

    FriendRelation relation{};  ///< after the action
};
BOOST_DESCRIBE_STRUCT(FriendsRequestResponse, (), (relation))

struct FriendsRequestRequest {
    static constexpr const char* MessageType = "friends.request";
    using Reply = FriendsRequestResponse;

    int64_t playerId = 0;
};
BOOST_DESCRIBE_STRUCT(FriendsRequestRequest, (), (playerId))

struct FriendsAcceptResponse {
    static constexpr const char* MessageType = "friends.accept";

    FriendRelation relation{};  ///< after the action
};
BOOST_DESCRIBE_STRUCT(FriendsAcceptResponse, (), (relation))

struct FriendsAcceptRequest {
    static constexpr const char* MessageType = "friends.accept";
    using Reply = FriendsAcceptResponse;

    int64_t playerId = 0;
};
BOOST_DESCRIBE_STRUCT(FriendsAcceptRequest, (), (playerId))

struct FriendsDeclineResponse {
    static constexpr const char* MessageType = "friends.decline";

    FriendRelation relation{};  ///< after the action
};
BOOST_DESCRIBE_STRUCT(FriendsDeclineResponse, (), (relation))

struct FriendsDeclineRequest {
    static constexpr const char* MessageType = "friends.decline";
    using Reply = FriendsDeclineResponse;

    int64_t playerId = 0;
};
BOOST_DESCRIBE_STRUCT(FriendsDeclineRequest, (), (playerId))

struct FriendsCancelResponse {
    static constexpr const char* MessageType = "friends.cancel";

    FriendRelation relation{};  ///< after the action
};
BOOST_DESCRIBE_STRUCT(FriendsCancelResponse, (), (relation))

struct FriendsCancelRequest {
    static constexpr const char* MessageType = "friends.cancel";
    using Reply = FriendsCancelResponse;

    int64_t playerId = 0;
};
BOOST_DESCRIBE_STRUCT(FriendsCancelRequest, (), (playerId))

struct FriendsRemoveResponse {
    static constexpr const char* MessageType = "friends.remove";

    FriendRelation relation{};  ///< after the action
};
BOOST_DESCRIBE_STRUCT(FriendsRemoveResponse, (), (relation))

struct FriendsRemoveRequest {
    static constexpr const char* MessageType = "friends.remove";
    using Reply = FriendsRemoveResponse;

    int64_t playerId = 0;
};
BOOST_DESCRIBE_STRUCT(FriendsRemoveRequest, (), (playerId))

}  // namespace Project::Contracts
