/*
 * Answers the friend requests of clients and keeps their friend lists up to date. A relation is
 * not stored but derived by Between from up to two rows, one per direction. Each action goes
 * through Answer, which checks the target, runs the action and then sends both players a fresh
 * card. The whole list travels in the hello, and later a change to a player is passed on to
 * everybody related.
 */
#include "backend/node/Friends.h"

namespace Project::Backend {

using namespace Contracts;

namespace {

// Limits two counts of rows separately: those a player has made, friends and open requests
// together, and those that name the player.
constexpr int maxFriends = 200;

}  // namespace

Friends::Friends(Database& database, Node& node, Accounts& accounts, Presence& presence)
    : _database(database), _node(node), _accounts(accounts), _presence(presence) {
    _database.Run(R"(CREATE TABLE IF NOT EXISTS friends (
        player INTEGER NOT NULL,
        wanted INTEGER NOT NULL,
        PRIMARY KEY (player, wanted)))");
    // The primary key serves lookups by player; this index serves those by wanted alone.
    _database.Run("CREATE INDEX IF NOT EXISTS friendsWanted ON friends (wanted)");

    Answer<FriendsRequestRequest>(&Friends::Ask);
    Answer<FriendsAcceptRequest>(&Friends::Accept);
    Answer<FriendsDeclineRequest>(&Friends::Decline);
    Answer<FriendsCancelRequest>(&Friends::Cancel);
    Answer<FriendsRemoveRequest>(&Friends::Remove);
    _node.Greeting.SubscribeForever([this](Player& player, SessionHelloResponse& snapshot) {
        FriendsListEvent list{{}, maxFriends};
        _database.Together([&] {  // or each of its queries would lock the file anew
            for (int64_t other : Related(player.id)) list.items.push_back(Card(player.id, other));
        });
        snapshot.friends = std::move(list);
    });
    _node.Changed.SubscribeForever([this](int64_t player) {
        for (int64_t other : Related(player)) Tell(other, player);
    });
}

template <class Request>
void Friends::Answer(Relation (Friends::*action)(int64_t, int64_t)) {
    _node.messages.On<Request>([this, action](Player& player, const Request& request) {
        const int64_t other = request.playerId;
        if (other == player.id) throw Refusal(ErrorCodes::SelfTarget);
        _accounts.Get(other);
        // Taken before the action, so a refused request counts too, while Accept, which also runs
        // Ask, costs nothing.
        if constexpr (std::is_same_v<Request, FriendsRequestRequest>) player.friendRequestRate.Take();
        const Relation relation = (this->*action)(player.id, other);
        // After the action, so both cards show the new relation.
        Tell(player.id, other);
        Tell(other, player.id);
        return typename Request::Reply{relation};
    });
}

FriendRelation Friends::Ask(int64_t player, int64_t other) {
    const Relation relation = Between(player, other);
    if (relation == Relation::Friend) throw Refusal(ErrorCodes::AlreadyFriends);
    if (relation == Relation::Outgoing) throw Refusal(ErrorCodes::RequestExists);
    if (Count("SELECT count(*) FROM friends WHERE player = ?", player) >= maxFriends) {
        throw Refusal(ErrorCodes::FriendsLimit);
    }
    // Requests fill the list of who gets them, too: a hello has to carry it.
    const bool isFull = Count("SELECT count(*) FROM friends WHERE wanted = ?", other) >= maxFriends;
    // At 200 rows one is dropped and the new one makes 200 again. If the other has already asked,
    // this completes a friendship, and no request is dropped for it.
    if (isFull && relation != Relation::Incoming) DropOldestRequest(other);
    SetWants(player, other, true);
    return Between(player, other);
}

/// Or strangers could keep a player's friends out.
void Friends::DropOldestRequest(int64_t player) {
    // Ordering by rowid follows the order of insertion. Those whom the player wants too are
    // friends and are passed over; if all of them are, there is nobody to drop and the new request
    // is refused.
    auto oldest = _database.Run(R"(SELECT player FROM friends AS request WHERE wanted = ?
                                   AND NOT EXISTS (SELECT 1 FROM friends WHERE player = ? AND wanted = request.player)
                                   ORDER BY rowid LIMIT 1)",
                                player, player);
    if (!oldest.Next()) throw Refusal(ErrorCodes::FriendsLimit);
    const int64_t other = oldest.Integer(0);
    SetWants(other, player, false);
    Tell(player, other);
    Tell(other, player);
}

FriendRelation Friends::Accept(int64_t player, int64_t other) {
    if (Between(player, other) != Relation::Incoming) throw Refusal(ErrorCodes::NoRequest);
    // Ask adds the missing opposite row, and its limit on the player's own rows applies here too.
    return Ask(player, other);
}

FriendRelation Friends::Decline(int64_t player, int64_t other) {
    if (Between(player, other) != Relation::Incoming) throw Refusal(ErrorCodes::NoRequest);
    SetWants(other, player, false);
    return Relation::None;
}

FriendRelation Friends::Cancel(int64_t player, int64_t other) {
    if (Between(player, other) != Relation::Outgoing) throw Refusal(ErrorCodes::NoRequest);
    SetWants(player, other, false);
    return Relation::None;
}

FriendRelation Friends::Remove(int64_t player, int64_t other) {
    if (Between(player, other) != Relation::Friend) throw Refusal(ErrorCodes::Conflict);
    // Both rows must go. One left behind would turn the friendship back into an open request.
    _database.Together([&] {
        SetWants(player, other, false);
        SetWants(other, player, false);
    });
    return Relation::None;
}

bool Friends::Wants(int64_t player, int64_t other) {
    return _database.Run("SELECT 1 FROM friends WHERE player = ? AND wanted = ?", player, other).Next();
}

void Friends::SetWants(int64_t player, int64_t other, bool wants) {
    // A second INSERT of the same pair would violate the primary key, so the relation must be
    // checked first; a DELETE without a match does nothing.
    _database.Run(wants ? "INSERT INTO friends VALUES (?, ?)" : "DELETE FROM friends WHERE player = ? AND wanted = ?",
                  player, other);
}

FriendRelation Friends::Between(int64_t player, int64_t other) {
    // With just the row (7, 9), 7 sees Outgoing and 9 sees Incoming.
    const bool isWanted = Wants(other, player);
    if (Wants(player, other)) return isWanted ? Relation::Friend : Relation::Outgoing;
    return isWanted ? Relation::Incoming : Relation::None;
}

std::vector<int64_t> Friends::Related(int64_t player) {
    std::vector<int64_t> related;
    // UNION drops duplicates, so a friend, who has rows in both directions, comes once.
    for (auto rows = _database.Run(R"(SELECT wanted FROM friends WHERE player = ?
                                      UNION SELECT player FROM friends WHERE wanted = ?)",
                                   player, player);
         rows.Next();) {
        related.push_back(rows.Integer(0));
    }
    return related;
}

int Friends::Count(std::string_view statement, int64_t player) {
    auto rows = _database.Run(statement, player);
    rows.Next();
    return int(rows.Integer(0));
}

void Friends::Tell(int64_t player, int64_t other) {
    // Whoever is offline gets the list with the next hello.
    if (_node.IsOnline(player)) _node.Send(player, FriendsChangedEvent{Card(player, other)});
}

FriendCard Friends::Card(int64_t player, int64_t other) {
    const Account me = _accounts.Get(player), account = _accounts.Get(other);
    const Player *here = _node.Find(player), *there = _node.Find(other);
    FriendCompat compat = FriendCompat::Ok;
    // A different platform counts first. Builds are compared while both players are connected;
    // otherwise the result stays Ok.
    if (me.platform != account.platform) {
        compat = FriendCompat::OtherPlatform;
    } else if (here && there && here->compatKey != there->compatKey) {
        compat = FriendCompat::OtherVersion;
    }
    return {.playerId = other,
            .relation = Between(player, other),
            .name = account.name,
            .rating = account.rating,
            .presence = _presence.Of(other),
            .compat = compat,
            .platform = account.platform};
}

}  // namespace Project::Backend
