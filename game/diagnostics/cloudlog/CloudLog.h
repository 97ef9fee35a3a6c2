// The journal that testers' devices send to the development server. Its switch is here; nothing is written yet.
#pragma once

#include "engine/storage/Preferences.h"
#include "game/diagnostics/tester/TesterMode.h"

class CloudLog {
public:
    static bool IsEnabled() {
        return TesterMode::IsOn() ? TesterMode::Get(TesterSetting::CloudLog)
                                  : engine::Preferences::GetInt("CloudLog.Enabled") == 1;
    }
};
