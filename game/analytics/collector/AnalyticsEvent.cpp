/*
 * Turns an event into the JSON that the collector takes. One field list and one naming dialect
 * drive both entry points, so the event is described the same way with and without the envelope.
 * ToCollectorJson writes into a string, while ToJson builds a Json value.
 */
#include "game/analytics/collector/AnalyticsEvent.h"

#include "engine/json/Records.h"
#include "engine/text/TimeText.h"

// A field left out of this list isn't serialised. eventId goes out as event_id.
BOOST_DESCRIBE_STRUCT(AnalyticsEvent, (),
                      (eventId, eventName, userId, installId, sessionId, loadingRunId, matchFlowId, clientEventTimeUtc,
                       clientElapsedMs, loadingElapsedMs, sessionEventIndex, platform, playgamaPlatform, abVariant,
                       abTests, language, serverRegion, appVersion, isFirstSession, lobbyNumber, matchNumber, scopeId,
                       scopeRunId, scopeElapsedMs, category_1, category_2, category_3, errorCode, durationMs, gameMode,
                       masterName, serverId, mapName, value, properties))

namespace {

constexpr engine::JsonDialect collectorJson{.members = engine::Naming::SnakeCase};

}  // namespace

std::string ToCollectorJson(const AnalyticsEvent& event, const std::string& clientKey) {
    std::string text;
    engine::JsonTextWriter writer(text);
    writer.StartObject();
    writer.Key("protocol_version");
    writer.Integer(1);
    writer.Key("sent_at_utc");
    // The time of serialising, taken separately from the event's own clientEventTimeUtc.
    writer.Text(engine::FormatTime(engine::Time::Utc(), AnalyticsTimePattern));
    writer.Key("client_key");
    writer.Text(clientKey);
    writer.Key("events");
    // An array even though each call puts just one event in it.
    writer.StartArray();
    engine::WriteValue(event, writer, collectorJson);
    writer.EndArray();
    writer.EndObject();
    return text;
}

engine::Json ToJson(const AnalyticsEvent& event) { return engine::RecordToJson(event, collectorJson); }
