/*
 * Runs a server, the local client and a second, recorded client over one loopback wire, with a
 * room that both clients join. The local player's attacks go to the server for its verdict and,
 * while mirroring is on, to a replica of a remote character. What the server tells the second
 * client is sent again to the local one under the second client's id, so one process shows both
 * the owner's side and the onlooker's.
 */
#include "tests/game/weapons/support/SharedRoom.h"

#include "content/characters/MatchCharacters.h"
#include "content/weapons/WeaponCatalogue.h"
#include "engine/frame/FrameLoop.h"
#include "game/match/players/WeaponLimits.h"
#include "game/match/replicas/AnimationControllerRemote.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/match/rooms/NetworkRoomLobby.h"
#include "game/match/scenes/MonoRoom.h"

namespace engine::test {

namespace {

struct EmptyScene : MonoRoom {
    bool HasShooters() const override { return false; }
    void SetStartPlayerPosition() override {}
};
struct Member : GameModePlayer {
    bool MayAttack(WeaponKey) override { return true; }
};

// Both variants name the same scene, which lets ChangeMap switch between index 0 and 1 without a
// second map.
const Template roomTemplate("Room", [](SceneObject& root) {
    root.Add<NetworkRoomLobby>()._roomSceneNames = {"Empty", "Empty"};
});
const Template memberTemplate("Member", [](SceneObject& root) { root.Add<Member>(); });

/// Sends the call again, to this client and with this owner in its first argument.
template <class... Args>
void Resend(ClientCall<Args...>& call, const RecordingClient::ReceivedCall& heard, ClientId to, ClientId owner) {
    // Mirror offers every recorded call to each of its four candidates, and the ids sort out the
    // one that fits.
    if (heard.id != call.Id()) return;
    auto wire = NetworkSerializer::Reading(heard.arguments);
    std::tuple<Args...> arguments;
    // The comma fold reads from left to right, so the arguments leave the wire in the order they
    // were written.
    std::apply([&](Args&... each) { (wire.Argument(each), ...); }, arguments);
    std::get<0>(arguments).owner = owner;
    std::apply([&](Args&... each) { call.To(to, each...); }, arguments);
}

}  // namespace

SharedRoom::SharedRoom() {
    WeaponLimits::Apply(WeaponCatalogue::Items(), "");
    Scenes::Register("Empty", [] { SceneObject::Create("Room").Add<EmptyScene>(); });
    for (NetworkManager* manager : {&server, &client}) {
        manager->transport = std::make_unique<LoopbackTransport>(wire);
        manager->config.templates = {&roomTemplate, &memberTemplate};
    }
    server.StartServer();
    client.StartClient();
    // Takes over the server's config, so the templates must have been set before.
    other.emplace(wire, server.config);
    Wait(0.1);
    other->Update();

    room.emplace(roomTemplate, RoomEntryGrant{.RoomId = "a", .Capacity = 9});
    // The local client comes last on purpose: the loop overwrites _localOnServer, which must end
    // as the local player's member because Relay hands it to the server.
    for (ClientId id : {other->id, client.LocalClientId()}) {
        _localOnServer = memberTemplate.Instantiate().Get<Member>();
        server.Spawn(*_localOnServer, id);
        room->TryAddPlayer(*_localOnServer);
        Served().Show(id);
    }
    WaitUntil([] { return NetworkRoom::WeaponObjectRoom() && Copy().IsClientSceneReady(); });

    const auto body = Content::MatchRemoteCharacter.Instantiate({-20, 0, 0}, Identity).Get<RemoteShooterController>();
    body->SetEnabled(false);  // it has no player to follow
    replica = body->_weaponController;
    replica->Init(*body->_animation);
    weapons->OnAttackEvent.SubscribeForever(std::bind_front(&SharedRoom::Relay, this));
    // Projectile reports come back under the second client's id, the same one Relay uses for the
    // replica's attacks.
    BulletProjectileKeeper::OnSendToServer().SubscribeForever(
        [this](uint32_t index, const auto& vectors) { keeper.ReceiveFromServer({other->id, index}, vectors); });
    FrameLoop::Add("Receive", {"Mirror", [this] { Mirror(); }});
}

void SharedRoom::Relay(WeaponKey weapon, int attackId, uint32_t index, const std::vector<Vector3>& vectors) {
    // The server is asked about each attack, so one it would refuse fails the test, even while
    // mirroring is off.
    EXPECT_TRUE(
        Served().CanRelayWeaponAttack(*_localOnServer, weapon, attackId, index, vectors, Copy().WeaponObjectEpoch()));
    if (isMirrored) replica->Attack(weapon, attackId, {other->id, index}, vectors);
}

void SharedRoom::Mirror() {
    other->Update();
    // Emptied before the check, so calls heard while mirroring is off are dropped and not replayed
    // later.
    const auto calls = std::exchange(other->calls, {});
    if (!isMirrored) return;
    for (const auto& heard : calls) {
        const auto resend = [&](auto&... call) { (Resend(call, heard, client.LocalClientId(), other->id), ...); };
        resend(Served().ReceiveWeaponProfileClientRpc, Served().ReceiveWeaponObjectClientRpc,
               Served().ReceiveWeaponEventClientRpc, Served().RemoveWeaponObjectClientRpc);
    }
}

void SharedRoom::EquipBoth(WeaponKey key) {
    // The replica gets the weapon first, so it already has it when the local player's first attack
    // arrives.
    replica->SetWeaponSet({{key}});
    Equip(key);
}

void SharedRoom::JoinLate() {
    // Mirroring must be on before the request, or the server's answer would be dropped. The second
    // client asks with the current variant and epoch.
    isMirrored = true;
    other->Call(Served(), Served().RequestWeaponObjectsServerRpc.Id(), Served().roomVariantIndex.Value(),
                Served().WeaponObjectEpoch());
    Wait(0.2);
}

void SharedRoom::ChangeMap() {
    Served().roomVariantIndex.Set(1 - Served().roomVariantIndex.Value());
    // Gives the change time to reach the client. Asked at once, it could still report the old
    // scene as ready.
    Wait(0.2);
    WaitUntil([] { return Copy().IsClientSceneReady(); });
}

}  // namespace engine::test
