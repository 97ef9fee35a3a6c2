/*
 * Logs the player in with an id from the preferences and keeps the outcome. Init takes an id from
 * LoadCredentials, awaits the session's login and sets the flags last, so Inited turns true only
 * after a success; ABTestService waits for that. After a rename, ApplySavedName carries the new
 * name to the chat, the player's network object and the listeners.
 */
#include "game/profile/identity/AuthorizationManager.h"

#include "engine/core/TypeName.h"
#include "engine/math/Random.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Unicode.h"
#include "game/app/ClientApp.h"
#include "game/base/inhouse/IntExtensions.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/profile/identity/NicknameRules.h"
#include "game/social/chat/ChatModel.h"

using engine::Log;
using engine::Preferences;
using Project::App::ClientApp;
using Project::Net::Api::LoginCredentials;

engine::Task<> AuthorizationManager::Init() {
    // Cleared first, so that a repeated login does not show the flags of the earlier one while it
    // waits or after it fails.
    _inited = _accountCreated = false;
    auto session = ClientApp::Session();
    if (!session) {
        Log::Error("[AuthorizationManager] Init: client services are not installed.");
        co_return;
    }
    LoginCredentials credentials = LoadCredentials();
    Log::Info("Login: link=no, source={}", _gameIdSource);
    _lastLogin = co_await session->LoginAsync(credentials, LifetimeToken());
    if (!_lastLogin.IsOk()) {
        Log::Error("[AuthorizationManager] Login failed: {} {} (request {}).", _lastLogin.outcome, _lastLogin.code,
                   _lastLogin.requestId);
        co_return;
    }
    _inited = true;
    _accountCreated = _lastLogin.created;
}

LoginCredentials AuthorizationManager::LoadCredentials() const {
    for (const char* key : {prefsIDKey, GooglePlayerIdCacheKey}) {
        if (HasPrefsValue(key)) return {Preferences::GetText(key)};
    }
    std::string id = fmt::format("{}_{}{:03}", prefsIDKey, Quorvane::IntExtensions::GetRandomString(8),
                                 engine::Random::Shared().Range(0, 1000));
    // Stored before the login is tried, so that a retry after a failure sends the same id instead
    // of making another.
    Preferences::SetText(prefsIDKey, id);
    Preferences::Save();
    return {id};
}

bool AuthorizationManager::HasStoredPlayerId() {
    // These are the keys that LoadCredentials tries, so false means that the next login will make
    // a new id.
    return HasPrefsValue(prefsIDKey) || HasPrefsValue(GooglePlayerIdCacheKey);
}

bool AuthorizationManager::HasPrefsValue(const char* key) { return !engine::IsBlank(Preferences::GetText(key)); }

bool AuthorizationManager::IsValidName(std::string_view name) {
    // The check goes byte by byte. The bytes of a character outside ASCII fail IsAllowed, so
    // accented letters are refused.
    return !name.empty() && name.size() <= 128 && std::ranges::all_of(name, NicknameRules::IsAllowed);
}

void AuthorizationManager::ApplySavedName(std::string name) {
    auto session = ClientApp::Session();
    std::string playerId = session ? session->PlayerIdText() : "";
    // Each update is guarded by itself: the server has already accepted the name, so a failing
    // chat must not keep the listeners from hearing it.
    auto apply = [](auto update) {
        try {
            update();
        } catch (const std::exception& error) {
            Log::Error(
                "[AuthorizationManager] ApplyNameUpdate: Failed to update an active session after a successful rename. "
                "{}",
                engine::Describe(error));
        }
    };
    apply([&] { ChatModel::Instance().UpdatePlayerName(playerId, name); });
    apply([&] {
        if (auto player = PlayerNetwork::LocalOwnerNetwork()) player->RefreshName(name);
    });
    apply([&] { OnNameChanged.Raise(name); });
}
