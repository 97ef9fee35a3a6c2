// The weapons of another player's replica, fed with what a peer may send.
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/views/remotebullets/RayBulletsRemote.h"
#include "game/weapons/views/remoteweapons/GunsRemote.h"
#include "game/weapons/views/remoteweapons/MeleeRemote.h"
#include "game/world/interaction/JumpPad.h"
#include "tests/game/weapons/support/SharedRoom.h"

using namespace engine;
using namespace engine::test;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using Vectors = std::vector<Vector3>;
using enum WeaponKey;

namespace {

// Calls the replica directly with chosen keys, indexes and vectors, so malformed input arrives
// without passing through the server first.
class RemoteWeapons : public SharedRoom {
protected:
    // The frame between the new set and the lookup lets the replica bring its weapon into the
    // scene.
    template <class Kind = WeaponRemote>
    Kind& Take(WeaponKey key) {
        replica->SetWeaponSet({{key}});
        Wait(frame);
        return InHand<Kind>();
    }
    template <class Kind = WeaponRemote>
    Kind& InHand() {
        return *replica->_weaponContainer->GetInChildren<Kind>();
    }
    // Taking clears the whole log, so each check sees just the errors since the last one.
    std::vector<std::string> TakeErrors() {
        const auto errors = log.Errors();
        log.lines.clear();
        return errors;
    }
    static std::vector<Ref<BulletRemote>> Bullets() { return Scenes::FindAll<BulletRemote>(); }
};

TEST_F(RemoteWeapons, OutlastAnUnknownWeaponAndAWrongSlot) {
    // The unknown weapon keeps slot 0, P226 has slot 1 and fists are added as slot 2. Dropping the
    // unknown one would shift the others and make the peers disagree about indexes.
    replica->SetWeaponSet({{WeaponKey(99)}, {P226}});
    EXPECT_FALSE(replica->IsHaveWeapon());
    // With nothing in hand these calls must do nothing; the one error comes from the unknown
    // weapon.
    replica->Attack(WeaponKey(99), 1, {}, Vectors{Forward});
    replica->Recharge(), replica->Die(), replica->Revive();
    EXPECT_THAT(TakeErrors(), SizeIs(1));

    replica->ChangeWeapon(2, false);
    EXPECT_EQ(InHand().Key(), Fists) << "they come last";
    replica->ChangeWeapon(1, false);
    // A bad index is reported and the weapon in hand stays.
    replica->ChangeWeapon(-1, true);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("index: -1, since there are no weapons with this index")));
    EXPECT_EQ(InHand().Key(), P226);

    // An attack with a weapon that is not in hand is ignored without an error. The P226 attack
    // with two vectors is refused, with an error that names its sender, and neither leaves a
    // bullet.
    replica->Attack(SCAR, 1, {}, Vectors{Forward});
    replica->Attack(P226, 1, {3, 17}, Vectors{Forward, Up});
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Key:ClientId: 3 | AttackIndex: 17")));
    EXPECT_THAT(Bullets(), IsEmpty());
}

TEST_F(RemoteWeapons, DrawATraceForEachPelletAndEndShotsIntoTheSky) {
    // The sawed-off sends nine vectors but shows eight traces, so one vector is not a pellet.
    for (auto [key, vectors, traces] : {std::tuple{SawedOff, 9, 8}, {ExoGun, 1, 1}, {AWP, 1, 1}}) {
        Take(key);
        // Nothing is hit on the way up, so the traces have to end by their own limit, within 7.6
        // s.
        replica->Attack(key, 1, {}, Vectors(vectors, Up));
        EXPECT_THAT(Bullets(), SizeIs(traces));
        Wait(7.6);
        EXPECT_THAT(Bullets(), IsEmpty());
    }
}

// A muzzle can poke through a thin wall. When something stands between chest and muzzle, the shot
// starts at the chest, so it cannot begin on the far side.
TEST_F(RemoteWeapons, NeverShootFromBehindAWall) {
    WeaponRemote& gun = Take(AWP);
    const Vector3 chest = gun.Object().Position(), muzzle = gun.AttackOriginPoint().Position();
    EXPECT_EQ(gun.AttackPoint(), muzzle);
    AddWall((chest + muzzle) / 2.f, Vector3(0.05f));
    EXPECT_EQ(gun.AttackPoint(), chest);
}

TEST_F(RemoteWeapons, OutlastEventsOfAnyLength) {
    const Attacker key{9, 1};
    for (const auto& item : DataBase::StaticData().weaponStorege->Weapons().All()) {
        if (!NetworkRoom::IsRoomWeapon(item->key)) continue;
        SCOPED_TRACE(EnumName(item->key));
        WeaponRemote& weapon = Take(item->key);
        // Four vectors create the object, then events with too few, enough and too many vectors
        // follow, first made of NaN and then of valid numbers.
        for (size_t count : {0, 1, 2, 5}) {
            weapon.Attack(1, key, Vectors{{0, 2, 9}, Forward, Up, {1, 100, 0}});
            // Jump pads are not tracked by the keeper, so they are looked for in the scene.
            EXPECT_TRUE(keeper.TryGetRemoteBullet(key) || Scenes::FindFirst<JumpPad>());
            keeper.ReceiveFromServer(key, Vectors(count, Vector3(std::nanf(""))));
            keeper.ReceiveFromServer(key, Vectors(count, Right));
            Wait(0.1);
            // Frees the key, which the next round uses again.
            keeper.ClearRoomObjects();
            EXPECT_THAT(Bullets(), IsEmpty());
        }
        // Refusing the data is allowed but not required: Each also holds for an empty list.
        EXPECT_THAT(TakeErrors(), testing::Each(HasSubstr("Incorrect data for bullet activation")));
    }
}

// Messages leave on server ticks, 30 a second, which makes even fire arrive unevenly. The replica
// must smooth it out again without adding much delay.
TEST_F(RemoteWeapons, KeepTheRhythmOfAutomaticFire) {
    // Standard deviation of the intervals between times: the mean of the squares less the square
    // of the mean. Needs at least two times.
    const auto spread = [](const std::vector<double>& times) {
        double sum = 0, squares = 0;
        for (size_t shot = 1; shot < times.size(); ++shot) {
            const double interval = times[shot] - times[shot - 1];
            sum += interval, squares += interval * interval;
        }
        const double count = double(times.size() - 1), mean = sum / count;
        return std::sqrt(squares / count - mean * mean);
    };
    // Owners with 60 and 144 frames a second fire that often.
    for (auto [key, interval] : {std::pair{SCAR, 0.1167}, {SCAR, 0.1111}, {Minigun, 0.0556}}) {
        SCOPED_TRACE(fmt::format("{} each {} s", key, interval));
        std::vector<double> arrived, shown;
        const auto listening = Take(key).OnAttackEvent.Subscribe([&] { shown.push_back(Time::Now()); });
        const double start = Time::Now();
        for (int tick = 1; arrived.size() < 30; ++tick) {
            while (Time::Now() < start + tick / 30.0) stage.frames.Run(1, 1.0 / 144);
            // The next shot is not due by this tick. With 0.1167 s the second shot waits for tick
            // 4 and the third, due at 0.2334 s, for tick 8, so the gaps alternate between three
            // and four ticks.
            if (start + double(arrived.size()) * interval > start + tick / 30.0) continue;
            arrived.push_back(Time::Now());
            replica->Attack(key, 1, {}, Vectors{Forward});
        }
        Wait(0.1);
        ASSERT_THAT(shown, SizeIs(arrived.size()));
        for (size_t shot = 0; shot < shown.size(); ++shot) EXPECT_LT(shown[shot] - arrived[shot], 0.06);
        // Makes sure that the input was uneven; otherwise the check on the shown shots would prove
        // nothing.
        EXPECT_GT(spread(arrived), 0.012);
        EXPECT_LT(spread(shown), 0.005);
    }
}

// Attacks that arrive together are queued and shown in quick succession. A reload or a change of
// weapon first plays what is still queued, so that the order of events is kept.
TEST_F(RemoteWeapons, CatchUpAfterAStallAndBeforeWhateverFollows) {
    WeaponRemote& gun = Take(SCAR);
    std::string seen;
    const auto attacks = gun.OnAttackEvent.Subscribe([&] { seen += 'a'; });
    const auto reloads = gun.OnReloadEvent.Subscribe([&] { seen += 'r'; });
    const auto attack = [&](int count) {
        while (count-- > 0) replica->Attack(SCAR, 1, {}, Vectors{Forward});
    };
    attack(5);
    // The first of a burst is shown at once, and the remaining four within 0.06 s.
    EXPECT_EQ(seen, "a");
    Wait(0.06);
    EXPECT_EQ(seen, "aaaaa");
    Wait(0.2);
    attack(2);
    EXPECT_EQ(seen, "aaaaaa") << "the pause has cost nothing";
    // One attack is still waiting here. It must come before the 'r', and the attack after the
    // reload must come before the weapon is put away.
    replica->Recharge();
    attack(1);
    replica->ChangeWeapon(1, false);
    EXPECT_EQ(seen, "aaaaaaara");
}

TEST_F(RemoteWeapons, SpinTheMinigunAsItsOwnerSays) {
    auto& gun = Take<MinigunRemote>(Minigun);
    const float time = gun.DataAs<GunMinigunData>().warmingUpTime;
    const AudioSource& motor = gun._audioWarmingUp->AudioSource();
    // The last value is the spin state: 1 warms the barrel up, 0 lets it run down.
    replica->SetWeaponInfo({Minigun, 0, 1});
    Wait(time / 4);
    replica->SetWeaponInfo({Minigun, 0, 0});
    Wait(frame);
    EXPECT_NEAR(gun.WarmingUpProgress(), 0.25f, 0.05f);
    ASSERT_TRUE(motor.IsPlaying());
    // Stopped at a quarter of full speed, the sound is entered at 1 - 0.25 = 0.75 of its length,
    // so what is left of it matches the speed that is left.
    EXPECT_NEAR(motor.PlayTime() / motor.clip->length, 0.75, 0.08);

    replica->SetWeaponInfo({Minigun, 0, 1});
    Wait(time + 5);
    EXPECT_TRUE(gun.WarmingUpProgress() == 1 && motor.loop && motor.IsPlaying());
    // Putting the gun away resets it at once, with no run-down.
    replica->ChangeWeapon(1, false);
    EXPECT_TRUE(gun.WarmingUpProgress() == 0 && !motor.IsPlaying());
}

TEST_F(RemoteWeapons, RevTheChainsawOnceForAHeldAttack) {
    auto& saw = Take<ChainsawRemote>(Chainsaw);
    const AudioSource& motor = saw._audioWarming->AudioSource();
    const AudioClipPtr idle = motor.clip;
    std::vector<bool> holds;
    const auto listening = saw.OnSeitchRunAttackEvent.Subscribe([&](bool isOn) { holds.push_back(isOn); });
    // A repeated start must not rev the motor again, so the listener hears a single true.
    for (int i = 0; i < 2; ++i) replica->Attack(Chainsaw, 2, {}, Vectors{Right});
    Wait(3);
    EXPECT_TRUE(motor.loop && motor.IsPlaying() && motor.clip != idle);
    // An attack without vectors marks the end of the hold, and the motor goes back to its idle
    // clip.
    replica->Attack(Chainsaw, 2, {}, {});
    Wait(3);
    EXPECT_TRUE(motor.loop && motor.IsPlaying() && motor.clip == idle);
    EXPECT_THAT(holds, ElementsAre(true, false));

    // Put away in the middle of an attack, the saw must not leave its motor running.
    replica->Attack(Chainsaw, 2, {}, Vectors{Right});
    replica->ChangeWeapon(1, false);
    Wait(3);
    EXPECT_FALSE(motor.IsPlaying());
}

}  // namespace
