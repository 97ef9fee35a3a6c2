/*
 * Checks the static records and events of InputListeneer without a device: setting a record stores
 * it and tells the subscribers if it has changed.
 */
#include "game/input/InputListeneer.h"
#include "tests/support/Frames.h"

namespace {

TEST(InputListeneer, TellsEachChangeOnce) {
    int told = 0;
    auto subscription = InputListeneer::OnUpdateInputMotion().Subscribe([&](const InputMotion& input) {
        ++told;
        // The record is stored before the event, so a handler may read either one.
        EXPECT_EQ(input, InputListeneer::InputMotion());
    });
    const InputMotion walking{.move = {0, 1}}, asGood{.move = {0.000001f, 1}};
    const InputMotion jumping{.move = {0, 1}, .jump = {.pressDown = true, .pressed = true}};
    InputListeneer::SetInputMotion({});
    EXPECT_EQ(told, 0);
    InputListeneer::SetInputMotion(walking);
    // A difference of 0.000001 counts as equal, so the noise of a stick doesn't wake the handlers.
    InputListeneer::SetInputMotion(asGood);
    EXPECT_EQ(told, 1);
    InputListeneer::SetInputMotion(jumping);
    EXPECT_EQ(told, 2);
}

TEST(InputListeneer, SurvivesAHandlerThatFails) {
    engine::test::LogRecorder log;
    auto failing = InputListeneer::OnUpdateInputWeapons().Subscribe([](auto&) { throw std::runtime_error("no gun"); });
    float scrolled = 0;
    // Subscribed after the failing handler, so it is reached only if the exception is caught for
    // each handler separately.
    auto working = InputListeneer::OnUpdateInputWeapons().Subscribe([&](auto& input) { scrolled = input.scroll; });
    InputListeneer::SetInputWeapons({.scroll = 2});
    EXPECT_EQ(scrolled, 2);
    EXPECT_TRUE(log.Contains("no gun"));
}

}  // namespace
