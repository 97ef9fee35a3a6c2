/*
 * Tests the touch controls from finger to input record: buttons, the movement stick, the trail of
 * dots, the pad for looking around and the button that does both. The fixture builds the widgets
 * by hand on a canvas as large as the screen, so one unit is one pixel, and initializes the mobile
 * listener. A widget reports to its own subscribers and, once handed to the Motion, Rotation or
 * Weapon part of the listener, also to the static records, provided its input group is switched
 * on. Fingers send touches and let frames pass, since much of the state moves on frame by frame.
 */
#include "engine/draw/Screen.h"
#include "engine/ui/events/EventSystem.h"
#include "game/input/InputListenerInitializer.h"
#include "game/input/touch/ButtonJoystick.h"
#include "game/input/touch/InputListeneerMobile.h"
#include "tests/support/Finger.h"

namespace {

using namespace engine;

class TouchControls : public testing::Test {
protected:
    TouchControls() {
        Screen::Set({2000, 1000});
        SceneObject::Create("Events").Add<EventSystem>();
        canvas = Canvas::Create("Canvas", {2000, 1000}).Object();
        SceneObject::Create("Input").Add<InputListenerInitializer>().Init();
        // The cast gives null if the initializer has made another kind of listener, and the tests
        // that use it rely on getting this one.
        input = dynamic_cast<InputListeneerMobile*>(InputListeneer::Instance());
    }

    /// A touchable widget.
    SceneObject& Area(Anchor corner, const Vector2& size) {
        SceneObject& area = Rectangle::Create("Area", canvas.Get(), Placement::At(corner, {0, 0}, size)).Object();
        // The picture gives the widget something a touch can hit.
        area.Add<Picture>();
        return area;
    }
    template <class T>
    T& MakeButton() {
        // The parts are set in the callback handed to Add, so the button is wired up by the time
        // Add returns.
        return Area(Anchor::BottomRight, {100, 100}).Add<T>([](T& button) {
            SceneObject& object = button.Object();
            button._moveIcon = Rectangle::Create("Icon", &object);
            button._bgIcon = SceneObject::CreateInactive("Ring", &object);
            button._maxOffset = 30;
        });
    }
    Joystick& MakeStick() {
        // Covers the left 900 pixels of the screen. The caller still has to hand the stick to the
        // listener if it should move the player.
        return Area(Anchor::BottomLeft, {900, 1000}).Add<Joystick>([](Joystick& stick) {
            SceneObject& object = stick.Object();
            stick._joystickIndicator = Rectangle::Create("Resting", &object);
            stick._offsetIndicator = Rectangle::Create("Trail", &object).Object().Add<OffsetIndicator>([](auto& trail) {
                for (int i = 0; i < 5; ++i) {
                    SceneObject& dot = Rectangle::Create("Dot", &trail.Object()).Object();
                    trail._points.push_back(dot.Add<Picture>());
                }
            });
        });
    }

    TouchPad& MakePad() {
        // Covers x from 1100 to 2000 and y from 100 to 1000, which leaves the lower right corner
        // to the buttons. Unlike the other helpers, this one connects the widget and switches on
        // its input group.
        auto& pad = Area(Anchor::TopRight, {900, 900}).Add<TouchPad>([](TouchPad& made) {
            made._pointer = Rectangle::Create("Pointer", &made.Object()).Object();
        });
        input->Rotation.SetRotationTouchPad(pad);
        InputListeneer::Switch(PlayerInputType::Rotation, true);
        return pad;
    }

    test::Frames frames;
    Ref<SceneObject> canvas;
    InputListeneerMobile* input = nullptr;
};

TEST_F(TouchControls, AButtonIsHeldOrSwitches) {
    auto& button = MakeButton<ButtonJoystick>();
    const InputButton down{.pressDown = true, .pressed = true}, held{.pressed = true}, up{.pressUp = true}, none;
    std::vector<InputButton> told;
    int clicks = 0;
    button.OnChabgeEvent.Subscribe(button, [&](const InputButton& state) { told.push_back(state); });
    button.OnClickEvent.Subscribe(button, [&] { ++clicks; });
    test::Finger finger(frames);
    finger.Press(button.Object());
    frames.Run(3);
    // Outside toggle mode a click is counted on lifting, not while the finger is down.
    EXPECT_EQ(clicks, 0);
    finger.Lift();
    EXPECT_EQ(told, (std::vector{down, held, up, none}));
    EXPECT_EQ(clicks, 1);

    button.SetToggleMode(true);
    told.clear();
    finger.Tap(button.Object());
    // In toggle mode the button stays held after the finger has gone.
    EXPECT_EQ(told, (std::vector{down, held}));
    EXPECT_EQ(clicks, 2);
    finger.Tap(button.Object());
    EXPECT_EQ(told, (std::vector{down, held, up, none}));
    // The tap that switches the button off isn't a click.
    EXPECT_EQ(clicks, 2);

    finger.Tap(button.Object());
    told.clear();
    button.SetToggleMode(false);
    finger.Press(button.Object());
    button.Object().SetActive(false);
    // Leaving toggle mode releases the button that was switched on, which is the first up. Hiding
    // it under the finger gives the last one at once, without waiting for a frame.
    EXPECT_EQ(told, (std::vector{up, down, held, up})) << "neither another mode nor hiding leaves it pressed";
}

TEST_F(TouchControls, ATapWithinOneFrameIsHeldForThatFrame) {
    auto& button = MakeButton<ButtonJoystick>();
    std::vector<InputButton> told;
    int heldFrames = 0;
    button.OnChabgeEvent.Subscribe(button, [&](const InputButton& state) { told.push_back(state); });
    button.OnHoldEvent.Subscribe(button, [&] { ++heldFrames; });
    const Vector2 place = test::Finger::CenterOf(button.Object());
    // Goes straight to the event system, because a test finger lets frames pass between press and
    // release.
    EventSystem::Current()->Press(0, place);
    EventSystem::Current()->Release(0, place);
    frames.Run(3);
    EXPECT_EQ(told, (std::vector<InputButton>{{.pressDown = true, .pressed = true}, {.pressUp = true}, {}}));
    // The press lasts for one frame, so a weapon that fires while held still gets its shot.
    EXPECT_EQ(heldFrames, 1);
}

TEST_F(TouchControls, AnIconFollowsTheFingerWithinItsRing) {
    auto& button = MakeButton<ButtonJoystick>();
    test::Finger finger(frames);
    finger.Press(button.Object());
    finger.MoveBy({0, 200});
    // Until the joystick is activated, the finger drags nothing and the button is a plain one.
    EXPECT_EQ(button._moveIcon->AnchoredPosition(), Vector2(0));
    button.SetActiveJoystick(true);
    EXPECT_TRUE(button._bgIcon->IsActive());
    finger.MoveBy({0, 200});
    // The finger is 400 away by now, and the icon stops at _maxOffset, 30.
    EXPECT_TRUE(Same(button._moveIcon->AnchoredPosition(), {0, 30}));
    finger.Lift();
    EXPECT_TRUE(Same(button._moveIcon->AnchoredPosition(), {0, 0}));
    EXPECT_FALSE(button._bgIcon->IsActive());
}

TEST_F(TouchControls, TheStickTellsTheWayFromWhereItBegan) {
    Joystick& stick = MakeStick();
    input->Motion.SetMovingJoystick(stick);
    InputListeneer::Switch(PlayerInputType::Movement, true);
    test::Finger finger(frames, 3), other(frames, 4);
    finger.Press({300, 300});
    finger.MoveBy({60, 0});
    // The drag starts 10 pixels from the touch. The finger jumped 60 in one go, and the start is
    // still put at 300 + 10, so a quick finger doesn't lose the way in between.
    EXPECT_EQ(stick.StartPoint(), Vector2(310, 300)) << "where it left the threshold, however fast";
    frames.Run(3);
    // 360 - 310 = 50 pixels give half the deflection, so 100 pixels are full.
    EXPECT_TRUE(Same(InputListeneer::InputMotion().move, {0.5f, 0}));
    EXPECT_FALSE(stick.Indicator()->Object().IsActive());

    other.Press({600, 600});
    other.MoveBy({0, 100});
    other.Lift();
    // The stick follows the finger that took it first. Another one on the same area changes
    // nothing, not even by lifting.
    EXPECT_TRUE(Same(InputListeneer::InputMotion().move, {0.5f, 0}));
    finger.MoveBy({150, 200});
    // The finger is 200 from the start on both axes. Each axis is limited to 1 on its own, not the
    // length of the vector.
    EXPECT_EQ(InputListeneer::InputMotion().move, Vector2(1, 1));

    stick.Reset();
    EXPECT_EQ(InputListeneer::InputMotion().move, Vector2(0));
    finger.MoveBy({50, 0});
    // After a reset the finger that is still down no longer counts, however far it moves.
    EXPECT_EQ(InputListeneer::InputMotion().move, Vector2(0));
    EXPECT_TRUE(stick.Indicator()->Object().IsActive());
    stick.ApplyLayout(0.2f, true);
    // The layout can hide the resting stick, which otherwise shows while no finger is followed.
    EXPECT_FALSE(stick.Indicator()->Object().IsActive());
}

TEST_F(TouchControls, FingersThatRestGoOnWhenTheirControlsAreBack) {
    Joystick& stick = MakeStick();
    input->Motion.SetMovingJoystick(stick);
    InputListeneer::Switch(PlayerInputType::Movement, true);
    TouchPad& pad = MakePad();
    const auto show = [&](bool isShown) {
        for (TouchTrack* control : {static_cast<TouchTrack*>(&stick), static_cast<TouchTrack*>(&pad)}) {
            control->Object().SetActive(isShown);
        }
        frames.Run(1);
    };
    test::Finger left(frames, 1), right(frames, 2);
    Vector2 turned(0);
    pad.OnChange.SubscribeForever([&](const Vector2& way) { turned += way; });
    // Reading the sum also clears it, so each call tells about the turning since the call before.
    const auto turns = [&] { return std::exchange(turned, Vector2(0)) != Vector2(0); };
    // The left finger moves 60, of which 10 go to the threshold, and 50 of 100 is half the
    // deflection.
    const Vector2 ahead(0, 0.5f);

    right.Tap({1500, 500});
    right.Press({1500, 500});  // quickly, as who turns far
    right.MoveBy({100, 0});
    left.Press({300, 300});
    left.MoveBy({0, 60});
    frames.Run(1);
    EXPECT_TRUE(turns() && Same(InputListeneer::InputMotion().move, ahead));
    show(false);
    EXPECT_EQ(InputListeneer::InputMotion().move, Vector2(0));
    right.MoveBy({200, 0});
    show(true);
    // The stick keeps its starting point while hidden, so a resting finger goes on with the same
    // deflection.
    EXPECT_TRUE(Same(InputListeneer::InputMotion().move, ahead));
    // The pad instead goes on from where the finger is now. Adding the 200 pixels made while it
    // was hidden would jerk the view.
    EXPECT_FALSE(turns()) << "by the way since";
    // Five pixels are less than the threshold, and they turn the view because the drag had begun
    // before the pad was hidden.
    right.MoveBy({5, 0});
    EXPECT_TRUE(turns());

    show(false);
    left.Lift();
    right.Lift();
    show(true);
    // Lifting while the controls are hidden has to be noticed too, or they would come back
    // following a finger that is gone.
    EXPECT_FALSE(stick.IsFollowing() || pad.IsFollowing());

    show(false);
    left.Press({300, 300});
    left.MoveBy({0, 60});
    show(true);
    // A finger put down while the stick was hidden is taken over with its whole way, threshold
    // included.
    EXPECT_TRUE(Same(InputListeneer::InputMotion().move, ahead)) << "put down in advance";
}

TEST_F(TouchControls, DotsLeadToTheFinger) {
    OffsetIndicator& trail = *MakeStick()._offsetIndicator;
    const auto places = [&](float way) {
        trail.Activate({100, 100}, {100 + way, 100});
        std::vector<float> found;
        for (const auto& dot : trail._points) {
            if (dot->Object().IsActive()) found.push_back(std::round(dot->Object().Position().x - 100));
        }
        return found;
    };
    // Dots are set back from the finger in steps of 20: 50, 30, 10, and the last one ends at the
    // start instead of going past it. The fifth isn't needed and stays hidden.
    EXPECT_EQ(places(50), (std::vector<float>{0, 10, 30, 50}));
    // Five dots 20 apart would cover just 80, so here the step grows to 200 / 4 = 50.
    EXPECT_EQ(places(200), (std::vector<float>{0, 50, 100, 150, 200}));
    // The dots fade in from the start towards the finger.
    EXPECT_FLOAT_EQ(trail._points[0]->color.a, 0.2f);
    EXPECT_FLOAT_EQ(trail._points[4]->color.a, 1);
}

TEST_F(TouchControls, ThePadTurnsTheViewAsFarAsTheFingerMoves) {
    const TouchPad& pad = MakePad();
    test::Finger finger(frames);
    finger.Press({1500, 500});
    // Passes the threshold, so the next movement is measured in full.
    finger.MoveBy({0, 20});
    finger.MoveBy({60, 20});
    const InputRotation& rotation = InputListeneer::InputRotation();
    // 0.15 for a pixel with the axes exchanged: 60 to the right is 9 around y, 20 up is -3 around
    // x.
    EXPECT_TRUE(Same(rotation.rotate, {-3, 9}));
    EXPECT_TRUE(rotation.isActiveRotationMobile && rotation.lobbyCameraRotation);
    EXPECT_TRUE(Same(pad._pointer->Position(), {1560, 540, 0}));
    frames.Run(1);
    // Rotation is the way of one frame, so a resting finger turns nothing, though the touch is
    // still active.
    EXPECT_EQ(rotation.rotate, Vector2(0));
    finger.Lift();
    EXPECT_FALSE(rotation.isActiveRotationMobile);
}

TEST_F(TouchControls, AHeldButtonTurnsTheViewTogetherWithThePad) {
    MakePad();
    auto& button = MakeButton<ButtonJoystick>();
    button._lookTrack = button.Object().Add<LookTrack>();
    input->Rotation.AddLookTrack(*button._lookTrack);
    const InputRotation& rotation = InputListeneer::InputRotation();
    test::Finger thumb(frames, 0), other(frames, 1);
    button.SetActiveJoystick(true);
    thumb.Press(button.Object());
    thumb.MoveBy({-20, 0});
    thumb.MoveBy({-60, 0});
    frames.Run(1);
    // Same scale as the pad: -60 * 0.15 = -9. The button counts as pressed at the same time, so a
    // player can aim while firing.
    EXPECT_TRUE(Same(rotation.rotate, {0, -9}));
    EXPECT_TRUE(rotation.isActiveRotationMobile && button.IsPressed());

    other.Press({1500, 500});
    other.MoveBy({0, 20});
    other.MoveBy({0, 20});
    // The thumb rests now, so the sum of both tracks is the pad's 20 pixels alone.
    EXPECT_TRUE(Same(rotation.rotate, {-3, 0}));
    thumb.Lift();
    // The mark stays as long as one of the two tracks is followed.
    EXPECT_TRUE(rotation.isActiveRotationMobile);
    other.Lift();
    EXPECT_FALSE(rotation.isActiveRotationMobile);

    thumb.Press(button.Object());
    thumb.MoveBy({-80, 0});
    // Lifts 70 pixels further left than the thumb was last seen, so the end of the touch carries a
    // movement of its own.
    DeviceFeed::Push(TouchEvent{0, TouchPhase::Ended, {1800, 50}});
    frames.Run(1);
    EXPECT_NE(rotation.rotate, Vector2(0)) << "the last movement";
    button.SetActiveJoystick(false);
    frames.Run(2);
    EXPECT_EQ(rotation.rotate, Vector2(0)) << "a track that is gone in the next frame doesn't go on turning";

    thumb.Press(button.Object());
    thumb.MoveBy({-80, 0});
    // With the joystick off, dragging on the button leaves the view alone.
    EXPECT_EQ(rotation.rotate, Vector2(0));
}

TEST_F(TouchControls, ButtonsAndTheGameItselfPressTogether) {
    auto& attack = MakeButton<ButtonJoystick>();
    const InputButton press{.pressDown = true, .pressed = true}, held{.pressed = true};
    const InputButton& told = InputListeneer::InputWeapons().attack;
    input->Weapon.SetAtackOverrideInputButton(held);
    input->Weapon.SetAtackButton(attack);
    test::Finger finger(frames);
    finger.Press(attack.Object());
    // Both the finger and the override are holding the attack here, and neither gets through while
    // the group is off.
    EXPECT_EQ(told, InputButton{}) << "weapons are off";

    InputListeneer::Switch(PlayerInputType::Weapons, true);
    EXPECT_EQ(told, InputButton{}) << "what is held already must change first";
    input->Weapon.SetAtackOverrideInputButton(press);
    // An override that starts a new press counts at once, even with the finger still down.
    EXPECT_EQ(told, press);
    finger.Lift();
    input->Weapon.SetAtackOverrideInputButton(held);
    // The finger has gone, but the override still holds, so no release is told in between.
    EXPECT_EQ(told, held);
    input->Weapon.SetAtackOverrideInputButton({});
    EXPECT_EQ(told, InputButton{});

    finger.Press(attack.Object());
    // The finger's press has lasted beyond its first frame, so pressDown is over already.
    EXPECT_EQ(told, held);
    InputListeneer::Switch(PlayerInputType::Weapons, false);
    EXPECT_EQ(told, InputButton{}) << "switched off, nothing stays pressed";
}

}  // namespace
