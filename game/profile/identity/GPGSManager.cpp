/*
 * Runs one Google Play Games sign-in at a time and keeps its result. Begin starts a silent
 * attempt, ManualAuthenticate a manual one; both go through BeginAuthentication, whose callback
 * leads to ProcessAuthentication. An attempt ends, with an id or a reason, in Complete, which
 * stores the result and raises the flag that GetPlayerIdAsync polls.
 */
#include "game/profile/identity/GPGSManager.h"

#include "engine/core/TypeName.h"
#include "engine/device/DeviceProfile.h"
#include "engine/sdk/PlayGames.h"
#include "engine/text/EnumNames.h"
#include "engine/text/Unicode.h"

using engine::Log;
using engine::PlayGames;
using engine::SignInStatus;
using enum GooglePlayerIdFailureReason;

namespace {

/// The id signs a player in, so the log gets only its end.
std::string Masked(const std::string& id) { return "…" + id.substr(id.size() - std::min<size_t>(id.size() / 2, 4)); }

}  // namespace

void GPGSManager::Begin() {
    Log::Info("[GPGS] Start process;");
    BeginAuthentication(false);
}

void GPGSManager::BeginAuthentication(bool manual) {
    // Started but not completed means that an attempt is running; a second one would overwrite its
    // result.
    if (_authenticationStarted && !_authenticationCompleted) return;
    _authenticationStarted = true;
    _authenticationCompleted = false;
    // The reset comes before the sign-in call, or it would wipe the result of a callback that ran
    // at once. PlayerId stays empty until the attempt ends.
    _result = {"", AuthenticationFailed, ""};
    const auto& device = engine::DeviceProfile::Current();
    try {
        PlayGames::SetDebugLog(device.isDevelopmentBuild);
        Log::Info("[GPGS] Starting authentication...\nPackage: {}\nInternet: {}", device.packageId,
                  device.GetReachability());
        auto signIn = manual ? &PlayGames::SignInManually : &PlayGames::SignInSilently;
        // The callback may come after this object is gone, so it holds a Ref and tests it instead
        // of capturing a bare this.
        signIn([self = engine::Ref<GPGSManager>(this)](SignInStatus status) {
            if (self) self->ProcessAuthentication(status);
        });
    } catch (const std::exception& error) {
        Log::Error("[GPGS] Exception while starting authentication:\n{}", engine::Describe(error));
        Complete({"", InternalException, engine::Describe(error)});
    }
}

void GPGSManager::ProcessAuthentication(SignInStatus status) {
    Log::Info("[GPGS] Authentication callback. Status: {}", status);
    if (status != SignInStatus::Success) {
        Log::Warning("[GPGS] Authentication failed: {}", status);
        return Complete({"", AuthenticationFailed, engine::EnumName(status)});
    }
    // A Success status alone is not enough: the id is read only when PlayGames also reports an
    // authenticated player.
    if (!PlayGames::IsAuthenticated()) {
        Log::Error("[GPGS] Authentication returned Success, but IsAuthenticated() is false.");
        return Complete({"", InvalidAuthenticationState, engine::EnumName(status)});
    }
    try {
        const std::string id = PlayGames::UserId();
        if (engine::IsBlank(id)) {
            Log::Error("[GPGS] Authentication succeeded, but Google Player ID is empty.");
            return Complete({"", EmptyPlayerId, ""});
        }
        Log::Info("<color=green><b>[GPGS] GOOGLE PLAY GAMES AUTH SUCCESS!</b>\nPlayer ID: {}</color>", Masked(id));
        Complete({.playerId = id});
    } catch (const std::exception& error) {
        Log::Error("[GPGS] Authentication succeeded, but failed to retrieve player data:\n{}", engine::Describe(error));
        Complete({"", InternalException, engine::Describe(error)});
    }
}

void GPGSManager::Complete(GooglePlayerIdResult result) {
    _result = std::move(result);
    // Raised after the result is stored, since this flag is what lets GetPlayerIdAsync hand it
    // out.
    _authenticationCompleted = true;
}

engine::Task<GooglePlayerIdResult> GPGSManager::GetPlayerIdAsync(double timeout) {
    const double end = engine::Time::Real() + timeout;
    co_await engine::WaitUntil([this, end] { return _authenticationCompleted || engine::Time::Real() >= end; });
    // A finished sign-in wins even when the time has run out as well. A timeout is only returned,
    // not stored, so a late callback can still complete the attempt, and a later call then gets
    // its result.
    if (_authenticationCompleted) co_return _result;
    Log::Warning("[GPGS] Authentication did not finish in {} seconds.", timeout);
    co_return GooglePlayerIdResult{"", Timeout, ""};
}

void GPGSManager::ManualAuthenticate() {
    // Ignored while an attempt runs and once an id is there, so a repeated press starts no second
    // sign-in.
    if (!_authenticationCompleted || _result.Success()) return;
    Log::Info("[GPGS] Starting MANUAL authentication...");
    BeginAuthentication(true);
}

void GPGSManager::ShowAchievementsUI() {
    if (!PlayGames::IsAuthenticated()) {
        Log::Error("[GPGS] Cannot show achievements. Player is not authenticated.");
        return;
    }
    PlayGames::ShowAchievements(
        [](SignInStatus status) { Log::Info("[GPGS] Achievements UI closed. Status: {}", status); });
}
