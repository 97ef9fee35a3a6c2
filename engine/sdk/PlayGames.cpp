#include "engine/sdk/PlayGames.h"

#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"

#include <stdexcept>

namespace engine {

namespace {

struct State {
    PlayGamesAnswers answers;
    bool isSignedIn = false;
    bool logs = false;
};

State& Get() {
    static auto& state = *new State;
    return state;
}

Task<> SignIn(SignInStatus status, PlayGames::Callback done) {
    State& state = Get();
    if (state.answers.neverAnswers) co_return;
    co_await DelayReal(state.answers.seconds);
    state.isSignedIn = status == SignInStatus::Success;
    if (state.logs) Log::Info("[PlayGames] Signed in: {}", state.isSignedIn);
    done(status);
}

Task<> CloseAchievements(PlayGames::Callback closed) {
    co_await NextFrame();
    closed(SignInStatus::Success);
}

void Start(SignInStatus status, PlayGames::Callback done) {
    if (!Get().answers.startError.empty()) throw std::runtime_error(Get().answers.startError);
    SignIn(status, std::move(done)).Forget();
}

}  // namespace

void PlayGames::SignInSilently(Callback done) { Start(Get().answers.silentSignIn, std::move(done)); }
void PlayGames::SignInManually(Callback done) { Start(Get().answers.manualSignIn, std::move(done)); }

bool PlayGames::IsAuthenticated() { return Get().isSignedIn && !Get().answers.deniesAuthentication; }

std::string PlayGames::UserId() {
    if (!Get().answers.userIdError.empty()) throw std::runtime_error(Get().answers.userIdError);
    return IsAuthenticated() ? Get().answers.userId : "";
}

void PlayGames::ShowAchievements(Callback closed) { CloseAchievements(std::move(closed)).Forget(); }
void PlayGames::SetDebugLog(bool isOn) { Get().logs = isOn; }
PlayGamesAnswers& PlayGames::Answers() { return Get().answers; }

}  // namespace engine
