// A real client in a Deathmatch, with its scene and its HUD, against a scripted opponent.
#include "engine/render/cameras/Camera.h"
#include "game/character/NewPlayerBuff.h"
#include "game/character/OwnerShooterController.h"
#include "game/character/PlayerComponents.h"
#include "game/character/view/PlayerFreezeController.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/hud/loadout/WeaponSelectorWindow.h"
#include "game/match/modes/NetworkRoomDeathmatch.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponsController.h"
#include "game/weapons/core/loadout/WeaponSelector.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "tests/game/match/support/MatchTest.h"
#include "tests/game/support/Stage.h"

using namespace engine;

namespace {

// Server and client run in one process, so most network objects exist twice. Tests choose a side
// by IsServer, through Served, or through the registry of shooters, where the copy added last
// replaces the other.
class DeathmatchScene : private test::Stage, public MatchTest {
protected:
    using MatchTest::frames;

    // A late client joins a running match that has lasted 15.1 s and that one player has left
    // again. Otherwise all three are there from the start.
    explicit DeathmatchScene(bool isLate = true) {
        // Set before the client starts, because entering the match makes use of it.
        Bonus() = {.multipliers = {1.5f, 1.25f}, .aimMultipliers = {2}};
        Player& second = Join(GameModeType::Deathmatch);
        if (isLate) {
            Pass(15.1);
            Leave(second);
        }
        MultiplayerManager& client = Content::AddGameNetwork();
        client.transport = std::make_unique<test::LoopbackTransport>(wire);
        client.StartClient();
        frames.Run(5);
        for (const Ref<PlayerNetwork>& player : Scenes::FindAll<PlayerNetwork>()) {
            // The client's own copy carries the same owner id, but a room can only be entered
            // through the server's.
            if (!player->IsServer() || player->OwnerClientId() != client.LocalClientId()) continue;
            player->ServerEnterRoom(
                {.Mode = GameModeType::Deathmatch, .RoomId = "room", .PlayerId = 99, .Rating = 1000});
        }
        EXPECT_TRUE(frames.RunUntil([&] {
            scene = Scenes::FindFirst<MonoRoomDeathmatch>();
            // Written anew in each round until the map exists, so it ends up as the last rating
            // the player had before seeing the map.
            if (!scene || !scene->map()) ratingBeforeTheMap = DataBase::PlayerData().progress.playerRating;
            return scene && scene->IsInitialized();
        }));
        // Server and client share this process, and the client's replica has replaced the server's in the registry.
        replica = MultiplayerManager::TryGetPlayerShooter(ben.Id())->RemoteShooterController();
    }

    static NewPlayerBuffData& Bonus() { return DataBase::PlayerData().progress.newPlayerBuff; }

    // These numbers have to match the order in which the shooter's variables are indexed.
    static constexpr uint8_t currentWeapon = 3, weaponInfo = 4, surface = 5, weaponSet = 9;
    /// Writes one of the opponent's owner-written variables, by its field index.
    template <class... Values>
    void Write(uint8_t field, Values... values) {
        // Sent as the opponent's client would send it; the frames carry it to the server and on to
        // the local replica.
        ben.client.Change(*ben.shooter, field, values...);
        frames.Run(5);
    }
    static void CarryMyself(WeaponKey weapon) {
        PlayerNetworkShooter::LocalOwnerNetworkShooter()->ChangeWeaponSet(std::array{NetworkWeaponId{weapon}});
    }
    /// The server's copy of the local player, as it tells the others.
    static PlayerNetworkShooter& Served() {
        // The server has to hold a copy of the local shooter when this is called, as the search
        // result is dereferenced directly.
        const ClientId me = PlayerNetworkShooter::LocalOwnerNetworkShooter()->OwnerClientId();
        const auto shooters = Scenes::FindAll<PlayerNetworkShooter>();
        return **std::ranges::find_if(
            shooters, [me](const auto& shooter) { return shooter->IsServer() && shooter->OwnerClientId() == me; });
    }
    void MoveOpponent(const Vector3& position) {
        Respawn(ben, position);
        frames.Run(2);
    }

    // Joins while the members are initialized, so he is in the room before the constructor's body
    // adds anyone or lets time pass.
    Player& ben = Join(GameModeType::Deathmatch);
    Ref<MonoRoomDeathmatch> scene;
    Ref<RemoteShooterController> replica;
    int32_t ratingBeforeTheMap = 0;
};

TEST_F(DeathmatchScene, SpawnsAwayFromTheOthers) {
    const MapSpawnPoints::Points& points = scene->map()->mapSpawnPoints()->deathmatchSpawnPoints;
    const Vector3 start =
        PlayerNetworkShooter::LocalOwnerNetworkShooter()->OwnerShooterControllerInstance()->Object().Position();
    // No time has passed since the scene was initialized, so the place was chosen locally.
    EXPECT_TRUE(std::ranges::any_of(points, [&](const auto& point) {
        return Distance(point->Position(), start) < 0.5f;
    })) << "without waiting for the server";

    const Vector3 taken = points[0]->Position();
    MoveOpponent(taken);
    std::set<SceneObject*> chosen;
    // The choice is random. 500 draws make it practically certain that a point which may be chosen
    // is chosen, and that the occupied one is missing because it is excluded.
    for (int i = 0; i < 500; ++i) chosen.insert(&scene->GetStartPlayerPoint());
    EXPECT_FALSE(chosen.contains(points[0].Get()));
    EXPECT_GT(chosen.size(), points.size() / 2);

    // With this radius no point counts as free, and the one farthest from the opponent has to be
    // taken instead.
    scene->_freeSpawnRadius = 1000;
    const float distance = Distance(scene->GetStartPlayerPoint().Position(), taken);
    for (const auto& point : points) EXPECT_LE(Distance(point->Position(), taken), distance);
}

class DeathmatchStart : public DeathmatchScene {
protected:
    // Not late: the match is only beginning, and the second player stays.
    DeathmatchStart() : DeathmatchScene(false) {}
};

TEST_F(DeathmatchStart, DealsEveryPlayerAnotherFirstPoint) {
    // With ben, the second player and the local one this makes ten, the number of different points
    // expected below.
    for (int more = 0; more < 7; ++more) Join(GameModeType::Deathmatch);
    Pass(0.5);
    scene->_freeSpawnRadius = 1000;  // whoever seems to stand there is still in the waiting room
    std::set<SceneObject*> points;
    for (const NetworkRaitingValues& row : scene->lastRating()) points.insert(&scene->FirstPointOf(row.NetworkID));
    EXPECT_EQ(points.size(), 10u);
}

TEST_F(DeathmatchStart, LooksAroundWhenTheMapHasLoadedLate) {
    const ClientId me = PlayerNetworkShooter::LocalOwnerNetworkShooter()->OwnerClientId();
    const SceneObject& dealt = scene->FirstPointOf(me);
    MoveOpponent(dealt.Position());
    // At the start the dealt point stands even though somebody is on it, since positions from the
    // waiting room mean nothing on the map.
    EXPECT_EQ(&scene->FirstPointOf(me), &dealt);
    // After that time positions are real, so an occupied point is exchanged for another.
    Pass(8);
    EXPECT_NE(&scene->FirstPointOf(me), &dealt);
}

TEST_F(DeathmatchScene, ShowsThePenaltyForLeavingWhileTheMapStillLoads) {
    // The player entered with 1000 and has lost 30 before the map appeared. The second check shows
    // that the loss is not taken again afterwards.
    EXPECT_EQ(ratingBeforeTheMap, 970);
    EXPECT_EQ(DataBase::PlayerData().progress.playerRating, 970);
}

TEST_F(DeathmatchScene, ANewPlayerHitsHarderUntilTheRoomIsLeft) {
    CarryMyself(WeaponKey::M16);
    MoveOpponent(scene->GetStartPlayerPoint().Position());
    Pass(6);
    // Each match uses the next entry of the multipliers, so this first one has 1.5 for damage and
    // 2 for aiming.
    EXPECT_EQ(Bonus().startedMatches, 1);
    EXPECT_EQ(NewPlayerBuff::GetAimMultiplier(), 2);
    const auto local = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    // The client does not raise its own damage; the factor is applied by the server, as the health
    // below shows.
    EXPECT_EQ(NewPlayerBuff::GetDamageMultiplier(local.Get()), 1);

    MultiplayerManager::AddPlayerShooter(*ben.shooter);  // the server's own, for the hit to find
    const float health = ben.Health();
    replica->_hitBoxesOwner->Hit({{20}, Zero, WeaponKey::M16});
    const Ref<NetworkRoom> room = NetworkRoom::WeaponObjectRoom();
    local->SendShotDataServerRpc(WeaponKey::M16, 1, 0, {Up}, room, room->WeaponObjectEpoch());
    frames.Run(3);
    // 20 times 1.5. The factor of the second match would have made it 25, and none at all 20.
    EXPECT_EQ(health - ben.Health(), 30);

    network.DisconnectClient(local->OwnerClientId());
    frames.Run(5);
    EXPECT_EQ(NewPlayerBuff::CurrentDamageMultiplier(), 1);
}

TEST_F(DeathmatchScene, WhoDiesHereJustAsTheServerHealsThemIsDeadThereToo) {
    const auto local = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    OwnerShooterController& body = *local->OwnerShooterControllerInstance();
    int deaths = 0;
    local->LocalOwnerOnDie.SubscribeForever([&](auto...) { ++deaths; });
    Pass(3.5);                         // until they can be hurt
    // Counts for the local body only. Together with the 60 that follow it dies of 160, while the
    // server has just the 60 against full health.
    body.SI_ApplayDamage({{100}}, 0);  // which the server has healed
    body.ApplayDamageFromGame({{60}});
    EXPECT_FALSE(body.IsAlive());
    Pass(1);
    EXPECT_EQ(deaths, 1) << "so the screen with the way back opens";
    // The loss in the rating shows that the server has accepted the client's word for the death.
    EXPECT_EQ(std::ranges::find(scene->lastRating(), local->OwnerClientId(), &NetworkRaitingValues::NetworkID)->Lose,
              1);
}

TEST_F(DeathmatchScene, AFreezeReachesItsVictimWhoTellsTheRoom) {
    constexpr uint32_t sendMessage = 195854305, messageReceived = 879418749;
    const Ref served = Served();
    // Both entries have to be the server's copies, since it looks up attacker and victim there
    // when a freeze arrives.
    for (const auto& shooter : {served, ben.shooter}) MultiplayerManager::AddPlayerShooter(*shooter);
    CarryMyself(WeaponKey::FreezeRay);
    Carry(ben, {WeaponKey::FreezeRay});
    Pass(3.5);  // until they can be hurt
    // The server must know the weapon in each hand first, or it would have no reason to pass a
    // freeze on.
    for (const auto& shooter : {served, ben.shooter}) EXPECT_TRUE(shooter->MayAttack(WeaponKey::FreezeRay));
    replica->SetFreeze(1.2f);
    frames.Run(3);
    EXPECT_EQ(ben.Heard(messageReceived), 1);

    const PlayerFreezeController& freezer = *PlayerShooterComponents::Instance()->_playerFreezeController;
    // Now the other way round. The duration of 1.2 s travels in the x of the first vector.
    Send(ben, *served, sendMessage, PlayerNetworkShooter::FreezeMessage, std::vector<Vector3>{{1.2f, 0, 0}});
    Pass(1);
    EXPECT_TRUE(freezer.IsFrozen());
    // The victim's client has told the server that it is frozen. After the second pass 2 s are
    // over, more than 1.2, and the state must be withdrawn as well.
    EXPECT_EQ(served->GetPlayerStateArray().at(0).Id, PlayerState::Frozen);
    Pass(1);
    EXPECT_FALSE(freezer.IsFrozen());
    EXPECT_TRUE(served->GetPlayerStateArray().empty());
}

TEST_F(DeathmatchScene, OneHurtsNobodyWhileTheServerIsSilent) {
    Pass(3.5);  // until they can be hurt
    // Cuts the wire to the server while the client goes on running.
    wire->server = nullptr;
    for (const bool isLong : {false, true}) {
        Pass(isLong ? 2 : 0.3);
        // Not equal means that the hit counts after 0.3 s of silence and is refused after 2.3 s.
        EXPECT_NE(replica->_hitBoxesOwner->Hit({{1}, Zero, WeaponKey::AWP}), isLong);
    }
}

TEST_F(DeathmatchScene, OneFightsWithTheChosenWeaponsAndTheOthersSeeThem) {
    UI::WeaponSelectorWindow& window = *WeaponSelector::Instance()->_windowSelector;
    ASSERT_TRUE(window.IsActive());
    std::vector<std::string> chosen, seen;
    // Read before the confirmation, as the selection that the server should show afterwards.
    for (const WeaponId& weapon : window.SavedSelection()) chosen.emplace_back(EnumName(weapon.weaponKey));
    window.ConfirmSelection();
    for (int slot = 0; slot < 4; ++slot) {
        SwitchWeaponsPanel::Instance()->ChangeWeapon(slot);
        Pass(0.2);
        // A negative index becomes a huge number here and fails the comparison below. The slot is
        // then missing from seen, and the lists differ at the end.
        const auto inHand = size_t(Served()._currentWeapon.Value());
        if (inHand < Served()._weaponSet.Count()) seen.emplace_back(EnumName(Served()._weaponSet[inHand].Key));
        const auto weapon = PlayerShooterComponents::Instance()->_weaponsController->CurrentWeapon();
        const auto loaded = weapon.As<IHaveAmmo>();
        // Weapons without ammo, such as a knife, pass because the cast yields nothing.
        EXPECT_FALSE(loaded && loaded->Ammo().IsInfinite()) << EnumName(weapon->Key());
    }
    EXPECT_EQ(seen, chosen);
}

TEST_F(DeathmatchScene, TheDeadWatchTheirKillerUntilTheyRespawn) {
    // The opponent is placed 20 higher than the player, so the camera can't be within 4 of both at
    // once.
    const auto watches = [](const SceneObject& body) {
        return Distance(Camera::Main()->Object().Position(), body.Position()) < 4;
    };
    const Ref local = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    const SceneObject& myself = local->OwnerShooterControllerInstance()->Object();
    MoveOpponent(myself.Position() + Up * 20.f);
    Pass(3.5);  // until they can be hurt
    // The damage is dealt on the server, which has to find its own copy of the victim in the
    // registry.
    MultiplayerManager::AddPlayerShooter(Served());
    // 150 is enough to kill from full health with one report.
    Send(ben, *ben.shooter, ben.shooter->SendDemageServerRpc.Id(), 150.f, Zero, local->OwnerClientId(), WeaponKey::AWP,
         DamageType::Default);
    Attack(ben, WeaponKey::AWP);
    Pass(3);
    EXPECT_TRUE(watches(replica->Object()));
    scene->RespawnOwnerPlayer();
    Pass(1);
    EXPECT_TRUE(watches(myself));
}

TEST_F(DeathmatchScene, OutlivesNonsenseFromAnOpponent) {
    const Vector3 place = scene->GetStartPlayerPoint().Position();
    MoveOpponent(place);
    Write(weaponSet, uint8_t(1), ListChangeKind::Clear);
    // The list gets a weapon None in slot 2, and each entry has a skin index of 1000.
    for (uint8_t slot = 0; WeaponKey weapon : {WeaponKey::Spray, WeaponKey::M16, WeaponKey::None, WeaponKey::Grenade}) {
        Write(weaponSet, uint8_t(1), ListChangeKind::Add, slot++, NetworkWeaponId{weapon, 1000});
    }
    // 2 selects the None entry and 4 lies behind the last slot, which is 3. The valid 0 and 1
    // follow, so the replica also has to recover.
    for (int32_t index : {2, 4, 0, 1}) Write(currentWeapon, index);
    Write(weaponInfo, WeaponInfo{WeaponKey(77), 200, 200});
    Write(surface, int32_t(9));
    Send(ben, *ben.shooter, ben.shooter->ChangeSkinServerRpc.Id(), int32_t(-5));
    // A bullet with an empty list of vectors.
    Send(ben, *ben.shooter, ben.shooter->ReleaseBulletByIndexServerRpc.Id(), 1u, std::vector<Vector3>{});
    auto& room = RoomOf<NetworkRoomDeathmatch>(ben);
    // Reports a death between clients 555 and 556, neither of whom is in the room.
    Send(ben, room, room.OnPlayerDieServerRpc.Id(), ClientId(555), ben.Id(), ClientId(556), int32_t(77), int32_t(9));
    Pass(1);

    // Without this check the test would also pass if the server had thrown all of it away and the
    // replica had never seen it.
    EXPECT_EQ(ben.shooter->_weaponSet.Count(), 4u) << "the server has taken what was sent";
    EXPECT_LT(Distance(replica->Object().Position(), place), 0.1f);
    EXPECT_TRUE(replica->Object().IsActive());
    EXPECT_EQ(scene->lastRating().at(0).Lose, 0) << "nobody has died";
    // An exception that is caught and logged on the way would not fail the checks above, so the
    // log is searched for it.
    for (const char* failure : {"MissingReference", "out_of_range"}) EXPECT_FALSE(log.Contains(failure)) << failure;
}

}  // namespace
