/*
 * Starts AppMetrica when the component is created and passes the result on to AppMetricaEvents,
 * which sends events only after that. OnCreate calls Activate and turns an exception into a
 * recorded outcome, so a failing SDK doesn't stop the scene. Activate reads the player's history
 * and the wanted on/off state first, because both are arguments of the SDK call. Only after that
 * call come the activated flag, the switch and the request for the device ids, whose answer
 * reaches OnStartupParams later.
 */
#include "game/analytics/outside/AppMetricaInit.h"

#include "engine/core/TypeName.h"
#include "engine/device/DeviceProfile.h"
#include "engine/sdk/AppMetrica.h"
#include "engine/text/Names.h"
#include "engine/text/Unicode.h"
#include "game/analytics/outside/AppMetricaEvents.h"
#include "game/analytics/outside/ThirdPartyAnalytics.h"
#include "game/profile/identity/AuthorizationManager.h"
#include "game/profile/identity/InstanceId.h"

#include <fmt/ranges.h>

using engine::AppMetrica;

namespace {

constexpr auto Sdk = ThirdPartyAnalytics::Sdk::AppMetrica;

/// Enough to tell keys apart.
std::string Mask(const std::string& key) {
    // The first 8 and last 4 characters are shown, 12 together, so from 13 on at least one stays
    // hidden: "abcdefghijklm" becomes "abcdefgh...jklm". Anything shorter is hidden whole.
    return key.size() < 13 ? "..." : key.substr(0, 8) + "..." + key.substr(key.size() - 4);
}

// The switch speaks of "off" and the SDK of "enabled", hence the negation.
void RegisterSwitch() {
    ThirdPartyAnalytics::Register(Sdk, [](bool off) { AppMetrica::SetDataSendingEnabled(!off); });
}

// Only writes to the trace. Without params the items are logged as "none" and both ids as "null".
void OnStartupParams(const std::optional<engine::StartupParams>& params, const std::string& error) {
    std::vector<std::string> items;
    if (params) {
        for (const auto& item : params->items) {
            const std::string details = item.errorDetails.empty() ? "" : " (" + item.errorDetails + ")";
            items.push_back(item.name + "=" + item.status + details);
        }
    }
    // Takes a pointer to a member, so that one lambda serves both ids. "null" stands for missing
    // params as well as for an id missing from them.
    auto id = [&](auto member) { return params ? ((*params).*member).value_or("null") : "null"; };
    AppMetricaEvents::Trace(fmt::format("startup params: deviceId={}, uuid={}, error={}, items: {}",
                                        id(&engine::StartupParams::deviceId), id(&engine::StartupParams::uuid),
                                        error.empty() ? "none" : error,
                                        params ? fmt::format("{}", fmt::join(items, ", ")) : "none"));
    AppMetricaEvents::TraceStatus("startup params received");
}

}  // namespace

void AppMetricaInit::OnCreate() {
    AppMetricaEvents::Trace(fmt::format("AppMetricaInit, debug build: {}",
                                        engine::FlagText(engine::DeviceProfile::Current().isDevelopmentBuild)));
    try {
        Activate();
    } catch (const std::exception& error) {
        // The same text goes into the outcome and the trace, so the two can be matched. The
        // exception ends here.
        const std::string outcome = "FAILED: " + engine::Describe(error);
        AppMetricaEvents::SetActivationOutcome(outcome);
        AppMetricaEvents::Trace("activation " + outcome);
        engine::Log::Exception(error);
    }
}

void AppMetricaInit::Activate() {
    // A second activation is skipped, but the switch is still registered. The outcome stays as it
    // was and no startup params are requested.
    if (AppMetricaEvents::ActivatedWithKey()) {
        AppMetricaEvents::Trace("already activated with our key, Activate skipped");
        RegisterSwitch();
        return;
    }
    // Trimmed first, so a key of nothing but spaces counts as empty and the SDK isn't called.
    const std::string key(engine::Trim(_apiKey));
    if (key.empty()) {
        AppMetricaEvents::SetActivationOutcome("skipped: API key is empty");
        engine::Log::Warning("[AppMetricaInit] API key is empty, AppMetrica is not activated.");
        AppMetricaEvents::TraceStatus("no API key");
        return;
    }

    // Players from before this service was added must not count as new.
    const bool isInstalledBefore = InstanceId::ExistedBeforeLaunch();
    // Either sign is enough to make this an update instead of a new install: a stored player id
    // counts even if the instance id is new.
    const bool isKnownPlayer = AuthorizationManager::HasStoredPlayerId();
    const std::string description = fmt::format(
        "key {}, SDK already active (anonymous): {}, instance id existed before launch: {}, stored player id: {}",
        Mask(key), engine::FlagText(AppMetrica::IsActivated()), engine::FlagText(isInstalledBefore),
        engine::FlagText(isKnownPlayer));
    AppMetricaEvents::Trace("activating: " + description);

    // Three states: true gives dataSendingEnabled = false, false gives true, and no value leaves
    // the setting out of the call.
    const std::optional<bool> off = ThirdPartyAnalytics::Wanted(Sdk);
    AppMetrica::Activate({.apiKey = key,
                          .firstActivationAsUpdate = isInstalledBefore || isKnownPlayer,
                          .revenueAutoTrackingEnabled = false,
                          .logs = true,
                          .dataSendingEnabled = off ? std::optional(!*off) : std::nullopt});
    // Must follow Activate: if that throws, this line isn't reached and events go on being
    // dropped.
    AppMetricaEvents::SetActivated();
    ThirdPartyAnalytics::Started(Sdk, off);
    RegisterSwitch();
    AppMetricaEvents::SetActivationOutcome(fmt::format("OK, SDK {}, {}", AppMetrica::GetLibraryVersion(), description));
    engine::Log::Info("[AppMetricaInit] AppMetrica activated.");
    AppMetricaEvents::TraceStatus("after Activate");
    AppMetrica::RequestStartupParams(OnStartupParams, {"appmetrica_device_id", "appmetrica_uuid"});
}

void AppMetricaInit::OnPause(bool paused) { AppMetricaEvents::TraceStatus(paused ? "app paused" : "app resumed"); }
