/*
 * Drives the widgets as a user would and checks what they report. Input goes in through Finger or
 * as events pushed to DeviceFeed, and takes effect when Frames runs; the tests then read the
 * widget's state or the list of calls its signals left. The base fixture supplies the screen, the
 * event system and the kit, and a second fixture adds a text field with its three signals
 * recorded. Two SDL functions are replaced, so that tests choose the keyboard layout themselves.
 */
#include "engine/draw/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/WidgetKit.h"
#include "engine/window/Window.h"
#include "tests/support/Finger.h"

#include <SDL2/SDL_keyboard.h>

#include <map>

using Letters = std::map<SDL_Scancode, SDL_Keycode>;
static Letters keyboard;  ///< what its layout has on which key

// They take the place of SDL's own, which know only this machine's keyboard.
SDL_Keycode SDL_GetKeyFromScancode(SDL_Scancode key) { return keyboard.contains(key) ? keyboard[key] : SDLK_UNKNOWN; }
// Searches by value, since the map is ordered by key position. An empty map answers unknown for
// any letter, which stands for a layout without Latin ones.
SDL_Scancode SDL_GetScancodeFromKey(SDL_Keycode letter) {
    const auto key = std::ranges::find(keyboard, letter, &Letters::value_type::second);
    return key == keyboard.end() ? SDL_SCANCODE_UNKNOWN : key->first;
}

namespace engine {
namespace {

using test::Finger;
using test::Frames;
using testing::ElementsAre;

class Controls : public testing::Test {
protected:
    Controls() {
        // Many taps are given in pixels and rely on this size: {960, 540} is the middle.
        Screen::Set({1920, 1080});
        SceneObject::Create("events").Add<EventSystem>();
    }

    void Press(Button key) {
        // Press and release arrive in the same frame, so the press must be taken from the events;
        // the key's state at the end of the frame no longer shows it.
        DeviceFeed::Push(ButtonEvent{key, true});
        DeviceFeed::Push(ButtonEvent{key, false});
        frames.Run(1);
    }
    void PressWith(Button modifier, Button key) {
        DeviceFeed::Push(ButtonEvent{modifier, true});
        // The modifier gets a frame of its own, so it is already held when the key comes.
        frames.Run(1);
        Press(key);
        DeviceFeed::Push(ButtonEvent{modifier, false});
        frames.Run(1);
    }
    void Type(const char* text) {
        // Text comes apart from key events, as SDL delivers it; no button is pressed here.
        DeviceFeed::Push(TextEvent{text});
        frames.Run(1);
    }

    // Members are built in this order and before the constructor's body: finger and screen need
    // what stands above them.
    Frames frames;
    Finger finger{frames};
    WidgetKit kit{Theme{}};
    SceneObject& screen = kit.Screen("screen").Object();
    std::vector<std::string> calls;
};

struct ClickCounter : Component, PointerClickHandler {
    int clicks = 0;
    void OnPointerClick(PointerEvent&) override { ++clicks; }
};

TEST_F(Controls, AButtonThatIsOffLeavesItsClicksToOthers) {
    PushButton& button = kit.Button(screen, "Play", "Играть", Placement::Sized(200, 60));
    ClickCounter& other = button.Object().Add<ClickCounter>();
    int clicks = 0;
    button.clicked.Subscribe(button, [&] { ++clicks; });
    finger.Tap(button.Object());
    EXPECT_EQ(clicks, 1);
    button.SetInteractable(false);
    finger.Tap(button.Object());
    // The button itself is on again, so it is the group above it that holds back the third tap.
    // The other handler on the same object still counts all three.
    button.SetInteractable(true);
    screen.Add<CanvasGroup>().SetInteractable(false);
    finger.Tap(button.Object());
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(other.clicks, 3);
}

TEST_F(Controls, InAGroupTheOldToggleGoesOffBeforeTheNewOneGoesOn) {
    ToggleGroup& group = screen.Add<ToggleGroup>();
    for (int i = 0; i < 3; ++i) {
        // The toggles stand 100 apart and y grows upwards, so {960, 740} hits the one numbered 2.
        Toggle& toggle = kit.Toggle(screen, "t", "", Placement::At(Anchor::Center, {0, i * 100.f}, {200, 60}));
        toggle.SetGroup(group);
        toggle.changed.Subscribe(toggle, [this, i](bool on) { calls.push_back(fmt::format("{} {}", i, on)); });
    }
    finger.Tap({960, 540});
    finger.Tap({960, 740});
    // A second tap on the toggle that is on does nothing while the group must keep one on.
    finger.Tap({960, 740});
    EXPECT_THAT(calls, ElementsAre("0 true", "0 false", "2 true"));
    group.mayAllBeOff = true;
    finger.Tap({960, 740});
    EXPECT_EQ(calls.back(), "2 false");
    EXPECT_FALSE(group.Current());
}

TEST_F(Controls, ASliderFollowsTheFingerAndSpeaksOnlyOfChanges) {
    Slider& slider = kit.Slider(screen, "Volume", 0, 100, Placement::Sized(436, 60));
    slider.isWhole = true;
    std::vector<float> values;
    slider.changed.Subscribe(slider, [&](float value) { values.push_back(value); });
    slider.SetValueWithoutNotify(20);
    // The value is 20 already, so nothing is reported; the line before set it silently.
    slider.SetValue(20);
    finger.Press({960, 540});
    // The handle covers 400 pixels for 100 steps, 4 for each. One pixel makes 50.25, rounded to 50
    // and not reported; 41 make 60.25, reported as 60.
    finger.MoveBy({1, 0});
    finger.MoveBy({40, 0});
    finger.MoveBy({999, 0});
    finger.Lift();
    EXPECT_THAT(values, ElementsAre(50, 60, 100));
    slider.SetBounds(0, 10);
    // Narrower bounds pull the value of 100 down to the new end.
    EXPECT_EQ(slider.Value(), 10);
}

TEST_F(Controls, AListIsDraggedFlungAndRolledWithinItsEnds) {
    ScrollView& list = kit.List(screen, "List", Placement::Sized(400, 500));
    for (int i = 0; i < 20; ++i) kit.Button(list.content->Object(), "row", "row", Placement::Sized(0, 88));
    EXPECT_EQ(list.NormalizedPosition(), Vector2(0, 1));  // 20 rows of 100 less a gap, 1488 of them hidden
    finger.Press({960, 540});
    finger.MoveBy({0, 20});  // dragged from the tenth pixel on
    // Ten pixels of the first move count, and 10 + 138.8 = 148.8 is a tenth of the 1488 hidden
    // ones, so the position falls from 1 to 0.9.
    finger.MoveBy({0, 138.8f});
    EXPECT_NEAR(list.NormalizedPosition().y, 0.9, 1e-3);
    finger.Lift();
    float released = list.NormalizedPosition().y;
    frames.Run(5);
    EXPECT_LT(list.NormalizedPosition().y, released);

    // Setting the position also ends the glide from the fling; otherwise five frames would carry
    // it away from 0.5.
    list.SetNormalizedPosition({0, 0.5f});
    frames.Run(5);
    EXPECT_NEAR(list.NormalizedPosition().y, 0.5, 1e-3);
    // The pointer is put over the list first, so that the wheel has something to roll.
    DeviceFeed::Push(MouseEvent{{960, 540}, {1, 0}});
    DeviceFeed::Push(ScrollEvent{{0, 100}});
    frames.Run(100);
    EXPECT_NEAR(list.NormalizedPosition().y, 1, 1e-3);

    // Dragged past its end, it springs back.
    finger.Press({960, 540});
    finger.MoveBy({0, -20});
    finger.MoveBy({0, -200});
    EXPECT_GT(list.NormalizedPosition().y, 1.01);
    finger.Lift();
    frames.Run(100);
    EXPECT_NEAR(list.NormalizedPosition().y, 1, 1e-3);

    // A line that was added a moment ago can be scrolled to.
    kit.Button(list.content->Object(), "row", "row", Placement::Sized(0, 500));
    // The height must be measured anew before the position is set. By the old height the list
    // would stop 512 pixels short, the row and its gap, and stand at about 0.26 of the new 2000.
    list.SetNormalizedPosition({0, 0});
    frames.Run(1);
    EXPECT_NEAR(list.NormalizedPosition().y, 0, 1e-3);
}

TEST_F(Controls, ATapThatStopsAGlidingListMeansNoRow) {
    ScrollView& list = kit.List(screen, "List", Placement::Sized(400, 500));
    int clicks = 0;
    for (int i = 0; i < 40; ++i) {
        SceneObject& row = kit.Row(list.content->Object(), "row", Placement::Sized(0, 88)).Object();
        kit.Button(row, "button", "", Placement::Sized(150, 88)).clicked.Subscribe(list, [&] { ++clicks; });
        kit.Slider(row, "slider", 0, 1, Placement::Sized(150, 88)).changed.Subscribe(list, [&](float) { ++clicks; });
    }
    // The first x lies on the buttons and the second on the sliders, which would react to the
    // press itself and not to a click.
    for (const float x : {850.f, 1010.f}) {
        finger.Press({850, 400});
        for (int i = 0; i < 8; ++i) finger.MoveBy({0, 30});
        finger.Lift();
        // The drag began on a button, and turning into a drag has cancelled its click.
        EXPECT_EQ(clicks, 0);
        const float gliding = list.NormalizedPosition().y;
        frames.Run(5);
        EXPECT_LT(list.NormalizedPosition().y, gliding);
        finger.Tap({x, 540});
        const float stopped = list.NormalizedPosition().y;
        frames.Run(5);
        // Compared exactly: a stopped list must not creep on by even a fraction.
        EXPECT_EQ(list.NormalizedPosition().y, stopped);
        EXPECT_EQ(clicks, 0) << x;
        finger.Tap({x, 540});
        // Resets the count as it reads it, because the next round starts by expecting zero.
        EXPECT_EQ(std::exchange(clicks, 0), 1) << "it stands, and this one is meant";
    }
}

class InputFields : public Controls {
protected:
    InputFields() {
        auto note = [this](const char* what) {
            return [this, what](const std::string& text) { calls.push_back(fmt::format("{} {}", what, text)); };
        };
        field.changed.Subscribe(field, note("changed"));
        field.submitted.Subscribe(field, note("submitted"));
        field.endedEdit.Subscribe(field, note("ended"));
    }

    // Built after the whole base fixture, so the event system exists, and before the constructor's
    // body, which subscribes to it.
    InputField& field = kit.Input(screen, "Name", "Имя", Placement::Sized(400, 60));
};

TEST_F(InputFields, HearOnlyWhileTheyHaveTheFocus) {
    Type("lost");
    finger.Tap(field.Object());
    EXPECT_TRUE(field.IsFocused());
    EXPECT_EQ(EventSystem::Current()->Selected(), Ref<SceneObject>(field.Object()));
    Type("Да");
    // Enter reports the submission first and then the end of editing.
    Press(Button::Enter);
    Type("lost");
    EXPECT_THAT(calls, ElementsAre("changed Да", "submitted Да", "ended Да"));
    calls.clear();

    field.Activate();
    Type("x");  // over the selected text
    // Escape brings back the text from before the edit, reports that as a change, and ends without
    // submitting.
    Press(Button::Escape);
    EXPECT_THAT(calls, ElementsAre("changed x", "changed Да", "ended Да"));
    calls.clear();

    field.Activate();
    finger.Tap({10, 10});
    // A tap elsewhere ends the edit without submitting, and leaves nothing selected.
    EXPECT_THAT(calls, ElementsAre("ended Да"));
    EXPECT_FALSE(EventSystem::Current()->Selected());

    field.Activate();
    field.Object().SetActive(false);
    Type("lost");
    EXPECT_EQ(field.Text(), "Да") << "its window has been closed";
}

TEST_F(InputFields, AreEditedByKeys) {
    field.Activate();
    Type("ab😀cd");
    // The caret counts UTF-16 units: four letters and two for the emoji. Arrows and deletion take
    // both units together, so it never stands between them.
    EXPECT_EQ(field.Caret(), 6u);
    Press(Button::LeftArrow);
    Press(Button::LeftArrow);
    Press(Button::LeftArrow);
    EXPECT_EQ(field.Caret(), 2u);
    PressWith(Button::LeftShift, Button::RightArrow);
    EXPECT_EQ(field.SelectionAnchor(), 2u);
    EXPECT_EQ(field.Caret(), 4u);
    PressWith(Button::LeftCtrl, Button::X);
    EXPECT_EQ(field.Text(), "abcd");
    Press(Button::Home);
    PressWith(Button::LeftCtrl, Button::V);
    // The pasted emoji leaves the caret behind it at 2, so Delete takes the a that follows.
    Press(Button::Delete);
    EXPECT_EQ(field.Text(), "😀bcd");
    Press(Button::Backspace);
    EXPECT_EQ(field.Text(), "bcd");
    field.characterLimit = 6;
    Press(Button::End);
    Type("12😀3");
    // 5 units are in and the emoji would make 7, over the limit of 6. The text is cut there: the 3
    // after it is dropped too, although it alone would fit.
    EXPECT_EQ(field.Text(), "bcd12");
    PressWith(Button::LeftCtrl, Button::A);
    // The line break and the tab are dropped, and the rest replaces the selection.
    Type("\n\tok");
    DeviceFeed::Push(ButtonEvent{Button::LeftCtrl, true});
    // Ctrl is held but no letter key was pressed, so this text is no echo of a shortcut and must
    // be accepted.
    Type("안");  // as by an input method
    EXPECT_EQ(field.Text(), "ok안");
}

// The layout decides which key is A or V; without Latin letters the key's usual place counts. If
// selecting had failed, "before" would stay in front of the pasted text, and if the letter typed
// under Ctrl had been taken, the result would be "фpasted". The last layout is empty, which leaves
// the shared map as it was for later tests.
TEST_F(InputFields, KnowAShortcutByTheLetterOnItsKey) {
    Clipboard::SetText("pasted");
    field.Activate();
    for (const auto& [name, letters, a, v] :
         {std::tuple{"French", Letters{{SDL_SCANCODE_Q, SDLK_a}, {SDL_SCANCODE_V, SDLK_v}}, Button::Q, Button::V},
          {"Dvorak", Letters{{SDL_SCANCODE_A, SDLK_a}, {SDL_SCANCODE_PERIOD, SDLK_v}}, Button::A, Button::Period},
          {"Russian", Letters{}, Button::A, Button::V}}) {
        keyboard = letters;
        Type("before");
        DeviceFeed::Push(ButtonEvent{Button::LeftCtrl, true});
        Press(a);
        Type("ф");  // as without Latin letters
        Press(v);
        DeviceFeed::Push(ButtonEvent{Button::LeftCtrl, false});
        EXPECT_EQ(field.Text(), "pasted") << name;
    }
}

TEST_F(InputFields, ShareTheirTextWithThePhonesKeyboard) {
    finger.Tap(field.Object());
    std::shared_ptr<ScreenKeyboard> keyboard = ScreenKeyboard::Shown();
    ASSERT_TRUE(keyboard);
    // Written straight into the shared object, as the phone would; the field picks it up in the
    // next frame.
    keyboard->text = "с телефона";
    frames.Run(1);
    EXPECT_EQ(field.Text(), "с телефона");
    keyboard->End(ScreenKeyboard::Status::Done);
    frames.Run(1);
    EXPECT_FALSE(field.IsFocused());
    EXPECT_THAT(calls, ElementsAre("changed с телефона", "submitted с телефона", "ended с телефона"));
    field.opensScreenKeyboard = false;
    field.Activate();
    EXPECT_FALSE(ScreenKeyboard::Shown());
}

TEST_F(Controls, ADropdownOffersItsOptionsOverEverythingElse) {
    Dropdown& dropdown = kit.Dropdown(screen, "Quality", {"Low", "Medium", "High"}, Placement::Sized(400, 60));
    // It lies right under the dropdown, where the options open, and was added later, so the
    // options must win the tap although they belong to an earlier widget.
    kit.Button(screen, "Below", "Below", Placement::At(Anchor::Center, {0, -80}, {400, 100}));
    dropdown.changed.Subscribe(dropdown, [this](int value) { calls.push_back(fmt::format("{}", value)); });
    finger.Tap(dropdown.Object());
    ASSERT_TRUE(dropdown.IsOpen());
    finger.Tap(*dropdown.content->Children()[2]);
    EXPECT_FALSE(dropdown.IsOpen());
    EXPECT_EQ(dropdown.label->Text(), "High");
    finger.Tap(dropdown.Object());
    // A tap outside closes the options without choosing, so the list of calls still holds one
    // entry.
    finger.Tap({10, 10});
    EXPECT_FALSE(dropdown.IsOpen());
    EXPECT_THAT(calls, ElementsAre("2"));
}

}  // namespace
}  // namespace engine
