// Loads what all maps have in common, once, and keeps it for the rest of the run.
#pragma once

#include "engine/tasks/Task.h"

class MapAssetsDependencyLoader {
public:
    static constexpr const char* SharedAssetsLabel = "Map Shared";

    /// The first call starts the load; every call awaits it.
    static engine::Task<> BeginLoad();
    static bool IsLoadCompleted();
    static void ReleaseIfNeeded();
};
