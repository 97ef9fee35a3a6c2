/*
 * Draws one player per row and wires the row's buttons to friend actions, party invitations and
 * chat. Each kind of row subscribes its buttons in OnCreate; Init then fills the common parts
 * through Show and works out afresh which buttons fit. The click handlers read the id and name
 * that Show stored, so they act on the player last shown. Pressing a friend or invite button hides
 * it at once and leaves it to the next Init to bring it back.
 */
#include "game/social/friends/FriendRows.h"

#include "engine/text/EnumNames.h"
#include "game/app/ClientApp.h"
#include "game/base/inhouse/NoParse.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/net/services/FriendsService.h"
#include "game/social/chat/ChatModel.h"
#include "game/social/chat/ChatUi.h"

using namespace engine;
using namespace Project::Contracts;
using Project::App::ClientApp;
using Project::Net::Services::FriendAction;

// No presence counts as offline. A match outranks a party: InMatch with inParty set gives InGame,
// while Online or Lobby with inParty set gives InParty.
PlayerStatusType PlayerStatusUI::StatusOf(const Presence& presence) {
    switch (presence ? presence->status : PresenceStatus::Offline) {
        case PresenceStatus::Online:
        case PresenceStatus::Lobby: return presence->inParty ? PlayerStatusType::InParty : PlayerStatusType::InLobby;
        case PresenceStatus::InMatch: return PlayerStatusType::InGame;
        default: return PlayerStatusType::Offline;
    }
}

void PlayerStatusUI::SetStatus(PlayerStatusType status) {
    using enum PlayerStatusType;
    // An unchanged status leaves the scene alone. The stored one starts as None, so the first real
    // status sets every object that exists.
    if (std::exchange(_currentStatus, status) == status) return;

    for (const auto& [shown, object] :
         {std::pair(Offline, _offlineStateObject), std::pair(InLobby, _inLobbyStateObject),
          std::pair(InGame, _inGameStateObject), std::pair(InParty, _inPartyStateObject)}) {
        if (object) object->SetActive(shown == status);
    }
    if (status < Offline || status > InParty) Log::Error("Status {0} unknown", status);
}

// All rows

void PlayerElementUI::Show(int64_t playerId, const std::string& name, std::optional<double> rating,
                           PlayerStatusType status) {
    _playerId = playerId;
    _name = name;
    _ratingImage->sprite = SocialUi::Badge(rating);
    _playerNameText->SetText(NoParse(name));
    _playerStatusUI->SetStatus(status);
}

void PlayerElementUI::Show(const FriendCard& card) {
    Show(card.playerId, card.name, card.rating, PlayerStatusUI::StatusOf(card.presence));
}

void PlayerElementUI::ShowFriendButtons(bool canAdd, bool canRemove) {
    // Rows that cannot add may lack this button; the remove button is needed on every row.
    if (_addFriendsButton) _addFriendsButton->Object().SetActive(canAdd);
    _removeFriendsButton->Object().SetActive(canRemove);
}

void PlayerElementUI::ShowInvite(InviteButtonState state) {
    _inviteButton->Object().SetActive(state == InviteButtonState::Available);
    _invitePlaceholder->SetActive(state == InviteButtonState::Pending);
}

void PlayerElementUI::Bind(PushButton& button, FriendAction action) {
    button.clicked.Subscribe(*this, [this, action] {
        // Both buttons go, not just the pressed one, so a request cannot be accepted and then
        // declined before the next Init.
        ShowFriendButtons(false, false);
        SocialUi::Friend(action, _playerId);
    });
}

// The handler keeps the bare pointer, so source must outlive the row, as a string literal does.
void PlayerElementUI::BindInvite(const char* source) {
    _inviteButton->clicked.Subscribe(*this, [this, source] {
        ShowInvite(InviteButtonState::Pending);
        SocialUi::Invite(_playerId, _name, source);
    });
}

// A friend

void FriendElementUI::OnCreate() {
    Bind(*_removeFriendsButton, FriendAction::Remove);
    BindInvite("friend_list");
    _chatButton->clicked.Subscribe(*this, [this] { ClickChatButton(); });
}

void FriendElementUI::Init(const FriendCard& card, bool online) {
    using enum PlayerStatusType;
    Show(card);
    if (card.compat == FriendCompat::OtherPlatform || card.compat == FriendCompat::OtherVersion) {
        // Replaces the plain name set by Show. The name and compat are copied into the function
        // because card is only borrowed for this call.
        LocalizedTextBinding::SetText(_playerNameText, [name = NoParse(card.name), compat = card.compat] {
            return name + " <size=70%><alpha=#99>· " +
                   LocalizationManager::GetText("Social.Friend." + EnumName(compat));
        });
    }

    const PlayerStatusType status = PlayerStatusUI::StatusOf(card.presence);
    const FriendPresence presence = card.presence.value_or(FriendPresence());
    // Kept in a field as well, since ClickChatButton can be called without the button.
    _canChat = online && status != Offline;
    _chatButton->Object().SetActive(_canChat);
    ShowFriendButtons(false, online);
    ShowInvite(SocialUi::InviteState(ClientApp::Party().get(), card.playerId, presence.status == PresenceStatus::Lobby,
                                     presence.inParty, card.compat));

    // Only a friend who has just appeared or come online moves to the front. Offline to InLobby
    // puts the row at index 0, InLobby to InGame leaves it in place, and an offline friend is sent
    // to the end each time.
    const PlayerStatusType before = std::exchange(_playerStatusType, status);
    if (status == Offline) {
        Object().SetSiblingIndex(INT_MAX);
    } else if (before == None || before == Offline) {
        Object().SetSiblingIndex(0);
    }
}

void FriendElementUI::ClickChatButton() {
    if (!_canChat) return;
    // Comes before the chat is opened, as FriendListManager closes the friends window in answer.
    OnClickChatButton.Raise();
    ChatModel::Instance().ClickPrivateChatButton(std::to_string(_playerId), _name);
    ChatUi::TryOpenTab(_name);  // the model raises no event for an existing chat
}

// Requests

void FriendIncomingElementUI::OnCreate() {
    Bind(*_addFriendsButton, FriendAction::Accept);
    Bind(*_removeFriendsButton, FriendAction::Decline);
}

void FriendIncomingElementUI::Init(const FriendCard& card, bool online) {
    Show(card);
    ShowFriendButtons(online, online);
}

void FriendSendedElementUI::OnCreate() { Bind(*_removeFriendsButton, FriendAction::Cancel); }

void FriendSendedElementUI::Init(const FriendCard& card, bool online) {
    Show(card);
    ShowFriendButtons(false, online);
}

// Somebody in the lobby

void LobbyElementUI::OnCreate() {
    Bind(*_addFriendsButton, FriendAction::Request);
    Bind(*_removeFriendsButton, FriendAction::Remove);
    BindInvite("lobby_player");
}

void LobbyElementUI::Init(const LobbyMember& member) {
    using enum FriendRelation;
    const int64_t id = member.playerId;
    Show(id, member.name, member.rating, member.inParty ? PlayerStatusType::InParty : PlayerStatusType::InLobby);
    ShowInvite(SocialUi::InviteState(ClientApp::Party().get(), id, true, member.inParty, FriendCompat::Unknown));

    const FriendRelation relation = ClientApp::Friends() ? ClientApp::Friends()->RelationOf(id) : None;
    const bool online = SocialUi::FriendActionsOn();
    _friendIndicator->SetActive(relation == Friend);
    _requestIndicator->SetActive(relation == Outgoing);
    // With online set, None and Incoming offer add, Friend offers remove, and Outgoing offers
    // neither, as its indicator already tells of the open request.
    ShowFriendButtons(online && (relation == None || relation == Incoming), online && relation == Friend);
}
