/*
 * Lays out a list of twenty buttons under a resting mouse, draws until the buffers have settled,
 * and then demands that one more frame and draw allocate nothing.
 */
#include "engine/input/DeviceFeed.h"
#include "engine/ui/WidgetKit.h"
#include "tests/support/Allocations.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

TEST(Widgets, WhatStandsStillCostsNoMemory) {
    test::Frames frames;
    WidgetKit kit{Theme{}};
    SceneObject::Create("events").Add<EventSystem>();
    ScrollView& list = kit.List(kit.Screen("screen").Object(), "List", Placement::Sized(400, 500));
    for (int i = 0; i < 20; ++i) kit.Button(list.content->Object(), "row", "row", Placement::Sized(0, 88));
    DeviceFeed::Push(MouseEvent{{640, 360}, {1, 1}});
    auto draw = [&] {
        frames.Run(1);
        return Canvas::Draw().size();
    };
    // The first draws may still allocate, so the count is taken only after twenty of them.
    for (int i = 0; i < 20; ++i) draw();
    const size_t before = test::allocations;
    // Zero after all this building means that nothing is counted, and comparing would prove
    // nothing.
    if (before == 0) GTEST_SKIP() << "Allocations are not counted in this build";
    size_t lists = draw();
    EXPECT_EQ(test::allocations, before);
    EXPECT_EQ(lists, 1u);
}

}  // namespace
}  // namespace engine
