// Asks the store for a newer version of the app, and starts the update.
#pragma once

#include "engine/tasks/Task.h"
#include "game/base/terms/AppUpdateRequirement.h"

#include <functional>
#include <string>

class AndroidAppUpdater {
public:
    static constexpr const char* WebStoreUrlFormat = "https://play.google.com/store/apps/details?id={}";

    /// Once the store has given a definite answer, it is not asked again.
    static engine::Task<PlayUpdateAvailability> GetAvailability();

    /// Where the store cannot update the app by itself, its page is opened; an empty address is its usual one. `onFlow`
    /// is told which way it went, and once more when an update fails that had been started.
    static engine::Task<> Launch(std::string storeUrl, std::function<void(AppUpdateLaunchFlow)> onFlow);
};
