// Sends events to Firebase Analytics. Events are queued until Firebase is ready; after a failure nothing is sent.
#pragma once

#include "engine/core/Event.h"
#include "engine/json/Json.h"

#include <functional>

class FirebaseEvents {
public:
    static void SetReady();
    static void SetFailed();

    /// Runs `send` once Firebase is ready. Thread-safe.
    static void Send(std::function<void()> send);
    /// A revenue below 0 is unknown, and not sent.
    static void LogAdImpression(const std::string& network, const std::string& adUnitId, const std::string& adFormat,
                                double revenueUsd);

    /// Every event with its parameters, and whether it may be sent.
    static engine::Event<const std::string&, const engine::Json&, bool>& Observed();
};
