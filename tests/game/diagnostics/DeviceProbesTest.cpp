/*
 * Checks what the network watcher and the memory probe write to the log and to analytics
 * properties. The tests set the device's answers through DeviceProfile and Android::Answers, call
 * the probes directly, and read the result from the properties or from the recorded log lines.
 */
#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "game/analytics/probes/MemoryProbe.h"
#include "game/diagnostics/NetworkStateWatcher.h"
#include "tests/support/Frames.h"
#include "tests/support/OwnNetwork.h"
#include "tests/support/TemporaryData.h"

using namespace testing;

namespace {

struct DeviceProbesTest : Test {
    engine::test::TemporaryData data;
    engine::test::Frames frames;
    engine::test::LogRecorder log;
};

// Keeps the order of the properties, so the ElementsAre checks below also fix the order in which
// the probe adds them.
std::vector<std::string> Keys(const AnalyticsProperties& properties) {
    std::vector<std::string> keys;
    for (const auto& [key, value] : properties) keys.push_back(key);
    return keys;
}

TEST_F(DeviceProbesTest, TellWhenTheNetworkChanges) {
    engine::test::EnterOwnNetwork();  // it leads nowhere
    auto& reachability = engine::DeviceProfile::Current().reachability;
    reachability = engine::Reachability::LocalNetwork;
    NetworkStateWatcher::Tick();
    EXPECT_EQ(log.lines.back().message, "[Network] сеть: wifi нет адреса (ENETUNREACH)");
    reachability = engine::Reachability::MobileData;
    // The network has already changed, but 1.9 s after the first tick nothing is logged. The tick
    // at 2.1 s reports it, so the watcher limits how often it looks.
    frames.Run(1, 1.9);
    NetworkStateWatcher::Tick();
    EXPECT_EQ(log.lines.size(), 1u);
    frames.Run(1, 0.2);
    NetworkStateWatcher::Tick();
    EXPECT_EQ(log.lines.back().message,
              "[Network] сеть сменилась: wifi нет адреса (ENETUNREACH) -> carrier нет адреса (ENETUNREACH)");
    // Refresh returns the present state as text and adds no line when nothing has changed.
    EXPECT_EQ(NetworkStateWatcher::Refresh(), "carrier нет адреса (ENETUNREACH)");
    EXPECT_EQ(log.lines.size(), 2u);
}

TEST_F(DeviceProbesTest, AddMemoryToEventsAndTheLog) {
    // 3 << 19 bytes are 1.5 MB, as the log line shows, and 1 << 28 bytes are 256 MB, which comes
    // back as memory_class_mb.
    engine::Android::Answers().javaHeap = {.usedBytes = 3 << 19, .maxBytes = 1 << 28};
    AnalyticsProperties properties{{"net", "wifi"}};
    MemoryProbe::AddSnapshot(properties, RAnalyticsEventName::AppBackgrounded);
    EXPECT_THAT(Keys(properties),
                ElementsAre("net", "mono_heap_bytes", "rss_bytes", "rss_anon_bytes", "rss_file_bytes",
                            "rss_shmem_bytes", "swap_bytes", "avail_mem_bytes", "java_heap_used_bytes"));
    // The resident size is that of the running test, so only a lower bound of 1 MB can be checked.
    EXPECT_GT(std::stoll(properties["rss_bytes"]), 1 << 20);
    EXPECT_THAT(log.lines.back().message, MatchesRegex("\\[Memory\\] snapshot app_backgrounded mono_heap=[0-9.]+MB "
                                                       "rss=[0-9.]+MB .* java_heap_used=1.5MB"));

    engine::Android::Answers().exitRecords = {{{.reason = 6, .pssKilobytes = 2}}};
    MemoryProbe::AddDeviceFacts(properties, RAnalyticsEventName::AppStart);
    EXPECT_EQ(properties["process_bits"], "64");
    EXPECT_EQ(properties["memory_class_mb"], "256");
    EXPECT_EQ(properties.count("lmk_report_supported"), 1u);
}

TEST_F(DeviceProbesTest, GoOnWithoutAndroidsAnswers) {
    engine::Android::Answers().failure = "no runtime";
    // A failing Android call costs only the Java heap part of a snapshot. The second failure is
    // not logged again.
    for (int i = 0; i < 2; ++i) EXPECT_THAT(Keys(MemoryProbe::ReadSnapshot()), Contains("avail_mem_bytes"));
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_EQ(log.lines[0].message, "[MemoryProbe] snapshot failed: no runtime");
    AnalyticsProperties properties;
    MemoryProbe::AddDeviceFacts(properties, RAnalyticsEventName::AppStart);
    EXPECT_THAT(Keys(properties), ElementsAre("process_bits", "total_mem_bytes"));
}

}  // namespace
