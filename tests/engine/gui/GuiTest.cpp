/*
 * Draws a panel in each frame and checks where controls stand and how they react. Input comes
 * either from GuiHand, which finds controls by their text, or as mouse and key events pushed into
 * DeviceFeed. Both take effect when frames run afterwards, so each step runs some before it looks
 * at the result.
 */
#include "engine/gui/Gui.h"

#include "engine/draw/Screen.h"
#include "engine/gui/GuiHand.h"
#include "engine/input/DeviceFeed.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

class GuiTest : public testing::Test {
protected:
    void Show(std::function<void(Gui&)> content) {
        // The content is copied into the handler, which is called again in later frames, long
        // after Show has returned.
        subscription = Gui::Drawing().Subscribe([content](Gui& gui) {
            gui.SetScale(2);
            gui.Panel({{10, 20}, {210, 320}}, [&] { content(gui); });
        });
        frames.Run(1);
    }
    /// In units from the top left corner, as controls are placed.
    void MoveTo(Vector2 place) {
        // Events are in pixels counted from the bottom, so the place is doubled for the scale of 2
        // and its height turned over: on a screen 1000 high, {100, 130} becomes {200, 740}.
        DeviceFeed::Push(MouseEvent{{place.x * 2, Screen::Height() - place.y * 2}, {0, 0}});
        frames.Run(1);
    }
    void Hold(bool isDown) {
        DeviceFeed::Push(ButtonEvent{Button::MouseLeft, isDown});
        frames.Run(1);
    }

    test::Frames frames;
    // Declared after the frames, so it ends before they are destroyed.
    Subscription subscription;
};

TEST_F(GuiTest, ControlsStandInRowsAndColumns) {
    Show([](Gui& gui) {
        // A width of 0 takes what is left. Of 200 units the buttons use 60 and two gaps of 4
        // another 8, so the title gets 132 and "-" starts at 10 + 132 + 4 = 146.
        gui.Row({0, 30, 30});
        gui.Label("Title");
        gui.Button("-");
        gui.Button("+");
        gui.Row({0, 0});
        for (const char* name : {"left", "right"}) {
            gui.Column([&] {
                gui.Button(name);
                if (*name == 'l') gui.Button("left below");
            });
        }
        // Starts below the taller column, which ends at 136: 136 + 4 = 140, and the height of 54
        // leads to 194.
        gui.Button("last", 54);
    });
    struct {
        const char* text;
        Area area;
    } cases[] = {{"+", {{180, 20}, {210, 56}}},
                 {"-", {{146, 20}, {176, 56}}},
                 {"right", {{112, 60}, {210, 96}}},
                 {"left below", {{10, 100}, {108, 136}}},
                 {"last", {{10, 140}, {210, 194}}}};
    for (const auto& [text, area] : cases) {
        const GuiControl* control = GuiHand::Find(text);
        ASSERT_TRUE(control) << text;
        EXPECT_EQ(control->area, area) << text;
    }
}

TEST_F(GuiTest, AMouseAndATestPressTheSameControls) {
    int presses = 0, choice = 0;
    bool isOn = false;
    std::string name = "old";
    Show([&](Gui& gui) {
        if (gui.Button("Нажми")) ++presses;
        isOn = gui.Toggle("Да", isOn);
        const std::string options[] = {"Прод", "Dev"};
        choice = gui.Toolbar(choice, options, !isOn);
        gui.TextField("name", name, 8);
    });
    GuiHand::Press("Нажми");
    // More frames than needed, to show that one press counts once and isn't repeated.
    frames.Run(3);
    EXPECT_EQ(presses, 1);
    GuiHand::Press("Dev");
    frames.Run(1);
    EXPECT_EQ(choice, 1);
    GuiHand::Press("Да");
    frames.Run(2);
    EXPECT_TRUE(GuiHand::Find("Да")->isOn);
    GuiHand::Press("Прод");
    frames.Run(1);
    EXPECT_EQ(choice, 1) << "it is disabled now";
    GuiHand::Type("name", "new");
    frames.Run(2);
    EXPECT_EQ(name, "new");
    EXPECT_EQ(GuiHand::Find("name")->value, "new");

    MoveTo(GuiHand::Find("Нажми")->area.Center());
    Hold(true);
    EXPECT_EQ(presses, 1) << "only a whole press counts";
    Hold(false);
    EXPECT_EQ(presses, 2);

    MoveTo(GuiHand::Find("name")->area.Center());
    Hold(true);
    Hold(false);
    // Puts the cursor behind "new", so the typed text is added there. The limit counts characters,
    // not bytes: 3 + 5 = 8, though the Cyrillic letters take two bytes each in UTF-8.
    DeviceFeed::Push(ButtonEvent{Button::End, true});
    DeviceFeed::Push(TextEvent{"ёжик и лиса"});
    frames.Run(2);
    EXPECT_EQ(name, "newёжик ") << "eight characters at most";
}

TEST_F(GuiTest, ALongPageScrollsByWheelAndDrag) {
    // Far past any end, so Scroll has to bring the position back to the last one that fills the
    // page.
    float position = 2e9f;
    Area page{{10, 20}, {210, 320}};
    Show([&](Gui& gui) {
        // The page follows the hand: dragging down by 30 lowers the position by 30. Once the
        // button is up, moving on changes nothing.
        position -= gui.DragWithin(page).y;
        gui.Scroll(position, [&] {
            for (int i = 0; i < 20; ++i) {
                gui.Label("Line " + std::to_string(i));
                gui.Space(20);
            }
            gui.Toggle("Last", false);
        });
    });
    frames.Run(1);
    float end = position;
    EXPECT_GT(end, 0);
    EXPECT_LT(end, 1000) << "held at the end of the page";
    EXPECT_LE(GuiHand::Find("Line 19")->area.max.y, 320);

    MoveTo({100, 100});
    DeviceFeed::Push(ScrollEvent{{0, 1}});
    frames.Run(1);
    EXPECT_LT(position, end);
    float before = position;
    Hold(true);
    MoveTo({100, 130});
    EXPECT_NEAR(position, before - 30, 0.6f);
    Hold(false);
    MoveTo({100, 160});
    EXPECT_NEAR(position, before - 30, 0.6f);
}

}  // namespace
}  // namespace engine
