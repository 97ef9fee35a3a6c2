/*
 * Keeps the service's switches in one shared state and raises revenue and events only while it
 * runs. Initialization must come before the start, because a start without it doesn't count. Each
 * start that leaves the service running also schedules a conversion answer for the receiver.
 */
#include "engine/sdk/AppsFlyer.h"

#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"

namespace engine {

namespace {

struct FlyerState {
    AppsFlyerAnswers answers;
    Ref<IAppsFlyerConversionData> receiver;
    bool logs = false;
    bool isInitialized = false;
    bool isStarted = false;
    bool isStopped = false;
    Event<const AppsFlyerAdRevenue&, const AppsFlyerTexts&> adRevenueSent;
    Event<const std::string&, const AppsFlyerTexts&> eventSent;
};

FlyerState& Flyer() {
    static auto& state = *new FlyerState;
    return state;
}

Task<> TellConversion() {
    // The receiver is called a frame later, never from inside StartSdk, and is looked up after the
    // wait, so a replacement made meanwhile gets the answer.
    co_await NextFrame();
    FlyerState& state = Flyer();
    if (!state.receiver) co_return;
    // The two answers are independent: with both set both callbacks run, with neither set the
    // receiver hears nothing.
    if (state.answers.conversionData) state.receiver->OnConversionDataSuccess(*state.answers.conversionData);
    if (state.answers.conversionError) state.receiver->OnConversionDataFail(*state.answers.conversionError);
}

}  // namespace

void AppsFlyer::SetIsDebug(bool isOn) { Flyer().logs = isOn; }

void AppsFlyer::InitSdk(const std::string&, const std::string&, Ref<IAppsFlyerConversionData> receiver) {
    Flyer().receiver = receiver;
    Flyer().isInitialized = true;
}

void AppsFlyer::StartSdk() {
    Flyer().isStarted = Flyer().isInitialized;
    if (Flyer().logs) Log::Info("[AppsFlyer] Started: {}", Flyer().isStarted);
    if (IsRunning()) TellConversion().Forget();
}

// Leaves the started flag alone, so lifting the stop resumes sending without another start, but
// delivers no conversion data.
void AppsFlyer::StopSdk(bool isStopped) { Flyer().isStopped = isStopped; }
bool AppsFlyer::IsRunning() { return Flyer().isStarted && !Flyer().isStopped; }

void AppsFlyer::LogAdRevenue(const AppsFlyerAdRevenue& revenue, const AppsFlyerTexts& additional) {
    if (IsRunning()) Flyer().adRevenueSent.Raise(revenue, additional);
}
void AppsFlyer::SendEvent(const std::string& name, const AppsFlyerTexts& values) {
    if (IsRunning()) Flyer().eventSent.Raise(name, values);
}

Event<const AppsFlyerAdRevenue&, const AppsFlyerTexts&>& AppsFlyer::AdRevenueSent() { return Flyer().adRevenueSent; }
Event<const std::string&, const AppsFlyerTexts&>& AppsFlyer::EventSent() { return Flyer().eventSent; }
AppsFlyerAnswers& AppsFlyer::Answers() { return Flyer().answers; }

}  // namespace engine
