/*
 * Keeps copies of recent analytics events from three senders in one ring buffer, where the agent
 * can list or search them. Install subscribes to the senders, and their callbacks pass through
 * Copy, which holds back failures, to Add, which tidies the data and stores it as text. ListEvents
 * and Find select entries with the same Filter, and ToJson parses the text again only for entries
 * that are returned. All sources share one numbering, so a single cursor covers them.
 */
#include "game/testing/bridge/commands/BridgeAnalytics.h"

#include "engine/math/Rounding.h"
#include "engine/text/Unicode.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/outside/AppMetricaEvents.h"
#include "game/analytics/outside/FirebaseEvents.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/BridgeRing.h"

using engine::Json;

namespace {

constexpr int DefaultEvents = 30;
constexpr int MaxEvents = 300;

/// The members shown of a collector event, unless `full` is set.
constexpr const char* CompactFields[] = {"category_1", "category_2", "category_3",  "error_code", "game_mode",
                                         "map_name",   "value",      "duration_ms", "scope_id",   "properties"};

struct Entry {
    // Given by the ring when the entry is added; 0 until then.
    int64_t seq = 0;
    double time = 0;
    std::string source;
    std::string name;
    bool delivered = false;
    std::string data;  ///< JSON as text, which takes a quarter of the memory of a tree
};

// Holds the latest 1000 events: number 1001 takes the slot of number 1. The ring is never
// destroyed, so a thread that still sends events while the program exits can't reach a dead
// object.
BridgeRing<Entry, 1000>& Events() {
    static auto& ring = *new BridgeRing<Entry, 1000>("событий");
    return ring;
}

// The short form applies to collector events alone and lifts the chosen fields to the top level.
// Events of the other sources carry their whole data under "data" even without `full`.
Json ToJson(const Entry& entry, bool full) {
    Json json = {
        {"seq", entry.seq}, {"t", engine::RoundToEven(entry.time, 2)}, {"src", entry.source}, {"name", entry.name}};
    if (!entry.delivered) json["dropped"] = true;
    const Json data = engine::ParseJson(entry.data);
    if (full || entry.source != BridgeAnalytics::CollectorSource) {
        json["data"] = data;
        return json;
    }
    for (const char* field : CompactFields) {
        // Absent fields are left out, not shown as null; Tidy has already removed the empty ones.
        if (const Json* value = engine::Find(data, field)) json[field] = *value;
    }
    return json;
}

/// The collector's events have many members, of which each uses a few.
bool IsEmpty(const Json& value) {
    // Only strings, arrays and objects can be empty here, so 0 and false count as values and are
    // kept.
    return value.is_string() ? value.get_ref<const std::string&>().empty() : value.is_structured() && value.empty();
}

// Nulls go in any case, empty values only if asked: {"value": 0, "map_name": "", "scope_id": null}
// becomes {"value": 0} with dropsEmpty and keeps map_name without it. Nested members are not
// looked into.
Json Tidy(const Json& data, bool dropsEmpty) {
    Json tidy = Json::object();
    for (const auto& [name, value] : data.items()) {
        if (!value.is_null() && !(dropsEmpty && IsEmpty(value))) tidy[name] = value;
    }
    return tidy;
}

// The filter holds views, not copies, so the strings behind them must outlive it. ListEvents keeps
// them in locals while Page runs. An empty source accepts every source.
auto Filter(std::string_view name, std::string_view source) {
    return [name, source](const Entry& entry) {
        return (source.empty() || engine::EqualIgnoringCase(entry.source, source)) &&
               engine::ContainsIgnoringCase(entry.name, name);
    };
}

Json ListEvents(const BridgeArgs& args) {
    const std::string name = args.Str("name"), source = args.Str("source");
    return Events().Page(args, DefaultEvents, MaxEvents, "events", Filter(name, source),
                         [full = args.Bool("full")](const Entry& entry) { return ToJson(entry, full); });
}

// The subscriptions last as long as they stay in this list, and Uninstall ends them by clearing
// it.
std::vector<engine::Subscription>& Observed() {
    static auto& sources = *new std::vector<engine::Subscription>;
    return sources;
}

/// A failure here must not reach the event's sender.
void Copy(const char* service, const std::string& name, const std::function<void()>& add) {
    try {
        add();
    } catch (const std::exception& error) {
        engine::Log::Warning("[AgentBridge] событие {}{} не скопировано: {}", service, name, error.what());
    }
}

}  // namespace

void BridgeAnalytics::Install() {
    // Makes the callback for the two services that report a name with parameters. It captures bare
    // pointers, which is enough for string constants.
    auto note = [](const char* source, const char* service) {
        return [source, service](const std::string& name, const Json& parameters, bool sent) {
            Copy(service, name, [&] { Add(source, name, sent, parameters); });
        };
    };
    // Drops earlier subscriptions, or a second Install would record each event twice.
    Uninstall();
    Observed().push_back(RAnalytics::Observed().Subscribe([](const AnalyticsEvent& event, bool sent) {
        // The event is converted inside the callback given to Copy, so a failed conversion is
        // caught as well.
        Copy("", event.eventName, [&] { Add(CollectorSource, event.eventName, sent, ToJson(event)); });
    }));
    Observed().push_back(AppMetricaEvents::Observed().Subscribe(note(AppMetricaSource, "AppMetrica ")));
    Observed().push_back(FirebaseEvents::Observed().Subscribe(note(FirebaseSource, "Firebase ")));
}

void BridgeAnalytics::Uninstall() { Observed().clear(); }

void BridgeAnalytics::Register() {
    BridgeCommands::Add("analytics.events",
                        "[since=<seq> run=<run из курсора>] [count=30] [name=<подстрока имени>] "
                        "[source=collector|appmetrica|firebase] [full=1] - события аналитики после since, без since - "
                        "последние count; dropped - не ушло в SDK или на сервер (в редакторе коллектор не отправляет)",
                        ListEvents, true);
}

void BridgeAnalytics::Add(std::string source, std::string name, bool delivered, const Json& data) {
    // Has to come before `source` is moved into the entry below. Only the collector's empty values
    // are dropped; for the other services an empty parameter stays visible.
    std::string text = engine::ToText(Tidy(data, source == CollectorSource));
    // Gives back spare capacity, since up to 1000 of these texts are kept.
    text.shrink_to_fit();
    Events().Add({.time = BridgeHost::Uptime(),
                  .source = std::move(source),
                  .name = std::move(name),
                  .delivered = delivered,
                  .data = std::move(text)});
}

int64_t BridgeAnalytics::NextSeq() { return Events().NextSeq(); }
int64_t BridgeAnalytics::CheckCursor(int64_t since) { return Events().CheckCursor(since); }

Json BridgeAnalytics::Find(int64_t since, std::string_view name, std::string_view source) {
    // The ring returns a copy, so the text is parsed after its lock is released and senders don't
    // wait for that.
    const auto entry = Events().Find(since, Filter(name, source));
    return entry ? ToJson(*entry, true) : Json();
}
