/*
 * Builds an analytics event from the caller's arguments, the shared context and the current scope,
 * then posts it as JSON and shows it to observers. Track runs these steps in that order, and an
 * exception while building means that nothing is sent or observed. Posting goes on in a detached
 * task, so Track doesn't wait for the outcome and a failed delivery only reaches the log. The
 * observer event, the flag for simulated network loss and the first-delivery flag live in one
 * process-wide Collector.
 */
#include "game/analytics/collector/RAnalytics.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/frame/AppEvents.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/diagnostics/tester/TesterMode.h"
#include "game/net/api/RetryWebRequest.h"
#include "game/net/realtime/NetworkFaults.h"

using Project::Net::Realtime::NetworkFaults;
using Project::Net::Realtime::NetworkLinks;

namespace {

struct Collector {
    Collector() {
        // The handler holds this for good, which works because State never destroys its collector.
        NetworkFaults::Changed().SubscribeForever([this] { NoteSimulatedNetwork(); });
    }

    void NoteSimulatedNetwork() { simulatedNetwork |= NetworkFaults::Blocked() != NetworkLinks::None; }

    engine::Event<const AnalyticsEvent&, bool> observed;
    bool simulatedNetwork = false;  ///< stays set: events after a simulated loss don't reflect real players
    bool firstDeliveryLogged = false;
};

Collector& State() {
    static auto& collector = *new Collector;
    return collector;
}

const std::string& ToWire(RAnalyticsEventName name) { return RAnalyticsEventNameExtensions::ToWire(name); }

/// These are triggered by timers, not by the player.
bool IsTimingTick(RAnalyticsEventName name, const AnalyticsCategory& category) {
    // Such events don't replace the last event in the context, which BuildEvent records for all
    // others.
    return name == RAnalyticsEventName::StartupTimeCheckpoint || category.c1 == "time";
}

bool IsDurable(const AnalyticsCategory& category) {
    constexpr std::pair<std::string_view, std::string_view> durable[] = {
        {"match", "lifecycle"}, {"lobby", "game_server"}, {"session", "lifecycle"}, {"network", "relay"}};
    // Only the first two categories count, so match with lifecycle is durable whatever the third
    // one is.
    return std::ranges::count(durable, std::pair(category.c1, category.c2)) > 0;
}

AnalyticsProperties BoundProperties(const std::string& eventName, const AnalyticsProperties& given) {
    AnalyticsProperties bounded;
    for (auto& [name, value] : given) {
        // Checked before each insert: exactly 48 properties pass without a warning, and of 49
        // distinct names the last is dropped.
        if (bounded.size() == RAnalytics::MaxProperties) {
            engine::Log::Warning("[RAnalytics] {}: свойств {}, отправлены первые {}, остальные потеряны", eventName,
                                 given.size(), RAnalytics::MaxProperties);
            break;
        }
        const size_t length = name == "raw_error" ? RAnalytics::MaxRawErrorLength : RAnalytics::MaxPropertyValueLength;
        // Names that become equal when cut share one entry, which keeps the later value.
        bounded[std::string(engine::CutUtf16(name, RAnalytics::MaxPropertyKeyLength))] =
            engine::CutUtf16(value, length);
    }

    // The caller's own values win over these.
    auto add = [&](const char* name, const std::string& value) {
        // When the caller has already used up the limit, these extras are left out without a
        // warning.
        if (bounded.size() == RAnalytics::MaxProperties || bounded.count(name) > 0) return;
        bounded[name] = engine::CutUtf16(value, RAnalytics::MaxPropertyValueLength);
    };
    const auto& context = AnalyticsContext::Instance();
    // Goes by the start of the wire name: lobby_match_1x1 gets no seat data, although it has match
    // in its name.
    if (context.HasSeatMatch() && eventName.starts_with("match_")) {
        add("match_id", context.seatMatchId);
        add("room_id", context.seatRoomId);
        add("party_size", std::to_string(context.seatPartySize));
    }
    // The collector subscribes when State is first used and doesn't look at the links then, so
    // faults already in force are picked up here.
    State().NoteSimulatedNetwork();
    if (State().simulatedNetwork) add("simulated", "1");
    if (TesterMode::IsOn()) add("tester", "1");
    return bounded;
}

AnalyticsEvent BuildEvent(RAnalyticsEventName name, const AnalyticsCategory& category,
                          const AnalyticsDetails& details) {
    const std::string& eventName = ToWire(name);
    if (!IsTimingTick(name, category)) AnalyticsContext::SetLastEvent(name);
    // If no scope is active either, the event goes out with an empty scope id and run id and 0
    // elapsed. A named scope that isn't running keeps its name but gets no run id.
    const AnalyticsScope scope = details.scope == AnalyticsScope::None ? AnalyticsScopes::Current() : details.scope;
    const auto& context = AnalyticsContext::Instance();
    // Initialisers run in the order written, so the event index is drawn before the properties are
    // bound. An invalid details.error throws here unless details.errorCode is filled in, and Track
    // then drops the event.
    return {
        .eventId = engine::NewGuid(),
        .eventName = eventName,
        .userId = context.userId,
        .installId = context.installId,
        .sessionId = context.sessionId,
        .loadingRunId = context.loadingRunId,
        .matchFlowId = context.matchFlowId,
        .clientEventTimeUtc = engine::FormatTime(engine::Time::Utc(), AnalyticsTimePattern),
        .clientElapsedMs = context.SessionElapsedMs(),
        .loadingElapsedMs = context.LoadingElapsedMs(),
        .sessionEventIndex = AnalyticsContext::NextEventIndex(),
        .platform = context.platform,
        .playgamaPlatform = context.playgamaPlatform,
        .abVariant = context.abVariant,
        .abTests = context.abTests,
        .language = context.language,
        .serverRegion = context.serverRegion,
        .appVersion = context.appVersion,
        .isFirstSession = context.isFirstSession ? 1 : 0,
        .lobbyNumber = context.LobbyNumber(),
        .matchNumber = context.MatchNumber(),
        .scopeId = AnalyticsScopes::ToWire(scope),
        .scopeRunId = AnalyticsScopes::RunId(scope),
        .scopeElapsedMs = AnalyticsScopes::ElapsedMs(scope),
        .category_1 = std::string(category.c1),
        .category_2 = std::string(category.c2),
        .category_3 = std::string(category.c3),
        .errorCode =
            details.errorCode.empty() ? AnalyticsErrorCodeExtensions::ToWire(details.error) : details.errorCode,
        .durationMs = details.durationMs,
        .gameMode = details.gameMode,
        .masterName = details.masterName,
        .serverId = details.serverId,
        .mapName = context.mapName,
        .value = details.value,
        .properties = BoundProperties(eventName, details.properties),
    };
}

// The strings are taken by value because the coroutine can outlive the event they came from.
engine::Task<> Send(std::string eventName, std::string json, RetryPolicy policy) {
    const auto result = co_await RetryWebRequest(policy).Post(URIAddresses::AnalyticsURL(), std::move(json),
                                                              engine::AppEvents::QuitToken());
    if (!result.success) {
        engine::Log::Warning("[RAnalytics] delivery failed: {}, failure={}, status={}", eventName, result.failure,
                             result.statusCode);
    } else if (!std::exchange(State().firstDeliveryLogged, true)) {
        // Logged once per process, since exchange sets the flag on the first success.
        engine::Log::Info(
            "<color=yellow>[RAnalytics] first event delivered successfully — analytics is working.</color>");
    }
}

void Deliver(const AnalyticsEvent& event, const RetryPolicy& policy) {
    // Without an address or a key the event isn't sent, but Track still passes it to observers.
    if (URIAddresses::AnalyticsURL().empty()) {
        engine::Log::Error("[RAnalytics] AnalyticsURL is empty. Dropping event.");
    } else if (URIAddresses::AnalyticsClientKey().empty()) {
        engine::Log::Error("[RAnalytics] AnalyticsClientKey is empty. Dropping event.");
    } else {
        // sent_at_utc is fixed here, before the request goes out.
        Send(event.eventName, ToCollectorJson(event, URIAddresses::AnalyticsClientKey()), policy).Forget();
    }
}

}  // namespace

void RAnalytics::Track(RAnalyticsEventName name, const AnalyticsCategory& category, AnalyticsDetails details) {
    try {
        const AnalyticsEvent event = BuildEvent(name, category, details);
        Deliver(event, IsDurable(category) ? RetryPolicy::Durable : RetryPolicy::BestEffort);
        Observed().Raise(event, true);
    } catch (const std::exception& error) {
        engine::Log::Warning("[RAnalytics] build failed: {}", error.what());
    }
}

engine::Event<const AnalyticsEvent&, bool>& RAnalytics::Observed() { return State().observed; }
