/*
 * Shows party invitations one at a time with a countdown, gives notice of friend requests and full
 * parties, and sends an invitation to a typed id. The party service holds the list of invitations;
 * PartyInviteUI only remembers which one is on screen and which are done with. The pop-up hides
 * itself and raises one outcome, Answer records it and sends a reply if there is one, and ShowNext
 * then looks for the next open invitation.
 */
#include "game/social/party/Invitations.h"

#include "engine/ui/events/EventSystem.h"
#include "game/app/ClientApp.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/net/services/FriendsService.h"
#include "game/net/services/PartyService.h"
#include "game/social/SocialUi.h"

using namespace engine;
using namespace Project::Contracts;
using Project::App::ClientApp;
using Project::Net::Services::IncomingInvite;

void PartyInvitePopUp::OnCreate() {
    _timer.OnTimerTickEvent.Subscribe(
        *this, [this](Timer& timer) { _timerImage->fillAmount = timer.TimeSecond() / timer.MaxTime; });
    _timer.OnTimeoutEvent.Subscribe(*this, [this] { Expire(); });
    _buttonAccept->clicked.Subscribe(*this, [this] { Accept(); });
    _buttonDecline->clicked.Subscribe(*this, [this] { Decline(); });
}

void PartyInvitePopUp::Show(int32_t rating, const std::string& name, float secondsLeft) {
    _timer.SetTime(std::max(secondsLeft, 0.1f));
    _timer.Start();
    _nameText->SetText(name);
    _ratingImage->sprite = SocialUi::Badge(rating);
    _switchingPanel->Show();
}

void PartyInvitePopUp::Hide() {
    _switchingPanel->Hide();
    _timer.Stop();
}

void PartyInvitePopUp::SetActionsEnabled(bool enabled) {
    _buttonAccept->SetInteractable(enabled);
    _buttonDecline->SetInteractable(enabled);
}

void PartyInvitePopUp::End(const Event<>& outcome) {
    // Hiding comes first because a handler may show the next invitation in this same pop-up before
    // Raise returns; hiding afterwards would take that one away and stop its timer.
    Hide();
    outcome.Raise();
    EventSystem::EndTaps();  // the next invitation has the same buttons
}

// The queue of invitations

void PartyInviteUI::OnStart() {
    if (!_party) _party = ClientApp::Party();
    // Nothing is subscribed without a party, which is why the queue's other methods use it
    // untested.
    if (!_party) return;

    _invitePopup->OnAccept.Subscribe(*this, [this] { Answer(true); });
    _invitePopup->OnDecline.Subscribe(*this, [this] { Answer(false); });
    _invitePopup->OnExpired.Subscribe(*this, [this] { Answer(std::nullopt); });
    _party->InviteReceived.Subscribe(*this, [this](const IncomingInvite& received) {
        // An id that arrives again counts as a new offer, even if it was answered before.
        _done.erase(received.invite.inviteId);
        ShowNext();
    });
    _party->InviteRemoved.Subscribe(*this, [this](auto& removed) { OnInviteRemoved(removed.invite.inviteId); });
    _party->Changed.Subscribe(*this, [this] { UpdateActions(); });
    ShowNext();
}

void PartyInviteUI::ShowNext() {
    if (_shown) return;
    for (const IncomingInvite& next : _party->Invites()) {
        const double secondsLeft = _party->SecondsLeft(next);
        if (_done.contains(next.invite.inviteId) || secondsLeft <= 0) continue;
        _shown = next.invite.inviteId;
        _invitePopup->Show(SocialUi::Rating(next.invite.from.rating), next.invite.from.name, float(secondsLeft));
        return UpdateActions();
    }
}

// A stale party disables the buttons but lets the countdown run on.
void PartyInviteUI::UpdateActions() { _invitePopup->SetActionsEnabled(!_party->IsStale()); }

void PartyInviteUI::OnInviteRemoved(const std::string& inviteId) {
    // An empty _shown equals no id, so a removal with nothing on screen ends here too.
    if (_shown != inviteId) return;
    _shown.reset();
    _invitePopup->Hide();
    ShowNext();
}

void PartyInviteUI::Answer(std::optional<bool> accept) {
    // Clears _shown before ShowNext, which would otherwise return at once. The id goes into _done
    // because the service may still list the invitation; an expired one is marked too but gets no
    // reply.
    if (const auto answered = std::exchange(_shown, std::nullopt)) {
        _done.insert(*answered);
        if (accept) RespondAsync(*answered, *accept).Forget();
    }
    ShowNext();
}

Task<> PartyInviteUI::RespondAsync(std::string inviteId, bool accept) {
    const Ref self = this;
    const auto result = co_await _party->RespondAsync(inviteId, accept);
    const bool isLost = !result.IsOk() && result.failure != Project::Net::Realtime::RealtimeFailure::Refused;
    // Only an accept that got lost is offered again, if time is left. A refused accept and any
    // decline stay done.
    if (!self || !accept || !isLost) co_return;
    _done.erase(inviteId);
    ShowNext();
}

// Notices

void FullPartyPopUp::OnStart() {
    const auto party = ClientApp::Party();
    if (party) party->InviteRefused.Subscribe(*this, [this](int64_t, auto& code) { OnInviteRefused(code); });
}

void FullPartyPopUp::OnInviteRefused(const std::string& code) {
    if (code == ErrorCodes::PartyFull) _popUp->Open();
}

void PartyNewFrendPopUp::OnStart() {
    const auto friends = ClientApp::Friends();
    if (friends) friends->IncomingReceived.Subscribe(*this, [this](const FriendCard& card) { OnNewFrend(card); });
}

void PartyNewFrendPopUp::OnNewFrend(const FriendCard& card) {
    _nameText->SetText(card.name);
    _ratingImage->sprite = SocialUi::Badge(card.rating);
    if (_switchingPanel->Object().IsActive()) _switchingPanel->ForceHide();
    _switchingPanel->Show();

    // The former wait has to end first. With a display time of 4, a second request arriving after
    // 3 would otherwise be hidden after 1 by the first one's timer.
    _cts.Cancel();
    _cts = CancellationSource::Linked({LifetimeToken()});
    TimerToHide(_cts.Token()).Forget();
}

Task<> PartyNewFrendPopUp::TimerToHide(CancellationToken cancellation) {
    co_await Delay(_displayTime, cancellation);
    _switchingPanel->Hide();
}

// By id

Task<> SendInviteScreen::SendInvite() {
    const auto playerId = SocialUi::ParseId(_inviteID);
    const auto party = ClientApp::Party();
    if (!playerId || !party) co_return;

    // Taken before the wait, since the component may be gone when it ends.
    const CancellationToken lifetime = LifetimeToken();
    ShowProgress("Social.Invite.Sending", *playerId);
    const auto result = co_await party->InviteAsync(*playerId, "invite_screen");
    lifetime.ThrowIfCancelled();
    ShowProgress(result.IsOk() ? "Social.Invite.Sent" : "Social.Invite.Header", *playerId);
    co_await Delay(3, lifetime);
    ShowForm();
}

void SendInviteScreen::ShowForm() {
    LocalizedTextBinding::SetText(_headerText, "Social.Invite.Header");
    for (const auto& element : _uiElements) element->SetActive(true);
}

// The function keeps the key as a bare pointer, so the key must live as long as the function, as a
// string literal does.
void SendInviteScreen::ShowProgress(const char* key, int64_t playerId) {
    LocalizedTextBinding::SetText(_headerText,
                                  [=] { return fmt::format("{} {}", LocalizationManager::GetText(key), playerId); });
    for (const auto& element : _uiElements) element->SetActive(false);
}
