/*
 * Gives a lobby player a character on each client: a controlled one for the player's own object, a
 * replica for anyone else's. A replica appears with the first motion data that differ from the
 * template's, then follows changes of motion and skin. The server creates no characters.
 */
#include "game/match/players/PlayerNetworkLobby.h"

#include "engine/scene/Template.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/character/OwnerLobbyController.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/replicas/RemoteLobbyController.h"
#include "game/profile/DataBase.h"

using namespace engine;

static constexpr auto& LocalLobbyOwner = InstanceSlot<PlayerNetworkLobby>;

Ref<PlayerNetworkLobby> PlayerNetworkLobby::LocalOwnerNetworkPlayerLobby() { return LocalLobbyOwner(); }

void PlayerNetworkLobby::OnSpawn() {
    if (IsServer()) return;
    if (!IsOwner()) return FollowOther();
    // Falls back to the default position if the replicated one isn't finite, so the character
    // isn't created at a NaN.
    const Vector3 start = _playerData.Value().OrDefault().position;
    _lobbyModeOwnerInstance = _ownerCharacter->Instantiate(start, Identity).Get<OwnerLobbyController>();
    _lobbyModeOwnerInstance->Init(*this);
    LocalLobbyOwner() = this;
    // Reading the flag also clears it, so the rating is taken over at most once, and the flag is
    // gone even when there is no user info.
    const bool isPenaltyOpen = std::exchange(PlayerNetworkShooter::IsPenaltyOpen(), false);
    if (isPenaltyOpen && userInfo.Value()) {
        DataBase::PlayerData().progress.playerRating = userInfo.Value()->rating;
    }
}

/// The player's own client says where the player stands once it has loaded the lobby. Until then, nobody is shown.
void PlayerNetworkLobby::FollowOther() {
    _playerData.Changed().Subscribe(*this, [this](const PlayerMotionData& previous, const PlayerMotionData& now) {
        // The first change creates the replica from the current value, so it needs no second pass
        // as a change.
        if (!_lobbyModeRemoteInstance) return ShowOther();
        _lobbyModeRemoteInstance->SI_ChangePlayerData(previous, now);
    });
    // The player may have reported a position before this client saw the object. A value that
    // differs from the template's shows that, and the replica is created without waiting for a
    // change.
    const auto asBuilt = Object().Source()->Inspect<PlayerNetworkLobby>();
    if (_playerData.Value() != asBuilt->_playerData.Value()) ShowOther();
}

void PlayerNetworkLobby::ShowOther() {
    const PlayerMotionData start = _playerData.Value().OrDefault();
    _lobbyModeRemoteInstance = _remoteCharacter->Instantiate(start.position, Identity).Get<RemoteLobbyController>();
    RemoteLobbyController& replica = *_lobbyModeRemoteInstance;
    replica.SI_InitPlayerInfo(*this);
    replica.SI_ChangePlayerData({}, start);  // where it looks, and whether it crouches
    // Bound to the replica and not to this object, because the callback holds a reference to the
    // replica.
    skin.Changed().Subscribe(replica, [&replica](auto&, const std::optional<SkinData>& look) {
        if (look) replica.SI_SetSkin(look->skinIndex);
    });
    // The subscription covers later changes, so the present skin is applied separately.
    if (skin.Value()) replica.SI_SetSkin(skin.Value()->skinIndex);
}

void PlayerNetworkLobby::OnDespawn() {
    // Only the player's own object has this character and took the slot, so the despawn of another
    // player leaves the slot alone.
    if (_lobbyModeOwnerInstance) {
        LocalLobbyOwner() = nullptr;
        _lobbyModeOwnerInstance->Destroy();
    }
    if (_lobbyModeRemoteInstance) _lobbyModeRemoteInstance->Destroy();
}

// Does nothing without the own character, so a call on a replica or on the server has no effect.
void PlayerNetworkLobby::ForceSetPositionOwner(const Vector3& position) {
    if (_lobbyModeOwnerInstance) _lobbyModeOwnerInstance->Object().SetPosition(position);
}
