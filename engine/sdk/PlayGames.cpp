/*
 * Answers sign-in calls from a shared state that lives as long as the process. Both kinds of
 * sign-in go through Start, which throws or launches a coroutine that waits, records the result
 * and calls back.
 */
#include "engine/sdk/PlayGames.h"

#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"

#include <stdexcept>

namespace engine {

namespace {

struct PlayGamesState {
    PlayGamesAnswers answers;
    bool isSignedIn = false;
    bool logs = false;
};

PlayGamesState& Games() {
    static auto& state = *new PlayGamesState;
    return state;
}

Task<> SignIn(SignInStatus status, PlayGames::Callback done) {
    PlayGamesState& state = Games();
    // Leaves before anything changes, so an earlier sign-in stays valid.
    if (state.answers.neverAnswers) co_return;
    co_await DelayReal(state.answers.seconds);
    // Set before the callback, which can then already ask for the user's id. A failed attempt also
    // ends an earlier sign-in.
    state.isSignedIn = status == SignInStatus::Success;
    if (state.logs) Log::Info("[PlayGames] Signed in: {}", state.isSignedIn);
    done(status);
}

Task<> CloseAchievements(PlayGames::Callback closed) {
    co_await NextFrame();
    closed(SignInStatus::Success);
}

void Start(SignInStatus status, PlayGames::Callback done) {
    // Thrown to the caller itself, before the coroutine exists, so the callback is not called as
    // well.
    if (!Games().answers.startError.empty()) throw std::runtime_error(Games().answers.startError);
    SignIn(status, std::move(done)).Forget();
}

}  // namespace

void PlayGames::SignInSilently(Callback done) { Start(Games().answers.silentSignIn, std::move(done)); }
void PlayGames::SignInManually(Callback done) { Start(Games().answers.manualSignIn, std::move(done)); }

bool PlayGames::IsAuthenticated() { return Games().isSignedIn && !Games().answers.deniesAuthentication; }

std::string PlayGames::UserId() {
    if (!Games().answers.userIdError.empty()) throw std::runtime_error(Games().answers.userIdError);
    return IsAuthenticated() ? Games().answers.userId : "";
}

void PlayGames::ShowAchievements(Callback closed) { CloseAchievements(std::move(closed)).Forget(); }
void PlayGames::SetDebugLog(bool isOn) { Games().logs = isOn; }
PlayGamesAnswers& PlayGames::Answers() { return Games().answers; }

}  // namespace engine
