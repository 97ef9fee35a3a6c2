/*
 * Checks what the log console shows and how its controls act: filters, pages, text size and
 * copying. The fixture sets up a screen, a ConsoleViewer and the panel; the tests write through
 * engine::Log, operate the panel's own widgets and read the text of its label. Lines logged while
 * the panel is open appear with the next frame, while a click or a switched filter takes effect at
 * once.
 */
#include "game/diagnostics/console/ConsolePanel.h"

#include "content/style/Style.h"
#include "content/ui/LogConsole.h"
#include "engine/draw/Screen.h"
#include "engine/window/Window.h"
#include "game/diagnostics/console/ConsoleViewer.h"
#include "game/input/InputListeneer.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

using namespace testing;

namespace {

struct ConsolePanelTest : Test {
    ConsolePanelTest() {
        engine::Screen::Set({1920, 1080});
        engine::SceneObject::Create("Console").Add<ConsoleViewer>();
        Content::AddLogConsole();
        panel = ConsolePanel::Find();
    }

    const std::string& Text() const { return panel->_logText->Text(); }
    /// The number of the newest line that the page shows.
    int First() const { return std::stoi(Text().substr(Text().find("line ") + 5)); }

    engine::test::TemporaryData data;
    engine::test::Frames frames;
    engine::Ref<ConsolePanel> panel;
};

TEST_F(ConsolePanelTest, ShowsTheNewestLinesFirstAndWhatIsWanted) {
    EXPECT_FALSE(panel->IsOpen());
    EXPECT_FALSE(InputListeneer::AreMenuKeysBlocked());
    panel->Open();
    EXPECT_TRUE(InputListeneer::AreMenuKeysBlocked()) << "it has a text field";
    engine::Log::Info("plain");
    engine::Log::Warning("doubtful");
    engine::Log::Error("broken");
    frames.Run(1);
    EXPECT_THAT(Text(), StartsWith("<color=#CD0303>broken</color>\r\n<color=#FFD800>doubtful</color>\r\n"
                                   "<color=#FFFFFF>plain</color>\r\n"));
    panel->_warning->SetIsOn(false);
    EXPECT_THAT(Text(), StartsWith("<color=#CD0303>broken</color>\r\n<color=#FFFFFF>plain"));
    // The few lines fit on one page, so there is nowhere to turn.
    EXPECT_FALSE(panel->_upButton->IsInteractable());
    EXPECT_FALSE(panel->_downButton->IsInteractable());
}

TEST_F(ConsolePanelTest, TurnsPagesWithoutLosingALine) {
    for (int i = 0; i < 200; ++i) engine::Log::Info("line {}", i);
    panel->Open();
    EXPECT_EQ(First(), 199);
    // The next page must begin right after the last line of this one: with n lines on the page,
    // 199 - n follows.
    const int linesOnPage = panel->_logText->LineCount();
    panel->_downButton->Click();
    const int second = First();
    EXPECT_EQ(second, 199 - linesOnPage);
    // A new line must not shift the page that is being read; it appears only on the first page.
    engine::Log::Info("line 200");
    frames.Run(1);
    EXPECT_EQ(First(), second);

    // Starts at 1 for the page already turned. Going back up must take exactly as many clicks as
    // going down, which brings the count to 0.
    int pages = 1;
    for (; panel->_downButton->IsInteractable(); ++pages) panel->_downButton->Click();
    EXPECT_THAT(Text(), HasSubstr("line 1<"));
    for (; panel->_upButton->IsInteractable(); --pages) panel->_upButton->Click();
    EXPECT_EQ(pages, 0);
    EXPECT_EQ(First(), 200);
}

TEST_F(ConsolePanelTest, CountsTheColorTagsTowardsThePageBudget) {
    for (int i = 0; i < 1000; ++i) engine::Log::Info("line {}", i);
    panel->Open();
    EXPECT_THAT(Text().size(), AllOf(Ge(12000), Lt(12040)));
}

TEST_F(ConsolePanelTest, ShowsALineThatIsLongerThanAPage) {
    engine::Log::Info("line 1");
    // This line alone is over the budget of a page. It must still be shown, and turning the page
    // must get past it.
    engine::Log::Info("line 2 {}", std::string(20000, 'x'));
    panel->Open();
    EXPECT_EQ(First(), 2);
    panel->_downButton->Click();
    EXPECT_EQ(First(), 1);
}

TEST_F(ConsolePanelTest, ChangesItsTextSizeAndCopiesTheLog) {
    panel->Open();
    const float size = panel->_logText->FontSize();
    // Input that is not a whole number leaves the size alone, while a leading space does no harm.
    panel->_inputFieldTextSize->SetText("");
    panel->_inputFieldTextSize->SetText("4x");
    EXPECT_EQ(panel->_logText->FontSize(), size);
    panel->_inputFieldTextSize->SetText(" 40");
    EXPECT_EQ(panel->_logText->FontSize(), 40);

    engine::Log::Info("to be copied");
    const auto label = panel->_copyButton->Object().GetInChildren<engine::Label>();
    panel->_copyButton->Click();
    EXPECT_THAT(engine::Clipboard::Text(), HasSubstr("to be copied"));
    // The button says "OK" for more than one second and has its old label back after two.
    frames.Run(1, 1);
    EXPECT_EQ(label->Text(), "OK");
    frames.Run(1, 1);
    EXPECT_EQ(label->Text(), "Copy");
}

}  // namespace
