/*
 * Checks how RegionPingService measures the regions of a plan, reports them to the node and takes
 * the region from the answer. The plan arrives in the session snapshot, so Reconnect starts a
 * measurement. FakePinger replays scripted delays on the scheduler shared with the service, which
 * makes round-trip times follow the test clock.
 */
#include "game/net/services/RegionPingService.h"

#include "tests/game/net/services/ServiceFixture.h"

namespace Project::Net::Services {
namespace {

using testing::ElementsAre;

/// Answers each address after its scripted delay; one without a delay never answers.
struct FakePinger final : IRegionPinger {
    explicit FakePinger(std::shared_ptr<TickScheduler> scheduler) : scheduler(std::move(scheduler)) {}

    engine::Task<bool> PingAsync(std::string url, double timeout, engine::CancellationToken cancellation) override {
        // Counted before waiting, so an attempt that times out or is cancelled counts too.
        ++pings[url];
        auto& waiting = times[url];
        // An address without a script gets a delay far beyond any timeout. The last scripted delay
        // is never erased and so repeats for further pings.
        const double time = waiting.empty() ? 1e9 : waiting.front();
        if (waiting.size() > 1) waiting.erase(waiting.begin());
        co_await scheduler->Delay(std::min(time, timeout), cancellation);
        co_return time <= timeout;
    }

    std::shared_ptr<TickScheduler> scheduler;
    std::map<std::string, std::vector<double>> times;
    std::map<std::string, int> pings;
};

struct RegionPingServiceTest : ServiceFixture {
    RegionPingServiceTest() {
        node->answers["region.report"] = {Reply({{"region", {{"id", "eu"}, {"rule", "ping"}}}})};
        changed = regions->RegionChanged.Subscribe([this](auto& region) { heard.push_back(region.id + region.rule); });
        GoOnline();
    }
    std::string Reported() const { return node->Last("region.report")["body"]["results"].dump(); }

    std::shared_ptr<FakePinger> pinger = std::make_shared<FakePinger>(scheduler);
    std::shared_ptr<RegionPingService> regions = std::make_shared<RegionPingService>(requests, pinger);
    std::vector<std::string> heard;
    engine::Subscription changed;
};

TEST_F(RegionPingServiceTest, MeasuresAllRegionsOfThePlanAndReportsThem) {
    // After the warm-up the delays end at 0.3, 0.1, 0.2 and 0.4 s; the median of four is the mean
    // of 0.2 and 0.3, so 250 ms. Asking for 1 sample still gives four.
    pinger->times["near"] = {0.45, 0.25, 0.05, 0.15, 0.35};  // end with the next frame; the first is not counted
    // The ping of 5 s fails and is left out. The others end at 0.1, 0.2 and 0.1 s, with a median
    // of 100 ms.
    pinger->times["even"] = {0.05, 0.05, 0.15, 5, 0.05};
    Reconnect({{"region", {{"id", "eu"}}},
               {"regionPing",
                {{"targets",
                  {{{"region", "a"}, {"url", "near"}},
                   {{"region", "b"}, {"url", "even"}},
                   {{"region", "c"}, {"url", "silent"}},
                   {{"region", "d"}},
                   {{"url", "nameless"}}}},
                 {"samples", 1},
                 {"timeoutMs", 4000}}}});
    EXPECT_TRUE(regions->IsBusy());
    // This is an upper limit, as the measurement is over within the next 4 s.
    EXPECT_NEAR(regions->BusyUntil(), clock->now + 14, 0.3);
    Run(4);
    EXPECT_FALSE(regions->IsBusy());
    // A silent region is given up after one ping, and one without a url is reported as failed
    // without any. A target without a region cannot be reported and is left out.
    EXPECT_EQ(Reported(), R"([{"region":"a","rttMs":250,"ok":true},{"region":"b","rttMs":100,"ok":true},)"
                          R"({"region":"c","rttMs":0,"ok":false},{"region":"d","rttMs":0,"ok":false}])");
    EXPECT_TRUE(log.Contains("[RegionPingService] a 250 ms, b 100 ms, c -, d -"));
    EXPECT_THAT(pinger->pings, ElementsAre(std::pair("even", 5), std::pair("near", 5), std::pair("silent", 1)));
    // The snapshot names the region without a rule; the answer to the report then adds "ping".
    EXPECT_THAT(heard, ElementsAre("eu", "euping"));
}

TEST_F(RegionPingServiceTest, ANewPlanReplacesTheOneUnderWay) {
    const Json plan{{"regionPing", {{"targets", {{{"region", "a"}, {"url", "slow"}}}}, {"samples", 2}}}};
    // The second plan arrives about 1.3 s after the first, whose warm-up of 1.85 s is still
    // running. Only the second may report.
    for (int i = 0; i < 2; ++i) {
        pinger->times["slow"] = {1.85, 0.85};
        Reconnect(plan);
        Run(1);
    }
    Run(1);
    EXPECT_TRUE(regions->IsBusy());  // a late warm-up leaves time for one more
    EXPECT_EQ(node->Count("region.report"), 0u);
    Run(1);
    EXPECT_FALSE(regions->IsBusy());
    EXPECT_EQ(node->Count("region.report"), 1u);
    // The delay of 0.85 s ends with the frame at 0.9 s; the slow warm-up does not count.
    EXPECT_EQ(regions->LastResults().at(0).rttMs, 900);
}

}  // namespace
}  // namespace Project::Net::Services
