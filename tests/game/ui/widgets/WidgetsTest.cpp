/*
 * Checks on-screen widgets by building them on a test canvas, acting on them through their methods
 * or a simulated finger, and then reading back fill, scale, colour or visibility. The fixture sets
 * up the screen, event system and canvas, and its helpers add picture objects that the tests turn
 * into widgets. Animations advance when frames are run, so the frame counts in the tests stand for
 * moments before, during or after a transition. Expected values near the middle of a transition
 * carry a tolerance, while settled ones are compared exactly.
 */
#include "engine/device/DeviceProfile.h"
#include "engine/draw/Screen.h"
#include "engine/ui/events/EventSystem.h"
#include "game/character/DisplayCooldown.h"
#include "game/hud/vitals/CooldownBar.h"
#include "game/ui/FullInputPassthrough.h"
#include "game/ui/widgets/ButtonPromptUI.h"
#include "game/ui/widgets/InteractiveCell.h"
#include "game/ui/widgets/UiVerticalGradient.h"
#include "tests/support/Finger.h"

namespace {

using namespace engine;

// Screen and canvas are both 1000 by 1000, so a finger position such as {900, 100} can be read
// directly as a place on the canvas.
class Widgets : public testing::Test {
protected:
    Widgets() {
        Screen::Set({1000, 1000});
        SceneObject::Create("Events").Add<EventSystem>();
        canvas = Canvas::Create("Canvas", {1000, 1000}).Object();
    }

    // The default placement fills the whole canvas, so objects made with it overlap and the order
    // in which they are made matters to pointer tests. Each object gets a Picture, which can
    // itself catch pointers.
    SceneObject& Make(const char* name, const Placement& place = Placement::Fill()) {
        SceneObject& made = Rectangle::Create(name, canvas.Get(), place).Object();
        made.Add<Picture>();
        return made;
    }
    // The bar draws its value with one picture and the trailing loss with another, so both are
    // assigned in the callback given to Add.
    Bar& MakeBar() {
        return Make("Bar").Add<Bar>([&](Bar& bar) {
            bar._filler = Make("Filler").Get<Picture>();
            bar._fillerBack = Make("Back").Get<Picture>();
        });
    }

    test::Frames frames;
    Ref<SceneObject> canvas;
};

TEST_F(Widgets, ABarKeepsWithinItsBounds) {
    Bar& bar = MakeBar();
    std::vector<float> told;
    bar.OnValueChangedTo.Subscribe(bar, [&](float value) { told.push_back(value); });
    // Listeners hear the requested value, not the clamped one: 150 is reported although the bar
    // stops at 100. The following 100 then changes nothing and is silent, while -1 is reported and
    // stored as 0.
    for (float value : {150.0f, 100.0f, -1.0f, 50.0f}) bar.SetValue(value);
    EXPECT_EQ(told, (std::vector<float>{150, -1, 50}));
    EXPECT_EQ(bar._filler->fillAmount, 0.5f);
    // Narrowing the bounds pulls the value along: 50 becomes 40, which is full. A minimum of 60
    // then lies above the maximum of 40, so the value becomes 60 and the share is reported as 0
    // instead of being divided out.
    bar.SetMaxValue(40);
    EXPECT_TRUE(bar.IsFull());
    bar.SetMinValue(60);
    EXPECT_EQ(bar.Value(), 60);
    EXPECT_EQ(bar.Percent(), 0) << "there is nothing between the bounds";
}

TEST_F(Widgets, WhatWasLostFollowsSlowly) {
    Bar& bar = MakeBar();
    // Held by reference, so every check below reads the present fill.
    const float& back = bar._fillerBack->fillAmount;
    bar.SetValueWithoutNotify(100);
    // Lets the back picture settle at full before the first loss is measured.
    frames.Run(30);
    bar.SetValue(50);
    // Twelve frames are about half of the way from 1 to 0.5, hence 0.75.
    frames.Run(12);
    EXPECT_NEAR(back, 0.75f, 0.03f);
    // A second loss in mid-follow continues from where the back picture stands, near 0.75, without
    // a jump, and ends exactly at 0.25.
    bar.SetValue(25);
    frames.Run(1);
    EXPECT_GT(back, 0.7f);
    frames.Run(26);
    EXPECT_EQ(back, 0.25f);
}

TEST_F(Widgets, ACooldownBringsItsBar) {
    auto& cooldownBar = Make("Cooldown").Add<CooldownBar>([&](CooldownBar& made) { made._bar = MakeBar(); });
    // With a maximum of 1 the bar's value is the cooldown's share itself.
    cooldownBar._bar->SetMaxValue(1);
    const SceneObject& object = cooldownBar.Object();
    TimerOld timer(1);
    DisplayCooldown cooldown(timer, {.isInvert = true, .isHideFull = true});
    cooldownBar.SetDisplayCooldown(nullptr);
    EXPECT_FALSE(object.IsActive());
    cooldownBar.SetDisplayCooldown(&cooldown);
    // A timer that has not started counts as full, and isHideFull hides a full bar.
    EXPECT_FALSE(object.IsActive());
    timer.Start();
    EXPECT_TRUE(object.IsActive());
    frames.Run(24);
    EXPECT_NEAR(cooldownBar._bar->Value(), 0.5f, 0.03f);
    // Stopping halfway leaves the bar on screen; it is running to the end that hides it.
    timer.Stop();
    EXPECT_TRUE(object.IsActive());
    timer.Start();
    frames.Run(60);
    EXPECT_FALSE(object.IsActive());
}

TEST_F(Widgets, AButtonIsAsEasyToHitWhileItIsSmall) {
    // Pressing shrinks the button to 180 by 90, so a side loses (200 - 180) / 2 = 10 across and
    // (100 - 90) / 2 = 5 down. The negative pointer margins give back that much, so the area that
    // reacts stays the same.
    SceneObject& object = Make("Button", Placement::At(Anchor::Center, {0, 0}, {200, 100}));
    object.Add<UiButtonAnimated>();
    test::Finger finger(frames);
    finger.Press(object);
    frames.Run(50);
    EXPECT_TRUE(Same(object.LocalScale(), Vector3(0.9f)));
    const Margins& margins = object.Get<Picture>()->pointerMargins;
    EXPECT_TRUE(Same(Vector2(margins.left, margins.top), {-10, -5}));
    finger.Lift();
    frames.Run(50);
    EXPECT_EQ(object.LocalScale(), One);
    EXPECT_EQ(margins, Margins{});
}

TEST_F(Widgets, ACellStartsAnewEachTimeItIsShown) {
    SceneObject& object = Make("Cell");
    SceneObject& content = Make("Content");
    // The content is made after the cell and covers it, so its picture would otherwise take the
    // press meant for the cell.
    content.Get<Picture>()->catchesPointers = false;
    auto& cell = object.Add<InteractiveCellScale>([&](InteractiveCellScale& made) { made._content = content; });
    int clicks = 0;
    cell.OnClickEvent.Subscribe(cell, [&] { ++clicks; });
    test::Finger finger(frames);
    finger.Press(object);
    frames.Run(5);
    EXPECT_TRUE(Same(content.LocalScale(), Vector3(0.8f)));
    finger.Lift();
    EXPECT_EQ(clicks, 1);
    // No frame runs between the lift and the hiding, so the content is still shrunk here and
    // showing the cell again has to reset it.
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(content.LocalScale(), One);
}

/// Records the events it receives.
class Listener : public Component,
                 public PointerDownHandler,
                 public PointerUpHandler,
                 public PointerClickHandler,
                 public DragHandler {
public:
    void OnPointerDown(PointerEvent&) override { heard += 'd'; }
    void OnPointerUp(PointerEvent&) override { heard += 'u'; }
    void OnPointerClick(PointerEvent&) override { heard += 'c'; }
    void OnDrag(PointerEvent&) override { heard += '-'; }
    // One letter for each event in order of arrival, so a whole gesture can be compared as one
    // string.
    std::string heard;
};

TEST_F(Widgets, ACoverLetsThePointerThrough) {
    auto& left = Make("Left", Placement::Part({0, 0}, {0.5f, 1})).Add<Listener>();
    auto& right = Make("Right", Placement::Part({0.5f, 0}, {1, 1})).Add<Listener>();
    // Made last, so it lies over both halves.
    Make("Cover").Add<FullInputPassthrough>();
    test::Finger finger(frames);
    finger.Tap({100, 100});
    EXPECT_EQ(left.heard, "duc");
    finger.Press({100, 100});
    finger.Move({900, 100});
    finger.Lift();
    // The drag and the release go to the object that was pressed, though the finger has moved to
    // the right half. No click follows, because the finger was not lifted over Left.
    EXPECT_EQ(left.heard, "ducd-u");
    EXPECT_EQ(right.heard, "");
}

TEST_F(Widgets, AGradientTintsWhatIsThere) {
    auto& gradient = Make("Plate").Add<Project::App::UiVerticalGradient>();
    gradient.SetColors({1, 0, 0, 1}, {0, 0, 1, 1});
    const uint32_t grey = Color{0.8f, 0.8f, 0.8f, 0.5f}.Packed();
    // The vertices sit at the two ends of the rectangle's height, so each takes one pure gradient
    // colour. It is multiplied with what is there: 0.8 gives CC and the alpha of 0.5 stays 80. The
    // first colour belongs to the greater y.
    DrawList mesh{.vertices = {{.position = {0, 10}, .color = grey}, {.position = {0, 20}, .color = grey}}};
    gradient.ChangeMesh(mesh, {{0, 10}, {100, 20}});
    EXPECT_EQ(Color::FromPacked(mesh.vertices[0].color).ToHex(), "0000CC80");
    EXPECT_EQ(Color::FromPacked(mesh.vertices[1].color).ToHex(), "CC000080");
}

TEST_F(Widgets, PromptsNameKeysWhereThereAreAny) {
    const auto makePrompt = [&] {
        return Ref<ButtonPromptUI>(Make("Prompt").Add<ButtonPromptUI>([&](ButtonPromptUI& prompt) {
            prompt._text = Make("Text").Add<Label>();
            prompt._button = PreparedButton::WeaponReload;
        }));
    };
    // A prompt decides on its visibility when it is made, so the device kind is changed before the
    // second one is created.
    EXPECT_FALSE(makePrompt()->Object().IsActive());
    DeviceProfile::Current().kind = DeviceKind::Pc;
    EXPECT_EQ(makePrompt()->_text->Text(), "R");
    EXPECT_EQ(ButtonPromptUI::GetBinding(nullptr), "");
}

}  // namespace
