/*
 * Holds no state: it turns ratings and typed ids into values the screens can show or send, decides
 * how an invite button looks, and passes party and friend requests on to their services. A request
 * does nothing while its service is absent, and nobody waits for its result. A badge is picked by
 * the same rounded number that Rating gives.
 */
#include "game/social/SocialUi.h"

#include "engine/text/ParseNumber.h"
#include "engine/text/Unicode.h"
#include "game/app/ClientApp.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/net/services/FriendsService.h"
#include "game/net/services/PartyService.h"
#include "game/profile/DataBase.h"

using namespace Project::Net::Services;
using Project::App::ClientApp;
using Project::Contracts::FriendCompat;

// Clamping before rounding keeps the result in the range of int32_t: 1499.5 gives 1500, 3e9 gives
// 2147483647, and a missing rating counts as 0.
int32_t SocialUi::Rating(std::optional<double> rating) {
    return int32_t(std::lround(std::clamp<double>(rating.value_or(0), INT32_MIN, INT32_MAX)));
}

engine::SpriteRef SocialUi::Badge(std::optional<double> rating) {
    return DataBase::StaticData().ratingSpriteCollection->GetSpriteByRating(Rating(rating));
}

// Decompose comes first, as it turns wide digits into plain ones: "４２" becomes "42".
std::optional<int64_t> SocialUi::ParseId(std::string_view text) {
    return engine::ParseNumber<int64_t>(engine::Trim(engine::Decompose(text)));
}

InviteButtonState SocialUi::InviteState(const PartyService* party, int64_t playerId, bool inLobby, bool inParty,
                                        FriendCompat compat) {
    using enum InviteButtonState;
    if (!party || party->IsStale()) return Hidden;
    if (playerId == 0 || playerId == party->SelfId() || party->IsMember(playerId)) return Hidden;
    // Tested before the lobby, party and platform conditions, so a pending invite stays visible
    // when those would hide the button.
    if (party->HasPendingInvite(playerId)) return Pending;

    const bool isCompatible = compat != FriendCompat::OtherPlatform && compat != FriendCompat::OtherVersion;
    return inLobby && !inParty && isCompatible && !party->IsFull() ? Available : Hidden;
}

bool SocialUi::FriendActionsOn() { return ClientApp::Friends() && !ClientApp::Friends()->IsStale(); }

void SocialUi::Invite(int64_t playerId, std::string name, std::string source) {
    if (const auto party = ClientApp::Party())
        party->InviteAsync(playerId, std::move(source), std::move(name)).Forget();
}

void SocialUi::Friend(FriendAction action, int64_t playerId) {
    const auto friends = ClientApp::Friends();
    if (!friends) return;
    switch (action) {
        case FriendAction::Request: return friends->RequestAsync(playerId).Forget();
        case FriendAction::Accept: return friends->AcceptAsync(playerId).Forget();
        case FriendAction::Decline: return friends->DeclineAsync(playerId).Forget();
        case FriendAction::Cancel: return friends->CancelAsync(playerId).Forget();
        case FriendAction::Remove: return friends->RemoveAsync(playerId).Forget();
    }
}
