/*
 * Answers analytics calls from one process-wide state, which tests or tools can steer through its
 * answers. Activation and the sending switch together decide whether a reported event is raised or
 * dropped. Identifiers stay unset until a start-up request has succeeded, and that request doesn't
 * depend on activation.
 */
#include "engine/sdk/AppMetrica.h"

#include "engine/device/DeviceProfile.h"
#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"

#include <stdexcept>

namespace engine {

namespace {

struct MetricaState {
    AppMetricaAnswers answers;
    bool isActivated = false;
    bool sendsData = true;
    std::optional<std::string> deviceId;
    Event<const std::string&, const std::string&> eventSent;
};

MetricaState& Metrica() {
    static auto& state = *new MetricaState;
    return state;
}

// Takes its arguments by value because they must outlive the caller across the wait.
Task<> AnswerStartup(AppMetrica::StartupCallback done, std::vector<std::string> identifiers) {
    MetricaState& state = Metrica();
    co_await DelayReal(state.answers.seconds);
    // On this path the device ID isn't touched, so an earlier successful answer stays in force.
    if (!state.answers.startupError.empty()) {
        done(std::nullopt, state.answers.startupError);
        co_return;
    }
    // Must be set before the parameters are built, since both getters below read it; the device ID
    // and UUID are therefore equal.
    state.deviceId = DeviceProfile::Current().deviceId;
    StartupParams params{.deviceId = AppMetrica::GetDeviceId(), .uuid = AppMetrica::GetUuid()};
    for (auto& name : identifiers) params.items.push_back({.name = name, .status = "OK"});
    done(params, "");
}

}  // namespace

void AppMetrica::Activate(const AppMetricaConfig& config) {
    MetricaState& state = Metrica();
    // Throws before anything changes, so a failed activation leaves the earlier state intact.
    if (!state.answers.activationError.empty()) throw std::runtime_error(state.answers.activationError);
    state.isActivated = true;
    state.sendsData = config.dataSendingEnabled.value_or(state.sendsData);
}

bool AppMetrica::IsActivated() { return Metrica().isActivated; }
void AppMetrica::SetDataSendingEnabled(bool isEnabled) { Metrica().sendsData = isEnabled; }
void AppMetrica::SetUserProfileId(const std::string&) {}

void AppMetrica::ReportEvent(const std::string& name, const std::string& json) {
    // Events reported too early are dropped, not queued for a later activation.
    if (Metrica().isActivated && Metrica().sendsData) Metrica().eventSent.Raise(name, json);
}

std::optional<std::string> AppMetrica::GetDeviceId() { return Metrica().deviceId; }
std::optional<std::string> AppMetrica::GetUuid() { return Metrica().deviceId; }
std::string AppMetrica::GetLibraryVersion() { return "stand-in"; }

void AppMetrica::RequestStartupParams(StartupCallback done, std::vector<std::string> identifiers) {
    AnswerStartup(std::move(done), std::move(identifiers)).Forget();
}

Event<const std::string&, const std::string&>& AppMetrica::EventSent() { return Metrica().eventSent; }
AppMetricaAnswers& AppMetrica::Answers() { return Metrica().answers; }

}  // namespace engine
