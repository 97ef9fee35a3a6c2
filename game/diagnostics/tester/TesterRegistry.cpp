/*
 * Talks to the server's list of tester devices in two ways: Register posts this device's mode, and
 * Check downloads the list for a device that is still undecided. Sync compares the mode with the
 * server's last saved answer and starts Register if they differ; it runs at launch and on every
 * change of the mode. A hit in Check turns the mode on, and that change leads back to Sync. The
 * flags in Launch allow one registration at a time and spread out the retries.
 */
#include "game/diagnostics/tester/TesterRegistry.h"

#include "engine/device/DeviceProfile.h"
#include "engine/frame/AppEvents.h"
#include "engine/http/HttpClient.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Waits.h"
#include "game/base/addresses/TesterCodes.h"
#include "game/diagnostics/cloudlog/CloudLog.h"
#include "game/diagnostics/tester/TesterMode.h"

using namespace engine;

namespace {

constexpr const char* RegistrationPath = "/api/tester";
constexpr const char* ListPath = "/api/testers";
constexpr double RequestTimeoutSeconds = 10;
constexpr int MaxAttemptsPerLaunch = 4;
constexpr double RetrySeconds = 30;

struct Launch {
    bool busy = false;
    // A Sync that came during a request is remembered here and made up for when the answer is in.
    bool syncAgain = false;
    bool retryScheduled = false;
    // The server has agreed in this launch that the device is listed. A tester's device therefore
    // registers once per launch, even if the saved answer is already 1.
    bool confirmed = false;
    // Failures in a row; a success sets them back to 0.
    int failures = 0;
    std::string lastError;

    bool checking = false;
    std::string checkError;
    std::string checkResult;
};

Launch& State() {
    static auto& state = *new Launch;
    return state;
}

/// One member of the server's answer, or why there is none.
struct Answer {
    // Meaningful only while the error is empty.
    Json value;
    std::string error;
};

Task<Answer> Ask(HttpRequest request, const char* member, Json::value_t type) {
    request.timeout = RequestTimeoutSeconds;
    const HttpResponse response = co_await HttpClient::Send(std::move(request), AppEvents::QuitToken());
    // A status below 1 means that no HTTP answer came at all, so the transport's own error is
    // shown.
    if (response.status < 1) co_return Answer{.error = response.error.empty() ? "нет ответа" : response.error};
    if (!response.Succeeded()) co_return Answer{.error = fmt::format("HTTP {}", response.status)};
    const Json body = IsJson(response.body) ? ParseJson(response.body) : Json();
    const Json* value = Find(body, member);
    // The type must match exactly: a number 1 for "tester" is refused, which is why Register can
    // read a bool without a further check.
    if (!value || value->type() != type) co_return Answer{.error = "ответ не разобран"};
    co_return Answer{.value = *value};
}

bool IsUndecided() { return TesterMode::State() == TesterState::Undecided; }

// -1 means that the server has never answered.
int ServerState() { return Preferences::GetInt(TesterRegistry::ServerKey, -1); }
const char* Standing(bool isListed) { return isListed ? "устройство в списке" : "устройства нет в списке"; }

void SaveServerState(bool isListed) {
    Preferences::SetInt(TesterRegistry::ServerKey, isListed);
    Preferences::Save();
    Log::Info("[TesterMode] Список тестовых устройств: {}", Standing(isListed));
}

Task<> ScheduleRetry() {
    Launch& state = State();
    // One retry waits at a time, and the fourth failure in a row schedules none.
    if (state.retryScheduled || state.failures >= MaxAttemptsPerLaunch) co_return;
    state.retryScheduled = true;
    // The pause grows with the failures: 30, 60, then 90 seconds.
    co_await DelayReal(state.failures * RetrySeconds, AppEvents::QuitToken());
    state.retryScheduled = false;
    // Goes through Sync, since the mode may have changed during the pause.
    TesterRegistry::Sync();
}

// Needs a device identifier, which it dereferences unchecked; Sync tests for one before it starts
// Register.
HttpRequest Registration(bool isTester) {
    const DeviceProfile& device = DeviceProfile::Current();
    return {.method = "POST",
            .url = CloudLog::ServerUrl() + RegistrationPath,
            .headers = {{"Content-Type", "application/json"}},
            .body = ToText({{"device_id", *TesterRegistry::DeviceId()},
                            {"tester", isTester},
                            {"name", CloudLog::DeviceFolder()},
                            {"model", device.model},
                            {"version", device.appVersion}})};
}

Task<> Register(bool isTester) {
    Launch& state = State();
    HttpRequest request = Registration(isTester);
    // Until this is cleared, Sync sends nothing and only sets syncAgain.
    state.busy = true;
    const Answer answer = co_await Ask(std::move(request), "tester", Json::value_t::boolean);
    state.busy = false;

    state.lastError = answer.error;
    if (answer.error.empty()) {
        state.failures = 0;
        SaveServerState(answer.value.get<bool>());
        // The server may answer false to a tester; the device then stays unconfirmed, and the next
        // Sync asks again.
        if (isTester) state.confirmed = answer.value.get<bool>();
    } else {
        // The failure is counted inside this call, before ScheduleRetry reads the number.
        Log::Warning("[TesterMode] Список тестовых устройств недоступен ({}), попытка {}", answer.error,
                     ++state.failures);
        ScheduleRetry().Forget();
    }
    // The flag is cleared before Sync, which may start the next request at once. If the mode was
    // turned off while a registration was under way, the answer saves 1, and Sync then posts the
    // removal.
    if (std::exchange(state.syncAgain, false)) TesterRegistry::Sync();
}

Task<> Check() {
    Launch& state = State();
    state.checkResult.clear();
    state.checking = true;
    const Answer list = co_await Ask({.url = CloudLog::ServerUrl() + ListPath}, "testers", Json::value_t::array);
    state.checking = false;

    state.checkError = list.error;
    // The device stays undecided, so opening the window again repeats the check.
    if (!list.error.empty()) {
        state.checkResult = fmt::format("Список тестовых не скачан ({}), нужен пароль", list.error);
        Log::Warning("[TesterMode] Список тестовых устройств недоступен ({})", list.error);
        co_return;
    }
    if (!IsUndecided()) co_return;  // the tester has decided meanwhile
    const Json code = TesterCodes::ListCode(*TesterRegistry::DeviceId());
    const bool isListed = std::find(list.value.begin(), list.value.end(), code) != list.value.end();
    // Saved ahead of TurnOn, because the change it raises runs Sync, which reads this value.
    SaveServerState(isListed);
    if (isListed) {
        TesterMode::TurnOn("список тестовых устройств на dev-сервере");
    } else {
        state.checkResult = "Устройства нет в списке тестовых, нужен пароль";
    }
}

}  // namespace

std::optional<std::string> TesterRegistry::DeviceId() {
    const std::string& identifier = DeviceProfile::Current().deviceId;
    if (identifier.empty() || identifier == "n/a") return std::nullopt;
    return TesterCodes::DeviceId(identifier);
}

void TesterRegistry::Sync() {
    if (!DeviceId()) return;
    if (State().busy) {
        State().syncAgain = true;
        return;
    }
    // A tester's device is settled with 1 and a confirmation, one taken off with 0. After -1 both
    // send a request; an undecided device sends none.
    const bool isSettled = TesterMode::IsOn() ? ServerState() == 1 && State().confirmed : ServerState() == 0;
    if (!IsUndecided() && !isSettled) Register(TesterMode::IsOn()).Forget();
}

void TesterRegistry::CheckOnWindowOpen() {
    if (DeviceId() && !IsChecking() && IsUndecided()) Check().Forget();
}

bool TesterRegistry::IsChecking() { return State().checking; }

std::string TesterRegistry::ServerDescription() {
    const Launch& state = State();
    if (!DeviceId()) return "не ведётся на этой платформе";
    if (state.checking) return "ищем устройство в списке";
    if (state.busy) return "запрос идёт";
    const int server = ServerState();
    std::string text = server == 0 || server == 1 ? Standing(server == 1) : "не проверяли";
    // The saved answer stays in the text, and the error of the request that fits the current mode
    // is added to it.
    if (IsUndecided() && !state.checkError.empty()) {
        text += fmt::format("; список не скачан ({}), проверим при следующем открытии окна", state.checkError);
    } else if (!IsUndecided() && !state.lastError.empty()) {
        text += fmt::format("; сервер недоступен ({}), {}", state.lastError,
                            state.retryScheduled ? "повтор позже" : "повтор при следующем запуске");
    }
    return text;
}

std::string TesterRegistry::CheckDescription() {
    if (IsChecking()) return "Ищем устройство в списке тестовых…";
    return IsUndecided() ? State().checkResult : "";
}

// Assigns to the same object, so references held by suspended tasks stay valid.
void TesterRegistry::ResetOnLaunch() { State() = {}; }

void TesterRegistry::SyncAtLaunch() {
    // Must follow TesterMode::LoadAtLaunch, which clears all subscriptions.
    TesterMode::Changed().SubscribeForever(Sync);
    Sync();
}
