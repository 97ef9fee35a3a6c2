#include "engine/sdk/AppsFlyer.h"

#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"

namespace engine {

namespace {

struct State {
    AppsFlyerAnswers answers;
    Ref<IAppsFlyerConversionData> receiver;
    bool logs = false;
    bool isInitialized = false;
    bool isStarted = false;
    bool isStopped = false;
    Event<const AppsFlyerAdRevenue&, const AppsFlyerTexts&> adRevenueSent;
    Event<const std::string&, const AppsFlyerTexts&> eventSent;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

Task<> TellConversion() {
    co_await NextFrame();
    State& state = Get();
    if (!state.receiver) co_return;
    if (state.answers.conversionData) state.receiver->OnConversionDataSuccess(*state.answers.conversionData);
    if (state.answers.conversionError) state.receiver->OnConversionDataFail(*state.answers.conversionError);
}

}  // namespace

void AppsFlyer::SetIsDebug(bool isOn) { Get().logs = isOn; }

void AppsFlyer::InitSdk(const std::string&, const std::string&, Ref<IAppsFlyerConversionData> receiver) {
    Get().receiver = receiver;
    Get().isInitialized = true;
}

void AppsFlyer::StartSdk() {
    Get().isStarted = Get().isInitialized;
    if (Get().logs) Log::Info("[AppsFlyer] Started: {}", Get().isStarted);
    if (IsRunning()) TellConversion().Forget();
}

void AppsFlyer::StopSdk(bool isStopped) { Get().isStopped = isStopped; }
bool AppsFlyer::IsRunning() { return Get().isStarted && !Get().isStopped; }

void AppsFlyer::LogAdRevenue(const AppsFlyerAdRevenue& revenue, const AppsFlyerTexts& additional) {
    if (IsRunning()) Get().adRevenueSent.Raise(revenue, additional);
}
void AppsFlyer::SendEvent(const std::string& name, const AppsFlyerTexts& values) {
    if (IsRunning()) Get().eventSent.Raise(name, values);
}

Event<const AppsFlyerAdRevenue&, const AppsFlyerTexts&>& AppsFlyer::AdRevenueSent() { return Get().adRevenueSent; }
Event<const std::string&, const AppsFlyerTexts&>& AppsFlyer::EventSent() { return Get().eventSent; }
AppsFlyerAnswers& AppsFlyer::Answers() { return Get().answers; }

}  // namespace engine
