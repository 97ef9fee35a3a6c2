// The player's friends as the node knows them, and what can be done about them.
#pragma once

#include "game/net/api/PlayersApi.h"
#include "game/net/contracts/messages/FriendMessages.h"
#include "game/net/services/NodeRequester.h"

namespace Project::Net::Services {

enum class FriendAction { Request, Accept, Decline, Cancel, Remove };
BOOST_DESCRIBE_ENUM(FriendAction, Request, Accept, Decline, Cancel, Remove)

struct FriendActionResult {
    FriendAction action{};
    int64_t playerId = 0;
    Contracts::FriendRelation relation{};  ///< after it
    Realtime::RealtimeFailure failure{};
    std::string code;  ///< of the failure

    bool IsOk() const { return failure == Realtime::RealtimeFailure::None; }
    std::string ToString() const;
};

class FriendsService : public std::enable_shared_from_this<FriendsService> {
public:
    /// Without the players API nobody can be looked up by name.
    FriendsService(std::shared_ptr<NodeRequester> requests, std::shared_ptr<Api::PlayersApi> players = {});

    using Cards = std::map<int64_t, Contracts::FriendCard>;
    /// By player id: friends, and incoming and outgoing requests.
    const Cards& All() const { return _cards; }
    std::vector<Contracts::FriendCard> Of(Contracts::FriendRelation relation) const;
    /// Null if the player is not in the list.
    const Contracts::FriendCard* Find(int64_t playerId) const;
    Contracts::FriendRelation RelationOf(int64_t playerId) const;

    bool IsFriend(int64_t playerId) const { return RelationOf(playerId) == Contracts::FriendRelation::Friend; }
    int FriendCount() const { return int(Of(Contracts::FriendRelation::Friend).size()); }
    int Max() const { return _max; }  ///< friends
    bool IsLoaded() const { return _isLoaded; }
    /// Nothing can be done at the moment.
    bool IsStale() const { return !_requests->Connection().AvailableForActions(); }

    using ActionTask = engine::Task<FriendActionResult>;
    ActionTask RequestAsync(int64_t playerId, engine::CancellationToken cancellation = {});
    ActionTask AcceptAsync(int64_t playerId, engine::CancellationToken cancellation = {});
    ActionTask DeclineAsync(int64_t playerId, engine::CancellationToken cancellation = {});
    ActionTask CancelAsync(int64_t playerId, engine::CancellationToken cancellation = {});
    ActionTask RemoveAsync(int64_t playerId, engine::CancellationToken cancellation = {});

    engine::Task<Api::ApiResult<Contracts::PlayerSearchResponse>> FindByNameAsync(
        std::string name, engine::CancellationToken cancellation = {});

    engine::Event<> Changed;  ///< anything about the list, or whether it is stale
    using CardOrNone = const Contracts::FriendCard*;
    engine::Event<CardOrNone, CardOrNone> CardChanged;  ///< before, after
    engine::Event<const Contracts::FriendCard&> IncomingReceived;
    engine::Event<const FriendActionResult&> ActionCompleted;
    engine::Event<const FriendActionResult&> ActionFailed;

private:
    void OnSnapshot(const Contracts::SessionHelloResponse& snapshot);
    void ReplaceAll(const Contracts::FriendsListEvent& list);
    void Put(const Contracts::FriendCard& card);
    void ApplyRelation(int64_t playerId, Contracts::FriendRelation relation);

    template <class Request>
    ActionTask Send(FriendAction action, int64_t playerId, engine::CancellationToken cancellation);

    std::shared_ptr<NodeRequester> _requests;
    std::shared_ptr<Api::PlayersApi> _players;
    Cards _cards;
    int _max;
    bool _isLoaded = false;
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace Project::Net::Services
