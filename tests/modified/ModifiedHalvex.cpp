// The game client with a cheat built in: in every frame of a match it sends some random calls. Otherwise it is played
// as any other. SoakTest.cpp lets it loose on honest players.
#include "engine/frame/FrameLoop.h"
#include "engine/scene/Scenes.h"
#include "game/match/modes/NetworkRoom1x1.h"
#include "game/match/modes/NetworkRoomDeathmatch.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "tests/support/ModifiedClient.h"

using namespace engine;

namespace {

constexpr int callsPerFrame = 5;  ///< more would count as a flood

void SendToRoom(test::ModifiedClient& cheat, int call) {
    const Ref<NetworkRoom> room = NetworkRoom::WeaponObjectRoom();
    if (!room || !room->IsSpawned()) return;
    switch (call) {
        case 0: return cheat.Send(room->RegisterWeaponProfileServerRpc);
        case 1: return cheat.Send(room->RegisterWeaponObjectServerRpc);
        case 2: return cheat.Send(room->UpdateWeaponObjectServerRpc);
        case 3: return cheat.Send(room->UpdateWeaponEventServerRpc);
        case 4: return cheat.Send(room->RemoveWeaponObjectServerRpc);
        case 5: return cheat.Send(room->ActivateRoomPortalServerRpc);
        case 6: return cheat.Send(room->TriggerInteractableVoidServerRpc);
        case 7: return cheat.Send(room->TriggerInteractableIntServerRpc);
        case 8: return cheat.Send(room->AddIndexToDestructibleListServerRpc);
        default: break;
    }
    if (const auto match = room.As<NetworkRoomShooter>()) cheat.Send(match->AddVoteServerRpc);
    if (const auto deathmatch = room.As<NetworkRoomDeathmatch>()) cheat.Send(deathmatch->OnPlayerDieServerRpc);
    if (const auto duel = room.As<NetworkRoom1x1>()) cheat.Send(duel->OnPlayerDieServerRpc);
}

/// Each answer of the server brings the others what has changed before it.
void Hurry(test::ModifiedClient& cheat, PlayerNetworkShooter& own) {
    own.ChangeWeaponSet(std::vector<NetworkWeaponId>{{cheat.Any<bool>() ? WeaponKey::M16 : WeaponKey::AWP}});
    own.AddChangePlayerState({PlayerState::Frozen, {cheat.Any<bool>() ? Up : Right}});
    PlayerNetwork::LocalOwnerNetwork()->SendLivenessPing();
    own.SendDamageFromOwnerServerRpc(1e-30f, Zero, 0, WeaponKey::None, DamageType::Default);
}

void SendToPlayers(test::ModifiedClient& cheat, int call) {
    const Ref<PlayerNetworkShooter> own = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    if (!own || !own->IsSpawned()) return;
    switch (call) {
        case 0: return cheat.Send(own->RespawnOwnerServerRpc);
        case 1: return cheat.Send(own->SetImmortalServerRpc);
        case 2: return cheat.Send(own->SendShotDataServerRpc);
        case 3: return cheat.Send(own->ReleaseBulletByIndexServerRpc);
        case 4: return cheat.Send(own->OnWeaponRechargeServerRpc);
        case 5: return cheat.Send(own->ChangeSkinServerRpc);
        case 6: return cheat.Send(own->AddCashBufferServerRpc);
        case 7: return own->ChangeWeapon(int32_t(cheat.Any<bool>()));  // for another slot it would be dropped
        case 8: return Hurry(cheat, *own);
        default: break;
    }
    cheat.Send(own->SendDemageServerRpc);
    for (const Ref<PlayerNetworkShooter>& shooter : Scenes::FindAll<PlayerNetworkShooter>()) {
        if (shooter->IsSpawned() && !shooter->IsOwner()) {
            shooter->SendRemoteMessage(cheat.Any<int32_t>(), cheat.Any<std::vector<Vector3>>());
        }
    }
}

void Cheat() {
    static test::ModifiedClient cheat(7);
    static Random random(8);
    cheat.players = {0};
    cheat.objects.clear();
    for (const Ref<PlayerNetworkShooter>& shooter : Scenes::FindAll<PlayerNetworkShooter>()) {
        cheat.players.push_back(shooter->OwnerClientId());
        cheat.objects.push_back(shooter);
    }
    if (const auto room = NetworkRoom::WeaponObjectRoom()) cheat.objects.push_back(room);
    for (int left = callsPerFrame; left > 0; --left) {
        random.Range(0, 2) ? SendToRoom(cheat, random.Range(0, 10)) : SendToPlayers(cheat, random.Range(0, 10));
    }
}

const bool isAdded = FrameLoop::Add("Update", {"Cheat", Cheat});

}  // namespace
