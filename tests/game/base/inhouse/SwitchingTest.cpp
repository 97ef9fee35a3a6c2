/*
 * Drives a Switching between off and on, and records its events as text, so that both their order
 * and their values can be compared. On and Off move the progress frame by frame, a curve turns
 * progress into the value, and the forced calls jump to the end at once. Take hands over the steps
 * and empties the list, so each check sees only what came after the last one.
 */
#include "game/base/inhouse/Switching.h"

#include "tests/support/Frames.h"

namespace {

using namespace engine;
using testing::ElementsAre;

struct SwitchingTest : testing::Test {
    test::Frames frames;
    std::vector<std::string> steps;

    void SetUp() override { frames.Run(1, 0.25); }
    void Watch(Switching& switching) {
        // A straight curve from 0 to 1 makes the value equal to the progress, so the recorded
        // numbers show both.
        switching._switchCurve = Curve::Linear(0, 0, 1, 1);
        switching.OnStartChangeEvent.SubscribeForever([this] { steps.push_back("start"); });
        switching.OnChangeValueEvent.SubscribeForever(
            [this](float value) { steps.push_back(fmt::format("{}", value)); });
        switching.OnChangeIsOnEvent.SubscribeForever([this](bool isOn) { steps.push_back(isOn ? "on" : "off"); });
        switching.OnEndChangeEvent.SubscribeForever([this] { steps.push_back("end"); });
    }
    std::vector<std::string> Take() { return std::exchange(steps, {}); }
};

TEST_F(SwitchingTest, TakesItsTimeAndRunsBackFromWhereItStands) {
    Switching switching;
    Watch(switching);
    switching.On();
    // A second On during the run is ignored: only one start is recorded.
    switching.On();
    frames.Run(6, 0.25);
    EXPECT_THAT(Take(), ElementsAre("start", "0", "0.25", "on", "0.5", "0.75", "1", "end"));
    switching.Off();
    frames.Run(2, 0.25);
    // Off has come down to 0.5 by now, and On climbs from there instead of jumping back to 0.
    switching.On();
    frames.Run(4, 0.25);
    EXPECT_THAT(Take(), ElementsAre("start", "1", "0.75", "0.5", "start", "0.5", "0.75", "1", "end"));

    switching.Off();
    // Switching follows the scaled time, so Off makes no progress while the game stands still.
    Time::SetScale(0);
    frames.Run(2, 0.25);
    EXPECT_EQ(switching.Progress(), 1);
    Take();
    // With no time to take, the whole change happens inside the call, even at time scale 0.
    switching.SetSwitchTime(0);
    switching.On();
    EXPECT_THAT(Take(), ElementsAre("start", "1", "end"));
}

TEST_F(SwitchingTest, ForcedChangesActAtOnce) {
    Switching switching;
    Watch(switching);
    switching.On();
    frames.Run(1, 0.25);
    Take();
    switching.OnForce();
    frames.Run(2, 0.25);
    EXPECT_THAT(Take(), ElementsAre("1", "end"));
    switching.OffForce();
    // Forcing the state it already has is not skipped: the same events are told again.
    switching.OffForce();
    EXPECT_THAT(Take(), ElementsAre("0", "off", "end", "0", "off", "end"));

    auto& component = SceneObject::Create("Panel").Add<SwitchingComponent>();
    Watch(component);
    component.OffForce();
    EXPECT_THAT(Take(), ElementsAre("0", "end"));
}

TEST_F(SwitchingTest, ValuesStayWithinTheirEnds) {
    Switching switching;
    for (auto [height, value] :
         {std::pair{1.5f, 1.0f}, {-1.0f, 0.0f}, {0.00005f, 0.0f}, {0.99995f, 1.0f}, {0.5f, 0.5f}}) {
        // The curve is flat, so the progress plays no part. Heights beyond 0 and 1 are cut off,
        // and those very near an end snap to it: 0.00005 gives 0 and 0.99995 gives 1.
        switching.SetSwitchCurve(Curve::Linear(0, height, 1, height));
        EXPECT_EQ(switching.Value(), value);
    }
}

TEST_F(SwitchingTest, MayEndWhileItTells) {
    auto switching = std::make_unique<Switching>();
    switching->OnChangeValueEvent.SubscribeForever([&](float value) {
        // This destroys the object inside its own event, so after raising it the run must not
        // touch its members. The first value, 0, is let through so that it happens in the middle
        // of the run.
        if (value > 0) switching.reset();
    });
    switching->On();
    frames.Run(5, 0.25);
    EXPECT_FALSE(switching);
}

}  // namespace
