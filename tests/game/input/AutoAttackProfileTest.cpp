/*
 * Checks how an auto-attack profile picks its settings by index, when it counts as active, and how
 * it tells its subscribers of a switch. SetActive and ActivateProfile both notify them. A handler
 * that throws, or whose owner is destroyed, is removed with a log line and does not keep the
 * others from being called.
 */
#include "game/input/AutoAttackProfile.h"

#include "tests/support/Frames.h"

namespace {

// Entries differ in their duration alone, which is enough to tell which one was selected.
AutoAttackProfile With(std::vector<float> durations) {
    std::vector<AutoAttackProfile::AutoAttackSettings> settings;
    for (float duration : durations) settings.push_back({.duration = duration});
    AutoAttackProfile profile;
    profile.SetSettings(std::move(settings));
    return profile;
}

TEST(AutoAttackProfile, SelectsTheNearestEntryThereIs) {
    struct Case {
        std::vector<float> entries;
        int index;
        float selected;
        std::string error;
    };
    // Indexes count from 0 and are pulled into range. An index equal to the count, as in the
    // second case, is corrected silently. An empty profile gives default settings, with a duration
    // of 0 and no message.
    const Case cases[] = {
        {{1, 2}, 1, 2, ""},
        {{1}, 1, 1, ""},
        {{1}, 2, 1, "Index exceeds available settings"},
        {{1, 2}, 5, 2, "Index exceeds available settings"},
        {{1, 2}, -1, 1, "Index was less than 0"},
        {{}, 3, 0, ""},
    };
    for (const Case& c : cases) {
        // New for each case, so that the first line belongs to this index.
        engine::test::LogRecorder log;
        AutoAttackProfile profile = With(c.entries);
        profile.ActivateProfile(c.index);
        EXPECT_EQ(profile.CurrentSettings().duration, c.selected);
        EXPECT_EQ(log.lines.empty() ? "" : log.lines[0].message, c.error);
    }
}

TEST(AutoAttackProfile, IsActiveOnlyWithSettings) {
    AutoAttackProfile profile;
    profile.SetActive(true);
    EXPECT_FALSE(profile.IsActive());
    profile.SetSettings({{}});
    // The earlier SetActive(true) was remembered and takes effect once there are settings. A copy
    // does not start out active.
    EXPECT_TRUE(profile.IsActive());
    EXPECT_FALSE(AutoAttackProfile(profile).IsActive());
}

TEST(AutoAttackProfile, DropsSubscribersThatFail) {
    engine::test::LogRecorder log;
    AutoAttackProfile profile = With({1});
    int failures = 0, calls = 0;
    struct Panel : engine::Component {};
    engine::test::Frames frames;
    auto& panel = engine::SceneObject::Create("Buttons").Add<Panel>();
    auto& gone = panel.Object().Add<Panel>();
    profile.SubscribeOnSwitch(panel, "Fail", [&] {
        ++failures;
        throw std::runtime_error("no button");
    });
    profile.SubscribeOnSwitch(gone, "Late", [&] { ++failures; });
    profile.SubscribeOnSwitch(panel, "Count", [&] { calls += profile.IsActive(); });
    gone.Destroy();
    // Lets the destruction take effect before the first switch.
    frames.Run(1);
    profile.SetActive(true);
    profile.ActivateProfile(0);
    // The throwing handler ran once in two switches, and the one with the destroyed owner, which
    // would add to the same counter, never ran.
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(calls, 2);
    EXPECT_TRUE(
        log.Contains("[AutoAttackProfile] SetActive: OnSwitch subscriber failed and was removed. subscriber=Buttons("));
    EXPECT_TRUE(log.Contains("SetActive: removed destroyed OnSwitch subscriber. subscriber=<destroyed>("));
}

}  // namespace
