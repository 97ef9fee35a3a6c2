/*
 * Hands events and the user id to the AppMetrica SDK and counts the events sent and dropped. Send
 * turns the enum into a wire name and passes it to SendNamed, which reports to the SDK only while
 * third-party analytics is on and after SetActivated has been called. Observers hear of the event
 * whether or not it was reported, with a flag that tells which. The helpers for modes and time
 * ranges only shape parameters and touch no shared state.
 */
#include "game/analytics/outside/AppMetricaEvents.h"

#include "engine/core/TypeName.h"
#include "engine/sdk/AppMetrica.h"
#include "engine/text/Names.h"
#include "game/analytics/outside/ThirdPartyAnalytics.h"

using engine::AppMetrica;
using engine::Json;

namespace {

struct Service {
    engine::Event<const std::string&, const Json&, bool> observed;
    // Set by SetActivated and never cleared here. It gates sending on its own, whatever the SDK
    // says of its activation.
    bool activatedWithKey = false;
    bool notActivatedLogged = false;
    int32_t sentCount = 0;
    int32_t droppedCount = 0;
    std::string activationOutcome = "AppMetricaInit has not been created";
};

Service& Metrica() {
    static auto& service = *new Service;
    return service;
}

bool IsActivated(const std::string& what) {
    // exchange runs only while not activated, so a single warning covers later events and user ids
    // alike.
    if (!Metrica().activatedWithKey && !std::exchange(Metrica().notActivatedLogged, true)) {
        engine::Log::Warning(
            "[AppMetrica] '{}' not sent: AppMetrica is not activated. Further events are dropped without a warning.",
            what);
    }
    return Metrica().activatedWithKey;
}

void SendNamed(const std::string& name, const Json& parameters) {
    // Being switched off is not counted as a drop: neither counter moves and nothing is traced.
    if (ThirdPartyAnalytics::Off()) {
        Metrica().observed.Raise(name, parameters, false);
        return;
    }
    if (!IsActivated(name)) {
        AppMetricaEvents::Trace(
            fmt::format("event '{}' DROPPED: not activated (dropped total {})", name, ++Metrica().droppedCount));
        Metrica().observed.Raise(name, parameters, false);
        return;
    }
    // Without parameters the SDK gets an empty string instead of a serialised empty value.
    AppMetrica::ReportEvent(name, parameters.empty() ? "" : engine::ToText(parameters));
    Metrica().observed.Raise(name, parameters, true);
    // Counts events handed to the SDK, not delivered ones. The status is traced once, after the
    // first.
    if (++Metrica().sentCount == 1) AppMetricaEvents::TraceStatus("first event");
}

}  // namespace

void AppMetricaEvents::Send(AppMetricaEventName name, const Json& parameters) {
    try {
        SendNamed(AppMetricaEventNameExtensions::ToWire(name), parameters);
    } catch (const std::exception& error) {
        Trace(fmt::format("event '{}' FAILED: {}", name, engine::Describe(error)));
        engine::Log::Exception(error);
    }
}

void AppMetricaEvents::SetUser(const std::string& userId) {
    try {
        if (userId.empty()) {
            Trace("user profile id NOT set: user id is empty");
        } else if (IsActivated("user_profile_id")) {
            AppMetrica::SetUserProfileId(userId);
            Trace("user profile id set: " + userId);
        } else {
            Trace("user profile id '" + userId + "' NOT set: not activated");
        }
    } catch (const std::exception& error) {
        Trace("user profile id FAILED: " + engine::Describe(error));
        engine::Log::Exception(error);
    }
}

engine::Event<const std::string&, const Json&, bool>& AppMetricaEvents::Observed() { return Metrica().observed; }

Json AppMetricaEvents::ByMode(const std::string& mode, const Json& attributes) {
    // Mode 1x1 gives {"mode":"1x1"} without attributes, and with {"place":2} it gives
    // {"1x1":{"place":2}}.
    return attributes.empty() ? Json{{"mode", mode}} : Under(mode, attributes);
}

Json AppMetricaEvents::Under(const std::string& axis, const Json& attributes) { return {{axis, attributes}}; }

std::optional<std::string> AppMetricaEvents::MatchMode(const std::string& analyticsModeWire) {
    if (analyticsModeWire == "deathmatch") return "deathmatch";
    if (analyticsModeWire == "game1vs1") return "1x1";
    if (analyticsModeWire == "game1vs1_with_bet") return "1x1_bet";
    // Other modes have no name here, so the caller has to handle the missing value.
    return std::nullopt;
}

std::string AppMetricaEvents::LoadTimeRange(int64_t ms) {
    constexpr int bounds[] = {5, 10, 20, 40};
    return Range(ms, bounds);
}

std::string AppMetricaEvents::WaitRange(int64_t ms) {
    constexpr int bounds[] = {10, 30, 60, 120};
    return Range(ms, bounds);
}

std::string AppMetricaEvents::Range(int64_t ms, std::span<const int> boundsSeconds) {
    // The lower bound belongs to a range and the upper one doesn't. With bounds of 5, 10, 20 and
    // 40 seconds, 7500 ms gives 5-10s, 10000 ms gives 10-20s and 40000 ms gives 40s+. The bounds
    // have to ascend.
    int lower = 0;
    for (int bound : boundsSeconds) {
        if (ms < bound * 1000) return fmt::format("{}-{}s", lower, bound);
        lower = bound;
    }
    return fmt::format("{}s+", lower);
}

void AppMetricaEvents::SetActivated() { Metrica().activatedWithKey = true; }
bool AppMetricaEvents::ActivatedWithKey() { return Metrica().activatedWithKey; }
void AppMetricaEvents::SetActivationOutcome(const std::string& outcome) { Metrica().activationOutcome = outcome; }

void AppMetricaEvents::Trace(const std::string& message) {
    engine::Log::Info("<color=yellow>[AppMetrica] {}</color>", message);
}

void AppMetricaEvents::TraceStatus(const std::string& reason) {
    // Caught here because SendNamed calls this after the event was handed over, and an escaping
    // exception would make Send trace that event as failed.
    try {
        const auto& service = Metrica();
        Trace(
            fmt::format("status ({}): our key={}, sdk active={}, activation: {}, deviceId={}, uuid={}, events handed "
                        "to SDK={}, dropped={}",
                        reason, engine::FlagText(service.activatedWithKey), engine::FlagText(AppMetrica::IsActivated()),
                        service.activationOutcome, AppMetrica::GetDeviceId().value_or("null"),
                        AppMetrica::GetUuid().value_or("null"), service.sentCount, service.droppedCount));
    } catch (const std::exception& error) {
        Trace("status (" + reason + ") FAILED: " + engine::Describe(error));
    }
}
