/*
 * Fills the friend, request and lobby rows from the client's services, and sends a friend request
 * to a player found by name. The lists subscribe when they start, draw once, and then redraw from
 * what the service holds; only news of a single lobby member touches one row alone. A service may
 * be null: the friend lists are then emptied, the lobby list stays as it is, and a search does not
 * begin. A search awaits two calls in turn and reports its result as a localisation key.
 */
#include "game/social/friends/FriendLists.h"

#include "engine/text/Unicode.h"
#include "game/app/ClientApp.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/net/services/FriendsService.h"
#include "game/net/services/PartyService.h"
#include "game/net/services/PresenceService.h"

#include <ranges>

using namespace engine;
using namespace Project::Contracts;
using Project::App::ClientApp;

namespace {

/// Relations and invitations both decide which buttons a row has.
template <class List>
void FollowFriendsAndParty(List& list) {
    const auto refresh = [&list] { list.Refresh(); };
    if (const auto friends = ClientApp::Friends()) friends->Changed.Subscribe(list, refresh);
    if (const auto party = ClientApp::Party()) party->Changed.Subscribe(list, refresh);
    // The events report later changes only, so the first draw happens here, also when both
    // services are null.
    refresh();
}

// Without a party service the player's own id is unknown, so everybody counts as another.
bool IsOther(const LobbyMember& member) {
    return !ClientApp::Party() || member.playerId != ClientApp::Party()->SelfId();
}

}  // namespace

void FriendListManager::OnStart() { FollowFriendsAndParty(*this); }

void FriendListManager::Refresh() {
    const auto friends = ClientApp::Friends();
    friends ? Show(friends->All(), !friends->IsStale()) : Show({}, false);
}

void FriendListManager::Show(const std::map<int64_t, FriendCard>& cards, bool online) {
    // The view is lazy and outlives this call, so relation is copied into the filter; a reference
    // would dangle by the time Sync walks the cards.
    const auto with = [&](FriendRelation relation) {
        return cards | std::views::values | std::views::filter([=](auto& card) { return card.relation == relation; });
    };
    const auto init = [=](auto& row, const FriendCard& card) { row.Init(card, online); };

    _friendElements.Sync(with(FriendRelation::Friend), [&](FriendElementUI& row, const FriendCard& card) {
        row.Init(card, online);
        // This runs at every refresh, and a row that is kept would otherwise gain one more handler
        // each time.
        if (row.OnClickChatButton.HasSubscribers()) return;
        row.OnClickChatButton.Subscribe(*this, [this] { _friendsWindow->Close(); });
    });
    _incomingElements.Sync(with(FriendRelation::Incoming), init);
    _sendedElements.Sync(with(FriendRelation::Outgoing), init);
    // Has to follow the sync of the incoming rows, whose new state it reads.
    for (const auto& indicator : _hasIncomingRequestIndicators) indicator->SetActive(!_incomingElements.IsEmpty());
}

// The lobby

void UserInLobbyListManager::OnStart() {
    if (const auto presence = ClientApp::Presence()) {
        presence->LobbyReplaced.Subscribe(*this, [this] { Refresh(); });
        presence->MemberUpdated.Subscribe(*this, [this](const LobbyMember& member) { Show(member); });
        presence->MemberLeft.Subscribe(*this, [this](int64_t playerId) { OnMemberLeft(playerId); });
    }
    FollowFriendsAndParty(*this);
}

void UserInLobbyListManager::OnDestroy() {
    const auto presence = ClientApp::Presence();
    if (!presence) return;
    // Goes first, so that clearing the lobby cannot call Refresh on a list that is being
    // destroyed.
    presence->LobbyReplaced.Unsubscribe(*this);
    presence->ClearLobby();
}

void UserInLobbyListManager::Refresh() {
    const auto presence = ClientApp::Presence();
    if (!presence) return;
    _elements.Sync(presence->LobbyMembers() | std::views::filter(IsOther),
                   [](LobbyElementUI& row, const LobbyMember& member) { row.Init(member); });
}

void UserInLobbyListManager::Show(const LobbyMember& member) {
    if (IsOther(member)) _elements.Of(member.playerId).Init(member);
}

void TotalPlayerCountText::OnStart() {
    const auto presence = ClientApp::Presence();
    if (presence) presence->OnlineChanged.Subscribe(*this, [this](int count) { UpdatePlayerCount(count); });
    UpdatePlayerCount(presence ? presence->OnlineCount() : 0);
}

// The search

void FindFriend::OnStart() {
    _buttonSend->clicked.Subscribe(*this, [this] { ClickPopUpButton().Forget(); });
    _inputField->submitted.Subscribe(*this, [this](auto&) { _buttonSend->Click(); });
}

void FindFriend::Open() {
    _inputField->SetText("");  // before it has the focus, or Escape brings the last name back
    Window::Open();
}

Task<> FindFriend::ClickPopUpButton() {
    // Input methods may write the letters and digits of names wide.
    const std::string name(Trim(Decompose(_inputField->Text())));
    // A name of blanks is empty once trimmed and ends here, before the button is hidden.
    if (!ClientApp::Friends() || name.empty()) co_return;

    _buttonSend->Object().SetActive(false);
    std::string key;
    try {
        key = co_await SendRequestAsync(name);
    } catch (const OperationCanceled&) {
        throw;
    } catch (const std::exception& error) {
        Log::Exception(error, "[FindFriend]");
    }
    LifetimeToken().ThrowIfCancelled();
    _buttonSend->Object().SetActive(true);
    if (key.empty()) co_return;
    LocalizedTextBinding::SetText(_popUpResultDescriptionText, key);
    _popUpResult->Open();
}

// Expects a friends service, which the caller has checked. A failed search and a search that finds
// nobody give different keys.
Task<std::string> FindFriend::SendRequestAsync(std::string name) {
    const auto friends = ClientApp::Friends();
    const auto search = co_await friends->FindByNameAsync(name, LifetimeToken());
    if (!search.IsOk()) {
        Log::Warning("FindFriend: search of \"{}\" failed: {}", name, search.ToString());
        co_return "Social.Refusal.Other";
    }
    if (search.value.players.empty()) {
        Log::Warning("FindFriend: \"{}\" not found: {}", name, search.ToString());
        co_return "ErrFindFriendsDesc";
    }

    const auto request = co_await friends->RequestAsync(search.value.players.front().playerId, LifetimeToken());
    if (request.IsOk()) {
        // Cleared on success alone, so a name that failed can be corrected and sent again.
        _inputField->SetText("");
        co_return "SuccFindFriendsDesc";
    }
    Log::Warning("FindFriend: {}", request.ToString());
    co_return "";
}
