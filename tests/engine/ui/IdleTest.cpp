// Counts allocations, which the thread sanitizer keeps for itself.
#if !__has_feature(thread_sanitizer)

#include "engine/input/DeviceFeed.h"
#include "engine/ui/WidgetKit.h"
#include "tests/support/Frames.h"

#include <cstdlib>
#include <new>

static int allocations = 0;

void* operator new(size_t size) {
    ++allocations;
    return std::malloc(size);
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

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
    for (int i = 0; i < 20; ++i) draw();
    int before = allocations;
    ASSERT_GT(before, 0);
    size_t lists = draw();
    EXPECT_EQ(allocations, before);
    EXPECT_EQ(lists, 1u);
}

}  // namespace
}  // namespace engine

#endif
