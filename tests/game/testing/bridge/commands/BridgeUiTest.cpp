/*
 * Drives the bridge's click and text-search commands against widgets built on the spot, on a clock
 * the tests step by hand. A test adds widgets to one shared screen, runs a few frames, then sends
 * a command and reads its JSON answer or its refusal. Buttons made through the fixture append
 * their caption to a shared list, which tells a real press from a command that merely answered.
 * Refusals travel as exceptions, and the fixture turns them into one line of text for matching.
 */
#include "game/testing/bridge/commands/BridgeUi.h"

#include "engine/draw/Screen.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/WidgetKit.h"
#include "engine/ui/controls/PushButton.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/events/EventSystem.h"
#include "game/shop/minigames/MiniGameWidgets.h"
#include "game/ui/StandardWindows.h"
#include "tests/support/Frames.h"

using namespace testing;
using engine::Json;
using engine::Placement;

namespace {

struct BridgeUiTest : Test {
    BridgeUiTest() {
        engine::Screen::Set({1920, 1080});
        engine::SceneObject::Create("events").Add<engine::EventSystem>();
    }

    engine::PushButton& Button(engine::SceneObject& parent, const std::string& name, const std::string& text,
                               const engine::Vector2& position) {
        auto& button = kit.Button(parent, name, text, {{0, 0}, {0, 0}, {0, 0}, position, {200, 80}});
        // Records the raw caption, tags and line breaks included, because tests give several
        // buttons the same object name.
        button.clicked.SubscribeForever([this, text] { clicked.push_back(text); });
        return button;
    }

    // A click takes several frames, so the clock is stepped until the task ends. A refusal leaves
    // here as an exception, which Refusal catches.
    Json Click(const Json& args) {
        auto task = BridgeUi::Click(BridgeArgs(args));
        frames.RunUntil([&] { return task.IsDone(); });
        return task.Result();
    }

    // An accepted click comes back as its answer's text, so a test that expected a refusal shows
    // what happened instead.
    std::string Refusal(const Json& args) {
        try {
            return engine::ToText(Click(args));
        } catch (const BridgeException& refusal) {
            return fmt::format("{} {}", refusal.status, refusal.what());
        }
    }

    engine::test::Frames frames;
    // Must stay above the screen, whose initializer uses it.
    engine::WidgetKit kit{engine::Theme()};
    engine::SceneObject& screen = kit.Screen("Screen").Object();
    std::vector<std::string> clicked;
};

TEST_F(BridgeUiTest, PressesWhatAFingerCouldPress) {
    // Both buttons are called "Item", so paths need an index. The caption carries tags, a line
    // break and a space, yet "play NOW" finds it: matching works on the visible text "Play now"
    // and ignores case.
    auto& play = Button(screen, "Item", "<b>Play</b>\n now", {100, 900});
    Button(screen, "Item", "Shop", {100, 500});
    frames.Run(2);

    EXPECT_EQ(BridgeUi::PathOf(play.Object()), "Screen/Item[0]");
    const Json answer = Click({{"text", "play NOW"}});
    EXPECT_EQ(answer["clicked"]["text"], "Play now");
    EXPECT_EQ(answer["clicked"]["type"], "PushButton");
    // A path may leave out the root: "Item[1]" stands for "Screen/Item[1]".
    Click({{"path", "Item[1]"}, {"hold", 0.5}});
    EXPECT_THAT(clicked, ElementsAre("<b>Play</b>\n now", "Shop"));

    auto& cover = kit.Panel(screen, "Cover", Placement::Fill());
    // The panel fills the screen and takes pointers, so a finger could no longer reach the button
    // below it. The refusal names what is in the way.
    cover.catchesPointers = true;
    frames.Run(2);
    EXPECT_EQ(Refusal({{"path", "Item[1]"}}),
              "409 нельзя нажать Screen/Item[1]: закрыта: Screen/Cover. Нажать всё равно: force=1");
    // With force the covered button is pressed all the same, which makes the third entry in the
    // list.
    Click({{"path", "Item[1]"}, {"force", 1}});
    EXPECT_EQ(clicked.size(), 3u);
    play.SetInteractable(false);
    EXPECT_THAT(Refusal({{"text", "play now"}}), HasSubstr("interactable=false"));
    EXPECT_THAT(Refusal({{"path", "Nobody"}}), StartsWith("404 "));

    // The same refusal has to hold for a control that is not a PushButton.
    auto& lever = kit.Panel(screen, "Lever", Placement::Fill()).Object().Add<MiniGames::CustomButton>();
    lever.SetInteractable(false);
    EXPECT_THAT(Refusal({{"path", "Lever"}}), HasSubstr("interactable=false"));
}

TEST_F(BridgeUiTest, LetsGoWithoutAClickWhenNobodyWaitsAnyMore) {
    auto& play = Button(screen, "Play", "Play", {100, 900});
    frames.Run(2);
    const engine::CancellationSource source;
    // The hold of 5 seconds is far longer than the few frames run here, so the cancellation lands
    // while the button is down.
    const auto task = BridgeUi::Click(BridgeArgs({{"path", "Play"}, {"hold", 5}}, source.Token()));
    frames.Run(2);
    EXPECT_TRUE(play.IsPressed());
    source.Cancel();
    frames.Run(2);
    EXPECT_FALSE(play.IsPressed());
    EXPECT_TRUE(task.IsCancelled());
    EXPECT_THAT(clicked, IsEmpty());
}

TEST_F(BridgeUiTest, ScrollsToWhatIsOutOfSight) {
    auto& list = kit.List(screen, "List", {{0, 0}, {0, 0}, {0, 0}, {100, 100}, {400, 300}});
    // Twenty rows of 80 units need 1600 when stacked, against the 300 the list shows.
    for (int i = 0; i < 20; ++i) Button(list.content->Object(), "Row", fmt::format("Row {}", i), {0, 0});
    frames.Run(3);
    Click({{"text", "Row 17"}});
    EXPECT_THAT(clicked, ElementsAre("Row 17"));
}

TEST_F(BridgeUiTest, ReadsWhatIsNotHidden) {
    kit.Text(screen, "Title", "Lobby <b>one</b>", {{0, 0}, {0, 0}, {0, 0}, {100, 900}, {400, 80}});
    frames.Run(2);
    // The second argument narrows the search by place and also ignores case: "title" matches the
    // object "Title".
    EXPECT_EQ(BridgeUi::FindText("lobby ONE", "title")["text"], "Lobby one");
    EXPECT_TRUE(BridgeUi::FindText("lobby", "elsewhere").is_null());

    engine::SceneObject& eye = engine::SceneObject::Create("Camera");
    eye.tag = engine::Camera::MainTag;
    eye.Add<engine::Camera>();
    engine::Canvas& card = engine::Canvas::Create("Card", {0, 0});
    card.mode = engine::CanvasMode::World;
    kit.Text(card.Object(), "Name", "Anna", Placement::Sized(1, 1));
    // Steps a frame first, so that the change just made to the canvas or its position counts.
    const auto isSeen = [&] {
        frames.Run(1);
        return !BridgeUi::FindText("Anna", "").is_null();
    };
    card.Object().SetPosition({0, 0, 5});
    EXPECT_TRUE(isSeen());
    card.SetEnabled(false);
    EXPECT_FALSE(isSeen());
    card.SetEnabled(true);
    card.Object().SetPosition({0, 0, -5});
    EXPECT_FALSE(isSeen()) << "behind the camera";

    // A full-size window that takes pointers hides the title beneath it from the search, though
    // the title itself is unchanged.
    auto& window = kit.Panel(screen, "Shop", Placement::Fill());
    window.catchesPointers = true;
    window.Object().Add<UI::StandardWindow>();
    frames.Run(2);
    EXPECT_TRUE(BridgeUi::FindText("Lobby", "").is_null());
}

}  // namespace
