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

    /// If the store cannot update the app itself, opens its store page (the default one for an empty URL). `onFlow`
    /// receives the flow used, and is called again if a started update fails.
    static engine::Task<> Launch(std::string storeUrl, std::function<void(AppUpdateLaunchFlow)> onFlow);
};
