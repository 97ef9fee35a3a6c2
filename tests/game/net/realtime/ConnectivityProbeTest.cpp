/*
 * Checks how a probe turns the answers of the backend and of internet addresses into one
 * diagnosis, and how long it relies on what it has learned. A test sets the answers in FakeChecks,
 * starts a diagnosis and lets frames pass until it is done. The probe is created on first use, so
 * the policy has to be ready by then, and dropping the probe drops what it remembers. The number
 * of requests shows whether a diagnosis asked again or used an earlier check.
 */
#include "game/net/realtime/ConnectivityProbe.h"

#include "engine/tasks/Waits.h"
#include "game/net/realtime/AppRealtimeClock.h"
#include "tests/support/Frames.h"

namespace Project::Net::Realtime {
namespace {

using engine::Task;

const std::string portal = "http://a/Generate_204", site = "http://b/";
constexpr double second = 1;

struct FakeChecks final : IConnectivityChecks {
    bool NetworkAvailable() const override { return isAvailable; }
    Task<ProbeResponse> GetAsync(std::string url, ProbeTarget target, double timeout,
                                 engine::CancellationToken cancellation) override {
        // The base address ends with a slash, so this also checks that it is joined with "health"
        // without doubling it.
        EXPECT_EQ(target, url == "http://api/health" ? ProbeTarget::Health : ProbeTarget::Internet);
        // Counted before the throw, so a broken address counts as asked.
        ++asked;
        if (url == broken) throw std::runtime_error("no socket");
        // An address without an entry gets an empty response here, which stands for no answer. The
        // copy is taken before the wait, so later changes to the table don't affect a request
        // under way.
        ProbeResponse response = answers[url];
        // A response marked as timed out uses up the whole timeout, the others take the usual
        // latency.
        co_await engine::DelayReal(response.timedOut ? timeout : latency, cancellation);
        co_return response;
    }

    bool isAvailable = true;
    std::map<std::string, ProbeResponse> answers;
    std::string broken;  ///< asking this address throws
    double latency = 0.1;
    int asked = 0;
};

struct ConnectivityProbeTest : testing::Test {
    ConnectivityProbeTest() { policy.internetProbeUrls = {portal, site}; }

    ConnectivityProbe& Probe() {
        if (!probe) {
            probe = std::make_shared<ConnectivityProbe>(
                checks, [] { return "http://api/"; }, policy, std::make_shared<AppRealtimeClock>());
        }
        return *probe;
    }
    std::string Diagnose(ConnectivityLink link = ConnectivityLink::Node,
                         std::optional<Contracts::ErrorInfo> failure = {}) {
        auto task = Probe().DiagnoseAsync(link, failure, {});
        // Lets frames pass until the diagnosis is ready, since the fake answers only after its
        // latency.
        EXPECT_TRUE(frames.RunUntil([&] { return task.IsDone(); }));
        // What a caller gets must also be what the probe remembers as its last diagnosis.
        EXPECT_EQ(Probe().Last()->ToString(), task.Result().ToString());
        return std::string(task.Result().diag);
    }
    // One long skip with a single tick at its end, so the probe sees only the state at that
    // moment.
    void Wait(double seconds) {
        frames.Skip(seconds);
        Probe().Tick();
    }

    engine::test::Frames frames;
    std::shared_ptr<FakeChecks> checks = std::make_shared<FakeChecks>();
    App::ConnectionPolicy policy;
    std::shared_ptr<ConnectivityProbe> probe;
};

TEST_F(ConnectivityProbeTest, TakesACheckThatThrowsForOneWithoutAnswer) {
    checks->broken = "http://api/health";
    checks->answers[portal] = {204};
    // The portal address answers, so the internet works, and the failed health check counts
    // against the backend.
    EXPECT_EQ(Diagnose(), "backend_unreachable");
}

TEST_F(ConnectivityProbeTest, TellsWhoIsToBlame) {
    struct Case {
        ProbeResponse health, portal, site;
        std::string diagnosis;
    };
    const ProbeResponse ok{200, "{}"}, none{}, empty{204}, page{200, "<html>"};
    // Any JSON from the backend shows that it is alive, even with 503, and so the node is blamed
    // unless maintenance is enabled. A page in place of the JSON counts as no backend. The
    // internet counts as reached with 204 from the first address or even 404 from the second, but
    // pages from both mean a captive portal.
    for (auto& [health, first, second, diagnosis] : {
             Case{ok, none, none, "ServerUnavailable (node_down, Node)"},
             Case{{503, "{}"}, none, none, "ServerUnavailable (node_down, Node)"},
             Case{{200, R"({"maintenance":{"enabled":false}})"}, none, none, "ServerUnavailable (node_down, Node)"},
             Case{{503, R"({"maintenance":{"enabled":true}})"}, none, none, "Maintenance (maintenance, Node)"},
             Case{page, empty, none, "ServerUnavailable (backend_unreachable, Node)"},
             Case{none, none, {404}, "ServerUnavailable (backend_unreachable, Node)"},
             Case{none, page, page, "NoInternet (captive_portal, Node)"},
             Case{none, none, none, "NoInternet (all_unreachable, Node)"},
         }) {
        // A new probe for each case, so that no earlier check is used again.
        probe.reset();
        checks->answers = {{"http://api/health", health}, {portal, first}, {site, second}};
        Diagnose();
        EXPECT_EQ(probe->Last()->ToString(), diagnosis);
    }
    // Nobody answered in the last case, so there is no time to report.
    EXPECT_EQ(probe->Last()->internetRttMs, std::nullopt);

    probe.reset();
    // With no internet address to ask, a silent backend can't be put down to a missing internet.
    policy.internetProbeUrls.clear();
    EXPECT_EQ(Diagnose(), "backend_unreachable");
}

TEST_F(ConnectivityProbeTest, NamesTheLinkWhenTheBackendIsWell) {
    checks->answers = {{"http://api/health", {200, "{}"}}, {site, {200, ""}}};
    EXPECT_EQ(Diagnose(ConnectivityLink::None), "ok");
    EXPECT_EQ(probe->Last()->state, ConnectivityState::Online);
    // The fake's latency of 0.1 seconds is 100 ms, and the tolerance leaves room for the length of
    // a frame.
    EXPECT_NEAR(*probe->Last()->healthRttMs, 100, 30);
    EXPECT_NEAR(*probe->Last()->internetRttMs, 100, 30);
    EXPECT_EQ(Diagnose(ConnectivityLink::Api), "api_error");
    EXPECT_EQ(Diagnose(ConnectivityLink::GameServer), "gs_unreachable");
    // One check asks the backend and two internet addresses. The diagnoses that follow closely use
    // its answers, and only the link they are asked about changes the verdict.
    EXPECT_EQ(checks->asked, 3);
    // After 5 seconds the answers are too old, and all three addresses are asked again.
    frames.Skip(5 * second);
    Diagnose();
    EXPECT_EQ(checks->asked, 6);
}

TEST_F(ConnectivityProbeTest, AnImpatientCallerDoesNotEndTheSharedCheck) {
    engine::CancellationSource caller;
    auto impatient = Probe().DiagnoseAsync(ConnectivityLink::Node, {}, caller.Token());
    auto patient = Probe().DiagnoseAsync(ConnectivityLink::Api, {}, {});
    // Only the first caller's own wait ends. The check goes on for the second one, and three
    // requests show that both shared it.
    caller.Cancel();
    EXPECT_TRUE(impatient.IsCancelled());
    EXPECT_TRUE(frames.RunUntil([&] { return patient.IsDone(); }));
    EXPECT_EQ(patient.Result().diag, "all_unreachable");
    EXPECT_EQ(checks->asked, 3);
}

TEST_F(ConnectivityProbeTest, TheFirstCheckOfAllIsRepeatedWhenNobodyAnswers) {
    const ProbeResponse silence{.timedOut = true};
    checks->answers = {{"http://api/health", silence}, {portal, silence}, {site, silence}};
    EXPECT_EQ(Diagnose(), "all_unreachable");
    // Three requests, repeated once because all of them timed out. The later diagnosis asks only
    // three more, so the repetition belongs to the first check. Answers that fail without a
    // timeout, as in the test above, are not asked for again.
    EXPECT_EQ(checks->asked, 6);
    frames.Skip(5 * second);
    Diagnose();
    EXPECT_EQ(checks->asked, 9);
}

TEST_F(ConnectivityProbeTest, NoticesTheReturnOfTheNetwork) {
    int returns = 0;
    auto subscription = Probe().NetworkRestored.Subscribe([&] { ++returns; });
    Wait(second);
    checks->isAvailable = false;
    EXPECT_EQ(Diagnose(), "device_offline");
    // Without a network there is no point in asking anyone.
    EXPECT_EQ(checks->asked, 0);
    // The tick has to see the network gone, or there would be no return to notice.
    Wait(second);
    checks->isAvailable = true;

    auto stale = probe->DiagnoseAsync(ConnectivityLink::Node, {}, {});
    // A tenth of a second is too short to count as a return. The network has to stay for a while,
    // and then the event comes once.
    Wait(0.1);
    EXPECT_EQ(returns, 0);
    Wait(0.5);
    Wait(second);
    EXPECT_EQ(returns, 1);
    frames.RunUntil([&] { return stale.IsDone(); });
    Diagnose();
    // Three requests for the stale diagnosis and three for the new one.
    EXPECT_EQ(checks->asked, 6);  // the earlier diagnosis doesn't apply to the new network
}

TEST_F(ConnectivityProbeTest, RemembersAnnouncedMaintenance) {
    auto failure = Contracts::ErrorInfo::Create("maintenance", "", {}, {{"message", {{"en", "Soon back"}}}});
    EXPECT_EQ(Diagnose(ConnectivityLink::Api, failure), "maintenance");
    // The failure itself announces the maintenance, so nobody is asked.
    EXPECT_EQ(checks->asked, 0);
    Wait(9 * 60);
    // An announcement without an end still holds after 9 minutes. No German text was given, so the
    // English one is used.
    EXPECT_EQ(Diagnose(), "maintenance");
    EXPECT_EQ(probe->Last()->maintenance->TextFor("de"), "Soon back");
    // A second announcement without a text keeps the known one and starts the time anew: 9 minutes
    // later, 18 after the first, it still holds, and after 11 it is forgotten.
    EXPECT_EQ(Diagnose(ConnectivityLink::Api, Contracts::ErrorInfo::Create("maintenance")), "maintenance");
    EXPECT_EQ(probe->Last()->maintenance->TextFor("de"), "Soon back");
    Wait(9 * 60);
    EXPECT_EQ(Diagnose(), "maintenance");
    Wait(2 * 60);
    EXPECT_EQ(Diagnose(), "all_unreachable");

    // A given remaining time replaces the usual one, so this still holds after 19 minutes.
    probe->ReportMaintenance({.remainingMs = 20 * 60 * 1000});
    Wait(19 * 60);
    EXPECT_EQ(Diagnose(), "maintenance");
    probe->ReportRecovered();
    EXPECT_EQ(Diagnose(), "all_unreachable");

    probe->ReportMaintenance({});
    checks->answers["http://api/health"] = {200, "{}"};
    Wait(10);
    // A healthy answer from the backend outweighs the announcement and ends it for good: when the
    // backend falls silent again, the verdict is no longer maintenance.
    EXPECT_EQ(Diagnose(), "node_down");
    checks->answers.clear();
    Wait(10);
    EXPECT_EQ(Diagnose(), "all_unreachable");
}

TEST_F(ConnectivityProbeTest, AsksOnlyTheBackendAtTheStart) {
    auto check = [&] {
        auto task = Probe().CheckHealthAsync({});
        EXPECT_TRUE(frames.RunUntil([&] { return task.IsDone(); }));
        auto diagnosis = task.Result();
        return diagnosis ? diagnosis->ToString() : "none";
    };
    EXPECT_EQ(check(), "none");
    // Silence at the start is no diagnosis and leaves nothing behind as the last one.
    EXPECT_FALSE(probe->Last());
    checks->answers["http://api/health"] = {200, R"({"maintenance":{"enabled":true,"untilAt":5}})"};
    EXPECT_EQ(check(), "Maintenance (maintenance, None)");
    EXPECT_EQ(probe->Last()->maintenance->untilAt, 5);
    checks->answers["http://api/health"] = {200, "{}"};
    EXPECT_EQ(check(), "Online (ok, None)");
    checks->isAvailable = false;
    EXPECT_EQ(check(), "NoInternet (device_offline, None)");
    // One request for each of the first three checks, so the internet addresses were left alone,
    // and none while the device was offline.
    EXPECT_EQ(checks->asked, 3);
}

TEST(MaintenanceInfoTest, TellsTheEndOnThePlayersClock) {
    // Fixes the time zone, so the result doesn't depend on the machine. Tokyo is 9 hours ahead of
    // UTC, and 3,600,000 ms after the epoch is 01:00 UTC, hence 10:00.
    setenv("TZ", "Asia/Tokyo", 1);
    auto until = [](std::optional<int64_t> time) { return MaintenanceInfo{.untilAt = time}.LocalUntil("HH:mm"); };
    EXPECT_EQ(until(3'600'000), "10:00");
    // A missing, zero or negative time, or one too large for a date, gives no text at all.
    for (std::optional<int64_t> none : {std::optional<int64_t>{}, {0}, {-1}, {std::numeric_limits<int64_t>::max()}}) {
        EXPECT_EQ(until(none), std::nullopt);
    }
}

}  // namespace
}  // namespace Project::Net::Realtime
