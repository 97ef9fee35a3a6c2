// Friendships, stored as friend requests. Two players who have requested each other are friends.
#pragma once

#include "backend/node/Presence.h"

namespace Project::Backend {

class Friends {
public:
    using Relation = Contracts::FriendRelation;

    Friends(Database& database, Node& node, Accounts& accounts, Presence& presence);

    Relation Between(int64_t player, int64_t other);

private:
    template <class Request>
    void Answer(Relation (Friends::*action)(int64_t player, int64_t other));

    Relation Ask(int64_t player, int64_t other);
    Relation Accept(int64_t player, int64_t other);
    Relation Decline(int64_t player, int64_t other);
    Relation Cancel(int64_t player, int64_t other);
    Relation Remove(int64_t player, int64_t other);

    /// Of those that the player has not answered.
    void DropOldestRequest(int64_t player);
    bool Wants(int64_t player, int64_t other);
    void SetWants(int64_t player, int64_t other, bool wants);
    /// Everybody with any relation to the player.
    std::vector<int64_t> Related(int64_t player);
    int Count(std::string_view statement, int64_t player);
    /// What the player sees of the other one.
    Contracts::FriendCard Card(int64_t player, int64_t other);
    void Tell(int64_t player, int64_t other);

    Database& _database;
    Node& _node;
    Accounts& _accounts;
    Presence& _presence;
};

}  // namespace Project::Backend
