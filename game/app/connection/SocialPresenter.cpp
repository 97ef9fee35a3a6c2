/*
 * Turns events of the party and friends services into notices and analytics calls. The constructor
 * subscribes to both services, and from then on the handlers run as the events arrive. Failures
 * and party news become text keys, which Show puts into NoticeQueue without flushing, so they
 * appear at a later Flush. Sent invitations, joins and completed friend requests go to
 * LobbyAnalytics without a notice.
 */
#include "game/app/connection/SocialPresenter.h"

#include "game/analytics/LobbyAnalytics.h"
#include "game/app/connection/NoticeQueue.h"
#include "game/base/inhouse/NoParse.h"
#include "game/localisation/LocalizationManager.h"
#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::App {

using namespace Contracts;
using namespace Net::Services;
using Scripts::Analytics::Facades::LobbyAnalytics;

namespace {

template <class... Tokens>
void Show(std::string key, Tokens... tokens) {
    // Captures the key and tokens by value, because the text is built after the caller has
    // returned.
    NoticeQueue::Add([=] { return LocalizationManager::GetText(key, tokens...); });
}

/// The refusal codes that have their own text.
constexpr std::string_view Refusals[] = {
    ErrorCodes::TargetOffline,       ErrorCodes::TargetInParty, ErrorCodes::IncompatiblePlatform,
    ErrorCodes::IncompatibleVersion, ErrorCodes::SelfTarget,    ErrorCodes::Conflict,
    ErrorCodes::RateLimited,         ErrorCodes::FriendsLimit,  ErrorCodes::NoRequest,
    ErrorCodes::PlayerNotFound};

void ShowRefusal(const std::string& code) {
    // A code outside the list shares one general text, so the player is not shown a key that has
    // no text.
    const bool isKnown = std::ranges::find(Refusals, code) != std::end(Refusals);
    Show("Social.Refusal." + (isKnown ? code : "Other"));
}

void ShowAcceptRefusal(const std::string& code) {
    const bool isKnown = code == ErrorCodes::NotInLobby || code == ErrorCodes::PartyFull;
    // The dot is added only together with a code: PartyFull and NotInLobby get keys of their own,
    // while the rest use Social.Party.AcceptFailed as it stands.
    Show("Social.Party.AcceptFailed" + (isKnown ? "." + code : ""));
}

/// Empty for what needs no notice.
std::string KeyOf(PartyNoticeKind kind) {
    switch (kind) {
        case PartyNoticeKind::PartyLost: return "Social.Party.Lost";
        case PartyNoticeKind::Disbanded:
        case PartyNoticeKind::Left: return "";
        default: return fmt::format("Social.Party.{}", kind);
    }
}

}  // namespace

SocialPresenter::SocialPresenter(std::shared_ptr<PartyService> party, std::shared_ptr<FriendsService> friends)
    : _party(std::move(party)), _friends(std::move(friends)) {
    // The handlers capture this, so their subscriptions live in the presenter; declared last, they
    // are destroyed before its references to the services.
    const auto keep = [this](engine::Subscription subscription) { _subscriptions.push_back(std::move(subscription)); };
    keep(_party->NoticeRaised.Subscribe([this](const PartyNotice& notice) { OnPartyNotice(notice); }));
    keep(_party->InviteSent.Subscribe([](const PartyInviteSent& invite) {
        LobbyAnalytics::FriendInviteSent(invite.source, invite.partySize, invite.inviteId);
    }));
    keep(_party->Joined.Subscribe([this](auto&) {
        // The leader's own Joined event is not counted.
        if (!_party->IsLeader()) LobbyAnalytics::PartyJoined();
    }));
    keep(_party->InvitedMemberJoined.Subscribe(
        [this](auto&, const std::string& inviteId) { LobbyAnalytics::FriendJoinedParty(_party->Size(), inviteId); }));
    keep(_party->InviteRefused.Subscribe([](int64_t, const std::string& code) {
        if (code != ErrorCodes::PartyFull) ShowRefusal(code);  // FullPartyPopUp shows that one
    }));
    // Of two who invite each other, the later one to accept is in the group already.
    keep(_party->AcceptRefused.Subscribe([this](const std::string&, const std::string& code) {
        if (!_party->IsInParty()) ShowAcceptRefusal(code);
    }));
    keep(_friends->ActionCompleted.Subscribe(
        [this](const FriendActionResult& result) { OnFriendActionCompleted(result); }));
    keep(_friends->ActionFailed.Subscribe([this](const FriendActionResult& result) { OnFriendActionFailed(result); }));
}

void SocialPresenter::OnPartyNotice(const PartyNotice& notice) {
    const std::string key = KeyOf(notice.kind);
    // A notice without a name still gets a token for its text.
    if (!key.empty()) Show(key, notice.name.empty() ? "?" : NoParse(notice.name));
}

void SocialPresenter::OnFriendActionCompleted(const FriendActionResult& result) {
    if (result.action == FriendAction::Request) LobbyAnalytics::FriendRequestSent();
}

void SocialPresenter::OnFriendActionFailed(const FriendActionResult& result) {
    // Only a refusal has its code looked up; a failure of another kind gets the general text.
    ShowRefusal(result.failure == Net::Realtime::RealtimeFailure::Refused ? result.code : "");
}

}  // namespace Project::App
