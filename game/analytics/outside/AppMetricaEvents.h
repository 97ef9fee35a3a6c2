// Sends events to AppMetrica. Until AppMetricaInit has activated it they are dropped and counted.
#pragma once

#include "engine/core/Event.h"
#include "engine/json/Json.h"
#include "game/analytics/outside/AppMetricaEventName.h"

#include <optional>
#include <span>

class AppMetricaEvents {
public:
    /// The parameters are an object, or nothing.
    static void Send(AppMetricaEventName name, const engine::Json& parameters = {});
    static void SetUser(const std::string& userId);
    /// Every event, with whether it was sent.
    static engine::Event<const std::string&, const engine::Json&, bool>& Observed();

    // Parameters are nested, so that the service can break them down.

    static engine::Json ByMode(const std::string& mode, const engine::Json& attributes = {});
    static engine::Json Under(const std::string& axis, const engine::Json& attributes);
    /// nullopt for a mode that AppMetrica doesn't track.
    static std::optional<std::string> MatchMode(const std::string& analyticsModeWire);

    // "5-10s": the service counts strings, not numbers.

    static std::string LoadTimeRange(int64_t ms);
    static std::string WaitRange(int64_t ms);
    static std::string Range(int64_t ms, std::span<const int> boundsSeconds);

    // For AppMetricaInit

    static void SetActivated();
    static bool ActivatedWithKey();
    static void SetActivationOutcome(const std::string& outcome);
    static void Trace(const std::string& message);
    static void TraceStatus(const std::string& reason);
};
