#include "content/places/Dummies.h"
#include "engine/ui/Label.h"
#include "game/input/AutoCombatTarget.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/weapons/views/thirdperson/WeaponModelTPS.h"
#include "game/world/training/DPSCounter.h"
#include "game/world/training/Mannequin.h"
#include "game/world/training/MannequinPatrol.h"
#include "tests/game/support/Playground.h"

namespace engine::test {

using namespace Content;

class Training : public Playground {
protected:
    static bool Hit(Unit& unit, float damage) { return unit.Object().Get<HitBoxesOwner>()->Hit({{damage}, Feet()}); }
};

TEST_F(Training, UnitsDieTakeNoMoreHitsAndComeBack) {
    std::vector<Ref<Unit>> units;
    Enter([&](SceneObject& place) {
        units = {AddDummy(place, Forward * 5.f, 180), AddTarget(place, Right * 5.f, 0, 1)};
    });
    for (const auto& unit : units) {
        SCOPED_TRACE(unit->_name);
        EXPECT_TRUE(Hit(*unit, 1000));
        Run(unit->_resetDelay - 0.1);
        EXPECT_FALSE(Hit(*unit, 1));
        EXPECT_FALSE(unit->_autoCombatTarget->IsActive());
        Run(0.2);
        EXPECT_TRUE(unit->_autoCombatTarget->IsActive());
        EXPECT_TRUE(Hit(*unit, 1));
        EXPECT_EQ(unit->VitalSigns().Health(), unit->VitalSigns().MaxHealth() - 1);
    }
}

TEST_F(Training, AFallenPatrolStaysOnTheGround) {
    Ref<Mannequin> dummy;
    Enter([&](SceneObject& place) {
        dummy = AddPatrollingDummy(place, {-4, 0, 5}, {4, 0, 5}).Object().Get<Mannequin>();
        dummy->_isResetAfterDie = false;
    });
    Run(1);
    Hit(*dummy, 1000);
    Run(5);
    EXPECT_LT(dummy->_mannequinObject->Find("Hips")->Position().y, 0.4f);
}

TEST_F(Training, APatrolWalksPausesTurnsAndStandsWhileFrozenOrDead) {
    Ref<MannequinPatrol> patrol;
    Enter([&](SceneObject& place) {
        patrol = AddPatrollingDummy(place, {0, 0, 5}, {4, 0, 5});
        patrol->_endPauseRange = {1, 0};
        patrol->_lookPoint = AddGroup(place, "Watched", {4, 0, 0});
    });
    SceneObject& object = patrol->Object();
    Mannequin& dummy = *object.Get<Mannequin>();
    EXPECT_TRUE(object.GetInChildren<WeaponModelTPS>());
    Run(1.8);
    EXPECT_NEAR(object.Position().x, 4, 0.01f);
    EXPECT_LT(Angle(object.Forward(), -Forward), 1);
    Run(0.7);
    EXPECT_NEAR(object.Position().x, 2, 0.3f);

    dummy.FreezeController().FreezeIntoIceBlock(1);
    dummy.FreezeController().FreezeIntoIceBlock(9);
    Run(0.9);
    EXPECT_NEAR(object.Position().x, 2, 0.3f);
    EXPECT_FALSE(Hit(dummy, 1));
    Run(0.4);
    EXPECT_LT(object.Position().x, 1.5f);

    EXPECT_TRUE(Hit(dummy, 1000));
    Run(0.1);
    const Vector3 fell = object.Position();
    Run(2);
    EXPECT_TRUE(Same(object.Position(), fell));
}

TEST_F(Training, TheMeterSumsASeriesAndForgetsItAfterAPause) {
    Ref<Mannequin> dummy;
    Enter([&](SceneObject& place) {
        dummy = AddDummy(place, Forward * 5.f, 180);
        AddDamageMeter(*dummy, 3);
    });
    const DPSCounter& meter = *Scenes::FindFirst<DPSCounter>();
    const auto shown = [&] {
        return meter._panel->IsActive() ? meter._textMaxDamage->Text() + ", " + meter._textTotalDamage->Text() : "";
    };
    struct Step {
        double pause;
        float damage;
        const char* expected;
    };
    EXPECT_EQ(shown(), "");
    for (const Step& step :
         {Step{0, 10, "10, Total: 10"}, Step{0.2, 7.6f, "18, Total: 17.6"}, Step{3.8, 20, "10, Total: 37.6"},
          Step{4, 0.3f, "5, Total: 37.9"}, Step{5.2, 3, "3, Total: 3"}}) {
        Run(step.pause);
        Hit(*dummy, step.damage);
        EXPECT_EQ(shown(), step.expected);
    }
    Run(5.2);
    EXPECT_EQ(shown(), "");
}

}  // namespace engine::test
