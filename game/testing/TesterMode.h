// Marks this device as a tester's. No way to mark it is built yet, but a mark that is there holds.
#pragma once

#include "engine/core/Event.h"
#include "engine/storage/Preferences.h"

enum class TesterSetting {
    PasswordFree,            ///< the testers' window opens without its password
    CloudLog,                ///< the log goes to the testers' server
    ThirdPartyAnalyticsOff,  ///< outside analytics services hear nothing of this device
};

class TesterMode {
public:
    static bool IsOn() { return engine::Preferences::GetInt("TesterMode.State", -1) == 1; }
    static bool Get(TesterSetting /*setting*/) { return IsOn(); }
    static engine::Event<>& Changed() {
        static auto& changed = *new engine::Event<>;
        return changed;
    }
};
