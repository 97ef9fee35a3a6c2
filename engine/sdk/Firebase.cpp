/*
 * Answers the dependency check from presets and passes analytics events to listeners while
 * collection is on. The two parts share no state, so events don't wait for the check.
 */
#include "engine/sdk/Firebase.h"

#include "engine/tasks/Waits.h"

namespace engine {

namespace {

// Atomic, so the switch can be read and changed from different threads.
std::atomic<bool>& IsCollecting() {
    static std::atomic<bool> isCollecting = true;
    return isCollecting;
}

}  // namespace

Task<DependencyStatus> FirebaseApp::CheckDependenciesAsync() {
    co_await DelayReal(Answers().seconds);
    // The error wins over the preset status, which is then not returned.
    if (Answers().dependencyError) std::rethrow_exception(Answers().dependencyError);
    co_return Answers().dependencies;
}

FirebaseAnswers& FirebaseApp::Answers() {
    static auto& answers = *new FirebaseAnswers;
    return answers;
}

void FirebaseAnalytics::LogEvent(const std::string& name, const Parameters& parameters) {
    if (IsCollecting()) EventSent().Raise(name, parameters);
}
void FirebaseAnalytics::SetAnalyticsCollectionEnabled(bool isEnabled) { IsCollecting() = isEnabled; }

Event<const std::string&, const FirebaseAnalytics::Parameters&>& FirebaseAnalytics::EventSent() {
    static auto& sent = *new Event<const std::string&, const Parameters&>;
    return sent;
}

}  // namespace engine
