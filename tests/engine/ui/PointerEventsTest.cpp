/*
 * Feeds touches and mouse input through the event system and compares the handler calls that come
 * out. Recorders on the objects append every call to one shared list, so the tests can check the
 * order across several objects and fingers. Typically a test builds a few invisible pictures,
 * brings the pointer into position, clears the list and then performs the step it is about. The
 * last test skips the events and asks the raycast alone which objects lie under a point.
 */
#include "engine/draw/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Picture.h"
#include "engine/ui/events/EventSystem.h"
#include "tests/support/Finger.h"

namespace engine {
namespace {

using test::Finger;
using test::Frames;
using testing::ElementsAre;

// The log of all recorders, in the order of the calls. Clearing it between two steps leaves only
// what the later step causes.
std::vector<std::string> calls;

// Notes each press and hover event under the name of its object. It is kept apart from the drag
// recorder, so that an object can handle presses, drags or both.
struct PressRecorder : Component,
                       PointerDownHandler,
                       PointerUpHandler,
                       PointerClickHandler,
                       PointerEnterHandler,
                       PointerExitHandler {
    void OnPointerEnter(PointerEvent&) override { Note("enter"); }
    void OnPointerExit(PointerEvent&) override { Note("exit"); }
    void OnPointerDown(PointerEvent&) override { Note("down"); }
    void OnPointerUp(PointerEvent&) override { Note("up"); }
    void OnPointerClick(PointerEvent&) override { Note("click"); }
    void Note(const char* what) const { calls.push_back(Object().name + " " + what); }
};

// Notes drags together with the pointer's id, which shows whose finger moved the object.
struct DragRecorder : Component, BeginDragHandler, DragHandler, EndDragHandler {
    void OnBeginDrag(PointerEvent& event) override { Note("begin", event); }
    void OnDrag(PointerEvent& event) override { Note("drag", event); }
    void OnEndDrag(PointerEvent& event) override { Note("end", event); }
    void Note(const char* what, const PointerEvent& event) const {
        calls.push_back(fmt::format("{} {} {}", Object().name, what, event.pointerId));
    }
};

class PointerEvents : public testing::Test {
protected:
    PointerEvents() {
        // The members are created before this body runs, so the canvas already exists when the
        // screen gets its size and has to follow it.
        Screen::Set({800, 600});
        SceneObject::Create("events").Add<EventSystem>();
    }

    SceneObject& Add(const char* name, SceneObject& parent, const Area& area) {
        // Both anchors and the pivot are the lower left corner, so areas count from the parent's
        // corner: an icon at (0, 0) in a button at (100, 100) lies at (100, 100) on the screen.
        Placement place{{0, 0}, {0, 0}, {0, 0}, area.min, area.Size()};
        Picture& picture = Rectangle::Create(name, &parent, place).Object().Add<Picture>();
        // Fully transparent pictures still receive pointers, and the tests rely on that.
        picture.color = Color::Clear;
        return picture.Object();
    }

    static std::vector<std::string> Under(const Vector2& point) {
        std::vector<PointerHit> hits;
        // The order of the hits is kept, because it is what the tests compare: the topmost comes
        // first.
        Canvas::RaycastAll(point, hits);
        std::vector<std::string> names;
        for (const PointerHit& hit : hits) names.push_back(hit.object->name);
        return names;
    }

    Frames frames;
    Canvas& canvas = Canvas::Create("canvas", {0, 0});
    SceneObject& root = canvas.Object();
};

TEST_F(PointerEvents, ATapReachesTheNearestHandlerInOrder) {
    SceneObject& button = Add("button", root, {{100, 100}, {200, 200}});
    button.Add<PressRecorder>();
    // The icon has no handler and lies on top, so the tap has to climb to its parent.
    Add("icon", button, {{0, 0}, {50, 50}});
    Finger(frames).Tap({110, 110});
    // The exit comes last because a lifted finger no longer points at anything.
    EXPECT_THAT(calls, ElementsAre("button enter", "button down", "button up", "button click", "button exit"));
    calls.clear();
    Finger(frames).Tap({300, 300});
    EXPECT_TRUE(calls.empty());
}

TEST_F(PointerEvents, ADragIsNoClickAndUpComesBeforeItsEnd) {
    SceneObject& stick = Add("stick", root, {{100, 100}, {200, 200}});
    stick.Add<PressRecorder>();
    stick.Add<DragRecorder>();
    Finger finger(frames, 3);
    finger.Press(stick);
    finger.MoveBy({4, 0});
    // Drops what the press and the first small move have caused, so that only the long move and
    // the lift are compared.
    calls.clear();
    finger.MoveBy({300, 0});
    finger.Lift();
    // The move leaves the stick, hence the exit. The stick still gets the drag, the up and the
    // end, as it was the one pressed.
    EXPECT_THAT(calls, ElementsAre("stick exit", "stick begin 3", "stick drag 3", "stick up", "stick end 3"));
    calls.clear();
    finger.Press(stick);
    // A shorter move must take the click away as well.
    finger.MoveBy({20, 0});
    finger.Lift();
    EXPECT_THAT(calls, testing::Not(testing::Contains("stick click")));
}

TEST_F(PointerEvents, AListThatStartsToScrollMakesItsButtonLetGo) {
    SceneObject& list = Add("list", root, {{100, 100}, {200, 200}});
    list.Add<DragRecorder>();
    SceneObject& button = Add("button", list, {{0, 0}, {100, 100}});
    button.Add<PressRecorder>();
    Finger finger(frames);
    finger.Press(button);
    calls.clear();
    finger.MoveBy({0, 20});
    // The button handles no drags, so the drag goes to its parent. Before the list begins, the
    // button gets its up, and no click follows. The pointer is still over the button, so its exit
    // waits for the lift.
    EXPECT_THAT(calls, ElementsAre("button up", "list begin 0", "list drag 0"));
    calls.clear();
    finger.Lift();
    EXPECT_THAT(calls, ElementsAre("list end 0", "button exit"));
}

TEST_F(PointerEvents, FingersDontDisturbEachOther) {
    SceneObject& stick = Add("stick", root, {{0, 0}, {200, 200}});
    SceneObject& fire = Add("fire", root, {{600, 0}, {700, 100}});
    stick.Add<DragRecorder>();
    fire.Add<PressRecorder>();
    Finger left(frames, 0), right(frames, 1);
    left.Press(stick);
    left.MoveBy({0, 50});
    // The left finger is already dragging here; its begin and first drag are not part of the
    // comparison.
    calls.clear();
    right.Press(fire);
    left.MoveBy({0, 50});
    right.Lift();
    left.Lift();
    // The other finger's press and click go on around the drag, and each finger ends only its own
    // gesture.
    EXPECT_THAT(calls, ElementsAre("fire enter", "fire down", "stick drag 0", "fire up", "fire click", "fire exit",
                                   "stick end 0"));
}

TEST_F(PointerEvents, TheMouseHoversAndALockedCursorTouchesNothing) {
    SceneObject& cell = Add("cell", root, {{100, 100}, {200, 200}});
    cell.Add<PressRecorder>();
    SceneObject& icon = Add("icon", cell, {{0, 0}, {50, 50}});
    icon.Add<PressRecorder>();
    auto move = [&](Vector2 position) {
        DeviceFeed::Push(MouseEvent{position, {1, 1}});
        frames.Run(1);
    };
    move({180, 180});
    move({110, 110});
    // Moving onto the icon does not leave the cell, since the icon is its child; otherwise a "cell
    // exit" would stand between the two.
    EXPECT_THAT(calls, ElementsAre("cell enter", "icon enter"));
    EXPECT_TRUE(EventSystem::Current()->IsPointerOverWidget());
    calls.clear();
    // Both events arrive within one frame, and neither may swallow the other.
    DeviceFeed::Push(ButtonEvent{Button::MouseLeft, true});
    DeviceFeed::Push(ButtonEvent{Button::MouseLeft, false});
    frames.Run(1);
    EXPECT_THAT(calls, ElementsAre("icon down", "icon up", "icon click"));
    calls.clear();
    // The press is queued before the move, so it belongs to the old position over the icon,
    // although both are handled in the same frame.
    DeviceFeed::Push(ButtonEvent{Button::MouseLeft, true});
    move({180, 180});
    EXPECT_THAT(calls, testing::Contains("icon down")) << "where the mouse was, not where it is";
    DeviceFeed::Push(ButtonEvent{Button::MouseLeft, false});
    move({110, 110});
    calls.clear();
    Input::LockCursor(true);
    frames.Run(1);
    // Locking ends the hovering even though the mouse has not moved, from the inner object
    // outwards.
    EXPECT_THAT(calls, ElementsAre("icon exit", "cell exit"));
    move({120, 110});
    EXPECT_FALSE(EventSystem::Current()->IsPointerOverWidget());
    // Still the two exits from before: the move under the lock has added nothing.
    EXPECT_EQ(calls.size(), 2u);
}

TEST_F(PointerEvents, QuickTapsOnOnePlaceAreMeantForWhatWasThereAtTheFirst) {
    Add("button", root, {{0, 0}, {300, 300}}).Add<PressRecorder>();
    SceneObject& window = Add("window", root, {{0, 0}, {300, 300}});
    window.Add<PressRecorder>();
    Add("other", root, {{400, 0}, {500, 100}}).Add<PressRecorder>();
    // The window covers the button exactly. The point near is 20 away from place, empty lies just
    // outside both objects, and nearEmpty just inside them.
    const Vector2 place(150), near(170, 150), other(450, 50), empty(310, 310), nearEmpty(290, 290);
    // One tap per row: the seconds before it, where it lands, whether the window is open by then,
    // and which click it must cause. In the third row the window has opened between two quick
    // taps, so it gets nothing, and neither does the button beneath it.
    const struct {
        double pause;
        Vector2 place;
        bool isWindowOpen;
        const char* clicked;
    } taps[] = {
        {1, place, false, "button click"},
        {0.1, near, false, "button click"},
        {0.1, place, true, ""},
        {0.1, empty, true, ""},  // the other thumb
        {0.1, place, true, ""},
        {0.2, place, true, ""},
        {0.1, place, false, "button click"},
        {0.1, other, true, "other click"},
        {0.1, place, true, "window click"},  // whoever has tapped something else has seen it
        {0.4, empty, true, ""},
        {0.1, nearEmpty, true, "window click"},  // the first has missed it
        {0.4, nearEmpty, true, "window click"},
    };
    for (const auto& tap : taps) {
        window.SetActive(tap.isWindowOpen);
        // The pause is one long frame, run after the window has changed, so the new state is in
        // place before the tap.
        frames.Run(1, tap.pause);
        calls.clear();
        Finger(frames).Tap(tap.place);
        std::erase_if(calls, [](const std::string& call) { return !call.ends_with("click"); });
        // The difference of the pointers is the index of the row that failed.
        EXPECT_EQ(calls.empty() ? "" : calls.front(), tap.clicked) << &tap - taps;
    }
    EventSystem::EndTaps();
    calls.clear();
    Finger(frames).Tap(nearEmpty);
    // The same spot gave a click in the last row. Right after EndTaps a quick tap there causes
    // neither a down nor a click, only the hovering.
    EXPECT_THAT(calls, ElementsAre("window enter", "window exit")) << "it means something else now";
}

TEST_F(PointerEvents, QuickTapsReachNeighboursOnAPhone) {
    Screen::Set({2400, 1080}, {}, 405);
    Add("rifle", root, {{0, 0}, {136, 136}}).Add<PressRecorder>();
    Add("knife", root, {{147, 0}, {283, 136}}).Add<PressRecorder>();
    Finger(frames).Tap({68, 68});
    calls.clear();
    // The second tap follows at once, 147 pixels from the first. On this screen that must count as
    // another place, or the knife would be ignored.
    Finger(frames).Tap({215, 68});
    EXPECT_THAT(calls, testing::Contains("knife click"));
}

TEST_F(PointerEvents, ASwipeCountsHoweverQuicklyItFollowsATap) {
    Add("button", root, {{0, 0}, {300, 300}}).Add<PressRecorder>();
    Finger(frames).Tap({150, 150});
    // The pad covers the button only after the tap, so a quick second tap here would not be meant
    // for it. A drag must reach it all the same.
    Add("pad", root, {{0, 0}, {300, 300}}).Add<DragRecorder>();
    calls.clear();
    Finger finger(frames);
    finger.Press({150, 150});
    finger.MoveBy({5, 0});
    // Five pixels are not yet a drag, and nothing may be reported until it is one.
    EXPECT_TRUE(calls.empty());
    finger.MoveBy({50, 0});
    finger.Lift();
    EXPECT_THAT(calls, ElementsAre("pad begin 0", "pad drag 0", "pad end 0"));
}

TEST_F(PointerEvents, AQuickMouseMeetsSmallButtonsSideBySide) {
    Add("left", root, {{0, 0}, {30, 30}}).Add<PressRecorder>();
    Add("right", root, {{30, 0}, {60, 30}}).Add<PressRecorder>();
    // The clicks are 20 pixels apart, a distance at which a second finger tap still counts as the
    // same place. For the mouse each must reach its own button.
    for (const float x : {20, 40}) {
        DeviceFeed::Push(MouseEvent{{x, 15}, {1, 0}});
        DeviceFeed::Push(ButtonEvent{Button::MouseLeft, true});
        frames.Run(1);
        DeviceFeed::Push(ButtonEvent{Button::MouseLeft, false});
        frames.Run(1);
    }
    EXPECT_EQ(std::ranges::count(calls, "left click"), 1);
    EXPECT_EQ(std::ranges::count(calls, "right click"), 1);
}

TEST_F(PointerEvents, WhoStillClicksWhenTheMouseIsFreedPressesNothing) {
    Add("button", root, {{0, 0}, {300, 300}}).Add<PressRecorder>();
    Add("elsewhere", root, {{400, 0}, {500, 100}}).Add<PressRecorder>();
    // Waits, holds the button down for five frames and returns how many clicks were reported.
    const auto click = [&](double pause) {
        calls.clear();
        frames.Run(1, pause);
        DeviceFeed::Push(ButtonEvent{Button::MouseLeft, true});
        frames.Run(5);
        DeviceFeed::Push(ButtonEvent{Button::MouseLeft, false});
        frames.Run(1);
        return std::ranges::count_if(calls, [](const std::string& call) { return call.ends_with("click"); });
    };
    // Leaves the state that the test is about: a click while the cursor was locked, then the
    // cursor freed over the button. The pause of a second separates it from the clicks of the
    // round before.
    const auto clickCaptured = [&] {
        Input::LockCursor(true);
        DeviceFeed::Push(MouseEvent{{700, 500}, {1, 1}});
        click(1);
        Input::LockCursor(false);
        DeviceFeed::Push(MouseEvent{{150, 150}, {0, 0}});
    };
    clickCaptured();
    // Clicks that follow quickly are ignored, each measured from the one before; after 0.4 seconds
    // of rest the next one counts.
    EXPECT_EQ(click(0.2), 0);
    EXPECT_EQ(click(0.1), 0);
    EXPECT_EQ(click(0.4), 1);

    clickCaptured();
    // The limit of 20 only ends the loop if no click ever gets through. Five are swallowed and the
    // sixth counts, although the pauses between them stay short.
    int ignored = 0;
    while (ignored < 20 && click(0.08) == 0) ++ignored;
    EXPECT_EQ(ignored, 5) << "whoever clicks on for a second means it";

    clickCaptured();
    EXPECT_EQ(click(0.1), 0);
    // Moving to another object ends the waiting at once, even after a pause that was too short
    // over the button.
    DeviceFeed::Push(MouseEvent{{450, 50}, {0, 0}});
    EXPECT_EQ(click(0.1), 1) << "elsewhere";
}

TEST_F(PointerEvents, RaysMeetWhatIsVisibleTopmostFirst) {
    SceneObject& below = Add("below", root, {{0, 0}, {300, 300}});
    SceneObject& above = Add("above", root, {{0, 0}, {300, 300}});
    Add("child", below, {{0, 0}, {300, 300}});
    // The higher order puts this canvas above the first one, whatever the order inside them.
    SceneObject& window = Canvas::Create("window", {0, 0}, 5).Object();
    Add("top", window, {{0, 0}, {100, 100}});
    // Later siblings lie above earlier ones together with their children, and a child lies above
    // its parent.
    EXPECT_THAT(Under({50, 50}), ElementsAre("top", "above", "child", "below"));
    EXPECT_THAT(Under({150, 50}), ElementsAre("above", "child", "below"));

    below.SetSiblingIndex(1);
    EXPECT_THAT(Under({150, 50}), ElementsAre("child", "below", "above"));
    // Positive margins shrink the area that takes pointers: 200 from each side of 300 leave
    // nothing. Negative ones widen it, so that x = 310 is inside with -20.
    above.Get<Picture>()->pointerMargins = 200;
    EXPECT_THAT(Under({150, 50}), ElementsAre("child", "below"));
    above.Get<Picture>()->pointerMargins = -20;
    EXPECT_THAT(Under({310, 50}), ElementsAre("above"));
    below.Add<CanvasGroup>().alpha = 0;
    // An invisible group still takes pointers; only receivesPointers turns that off, for its
    // children too.
    EXPECT_THAT(Under({150, 50}), ElementsAre("child", "below", "above"));
    below.Get<CanvasGroup>()->receivesPointers = false;
    EXPECT_THAT(Under({150, 50}), ElementsAre("above"));
    above.SetActive(false);
    EXPECT_TRUE(Under({150, 50}).empty());

    SceneObject& view = Add("view", root, {{400, 0}, {500, 100}});
    view.Add<Mask>();
    Add("content", view, {{0, 0}, {300, 300}});
    // The content reaches to x = 700, but the mask ends at 500, so at 550 it cannot be hit.
    EXPECT_THAT(Under({450, 50}), ElementsAre("content", "view"));
    EXPECT_TRUE(Under({550, 50}).empty());
}

}  // namespace
}  // namespace engine
