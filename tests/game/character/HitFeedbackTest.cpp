/*
 * Feeds hits and kills to a hit controller through events and checks which marker and which sound
 * come out. The fixture hands it a weapon and an attack; tests raise hits on that attack or kills
 * on the kill manager, and Feedback runs the frames and turns the outcome into one string. Events
 * of one frame compete with each other, so those that belong together have to be raised before
 * Feedback is called.
 */
#include "engine/audio/Waves.h"
#include "engine/scene/Scenes.h"
#include "game/character/OwnerShooterHitController.h"
#include "tests/support/Frames.h"

namespace {

using namespace engine;

class HitFeedback : public testing::Test {
protected:
    HitFeedback() {
        AudioSource& source = object.Add<AudioSource>();
        auto& player = object.Add<AudioPlayer>();
        player._audio = source;
        object.Add<OwnerShooterHitController>([&](OwnerShooterHitController& feedback) {
            feedback._audioPlayer = player;
            feedback._weaponsController = weapons;
            feedback._normalMarker = MakeMarker("Normal");
            feedback._critMarker = MakeMarker("Crit");
            feedback._hit.clips = {Sound("hit")};
            feedback._hitCrit.clips = {Sound("crit")};
            feedback._hitKill.clip = Sound("kill");
        });
        // The order matters: the weapon announces the attack, so the controller has to know the
        // weapon first. Hits are then raised on this same attack.
        weapons.OnChangeWeaponSetEvent.Raise({{.weapon = weapon}, {}});
        weapon.OnCreateAttackEvent.Raise(attack);
    }

    static AudioClipPtr Sound(const char* name) { return AudioClip::Create(name, 1, waves::Noise()); }
    static Ref<HitMarker> MakeMarker(const char* name) {
        SceneObject& marker = SceneObject::Create(name);
        return marker.Add<HitMarker>([&](HitMarker& made) {
            made._transparencyCurve = Curve::Linear(0, 1, 1, 1);
            made._visibilityTime = 0.05f;
            made._markerPartsContainer = SceneObject::Create("Parts", &marker);
        });
    }

    void Hit(bool isCrit) { attack.OnHitAttackEvent.Raise({.damage = {10, isCrit}}); }
    static void Kill(DamageType type, bool isMe = true) {
        KillManager::OnPlayerMadeKill().Raise({.damageType = type, .isMe = isMe});
    }
    /// The markers that a frame shows, and the sound that is there a moment later.
    std::string Feedback() {
        frames.Run(1);
        std::string seen;
        for (const auto& marker : Scenes::FindAll<HitMarker>()) {
            if (marker->_markerPartsContainer->IsActive()) seen += marker->Object().name + " ";
        }
        // Cuts off what has sounded so far, so the list below holds just what starts in the next
        // seven frames.
        object.Get<AudioSource>()->Stop();
        frames.Run(7);
        for (const auto& clip : object.Get<AudioSource>()->Sounding()) seen += clip->name;
        return seen;
    }

    test::Frames frames;
    SceneObject& object = SceneObject::Create("Player");
    WeaponsController& weapons = object.Add<WeaponsController>();
    WeaponOwner& weapon = SceneObject::Create("Gun").Add<WeaponOwner>();
    WeaponSpace::Attack attack;
};

TEST_F(HitFeedback, ShowsTheBestOfAFrame) {
    Hit(false);
    EXPECT_EQ(Feedback(), "Normal hit");
    // The critical hit is neither first nor last, so only its rank can make it win.
    for (bool isCrit : {false, true, false}) Hit(isCrit);
    EXPECT_EQ(Feedback(), "Crit crit");
    Kill(DamageType::Default);
    Hit(true);
    // The kill's sound beats that of the critical hit, and the marker follows the kill's type, not
    // the hit's.
    EXPECT_EQ(Feedback(), "Normal kill");
    Kill(DamageType::Crit);
    EXPECT_EQ(Feedback(), "Crit kill");
    Kill(DamageType::Crit, false);
    EXPECT_EQ(Feedback(), "") << "somebody else's";
}

TEST_F(HitFeedback, AKillOutshinesHitsForAMoment) {
    Kill(DamageType::Default);
    frames.Run(4);
    Hit(true);
    // The kill's marker has run out its 0.05 seconds by now, and the critical hit may not bring up
    // its own.
    EXPECT_EQ(Feedback(), "kill");
    Hit(false);
    EXPECT_EQ(Feedback(), "Normal hit");
}

}  // namespace
