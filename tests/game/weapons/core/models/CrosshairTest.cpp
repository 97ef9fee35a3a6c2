/*
 * Checks how the crosshair switcher picks, scales, fades and spreads the crosshair on a player
 * object. A test selects a type, runs frames to let the animation move and then reads the parts of
 * the current crosshair. Scale depends on the screen size at the time of a change, and the fade
 * depends on the view type.
 */
#include "content/weapons/Armoury.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Picture.h"
#include "game/character/view/ViewChanger.h"
#include "tests/support/Frames.h"

using namespace engine;

class CrosshairTest : public testing::Test {
protected:
    // The last visible part stands for the whole crosshair, here and in Distance, so a crosshair
    // must be selected first.
    float Alpha() const { return switcher.Current()->_visibleParts.back()->color.a; }
    float Distance() const { return Length(switcher.Current()->_visibleParts.back()->Rect().AnchoredPosition()); }

    test::Frames frames;
    // Declared before the switcher, so that it also records what is logged while the crosshairs
    // are created.
    test::LogRecorder log;
    CrosshairSwitcher& switcher = Content::AddCrosshairs(SceneObject::Create("Player"));
};

TEST_F(CrosshairTest, ShowsOneAtATimeScaledToTheScreen) {
    Screen::Set({1280, 720});
    switcher.ChangeCrosshair(CrosshairType::Standard);
    const Ref<Crosshair> standard = switcher.Current();
    EXPECT_FLOAT_EQ(standard->_visibleParts[0]->Object().LocalScale().x, 1.5f);

    Screen::Set({2560, 1440});
    // Choosing the present type again returns without rescaling, so the 1.5 of the smaller screen
    // stays. A real change applies the new screen size to the crosshair that is being hidden as
    // well.
    switcher.ChangeCrosshair(CrosshairType::Standard);
    EXPECT_FLOAT_EQ(standard->_visibleParts[0]->Object().LocalScale().x, 1.5f) << "the same type changes nothing";
    switcher.ChangeCrosshair(CrosshairType::Throwing);
    EXPECT_FLOAT_EQ(standard->_visibleParts[0]->Object().LocalScale().x, 1);
    EXPECT_FALSE(standard->Object().IsActive());

    switcher.ChangeCrosshair(CrosshairType::None);
    EXPECT_FALSE(switcher.Object().GetInChildren<Crosshair>());
    EXPECT_THAT(log.Errors(), testing::IsEmpty());

    // With one crosshair left in the list, a type that is not found falls back to it and logs the
    // fact.
    switcher._crosshairs = {standard};
    switcher.ChangeCrosshair(CrosshairType::Borders);
    EXPECT_EQ(switcher.Current(), standard);
    EXPECT_TRUE(log.Contains("No crosshair with type Borders found!"));
}

TEST_F(CrosshairTest, FadesInTheScopeOnlyInFirstPerson) {
    switcher.ChangeCrosshair(CrosshairType::Borders);
    // Lets the crosshair finish appearing, so that the alpha starts from 1.
    frames.Run(11);
    CrosshairSwitcher::SetViewType(ViewType::TPS);
    switcher.SetVisibleInScope(false);
    frames.Run(5);
    EXPECT_EQ(Alpha(), 1);

    CrosshairSwitcher::SetViewType(ViewType::FPS);
    // Asked again, because the request made in third person had no effect. Five frames bring the
    // fade to half, and six more end it.
    switcher.SetVisibleInScope(false);
    frames.Run(5);
    EXPECT_NEAR(Alpha(), 0.5f, 0.01f);
    frames.Run(6);
    EXPECT_EQ(Alpha(), 0);
}

TEST_F(CrosshairTest, FollowsTheSpreadAndWidensWithAShot) {
    switcher.ChangeCrosshair(CrosshairType::Standard);
    switcher.SetSpread(3);
    frames.Run(30);
    // The resting distance is the spread times the crosshair's own multiplier. A shot pushes the
    // parts out by more than a fifth of it, after which they return to the same place.
    const float atRest = 3 * switcher.Current()->_distanceMultiplier;
    EXPECT_NEAR(Distance(), atRest, 0.01f);
    switcher.PlayAttackAnimation();
    frames.Run(4);
    EXPECT_GT(Distance(), atRest * 1.2f);
    frames.Run(40);
    EXPECT_NEAR(Distance(), atRest, 0.01f);
}
