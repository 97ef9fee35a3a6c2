// Reports load progress to the load screen.
#pragma once

#include "engine/assets/AssetHandle.h"
#include "engine/tasks/Waits.h"
#include "game/loading/Splashscreen.h"

// Steps the splash screen once for each rise in the load's progress, and completes when the load
// is done.
class MapLoadProgressReporter {
public:
    template <class T>
    static engine::Task<> ReportWhileLoading(engine::AssetHandle<T> load) {
        // Starting below zero makes a progress of 0 count as a step.
        for (float last = -1; !load.IsDone(); co_await engine::NextFrame()) {
            if (load.Progress() <= last) continue;
            last = load.Progress();
            Splashscreen::Step();
        }
    }
};
