/*
 * Asks the store at the component's start and begins the immediate update if one is available; an
 * error code ends it silently.
 */
#include "game/startup/update/AppUpdateService.h"

#include "engine/sdk/AppUpdateManager.h"

engine::Task<> AppUpdateService::Update() {
    engine::AppUpdateManager manager;
    const engine::AppUpdateInfo info = co_await manager.GetAppUpdateInfo();
    if (info.errorCode.empty() && info.availability == engine::UpdateAvailability::UpdateAvailable) {
        co_await manager.StartImmediateUpdate();
    }
}
