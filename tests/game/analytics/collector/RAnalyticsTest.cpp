/*
 * Checks how an event is built, bounded and delivered to the collector. Track joins the caller's
 * details with the shared context, shows the result to observers and posts it as JSON.
 * `seen.events` holds what observers were shown and `seen.requests` what went over HTTP, so the
 * two can differ when delivery fails or is refused. Failures at any of these stages must stay
 * inside Track and never reach the game code.
 */
#include "game/analytics/collector/RAnalytics.h"

#include "game/analytics/collector/AnalyticsContext.h"
#include "game/net/realtime/NetworkFaults.h"
#include "tests/game/support/AnalyticsObserver.h"

namespace {

using engine::Json;
using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;

class RAnalyticsTest : public engine::test::AnalyticsTest {
protected:
    // Begins a session before each test, which also starts timed steps. Tests that count requests
    // or events over time must allow for them.
    RAnalyticsTest() { AnalyticsContext::BeginSession(); }

    // Needs at least one event, since back() on an empty list is undefined.
    const AnalyticsProperties& LastProperties() const { return seen.events.back().properties; }
};

// Spellings are written out by hand because they can't all be derived from the enum names:
// PlayServicesGooglePlayerIdReceived loses its "player" on the wire. Renaming an enum value must
// not change what is sent.
TEST(RAnalyticsEventNames, AreSpelledForTheWire) {
    const std::pair<Event, const char*> cases[] = {
        {Event::AppStart, "app_start"},
        {Event::LobbyMatch1x1, "lobby_match_1x1"},
        {Event::FirstMatch1x1, "first_match_1x1"},
        {Event::PlayServicesGooglePlayerIdReceived, "play_services_google_id_received"},
        {Event::PostmatchShown, "postmatch_shown"},
        {Event::MatchEnterRoomSent, "match_enter_room_sent"},
    };
    for (auto& [name, wire] : cases) EXPECT_EQ(RAnalyticsEventNameExtensions::ToWire(name), wire);
    // Unknown values are treated differently: an event name throws, while a game mode falls back
    // to its number, as 77 does below.
    EXPECT_THROW(RAnalyticsEventNameExtensions::ToWire(Event(9999)), std::out_of_range);
    EXPECT_EQ(AnalyticsErrorCodeExtensions::ToWire(AnalyticsErrorCode::None), "");
    EXPECT_EQ(AnalyticsErrorCodeExtensions::ToWire(AnalyticsErrorCode::ConfigBaseUrlEmpty), "config_base_url_empty");
    EXPECT_EQ(AnalyticsGameModes::ToWire(GameModeType::Game1x1WithBet), "game1vs1_with_bet");
    EXPECT_EQ(AnalyticsGameModes::ToWire(GameModeType(77)), "77");
}

TEST_F(RAnalyticsTest, SendsEachEventWithItsContext) {
    AnalyticsContext::SetUser("42");
    AnalyticsContext::SetServerRegion(" Region.RU ");
    AnalyticsContext::BeginMatchFlow(GameModeType::Deathmatch, AnalyticsConnectionPath::Solo);
    AnalyticsContext::MarkMatchEntered(GameModeType::Deathmatch);
    // 10 frames of 0.1 s make 1000 ms. Session and match began with no frame between them, so both
    // elapsed times are the same.
    frames.Run(10, 0.1);
    // Drops the requests for steps that were sent during that second, so the single request
    // checked below is the one from Track.
    seen.requests.clear();
    RAnalytics::Track(Event::MatchPlayerDied, Category::MatchPlayerDied,
                      {.gameMode = "deathmatch", .properties = {{"b", "1"}, {"a", "2"}}});

    ASSERT_EQ(seen.requests.size(), 1u);
    EXPECT_EQ(seen.requests[0].url, "http://collector/v1/events");
    const Json envelope = engine::ParseJson(seen.requests[0].body);
    EXPECT_EQ(envelope["protocol_version"], 1);
    EXPECT_EQ(envelope["client_key"].get<std::string>().size(), 32u);
    ASSERT_EQ(envelope["events"].size(), 1u);
    const Json& event = envelope["events"][0];
    const auto& context = AnalyticsContext::Instance();
    const Json expected{
        {"event_name", "match_player_died"},
        {"user_id", "42"},
        {"install_id", context.installId},
        {"session_id", context.sessionId},
        {"match_flow_id", context.matchFlowId},
        {"client_elapsed_ms", 1000},
        {"platform", "android"},
        {"ab_tests", Json::object()},
        {"server_region", "ru"},
        {"is_first_session", 1},
        {"match_number", 1},
        {"scope_id", "match"},
        {"scope_elapsed_ms", 1000},
        {"category_1", "match"},
        {"category_2", "player"},
        {"category_3", "died"},
        {"error_code", ""},
        {"duration_ms", nullptr},
        {"value", nullptr},
        {"game_mode", "deathmatch"},
    };
    // Goes through the 20 listed fields only. Absent numbers such as the duration are sent as null
    // rather than left out.
    for (auto& [key, value] : expected.items()) EXPECT_EQ(event[key], value) << key;
    // Compares text, not objects, so the caller's order, "b" before "a", is checked too.
    EXPECT_EQ(engine::ToText(event["properties"]), R"({"b":"1","a":"2"})");
    // The total catches a field that was added or lost without being listed above; adding one on
    // purpose means changing this number.
    EXPECT_EQ(event.size(), 35u);
}

TEST_F(RAnalyticsTest, NumbersEventsAndRemembersTheLastThatTellsOfThePlayer) {
    RAnalytics::Track(Event::AppStart, Category::StartupConfig);
    RAnalytics::Track(Event::StartupTimeCheckpoint, Category::StartupTiming);
    RAnalytics::Track(Event::LobbyTimeStep, Category::TimeStepLobby);
    // The session counter includes timer events, but they don't replace the last event name:
    // checkpoints and lobby steps come from the clock, not from something the player did.
    EXPECT_EQ(seen.events.back().sessionEventIndex, 3);
    EXPECT_EQ(AnalyticsContext::Instance().lastEventName, Event::AppStart);
}

TEST_F(RAnalyticsTest, BoundsWhatCallersSay) {
    const std::string longText(600, 'x');
    // Limits differ by field: 512 characters for "raw_error", 256 for other values and 64 for
    // names. An error code given as text wins over the enum value.
    RAnalytics::Track(Event::AppStart, Category::StartupConfig,
                      {.error = AnalyticsErrorCode::Timeout,
                       .properties = {{"raw_error", longText}, {"other", longText}, {std::string(70, 'k'), "1"}},
                       .errorCode = "teapot"});
    EXPECT_EQ(LastProperties().at("raw_error").size(), 512u);
    EXPECT_EQ(LastProperties().at("other").size(), 256u);
    EXPECT_EQ(LastProperties().count(std::string(64, 'k')), 1u);
    EXPECT_EQ(seen.events.back().errorCode, "teapot");

    engine::test::LogRecorder log;
    AnalyticsContext::SetSeatMatch("m", "r", 0);
    AnalyticsProperties many;
    // 50 properties against a limit of 48. The caller's own come first, so they use up the room
    // and the seat's "match_id" is left out.
    for (int i = 0; i < 50; ++i) many[std::to_string(i)] = "";
    RAnalytics::Track(Event::MatchFinished, Category::MatchLifecycle, {.properties = many});
    EXPECT_EQ(LastProperties().size(), 48u);
    EXPECT_EQ(LastProperties().count("match_id"), 0u);
    EXPECT_TRUE(log.Contains("match_finished: свойств 50, отправлены первые 48"));
}

TEST_F(RAnalyticsTest, AddsTheSeatToMatchEventsAndMarksSimulatedLosses) {
    AnalyticsContext::SetSeatMatch("m", "r", 0);
    // A value from the caller wins over the seat's, so "own" stays instead of "m". A party size of
    // 0 is sent as "1".
    RAnalytics::Track(Event::MatchFinished, Category::MatchLifecycle, {.properties = {{"match_id", "own"}}});
    EXPECT_EQ(LastProperties(), (AnalyticsProperties{{"match_id", "own"}, {"room_id", "r"}, {"party_size", "1"}}));

    using namespace Project::Net::Realtime;
    NetworkFaults::Set(NetworkLinks::Node, true);
    // The fault is already off again, yet the next event is still marked: once losses were
    // simulated, the mark remains. FirstMatchStart also shows that not every event about a match
    // gets the seat.
    NetworkFaults::Set(NetworkLinks::Node, false);
    RAnalytics::Track(Event::FirstMatchStart, Category::FirstMatchStart);
    EXPECT_EQ(LastProperties(), (AnalyticsProperties{{"simulated", "1"}}));
}

TEST_F(RAnalyticsTest, KeepsFailuresToItself) {
    AnalyticsScopes::Reset();  // its timer would keep sending events
    engine::test::LogRecorder log;
    // An event without a wire name fails while being built, so it is logged and observers never
    // see it.
    RAnalytics::Track(Event(9999), Category::StartupConfig);
    EXPECT_TRUE(log.Contains("[RAnalytics] build failed: name"));
    EXPECT_TRUE(seen.events.empty());

    seen.status = 500;
    RAnalytics::Track(Event::AppStart, Category::StartupConfig);
    // 20 s of frames leave room for the retries: one event is posted three times and then given
    // up.
    frames.Run(200, 0.1);
    EXPECT_EQ(seen.requests.size(), 3u);
    EXPECT_TRUE(log.Contains("delivery failed: app_start, failure=AttemptsExhausted, status=500"));

    URIAddresses::Hosts().analyticsClientKey.clear();
    RAnalytics::Track(Event::AppStart, Category::StartupConfig);
    EXPECT_TRUE(log.Contains("AnalyticsClientKey is empty. Dropping event."));
    // One event from the failed delivery and one dropped for lack of a key: observers are shown an
    // event even when it is never sent.
    EXPECT_EQ(seen.events.size(), 2u);

    // An observer that throws must not break the caller that tracked the event.
    RAnalytics::Observed().SubscribeForever([](auto&, bool) { throw std::runtime_error("observer"); });
    EXPECT_NO_THROW(RAnalytics::Track(Event::AppStart, Category::StartupConfig));
}

}  // namespace
