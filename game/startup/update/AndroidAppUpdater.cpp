/*
 * Finds out from the store whether an update exists, and starts it inside the app or on a web
 * page. AskStore is the step both entry points share; it treats a missing manager and an error
 * code alike, as no answer. GetAvailability keeps its task for later callers, while Launch asks
 * afresh because it needs the full info and not just the verdict.
 */
#include "game/startup/update/AndroidAppUpdater.h"

#include "engine/device/Browser.h"
#include "engine/device/DeviceProfile.h"
#include "engine/http/Url.h"
#include "engine/sdk/AppUpdateManager.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Unicode.h"

using engine::AppUpdateManager;
using engine::Log;
using engine::Task;

namespace {

struct State {
    std::optional<AppUpdateManager> manager;
    std::optional<Task<PlayUpdateAvailability>> availability;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

// A constructor that throws leaves the optional empty, so the caller gets null and the next call
// tries again. Once made, the manager stays for the rest of the run.
AppUpdateManager* Manager() {
    auto& manager = Get().manager;
    try {
        if (!manager) manager.emplace();
    } catch (const std::exception& error) {
        Log::Error("[AndroidAppUpdater] Play Core недоступен: {}", error.what());
    }
    return manager ? &*manager : nullptr;
}

/// None when the store does not answer.
Task<std::optional<engine::AppUpdateInfo>> AskStore() {
    AppUpdateManager* manager = Manager();
    if (!manager) co_return std::nullopt;
    engine::AppUpdateInfo info = co_await manager->GetAppUpdateInfo();
    if (info.errorCode.empty()) co_return info;
    Log::Warning("[AndroidAppUpdater] GetAppUpdateInfo failed: {}", info.errorCode);
    co_return std::nullopt;
}

// Unknown is kept for a store that gave no answer. An answer with any status but UpdateAvailable
// counts as Unavailable.
Task<PlayUpdateAvailability> AskAvailability() {
    auto info = co_await AskStore();
    if (!info) co_return PlayUpdateAvailability::Unknown;
    const auto staleness = info->clientVersionStalenessDays;
    Log::Info("[AndroidAppUpdater] availability={}, versionCode={}, priority={}, staleness={}", info->availability,
              info->availableVersionCode, info->updatePriority, staleness ? std::to_string(*staleness) : "");
    co_return info->availability == engine::UpdateAvailability::UpdateAvailable ? PlayUpdateAvailability::Available
                                                                                : PlayUpdateAvailability::Unavailable;
}

bool IsWebAddress(const std::string& address) {
    auto url = engine::Url::Parse(address);
    return url && (url->scheme == "https" || url->scheme == "http");
}

/// The address comes from a downloaded file, so anything but a web page falls back to the app's default page.
bool OpenStorePage(const std::string& storeUrl) {
    std::string address(engine::Trim(storeUrl));
    // An empty address, or one with a scheme other than http and https, is replaced by the page
    // built from the package id.
    if (!IsWebAddress(address)) {
        address = fmt::format(AndroidAppUpdater::WebStoreUrlFormat, engine::DeviceProfile::Current().packageId);
    }
    try {
        engine::Browser::Open(address);
        return true;
    } catch (const std::exception& error) {
        Log::Warning("[AndroidAppUpdater] Не удалось открыть {}: {}", address, error.what());
        return false;
    }
}

}  // namespace

Task<PlayUpdateAvailability> AndroidAppUpdater::GetAvailability() {
    auto& availability = Get().availability;
    // Result is read only from a task that has succeeded. One still running is therefore not
    // replaced, and callers arriving meanwhile share its request; a finished Unknown is asked
    // again.
    const bool isUnanswered =
        availability && availability->Succeeded() && availability->Result() == PlayUpdateAvailability::Unknown;
    if (!availability || isUnanswered) availability = AskAvailability();
    return *availability;
}

// The parameters are taken by value because they are used after the waits, when the caller's own
// may be gone.
Task<> AndroidAppUpdater::Launch(std::string storeUrl, std::function<void(AppUpdateLaunchFlow)> onFlow) {
    auto info = co_await AskStore();
    if (info && info->availability == engine::UpdateAvailability::UpdateAvailable && info->isImmediateAllowed) {
        onFlow(AppUpdateLaunchFlow::InApp);
        // Manager cannot be null here: the info came through it, and it is never reset.
        const std::string error = co_await Manager()->StartImmediateUpdate();
        if (error.empty()) co_return;
        // The flow goes on to the store page, so onFlow hears InApp first and then Store or
        // Failed.
        Log::Warning("[AndroidAppUpdater] StartUpdate failed: {}", error);
    }
    onFlow(OpenStorePage(storeUrl) ? AppUpdateLaunchFlow::Store : AppUpdateLaunchFlow::Failed);
}
