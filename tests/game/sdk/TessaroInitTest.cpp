/*
 * Runs the SDK's start frame by frame and compares the analytics events it sends, in order, for a
 * good start and for a refused one. Add puts a TessaroInit on a new object; the tests then advance
 * the frames and read its static state. The log is recorded as well, for the version and for the
 * reason of a failure.
 */
#include "game/sdk/TessaroInit.h"

#include "engine/device/DeviceProfile.h"
#include "game/social/chat/ChatFilter.h"
#include "tests/game/support/AnalyticsObserver.h"

namespace {

using namespace engine;
using Tessaro::BuildType;
using Tessaro::Language;
using Tessaro::TessaroInit;
using testing::ElementsAre;

struct TessaroInitTest : test::AnalyticsTest {
    TessaroInit& Add(BuildType build = BuildType::Android) {
        return SceneObject::Create("Sdk").Add<TessaroInit>([=](TessaroInit& sdk) { sdk.BuildType = build; });
    }
    test::LogRecorder log;
};

TEST_F(TessaroInitTest, StartsInFiveFramesAndTellsEachStage) {
    DeviceProfile::Current().language = "Ukrainian";
    TessaroInit& first = Add();
    // A second object must not take over: Instance() stays the first, and the events below are
    // still sent once.
    Add();
    EXPECT_EQ(TessaroInit::Instance(), &first) << "there is one in a process";
    // Four frames and then one more pin the length of the start to exactly five.
    frames.Run(4);
    EXPECT_FALSE(TessaroInit::IsInitialized());
    frames.Run(1);
    EXPECT_TRUE(TessaroInit::IsInitialized());
    EXPECT_TRUE(ChatFilter::Inited());
    EXPECT_EQ(first.Language(), Language::English) << "stands in for languages that the game doesn't speak";
    EXPECT_EQ(first.RawLang(), "Ukrainian");
    EXPECT_TRUE(log.Contains("TESSARO_SDK_1.16.5"));
    EXPECT_THAT(seen.TakeNames(),
                ElementsAre("sdk_init_started", "sdk_parameters_loaded", "sdk_managers_created",
                            "client_context_detected", "sdk_services_initialized", "sdk_localization_initialized",
                            "sdk_subscriptions_configured", "sdk_init_completed"));
}

TEST_F(TessaroInitTest, TellsWhyItFailed) {
    Add(BuildType::None);
    // Twice the frames of a good start, so a late success would show.
    frames.Run(10);
    EXPECT_FALSE(TessaroInit::IsInitialized());
    EXPECT_TRUE(log.Contains("BuildType cannot be NONE!"));
    EXPECT_THAT(seen.TakeNames(), ElementsAre("sdk_init_started", "sdk_init_failed_final"));
}

}  // namespace
