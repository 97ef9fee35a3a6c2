/*
 * Plays the store's part by returning preset answers after a real-time delay.
 */
#include "engine/sdk/AppUpdateManager.h"

#include "engine/tasks/Waits.h"

#include <stdexcept>

namespace engine {

namespace {

// The answer is copied when the request is made, so editing the answers during the wait affects
// only later requests.
template <class T>
Task<T> AnswerLater(T answer) {
    co_await DelayReal(AppUpdateManager::Answers().seconds);
    co_return answer;
}

}  // namespace

AppUpdateAnswers& AppUpdateManager::Answers() {
    static auto& answers = *new AppUpdateAnswers;
    return answers;
}

AppUpdateManager::AppUpdateManager() {
    if (!Answers().creationError.empty()) throw std::runtime_error(Answers().creationError);
}

Task<AppUpdateInfo> AppUpdateManager::GetAppUpdateInfo() { return AnswerLater(Answers().info); }
Task<std::string> AppUpdateManager::StartImmediateUpdate() { return AnswerLater(Answers().updateErrorCode); }

}  // namespace engine
