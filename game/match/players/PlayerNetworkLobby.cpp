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
    const PlayerMotionData start = _playerData.Value().IsFinite() ? _playerData.Value() : PlayerMotionData{};
    if (IsOwner()) {
        _lobbyModeOwnerInstance = _ownerCharacter->Instantiate(start.position, Identity).Get<OwnerLobbyController>();
        _lobbyModeOwnerInstance->Init(*this);
        LocalLobbyOwner() = this;
        const bool isPenaltyOpen = std::exchange(PlayerNetworkShooter::IsPenaltyOpen(), false);
        if (isPenaltyOpen && userInfo.Value()) {
            DataBase::PlayerData().progress.playerRating = userInfo.Value()->rating;
        }
        return;
    }
    _lobbyModeRemoteInstance = _remoteCharacter->Instantiate(start.position, Identity).Get<RemoteLobbyController>();
    RemoteLobbyController& replica = *_lobbyModeRemoteInstance;
    replica.SI_InitPlayerInfo(*this);
    replica.SI_ChangePlayerData({}, start);  // where it looks, and whether it crouches
    _playerData.Changed().Subscribe(replica, [&replica](const PlayerMotionData& previous, const PlayerMotionData& now) {
        replica.SI_ChangePlayerData(previous, now);
    });
    skin.Changed().Subscribe(replica, [&replica](auto&, const std::optional<SkinData>& look) {
        if (look) replica.SI_SetSkin(look->skinIndex);
    });
    if (skin.Value()) replica.SI_SetSkin(skin.Value()->skinIndex);
}

void PlayerNetworkLobby::OnDespawn() {
    if (_lobbyModeOwnerInstance) {
        LocalLobbyOwner() = nullptr;
        _lobbyModeOwnerInstance->Destroy();
    }
    if (_lobbyModeRemoteInstance) _lobbyModeRemoteInstance->Destroy();
}

void PlayerNetworkLobby::ForceSetPositionOwner(const Vector3& position) {
    if (_lobbyModeOwnerInstance) _lobbyModeOwnerInstance->Object().SetPosition(position);
}
