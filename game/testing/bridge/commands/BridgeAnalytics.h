// Recent analytics events, for the agent: the event, its service, and whether it was sent.
#pragma once

#include "game/testing/bridge/BridgeArgs.h"

class BridgeAnalytics {
public:
    static constexpr const char* CollectorSource = "collector";
    static constexpr const char* AppMetricaSource = "appmetrica";
    static constexpr const char* FirebaseSource = "firebase";

    static void Install();
    static void Uninstall();
    static void Register();

    /// Safe from any thread.
    static void Add(std::string source, std::string name, bool delivered, const engine::Json& data);

    static int64_t NextSeq();
    static int64_t CheckCursor(int64_t since);
    /// The first event from there on whose name contains this one; null when there is none.
    static engine::Json Find(int64_t since, std::string_view name, std::string_view source);
};
