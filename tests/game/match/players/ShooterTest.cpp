// How the server handles shooters' reports, honest or not, and how their owners apply the result.
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/match/modes/NetworkRoomDeathmatch.h"
#include "game/match/rating/RatingCalculator.h"
#include "game/profile/AnalyticsSave.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "tests/game/match/support/MatchTest.h"
#include "tests/game/support/Stage.h"
#include "tests/support/ModifiedClient.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;
using Vectors = std::vector<Vector3>;
using enum WeaponKey;

namespace {

// Identifiers of calls: Send takes forcePosition and sendMessage, while Heard looks for the others
// among the calls a client has received.
constexpr uint32_t forcePosition = 1874219085, positionForced = 185791565, regenerating = 3312293480, died = 3300821701,
                   damaged = 2443148335, shotShown = 780398913, bulletEnded = 832816531, sendMessage = 195854305,
                   messageReceived = 879418749;
// Each ordered comparison with NaN is false, so a check that only asks whether a value is too
// large would let it through. That is why it turns up among the forged values below.
constexpr float notANumber = std::numeric_limits<float>::quiet_NaN();

/// Four players in a running Deathmatch, and one in another.
class Shooters : public MatchTest {
protected:
    // The members below are initialized before this body runs, so all five named players have
    // joined when the time passes that gets the matches running.
    Shooters() {
        Join(GameModeType::Deathmatch, "other");
        Pass(18.5);
    }
    // The change of rating as the server keeps it. It adds up over a test, so tests with several
    // rounds compare it with a value taken before.
    static double Rating(const Player& player) { return player.shooter->ServerScore->RatingDelta; }

    Player &ann = Join(GameModeType::Deathmatch), &ben = Join(GameModeType::Deathmatch);
    Player &cat = Join(GameModeType::Deathmatch), &dan = Join(GameModeType::Deathmatch);
    Player& stranger = Join(GameModeType::Deathmatch, "other");
};

TEST_F(Shooters, RegenerateFiveSecondsAfterTheLastHit) {
    Hit(ann, ben, 40);
    // The second hit comes before the first delay is over and has to start it anew. 4.8 s after
    // it, which is 8.8 s after the first, nothing may have begun yet.
    Pass(4);
    Hit(ann, ben, 40);
    Pass(4.8);
    EXPECT_EQ(ben.Heard(regenerating), 0);
    // Now 8.7 s after the last hit: the client has been told of the regeneration, but health is
    // still 150 - 40 - 40 = 70. It is full 0.6 s later.
    Pass(3.9);
    EXPECT_EQ(ben.Heard(regenerating), 1);
    EXPECT_EQ(ben.Health(), 70);
    Pass(0.6);
    EXPECT_EQ(ben.Health(), 150);
}

TEST_F(Shooters, MayHitOneWhoHasJustLeft) {
    Leave(ben);
    const size_t before = log.lines.size();
    Hit(ann, ben, 40);
    EXPECT_EQ(log.lines.size(), before + 1);
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
    // ReportHit sends the report alone, without the attack that Hit includes. A hundred such
    // reports may add at most three lines to the log, so a client can't flood it.
    for (int i = 0; i < 100; ++i) ReportHit(ann, ben, 40, RPG);
    EXPECT_LT(log.lines.size(), before + 5) << "nobody has fired these";
}

TEST_F(Shooters, ShareAKillWithWhoDealtMostBesidesTheKiller) {
    const struct {
        float first, second;
        double firstGains, secondGains;
    } cases[]{{60, 60, 0, 5}, {61, 60, 5, 0}, {49, 0, 0, 0}, {50, 0, 5, 0}};
    for (const auto& [first, second, firstGains, secondGains] : cases) {
        // Ratings carry over from one round to the next, so each round compares with its own
        // start. The killer gains 10 and the victim loses 3 in each of them, however often the
        // corpse is hit.
        const std::array before{Rating(ann), Rating(ben), Rating(cat), Rating(dan)};
        Hit(ann, dan, first);
        Hit(ben, dan, second);
        Hit(cat, dan, 200);
        Hit(cat, dan, 200);  // into the corpse
        // Heard counts what has come since it was last asked, which is why 1 is right in all four
        // rounds.
        EXPECT_EQ(dan.Heard(died), 1);
        EXPECT_THAT(before,
                    ElementsAre(Rating(ann) - firstGains, Rating(ben) - secondGains, Rating(cat) - 10, Rating(dan) + 3))
            << first << " and " << second;
        Respawn(dan);
    }
    Pass(10);
    // 100 points of harm would be more than enough for a share in the kill if harm to oneself
    // counted. The change would then be -3 + 5 = 2 instead of -3.
    const double before = Rating(dan);
    Hit(dan, dan, 100);
    Hit(cat, dan, 200);
    EXPECT_EQ(Rating(dan), before - 3) << "nobody helps to kill themselves";
}

TEST_F(Shooters, HurtWhenDeadOnlyWithWhatIsInFlightAndNeverWhenImmortal) {
    Fall(ann);
    EXPECT_FALSE(ann.shooter->IsAlive());
    EXPECT_EQ(Rating(ann), -3);
    // Ann is dead by now. Her first hit is refused, but the rocket may have been on its way when
    // she fell, so ben is left with 150 - 20 = 130. Cat, being immortal, neither deals nor takes
    // harm.
    Hit(ann, ben, 10);
    Hit(ann, ben, 20, WeaponKey::RPG);
    cat.shooter->SetImmortal(true);
    Hit(cat, ben, 40);
    Hit(ben, cat, 40);
    EXPECT_EQ(std::pair(ben.Health(), cat.Health()), std::pair(130.f, 150.f));
}

TEST_F(Shooters, ForgedCallsChangeNothingForTheOthers) {
    Hit(ann, ben, 10);
    // The push is paid for in advance so that the forged pushes below are refused for their own
    // flaw and not for want of a shot.
    Attack(ann, WeaponKey::RPG);  // would pay for a push
    // Drops what ben has received so far; the loop below expects his list of calls to be empty
    // after each forgery.
    ben.Heard(0);
    PlayerNetworkShooter &own = *ann.shooter, &victim = *ben.shooter;
    const Vector3 nowhere{notANumber, 0, 0};
    const Ref<NetworkRoom> room = RoomOf(ann);
    const uint32_t damage = own.SendDemageServerRpc.Id(), shot = own.SendShotDataServerRpc.Id();
    // The room's current epoch goes with each shot. The entry with epoch - 1 stands for a shot
    // that was sent before the map changed.
    const uint32_t epoch = room->WeaponObjectEpoch();
    const auto m16 = WeaponKey::M16, rpg = WeaponKey::RPG;
    // The lambdas run later and in this order, on the same players, so whatever one of them
    // changed would still be there for the next. Keep that in mind when adding an entry.
    const std::pair<const char*, std::function<void()>> forgeries[]{
        {"damage from nowhere", [&] { Send(ann, own, damage, 5.f, nowhere, ben.Id(), rpg, DamageType::Crit); }},
        {"damage from another room", [&] { Hit(stranger, ben, 50, rpg); }},
        {"damage in another's name", [&] { Send(cat, own, damage, 5.f, Zero, ben.Id(), rpg, DamageType::Crit); }},
        {"a fall", [&] { Send(ann, own, damage, 5.f, Zero, ben.Id(), rpg, DamageType::Die); }},
        {"freeze from another room", [&] { Send(stranger, victim, sendMessage, int32_t(1), Vectors{{5, 0, 0}}); }},
        {"freeze that is no number", [&] { Send(ann, victim, sendMessage, int32_t(1), Vectors{nowhere}); }},
        {"unknown message", [&] { Send(ann, victim, sendMessage, int32_t(2), Vectors{}); }},
        {"respawn nowhere", [&] { Respawn(ann, nowhere); }},
        {"jump to nowhere", [&] { Send(ann, own, forcePosition, Zero, notANumber, 0.f); }},
        {"bullet ends nowhere", [&] { Send(ann, own, own.ReleaseBulletByIndexServerRpc.Id(), 1u, Vectors{nowhere}); }},
        {"shot of the last map", [&] { Send(ann, own, shot, m16, 0, 0u, Vectors{Up}, room, epoch - 1); }},
        {"shot without a direction", [&] { Send(ann, own, shot, m16, 0, 0u, Vectors{}, room, epoch); }},
        {"shot without a room", [&] { Send(ann, own, shot, m16, 0, 0u, Vectors{Up}, Ref<NetworkRoom>(), epoch); }},
        {"immortality", [&] { Send(ann, own, own.SetImmortalServerRpc.Id(), true); }},
        {"a shot of a weapon that isn't carried", [&] { Attack(ann, WeaponKey::SCAR); }},
        {"a weapon that doesn't exist", [&] { ReportHit(ann, ben, 5, WeaponKey(99)); }},
        {"push out of the map", [&] { Send(ann, victim, sendMessage, int32_t(0), Vectors{Up * 12.f, Right}); }},
        {"bullet ends in flames", [&] { Send(ann, own, own.ReleaseBulletByIndexServerRpc.Id(), 1u, Vectors(9, Up)); }},
        {"push without a direction", [&] { Send(ann, victim, sendMessage, int32_t(0), Vectors{}); }},
        {"freeze without a freeze ray", [&] { Send(ann, victim, sendMessage, int32_t(1), Vectors{{1, 0, 0}}); }},
        {"respawn of the living", [&] { Respawn(ben); }},
    };
    for (const auto& [name, forge] : forgeries) {
        forge();
        ben.client.Update();
        // Ben must receive no call whatever, not merely keep his health. Taking the list out
        // empties it for the next entry, so a failure is reported under the right name.
        EXPECT_THAT(std::exchange(ben.client.calls, {}), IsEmpty()) << name;
        EXPECT_EQ(ben.Health(), 140) << name;
    }

    // From here on the same calls are made with acceptable values, to show that the refusals above
    // were not for lack of a working call. A push of 11 upwards passes where 12 did not.
    Send(ann, victim, sendMessage, int32_t(0), Vectors{Up * 11.f, Right});
    Carry(ann, {FreezeRay, M16, SawedOff});
    Attack(ann, WeaponKey::FreezeRay);
    // One shot of the freeze ray pays for one freeze, so of these two only one arrives. Together
    // with the push ben hears 2 messages, and cat, to whom none was addressed, hears 0.
    for (float seconds : {1.3f, 1.4f}) Send(ann, victim, sendMessage, int32_t(1), Vectors{{seconds, 0, 0}});
    EXPECT_EQ(std::pair(ben.Heard(messageReceived), cat.Heard(messageReceived)), std::pair(2, 0));
    Send(ann, own, shot, m16, 0, 0u, Vectors{Up}, room, epoch);
    // A shot is shown to the others in the room, but neither to the shooter, who has already seen
    // it, nor to a player in another room.
    EXPECT_EQ(std::tuple(ann.Heard(shotShown), ben.Heard(shotShown), stranger.Heard(shotShown)), std::tuple(0, 1, 0));
    // Sends 11 and then 101 vectors; ben is to see just one of the two shots.
    for (size_t pellets : {10, 100}) Send(ann, own, shot, SawedOff, 0, 0u, Vectors(pellets + 1, Up), room, epoch);
    EXPECT_EQ(ben.Heard(shotShown), 1) << "a shot with more pellets than the gun has";
    Send(ann, own, own.ReleaseBulletByIndexServerRpc.Id(), 1u, Vectors{});
    EXPECT_EQ(ben.Heard(bulletEnded), 1);
    Send(ann, own, forcePosition, Up, 0.f, 0.f);
    EXPECT_EQ(ben.Heard(positionForced), 1);
}

// Five forged hits, one second apart, follow an honest one that leaves 50 health. None may change
// health, and none may restart the delay before healing.
TEST_F(Shooters, ForgedHitsHurtNobodyAndLetThemHeal) {
    Hit(ann, ben, 100);
    const std::pair<const char*, float> forgeries[]{{"healing", -50},
                                                    {"nothing", 0},
                                                    {"no number", notANumber},
                                                    {"more than the rifle has", 351},
                                                    {"endless", std::numeric_limits<float>::infinity()}};
    for (const auto& [name, damage] : forgeries) {
        Pass(1);
        Hit(ann, ben, damage);
        EXPECT_EQ(ben.Health(), 50) << name;
    }
    // By now 11 s have passed since the honest hit, but only 6 s since the last forged one. Full
    // health thus proves that the forged hits did not put off the healing, which takes more than 8
    // s after a hit that counts.
    Pass(6);
    EXPECT_EQ(ben.Health(), 150);
}

TEST_F(Shooters, DoToTheOthersWhatTheirAttacksPayFor) {
    // What one attack is worth: how many hits, pushes and freezes the server accepts for it. With
    // isForEach the numbers hold for each victim, otherwise both victims share them. For the RPG
    // that makes 2 hits and 2 pushes, for the SCAR 1 hit in all.
    const struct {
        WeaponKey weapon;
        int hits, pushes, freezes;
        bool isForEach = false;
    } cases[]{
        {SCAR, 1, 0, 0},
        {AWP, 1, 0, 0, true},
        {Remington870, 9, 0, 0},
        {ExoGun, 1, 0, 0, true},
        {EnergyRifle, 1, 0, 0},
        {Knife, 1, 0, 0, true},
        {Bow, 1, 0, 0},
        {Slingshot, 4, 0, 0},
        {RPG, 1, 1, 0, true},
        {FreezeRay, 1, 0, 1},
        {Grenade, 1, 0, 0, true},
        {Molotov, 18, 0, 0, true},
        {Chainsaw, 24, 0, 0, true},
        {FlashGrenade, 0, 0, 0},
    };
    for (const auto& [weapon, hits, pushes, freezes, isForEach] : cases) {
        // Claims far more than any attack in the table pays for: 30 hits of 1 point, 30 pushes and
        // 30 freezes against each of two victims. As each hit costs 1 health, the health lost
        // equals the number of hits accepted.
        const auto report = [&] {
            for (Player* victim : {&ben, &cat}) {
                for (int i = 0; i < 30; ++i) {
                    ReportHit(ann, *victim, 1, weapon);
                    Send(ann, *victim->shooter, sendMessage, int32_t{0}, Vectors{Up, Zero});
                    Send(ann, *victim->shooter, sendMessage, int32_t{1}, Vectors{Right});
                }
            }
        };
        // Measures and resets in one go: 300 is the full health of both victims, which is restored
        // after the loss is computed, and Heard starts counting anew. The bare call further down
        // uses this to discard leftovers.
        const auto count = [&] {
            const float lost = 300 - ben.Health() - cat.Health();
            for (Player* victim : {&ben, &cat}) victim->shooter->currentHealth.Set(150);
            return std::pair(lost, ben.Heard(messageReceived) + cat.Heard(messageReceived));
        };
        ann.shooter->SetImmortal(false);  // a new life
        Carry(ann, {weapon});
        Pass(10);
        count();
        // Without an attack, none of the claims may have an effect.
        report();
        EXPECT_EQ(count(), std::pair(0.f, 0)) << EnumName(weapon);
        // For some weapons the hits are reported before the attack itself. The server has to
        // credit them once the attack arrives, and still no more of them than it pays for.
        const bool hitsFirst = WeaponLimits::Of(weapon)->hitsFirst;
        if (hitsFirst) report();
        Attack(ann, weapon);
        if (!hitsFirst) report();
        const int bodies = isForEach ? 2 : 1;
        EXPECT_EQ(count(), std::pair(float(hits * bodies), (pushes + freezes) * bodies)) << EnumName(weapon);
    }
}

TEST_F(Shooters, HurtWhomTheyPush) {
    Carry(ann, {GrenadeLauncher});
    // Counts how many of six pushes reach ben when each is followed by a hit of the given damage.
    // His health is reset for each blast, because 6 * 25 = 150 would kill him.
    const auto countPushes = [&](float damage) {
        ben.Heard(messageReceived);
        for (int blast = 0; blast < 6; ++blast) {
            ben.shooter->currentHealth.Set(150);
            Attack(ann, GrenadeLauncher);
            Send(ann, *ben.shooter, sendMessage, int32_t{0}, Vectors{Up * 8.f, Zero});
            ReportHit(ann, ben, damage, GrenadeLauncher);
        }
        return ben.Heard(messageReceived);
    };
    EXPECT_EQ(countPushes(25), 6) << "at the rim of the blast";
    // Pushes whose blasts do hardly any harm are soon held back: two of the six get through. An
    // immortal victim can't be hurt, so below the missing harm is not held against the shooter.
    EXPECT_EQ(countPushes(1), 2);
    ben.shooter->SetImmortal(true);
    EXPECT_EQ(countPushes(0), 6);
}

TEST_F(Shooters, FreezeWithoutHarmWhereTheHostWantsIt) {
    Json balance = ParseJson(WeaponBalanceConfig::Export(WeaponCatalogue::Items()));
    // With no damage configured there is no harm to expect of a freeze, so all five freezes have
    // to pass, though no hit is reported with them.
    balance["Weapons"]["FreezeRay"]["Settings"]["Settings"]["Damage"]["Dmg"] = 0;
    WeaponLimits::Apply(WeaponCatalogue::Items(), ToText(balance));
    Carry(ann, {FreezeRay});
    for (int shot = 0; shot < 5; ++shot) {
        Attack(ann, FreezeRay);
        Send(ann, *ben.shooter, sendMessage, int32_t{1}, Vectors{Right});
    }
    EXPECT_EQ(ben.Heard(messageReceived), 5);
}

TEST_F(Shooters, HurtWithEndlessAmmunitionWhereTheHostWantsIt) {
    Json balance = ParseJson(WeaponBalanceConfig::Export(WeaponCatalogue::Items()));
    for (const char* weapon : {"RPG", "SCAR"}) {
        Json& ammo = balance["Weapons"][weapon]["Settings"]["Settings"]["Ammo"];
        // Both values are the largest 32-bit integer, and their sum, 4294967294, doesn't fit into
        // one. Code that adds them up has to cope with that, or the weapon would seem to have no
        // rounds.
        ammo["Capacity"] = ammo["Reserve"] = std::numeric_limits<int32_t>::max();
    }
    WeaponLimits::Apply(WeaponCatalogue::Items(), ToText(balance));
    ann.shooter->SetImmortal(false);  // a new life
    Carry(ann, {RPG, SCAR});
    Hit(ann, ben, 10, RPG);
    Hit(ann, ben, 10, SCAR);
    EXPECT_EQ(ben.Health(), 130);
}

TEST_F(Shooters, HaveTheRoundsOfOneLife) {
    // Counts the rockets that do harm in twenty attempts, 3 s apart. Health is set to 150 before
    // each, so exactly 140 afterwards means that this hit was accepted, whatever healing went on
    // meanwhile.
    const auto countRockets = [&] {
        int rockets = 0;
        for (int shot = 0; shot < 20; ++shot) {
            Pass(3);
            ben.shooter->currentHealth.Set(150);
            Hit(ann, ben, 10, RPG);
            rockets += ben.Health() == 140;
        }
        return rockets;
    };
    const std::vector loadout{RPG, P226, Knife, Grenade};
    EXPECT_EQ(countRockets(), 8);
    for (const WeaponKey weapon : {SCAR, Bow, P226}) {
        Carry(ann, {weapon});
        ben.shooter->currentHealth.Set(150);
        Hit(ann, ben, 10, weapon);
        EXPECT_EQ(ben.Health(), 140) << "a new weapon is loaded, however late in a life: " << EnumName(weapon);
    }
    // Taking up the old loadout in the same life must not refill the launcher, or swapping weapons
    // would give endless rockets. Only after the fall and the respawn are there 8 again.
    Carry(ann, loadout);
    EXPECT_EQ(countRockets(), 0);
    Fall(ann);
    Carry(ann, loadout);
    Respawn(ann);
    EXPECT_EQ(countRockets(), 8);
}

TEST_F(Shooters, WaitForTheirNextLife) {
    int lives = 0;
    // 300 rounds of 0.1 s are 30 s. One respawn in three seconds makes 10 of them, and the rest of
    // the margin below 20 is for those granted at once.
    for (int i = 0; i < 300; ++i) {
        Fall(ann);
        Respawn(ann);
        lives += ann.shooter->IsAlive();
        Pass(0.1);
    }
    EXPECT_LT(lives, 20) << "one in three seconds, and a few at once";
}

TEST_F(Shooters, TellOfTheirOwnHarmAtALimitedRate) {
    ben.Heard(0);
    // All 5000 calls go out before a single frame runs. Together they would cost 5 health, so
    // health above 149 means that fewer than 1000 were applied, and ben hears of fewer than 400.
    for (int i = 0; i < 5000; ++i) {
        ann.client.Call(*ann.shooter, ann.shooter->SendDamageFromOwnerServerRpc.Id(), 1e-3f, Zero, ann.Id(),
                        WeaponKey::None, DamageType::Default);
    }
    frames.Run(1);
    EXPECT_LT(ben.Heard(damaged), 400);
    EXPECT_GT(ann.Health(), 149);
}

TEST_F(Shooters, ChangeWeaponsAndFreezeAsOftenAsTheyLike) {
    constexpr uint8_t loadout = 9, states = 13, one = 1;
    // Runs a frame and adds up the bytes of the changes ben receives in it. The call whose result
    // is ignored clears away the traffic of the fifty choices before the measurement.
    const auto sentToBen = [&] {
        frames.Run(1);
        ben.client.Update();
        size_t bytes = 0;
        for (const Bytes& change : std::exchange(ben.client.changes, {})) bytes += change.size();
        return bytes;
    };
    for (int choice = 0; choice < 50; ++choice) {
        Carry(ann, {choice % 2 ? AWP : M16, P226, Knife, Grenade});
        Pass(0.1);
    }
    sentToBen();
    // 9000 writes arrive without a frame in between. A state that is added and cleared again
    // leaves nothing to tell, so ben gets less than 100 bytes, while ann stays connected and her
    // last weapon stands.
    for (int i = 0; i < 3000; ++i) {
        ann.client.Change(*ann.shooter, loadout, one, ListChangeKind::Value, uint8_t{0}, NetworkWeaponId{SCAR});
        ann.client.Change(*ann.shooter, states, one, ListChangeKind::Add, uint8_t{0}, PlayerStateNetworkDto({0, {Up}}));
        ann.client.Change(*ann.shooter, states, one, ListChangeKind::Clear);
    }
    EXPECT_LT(sentToBen(), 100u) << "only what has come of it";
    ann.client.Update();
    EXPECT_EQ(ann.client.goodbye, "");
    EXPECT_EQ(ann.shooter->_weaponSet[0].Key, SCAR);
}

// The rocket was fired before ann put the launcher away, so its hit still counts 10 s later. After
// that neither the RPG nor the M16 does harm, because she carries only the bow.
TEST_F(Shooters, HurtWithAWeaponThatIsPutAwayOnlyByWhatItHasFired) {
    Attack(ann, RPG);
    Carry(ann, {Bow});
    Pass(10);
    ReportHit(ann, ben, 10, RPG);
    EXPECT_EQ(ben.Health(), 140);
    Hit(ann, ben, 10, RPG);
    Hit(ann, ben, 10, M16);
    EXPECT_EQ(ben.Health(), 140);
}

TEST_F(Shooters, HurtNobodyFromOffTheMap) {
    constexpr uint8_t motion = 1;
    const auto stand = [&](const Vector3& position) {
        ann.client.Change(*ann.shooter, motion, PlayerMotionData{.position = position});
        frames.Run(1);
    };
    for (const Vector3& place : {Vector3(60, 0, 0), Vector3(0, 0, -60), Vector3(0, 850'000, 0)}) {
        // The rocket is fired from inside the map and so is paid for. What follows can then be
        // refused only because of where ann stands when she reports it.
        stand(Zero);
        Attack(ann, RPG);
        stand(place);
        ReportHit(ann, ben, 10, RPG);
        Send(ann, *ben.shooter, sendMessage, int32_t{0}, Vectors{Up, Zero});
        Hit(ann, ben, 10);
        EXPECT_EQ(ben.Health(), 150);
        EXPECT_EQ(ben.Heard(messageReceived), 0);
    }
    stand({20, 1, 20});
    Hit(ann, ben, 10);
    EXPECT_EQ(ben.Health(), 140);
}

TEST_F(Shooters, HurtAsFastAsTheirWeaponsAndNoFaster) {
    Carry(ann, {SCAR});
    // 18 * 1.7 * 1.75 = 53.55, so three such hits would kill. That is why health is restored
    // before each shot.
    constexpr float most = 18 * 1.7f * 1.75f;  // to the head, with the bonus of new players
    // A line that has stalled delivers a whole magazine at once.
    for (int shot = 0; shot < 30; ++shot) {
        ben.shooter->currentHealth.Set(150);
        Hit(ann, ben, most, SCAR);
        EXPECT_EQ(ben.Health(), 150 - most) << shot;
    }
    Pass(10);
    int hits = 0;
    // 120 more shots are tried, and between 81 and 104 of them have to count: some must be
    // refused, but not so many that honest fire would suffer.
    for (int shot = 0; shot < 120; ++shot) {
        ben.shooter->currentHealth.Set(150);
        Hit(ann, ben, most, SCAR);
        hits += ben.Health() < 150;
    }
    EXPECT_LT(hits, 105);
    EXPECT_GT(hits, 80) << "as many as the reserve and these five seconds allow";
}

TEST_F(Shooters, AreJudgedByTheRemoteBalance) {
    Json balance = ParseJson(WeaponBalanceConfig::Export(WeaponCatalogue::Items()));
    // Lowers the base damage to 10 and thereby the most a hit may do: 35 is accepted and leaves
    // 115, while 36 is refused outright rather than cut down to 35.
    balance["Weapons"]["AWP"]["Settings"]["Settings"]["Damage"]["Dmg"] = 10;
    WeaponLimits::Apply(WeaponCatalogue::Items(), ToText(balance));
    Hit(ann, ben, 36);
    EXPECT_EQ(ben.Health(), 150);
    Hit(ann, ben, 35);
    EXPECT_EQ(ben.Health(), 115);
    // A balance that can't be used throws, and the limits applied before must remain in place.
    EXPECT_ANY_THROW(WeaponLimits::Apply(WeaponCatalogue::Items(), R"({"SchemaVersion": 4})"));
    EXPECT_TRUE(WeaponLimits::Of(WeaponKey::AWP)) << "as before";
}

TEST_F(Shooters, AreDroppedForWhatNoClientWrites) {
    using enum ListChangeKind;
    constexpr uint8_t motion = 1, weapon = 3, states = 13, one = 1;
    const std::pair<const char*, std::function<void(Player&)>> writes[]{
        {"five hundred weapons", [&](Player& player) { Carry(player, std::vector(500, WeaponKey::M16)); }},
        {"a weapon that doesn't exist", [&](Player& player) { Carry(player, {WeaponKey(99)}); }},
        {"a place that is no number",
         [&](Player& player) {
             player.client.Change(*player.shooter, motion, PlayerMotionData{.position = {notANumber, 0, 0}});
         }},
        {"a slot that no loadout has",
         [&](Player& player) { player.client.Change(*player.shooter, weapon, int32_t{99}); }},
        {"an unknown state",
         [&](Player& player) {
             player.client.Change(*player.shooter, states, one, Add, uint8_t{0}, PlayerStateNetworkDto({7, {}}));
         }},
        {"a freeze with more than its time",
         [&](Player& player) {
             const PlayerStateNetworkDto state({PlayerState::Frozen, Vectors(2, Up)});
             player.client.Change(*player.shooter, states, one, Add, uint8_t{0}, state);
         }},
    };
    for (const auto& [name, write] : writes) {
        // Each write costs its player the connection, so each entry needs a newcomer. Ben's
        // changes are cleared after the join, so that only what follows the write is counted.
        Player& modified = Join(GameModeType::Deathmatch);
        ben.client.Update();
        ben.client.changes.clear();
        write(modified);
        Pass(0.2);
        modified.client.Update();
        EXPECT_FALSE(modified.client.goodbye.empty()) << name;
        ben.client.Update();
        EXPECT_LT(ben.client.changes.size(), 40u) << name;
    }
}

TEST_F(Shooters, AreSafeFromAnythingThatAnUnarmedClientSays) {
    // With bare fists and 16 s without an attack, ann has nothing left that could pay for harm, so
    // any harm done below would come from a forged call.
    Carry(ann, {WeaponKey::Fists});
    Pass(16);
    test::ModifiedClient modified(1);
    auto& room = RoomOf<NetworkRoomDeathmatch>(ann);
    // The identifiers and objects are real ones, including a player of another room, so that the
    // random arguments also get past the checks for unknown targets.
    modified.players = {0, ann.Id(), ben.Id(), cat.Id(), dan.Id(), stranger.Id()};
    modified.objects = {room, *ann.shooter, *ben.shooter};
    const auto say = [&](NetworkBehaviour& object, auto& call) { modified.Send(ann.client, object, call); };
    // 1000 rounds of 14 calls each, with a frame after every round. Ann must still be connected at
    // the end, and each row of the score must equal a new one that has just its NetworkID.
    for (int round = 0; round < 1000; ++round) {
        PlayerNetworkShooter& own = *ann.shooter;
        say(own, own.SendDemageServerRpc);
        say(own, own.RespawnOwnerServerRpc);
        say(own, own.SendShotDataServerRpc);
        say(own, own.ReleaseBulletByIndexServerRpc);
        say(own, own.ChangeSkinServerRpc);
        say(own, own.AddCashBufferServerRpc);
        say(room, room.OnPlayerDieServerRpc);
        say(room, room.AddVoteServerRpc);
        say(room, room.RegisterWeaponProfileServerRpc);
        say(room, room.RegisterWeaponObjectServerRpc);
        say(room, room.UpdateWeaponObjectServerRpc);
        say(room, room.UpdateWeaponEventServerRpc);
        say(room, room.TriggerInteractableIntServerRpc);
        ann.client.Call(*ben.shooter, sendMessage, modified.Any<int32_t>(), modified.Any<Vectors>());
        frames.Run(1);
    }
    ann.client.Update();
    EXPECT_EQ(ann.client.goodbye, "");
    EXPECT_EQ(ben.Heard(messageReceived), 0);
    for (const Player* player : {&ben, &cat, &dan}) EXPECT_EQ(player->Health(), 150);
    for (const NetworkRaitingValues& row : room.raiting) EXPECT_EQ(row, NetworkRaitingValues{row.NetworkID});
}

TEST(ShooterRewards, ArePaidOnceAndHandThePenaltyBack) {
    test::Stage stage;
    RatingCalculator::SetConfig(JObjectRatingConfig{1000, 10, 0.5f, 2}, {}, {});
    // The number of the last finished match ends up in the name of the event checked below, which
    // closes with _2.
    const_cast<AnalyticsContext&>(AnalyticsContext::Instance()).lastFinishedMatch.matchNumber = 2;
    PlayerProgress& progress = DataBase::PlayerData().progress;
    const int32_t cash = progress.resource.GetAmmount(ResourceType::Obolin);
    const int32_t gems = progress.resource.GetAmmount(ResourceType::Gem);
    auto& shooter = SceneObject::Create("Shooter").Add<PlayerNetworkShooter>();
    shooter.InitServer({.rating = 1000}, {}, 0, 1000, "room", 1);
    // The penalty is taken at the start, 1000 - 30 = 970, and handed back with the result.
    shooter.SetPinaltyRating();
    EXPECT_EQ(progress.playerRating, 970);

    shooter.AddCashBuffer(25);
    shooter.AddHardCurrencyBuffer(3);
    shooter.AddRaitingBuffer(12.5f);
    shooter.SaveFinishResult();
    // Only one of the three calls may pay: gems grow by 3, not 9. The rating becomes 1000 + 12 =
    // 1012, with the half point of 12.5 dropped.
    for (float coefficient : {0.f, 1.f, 0.5f}) shooter.ApplyResult(coefficient);
    EXPECT_EQ(progress.playerRating, 1012);
    EXPECT_EQ(progress.resource.GetAmmount(ResourceType::Obolin), cash + 25 + 12);
    EXPECT_EQ(progress.resource.GetAmmount(ResourceType::Gem), gems + 3);
    EXPECT_TRUE(AnalyticsSave::HasEvent("NEWCOMER_TARGET_REWARD_APPLIED_2"));

    // Far below what 16 bits hold, where plain truncation would wrap it to 25536. It has to stop
    // at -32767, one above the lowest value.
    shooter.AddRaitingBuffer(-40'000);
    shooter.SaveFinishResult();
    EXPECT_EQ(shooter.raitingBuffer.Value(), -32767) << "not the mark of an undecided result";

    // The first room has been paid out already, so ApplyResult returns false and adds nothing; the
    // second is new and pays 25 and 3. The rating counts from the 1000 given to InitServer,
    // otherwise the second would reach 1024.
    for (const char* room : {"room", "next room"}) {
        auto& back = SceneObject::Create("Shooter").Add<PlayerNetworkShooter>();
        back.InitServer({.rating = 1000}, {}, 0, 1000, room, 1);
        back.SetPinaltyRating();
        back.AddCashBuffer(25);
        back.AddHardCurrencyBuffer(3);
        back.AddRaitingBuffer(12);
        back.SaveFinishResult();
        const bool isNew = std::string_view(room) == "next room";
        EXPECT_EQ(back.ApplyResult(1), isNew);
        EXPECT_EQ(progress.playerRating, 1012) << "the rating that the match began with, and its result";
        EXPECT_EQ(progress.resource.GetAmmount(ResourceType::Obolin), cash + 37 + (isNew ? 25 : 0));
        EXPECT_EQ(progress.resource.GetAmmount(ResourceType::Gem), gems + 3 + (isNew ? 3 : 0));
    }
}

TEST(PlayerStates, KeepFortyTwoVectorsAndLeaveTheStreamInStep) {
    test::LogRecorder log;
    EXPECT_EQ(PlayerStateNetworkDto({7, Vectors(43, Up)}).ToPlayerState(), (PlayerState{7, Vectors(42, Up)}));
    Bytes bytes;
    // Writes the fields of a state by hand, with more vectors than it keeps. The reader has to
    // consume all 50 and keep 42; if it stopped after 42, next would get bytes of a vector instead
    // of 99. Each of the two cuts logs one error.
    NetworkSerializer::Writing(bytes).Write(int32_t(7), Vectors(50, Up), int32_t(99));
    PlayerStateNetworkDto state;
    int32_t next = 0;
    NetworkSerializer::Reading(bytes).Fields(state, next);
    EXPECT_EQ(std::pair(state.Data().size(), next), std::pair(size_t(42), 99));
    EXPECT_EQ(log.Errors().size(), 2u);
}

}  // namespace
