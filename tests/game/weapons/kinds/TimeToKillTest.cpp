// The balance of the guns, measured: how long each takes to kill a standing player with body shots. Prints its table.
#include "engine/math/Random.h"
#include "game/weapons/core/data/GunData.h"
#include "game/weapons/kinds/guns/AWP.h"
#include "game/weapons/kinds/guns/GunStandard.h"
#include "game/weapons/kinds/guns/Shotguns.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

using namespace engine;
using namespace engine::test;

namespace {

// Times one gun against one target at a time. Measure picks the way to fire from the weapon in
// hand, so the gun must be equipped before the call.
class TimeToKill : public ArmedPlayer {
protected:
    static constexpr float health = 150;
    // In seconds. A gun that has not killed by then is entered with this time, which also ends the
    // loop for guns that cannot reach the target.
    static constexpr double giveUp = 6;
    static constexpr float distances[] = {5, 18, 45};

    /// From the first press. Beyond the nearest distance the player aims, or draws fully.
    double Measure(float distance) {
        Victim& victim = AddVictim(Eye() + Forward * distance, {0.6f, 1.5f, 0.3f});
        const bool aims = distance > distances[0];
        const float pullTime = PullTime();
        weapons->ResetWeapons();
        // A negative pitch looks up, hence the sign.
        Look(0, -Elevation(distance, aims));
        // Guns that are not drawn are aimed before the clock starts, so raising the sights costs
        // them nothing. Drawing does count, as it is part of every shot.
        if (aims && pullTime == 0) Hold(false, true), Wait(0.3);

        const double start = Time::Now();
        auto isOver = [&] { return victim.Total() >= health || Time::Now() - start >= giveUp; };
        // The order of the branches matters: drawn guns come first, then the AWP, and the last
        // branch simply holds the button. Each wait also ends on isOver, so the measured time does
        // not run on after the kill.
        while (!isOver()) {
            if (aims && pullTime > 0) {
                Hold(false, true), WaitUntil(isOver, pullTime), Release();
                WaitUntil([&] { return isOver() || Weapon().State() == WeaponState::ReadyToAttack; });
            } else if (Is<WeaponSpace::AWP>()) {  // hopeless without its scope, which each shot leaves
                Hold(false, true);
                WaitUntil([&] { return isOver() || Weapon().IsAiming(); });
                if (!isOver()) Tap();
            } else if (NeedsPresses(aims)) {
                // The two changes of the button take a frame each. With 8 more frames that makes
                // 10, a sixth of a second.
                Hold(true, aims), Hold(false, aims), WaitUntil(isOver, 1.0 / 6 - 2 * frame);  // six a second
            } else {
                Hold(true, aims), WaitUntil(isOver);
            }
        }
        const double time = std::min(Time::Now() - start, giveUp);
        Release();
        // The next target may stand farther along the same line, where this one would catch its
        // shots.
        victim.Object().Destroy();
        // Lets 1.2 s pass in coarse frames between two measurements.
        stage.frames.Run(12, 0.1);
        return time;
    }

private:
    template <class Kind>
    bool Is() const {
        return dynamic_cast<const Kind*>(&Weapon());
    }
    // Guns that are clicked again for each shot. The revolver belongs here only while aiming, and
    // its button is held otherwise.
    bool NeedsPresses(bool aims) const {
        return Is<WeaponSpace::P226>() || Is<WeaponSpace::M16>() || Is<WeaponSpace::SawnOff>() ||
               (Is<WeaponSpace::Revolver>() && aims);
    }

    // Reads one value from the data of a bow or a slingshot. These are separate types, so the
    // reader is a generic lambda and the field has to exist in both. Other guns get the fallback.
    template <class Read>
    float OfDrawnGun(float otherwise, Read read) const {
        if (auto* bow = dynamic_cast<GunBowData*>(&Weapon().Data())) return read(*bow);
        if (auto* slingshot = dynamic_cast<GunSlingshotData*>(&Weapon().Data())) return read(*slingshot);
        return otherwise;
    }
    float PullTime() const {
        return OfDrawnGun(0, [](auto& data) { return data.pullTime; });
    }

    /// In degrees, against the drop of a projectile.
    float Elevation(float distance, bool isDrawn) const {
        auto* flight = Weapon().Data().settings.GetSetting<WSettings::Ballistic>();
        if (!flight) return 0;
        const float speed =
            flight->speed * (isDrawn ? OfDrawnGun(1, [](auto& data) { return data.pullPowerMultiplier; }) : 1);
        // On level ground the range is speed² * sin(2 * angle) / gravity, solved here for the
        // angle. With gravity 10, speed 50 and 45 m, asin(450 / 2500) is about 10.4 degrees, and
        // half of that is 5.2. The cap at 1 keeps asin defined beyond the greatest range and gives
        // 45 degrees there.
        return glm::degrees(std::asin(std::min(1.0f, std::abs(flight->gravity) * distance / (speed * speed)))) / 2;
    }
};

TEST_F(TimeToKill, NoGunIsBestEverywhereAndNoneIsUseless) {
    constexpr int trials = 3;
    // A fixed seed, so that whatever draws from the shared generator repeats from run to run.
    Random::Shared() = Random(1);
    const WeaponSet& all = DataBase::StaticData().weaponStorege->Weapons();
    for (const WeaponItems* slot : {&all.main, &all.secondary}) {
        std::map<WeaponKey, std::array<double, 3>> times;
        for (const auto& item : *slot) {
            Equip(item->key);
            auto& row = times[item->key];
            // Nine runs go through the three distances in turn. Each adds a third of its time, so
            // a cell ends as the mean of three.
            for (int i = 0; i < 3 * trials; ++i) row[i % 3] += Measure(distances[i % 3]) / trials;
            fmt::print("{:16} {:5.2f} {:5.2f} {:5.2f}\n", EnumName(item->key), row[0], row[1], row[2]);
        }

        // Main and secondary guns are judged apart. The fastest gun at each distance enters the
        // set, and more than one entry means that no gun wins at all three.
        std::set<WeaponKey> winners;
        for (int at = 0; at < 3; ++at) {
            winners.insert(std::ranges::min_element(times, {}, [at](auto& gun) { return gun.second[at]; })->first);
        }
        EXPECT_GT(winners.size(), 1);
        for (const auto& [key, row] : times) {
            if (key == WeaponKey::FreezeRay) continue;  // it sets up the kill for another gun
            // Being quick at one distance is enough, since the best of the three times is
            // compared.
            EXPECT_LT(std::ranges::min(row), 2.5) << EnumName(key);
        }
    }
}

}  // namespace
