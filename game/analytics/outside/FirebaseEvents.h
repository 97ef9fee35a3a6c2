// Sends events to Firebase Analytics. They wait until Firebase is ready; after a failure nothing is sent.
#pragma once

#include "engine/core/Event.h"
#include "engine/json/Json.h"

class FirebaseEvents {
public:
    static void SetReady();
    static void SetFailed();

    /// Calls `send`, now or once Firebase is ready. From any thread.
    static void Send(std::function<void()> send);
    /// A revenue below 0 is unknown, and not sent.
    static void LogAdImpression(const std::string& network, const std::string& adUnitId, const std::string& adFormat,
                                double revenueUsd);

    /// Every event with its parameters, and whether it may be sent.
    static engine::Event<const std::string&, const engine::Json&, bool>& Observed();
};
