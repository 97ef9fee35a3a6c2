/*
 * Keeps the friend list in step with the node and sends the player's friend actions. Snapshots and
 * list events replace the whole list through ReplaceAll, while single changes and successful
 * actions go through Put. Both update the cards before they raise events, so a handler that looks
 * up a player finds the new state. Actions share Send, which turns the reply, a failure or a
 * cancellation into one kind of result.
 */
#include "game/net/services/FriendsService.h"

namespace Project::Net::Services {

using namespace engine;
using namespace Contracts;
using Realtime::RealtimeFailure;

namespace {

constexpr int DefaultMax = 200;

// Decides which cards may be stored. A card with another relation, such as None, removes the
// player from the list.
bool IsListed(const FriendCard& card) {
    return card.relation == FriendRelation::Friend || card.relation == FriendRelation::Incoming ||
           card.relation == FriendRelation::Outgoing;
}

}  // namespace

std::string FriendActionResult::ToString() const {
    if (IsOk()) return fmt::format("{} {}: {}", action, playerId, relation);
    return fmt::format("{} {}: {} {}", action, playerId, failure, code);
}

FriendsService::FriendsService(std::shared_ptr<NodeRequester> requests, std::shared_ptr<Api::PlayersApi> players)
    : _requests(std::move(requests)), _players(std::move(players)), _max(DefaultMax) {
    if (!_requests) throw std::invalid_argument("requests");
    auto& connection = _requests->Connection();
    // Status and availability changes leave the cards alone, but they can alter IsStale, so
    // listeners are told.
    auto changed = [this](auto) { Changed.Raise(); };
    _subscriptions.push_back(connection.SnapshotReceived.Subscribe([this](auto& snapshot) { OnSnapshot(snapshot); }));
    _subscriptions.push_back(connection.StatusChanged.Subscribe(changed));
    _subscriptions.push_back(connection.ActionsAvailabilityChanged.Subscribe(changed));
    _subscriptions.push_back(connection.On<FriendsListEvent>([this](auto& list) { ReplaceAll(list); }));
    _subscriptions.push_back(connection.On<FriendsChangedEvent>([this](auto& event) {
        if (event.card) Put(*event.card);
    }));
}

// The list

void FriendsService::OnSnapshot(const SessionHelloResponse& snapshot) {
    if (snapshot.friends) return ReplaceAll(*snapshot.friends);
    // The old cards stay readable when a snapshot brings no friends; only the loaded flag is taken
    // back.
    _isLoaded = false;
    Changed.Raise();
}

void FriendsService::ReplaceAll(const FriendsListEvent& list) {
    _max = list.max < 1 ? DefaultMax : list.max;
    Cards before;
    for (auto& card : list.items) {
        // If a player occurs twice, the later card wins.
        if (IsListed(card)) before[card.playerId] = card;
    }
    // From here on _cards holds the new list and before the old one, so handlers already see the
    // new list.
    _cards.swap(before);
    for (auto& [playerId, card] : before) {
        if (!_cards.contains(playerId)) CardChanged.Raise(&card, nullptr);
    }
    // Walks over a copy, because a handler may cause _cards to change. Cards that stayed the same
    // are reported too, and IncomingReceived is not raised for a full list.
    for (auto& [playerId, card] : Cards(_cards)) {
        auto old = before.find(playerId);
        CardChanged.Raise(old == before.end() ? nullptr : &old->second, &card);
    }
    _isLoaded = true;
    Changed.Raise();
}

void FriendsService::Put(const FriendCard& card) {
    // Extracting takes the old card out of the map but keeps it alive in held, so before stays
    // valid for the handlers after the new card is stored.
    auto held = _cards.extract(card.playerId);
    const FriendCard* before = held ? &held.mapped() : nullptr;
    if (IsListed(card)) {
        _cards[card.playerId] = card;
        CardChanged.Raise(before, &card);
        // Only a change to Incoming announces a request: a second Incoming card for the same
        // player updates the list without raising IncomingReceived again.
        const bool wasIncoming = before && before->relation == FriendRelation::Incoming;
        if (card.relation == FriendRelation::Incoming && !wasIncoming) IncomingReceived.Raise(card);
    } else {
        // The player was not listed before and is not now, so nothing has changed.
        if (!before) return;
        CardChanged.Raise(before, nullptr);
    }
    Changed.Raise();
}

void FriendsService::ApplyRelation(int64_t playerId, FriendRelation relation) {
    const FriendCard* held = Find(playerId);
    // A relation alone is not enough to build a card, so a player who is not listed is skipped. An
    // equal relation means the node's own event was faster, and a second round of events is
    // avoided.
    if (!held || relation == FriendRelation::Unknown || relation == held->relation) return;
    // Works on a copy so that Put can still report the old relation. If Incoming becomes Friend
    // the card is replaced; if it becomes None, Put removes it.
    FriendCard card = *held;
    card.relation = relation;
    Put(card);
}

std::vector<FriendCard> FriendsService::Of(FriendRelation relation) const {
    std::vector<FriendCard> found;
    for (auto& [playerId, card] : _cards) {
        if (card.relation == relation) found.push_back(card);
    }
    return found;
}

const FriendCard* FriendsService::Find(int64_t playerId) const {
    auto place = _cards.find(playerId);
    return place == _cards.end() ? nullptr : &place->second;
}

FriendRelation FriendsService::RelationOf(int64_t playerId) const {
    const FriendCard* card = Find(playerId);
    return card ? card->relation : FriendRelation::None;
}

// Actions

template <class Request>
FriendsService::ActionTask FriendsService::Send(FriendAction action, int64_t playerId, CancellationToken cancellation) {
    // Starts out as Cancelled. When SendAsync throws, the assignment never happens and this value
    // becomes the result.
    Realtime::RealtimeResult<typename Request::Reply> answer{{Request::MessageType, RealtimeFailure::Cancelled}, {}};
    try {
        answer = co_await _requests->SendAsync(Request{playerId}, NodeCallOptions::PlayerAction(), cancellation);
    } catch (const OperationCanceled&) {  // a result like any other
    }
    if (answer.IsOk()) {
        // The list is updated before ActionCompleted is raised. After a request to a player
        // without a card the list stays as it is until the node sends one.
        ApplyRelation(playerId, answer.value.relation);
        FriendActionResult result{action, playerId, answer.value.relation, answer.failure, {}};
        ActionCompleted.Raise(result);
        co_return result;
    }
    // After a failure the relation is the one still held in the list, or None for a player who is
    // not there.
    FriendActionResult result{action, playerId, RelationOf(playerId), answer.failure, answer.Code()};
    Log::Warning("[FriendsService] {}", result.ToString());
    // A cancelled action is logged and returned, but not raised as a failure. Changed follows in
    // both cases.
    if (result.failure != RealtimeFailure::Cancelled) ActionFailed.Raise(result);
    Changed.Raise();
    co_return result;
}

FriendsService::ActionTask FriendsService::RequestAsync(int64_t playerId, CancellationToken cancellation) {
    return Send<FriendsRequestRequest>(FriendAction::Request, playerId, std::move(cancellation));
}
FriendsService::ActionTask FriendsService::AcceptAsync(int64_t playerId, CancellationToken cancellation) {
    return Send<FriendsAcceptRequest>(FriendAction::Accept, playerId, std::move(cancellation));
}
FriendsService::ActionTask FriendsService::DeclineAsync(int64_t playerId, CancellationToken cancellation) {
    return Send<FriendsDeclineRequest>(FriendAction::Decline, playerId, std::move(cancellation));
}
FriendsService::ActionTask FriendsService::CancelAsync(int64_t playerId, CancellationToken cancellation) {
    return Send<FriendsCancelRequest>(FriendAction::Cancel, playerId, std::move(cancellation));
}
FriendsService::ActionTask FriendsService::RemoveAsync(int64_t playerId, CancellationToken cancellation) {
    return Send<FriendsRemoveRequest>(FriendAction::Remove, playerId, std::move(cancellation));
}

Task<Api::ApiResult<PlayerSearchResponse>> FriendsService::FindByNameAsync(std::string name,
                                                                           CancellationToken cancellation) {
    // This is not a coroutine, so the exception comes from the call itself and not from the
    // awaited task.
    if (!_players) throw std::logic_error("Players API is not installed");
    return _players->FindByNameAsync(std::move(name), std::move(cancellation));
}

}  // namespace Project::Net::Services
