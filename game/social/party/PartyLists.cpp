/*
 * Shows the local player's party as rows, on the lobby bar and on the friends panel, from the
 * state that ClientApp's party service holds. GlobalLobbyUI and PartyMenuUI both subscribe to the
 * service's Changed event and then read the whole state again, so no row is patched on its own.
 * Each also applies the state once at start, as the event reports only later changes. The panel's
 * rows send leave and kick requests, but a success alters no list here: the new members come with
 * the next Changed.
 */
#include "game/social/party/PartyLists.h"

#include "game/app/ClientApp.h"
#include "game/app/connection/NoticeQueue.h"
#include "game/hud/MenuKeys.h"
#include "game/input/InputListeneerPc.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/net/api/Session.h"
#include "game/net/services/PartyService.h"
#include "game/profile/DataBase.h"
#include "game/social/SocialUi.h"

using namespace engine;
using namespace Project::App;
using namespace Project::Contracts;

// A missing link and a link without a snapshot both count as still connecting. The text is chosen
// again with each ApplyPartyInfo.
static void ShowHeader(Label& header) {
    const auto link = ClientApp::Realtime();
    LocalizedTextBinding::SetText(header, link && link->Snapshot() ? "Your_group:" : "Connecting");
}

// Members

bool PartyElementUI::IsReady(const PartyMember& member) {
    // There is no ready flag to read: a member counts as ready unless the connection is lost or
    // the state is Failed.
    return member.connection != MemberConnection::Lost && member.state != PartyMemberState::Failed;
}

void PartyElementUI::Init(const PartyMember& member) {
    _ratingImage->sprite = SocialUi::Badge(member.rating);
    _nameText->SetText(member.name);
    SetReadyUI(IsReady(member));
}

void PartyElementUI::SetReadyUI(bool isReady) {
    _readyIndicatorTrueGO->SetActive(isReady);
    _readyIndicatorFalseGO->SetActive(!isReady);
}

void YouPartyElementUI::OnCreate() {
    _exitButton->clicked.Subscribe(*this, [this] { ExitAsync().Forget(); });
}

// Puts the row back to the casual look first, so a former leader loses the mark. InitAsLeader must
// therefore come after this call.
void YouPartyElementUI::Init(const PartyMember& member, bool ownerIsLeader, bool isOwner, bool online) {
    PartyElementUI::Init(member);
    _playerId = member.playerId;
    _isOwner = isOwner;
    _online = online;
    _leaderIndicatorGO->SetActive(false);
    _backgroundImage->color = _casualColor;
    LocalizedTextBinding::SetText(_exitText, isOwner ? "Leave" : "Kick");
    // The leader can act on each row, others only on their own. With leader 7, player 7 sees a
    // button on rows 7 and 9, while player 9 sees just "Leave" on row 9.
    _exitButton->Object().SetActive(ownerIsLeader || isOwner);
    // _busy is not reset here, so a party change that arrives during a request doesn't enable the
    // button again.
    _exitButton->SetInteractable(online && !_busy);
}

void YouPartyElementUI::InitAsLeader() {
    PartyElementUI::InitAsLeader();
    _leaderIndicatorGO->SetActive(true);
    _backgroundImage->color = _leaderColor;
}

Task<> YouPartyElementUI::ExitAsync() {
    const auto party = ClientApp::Party();
    // The exchange sets _busy and tests its old value in one step, so a second click ends here.
    // Without a party service it isn't reached, and _busy stays false for a later click.
    if (!party || std::exchange(_busy, true)) co_return;

    const Ref<PushButton> button = _exitButton;
    button->SetInteractable(false);
    bool isDone;
    if (_isOwner) {
        isDone = (co_await party->LeaveAsync()).IsOk();
    } else {
        isDone = (co_await party->KickAsync(_playerId)).IsOk();
    }
    _busy = false;
    // After a success the button stays disabled until the next Init sets it.
    if (isDone) co_return;
    if (_isOwner) NoticeQueue::Send(AppNotice::PartyLeaveFailed);
    // _online may have been changed by an Init while the request ran, so the button follows the
    // latest value.
    if (button) button->SetInteractable(_online);
}

void EmptyPatryElement::OnStart() {
    const auto show = [this](const Project::Net::Api::PlayerIdentity& identity) {
        // The loaded profile's rating goes before the identity's, which may have none and then
        // counts as 0.
        _ratingImage->sprite = SocialUi::Badge(DataBase::HasPlayerData() ? DataBase::PlayerData().progress.playerRating
                                                                         : identity.rating.value_or(0));
        _nameText->SetText(identity.name);
    };
    const auto session = ClientApp::Session();
    if (!session) return;
    // The event covers identities that come later, the direct call below one that is already
    // there.
    session->IdentityChanged.Subscribe(*this, show);
    if (session->Identity()) show(*session->Identity());
}

// The bar

void GlobalLobbyUI::OnStart() {
    _openMenuButton->clicked.Subscribe(*this, [this] { _menuWindow->Open(); });
    _exitMenuButton->clicked.Subscribe(*this, [] { LeaveFromParty().Forget(); });
    // The listener holds a Ref to the bar and tests it before use. Tab is ignored while the player
    // types or the bar is inactive.
    _keys = MenuKeys::Listen([self = Ref(this)](const InputMainControol& keys) {
        if (!keys.tab.pressDown || InputListeneerPc::IsTyping() || !self || !self->IsActiveAndEnabled()) return;
        self->_menuWindow->SwitchByKey();
    });
    if (const auto party = ClientApp::Party()) party->Changed.Subscribe(*this, [this] { ApplyPartyInfo(); });
    ApplyPartyInfo();
}

void GlobalLobbyUI::ApplyPartyInfo() {
    ShowHeader(*_mainHeaderText);
    const auto party = ClientApp::Party();
    // No party service looks the same as no party, with the exit button disabled.
    party ? Show(party->Party(), !party->IsStale()) : Show({}, false);
}

void GlobalLobbyUI::Show(const std::optional<PartyState>& party, bool online) {
    _partyView->SetActive(party.has_value());
    _emptyElementObject->SetActive(!party);
    // A default state stands in for no party, so the rows are synced in that case too.
    const PartyState state = party.value_or(PartyState());
    _partyElementsUI.Sync(state.members, [&](PartyElementUI& row, const PartyMember& member) {
        row.Init(member);
        if (member.playerId == state.leaderId) row.InitAsLeader();
    });
    // Has to follow Sync, where InitAsLeader moves a row to index 0. The buttons go to the end one
    // after the other, so the exit button comes last.
    for (const auto& button : {_openMenuButton, _exitMenuButton}) button->Object().SetSiblingIndex(INT_MAX);
    _exitMenuButton->SetInteractable(online);
}

Task<> GlobalLobbyUI::LeaveFromParty() {
    const auto party = ClientApp::Party();
    if (!party) co_return;
    // With stale data no request is sent, and the player is told of the connection instead of a
    // failed leave.
    if (party->IsStale()) co_return NoticeQueue::Send(AppNotice::NoConnection);
    const auto result = co_await party->LeaveAsync();
    if (!result.IsOk()) NoticeQueue::Send(AppNotice::PartyLeaveFailed);
}

// The panel

void PartyMenuUI::OnStart() {
    if (const auto party = ClientApp::Party()) party->Changed.Subscribe(*this, [this] { ApplyPartyInfo(); });
    ApplyPartyInfo();
}

void PartyMenuUI::ApplyPartyInfo() {
    ShowHeader(*_mainHeaderText);
    const auto party = ClientApp::Party();
    // Without a service the rows stay as they are; with a service but no party, an empty state is
    // shown.
    if (party) Show(party->Party().value_or(PartyState()), party->SelfId(), !party->IsStale());
}

void PartyMenuUI::Show(const PartyState& party, int64_t selfId, bool online) {
    _partyElementsUI.Sync(party.members, [&](YouPartyElementUI& row, const PartyMember& member) {
        row.Init(member, party.leaderId == selfId, member.playerId == selfId, online);
        if (member.playerId == party.leaderId) row.InitAsLeader();
    });
}
