// Signs the player in, without a password: the id stored on this device is the credential.
#pragma once

#include "game/base/inhouse/Singleton.h"
#include "game/net/api/Session.h"

class AuthorizationManager : public Quorvane::Singleton<AuthorizationManager> {
public:
    static constexpr const char* prefsIDKey = "gameID";
    static constexpr const char* GooglePlayerIdCacheKey = "googlePlayPlayerID";  ///< only read here

    /// May be repeated after a login that failed.
    engine::Task<> Init();
    bool Inited() const { return _inited; }
    bool AccountCreated() const { return _accountCreated; }  ///< by the last login
    const std::string& GameIdSource() const { return _gameIdSource; }
    const Project::Net::Api::LoginResult& LastLogin() const { return _lastLogin; }

    static bool HasStoredPlayerId();
    /// Anything but blanks.
    static bool HasPrefsValue(const char* key);
    /// Latin letters and digits, 128 at most.
    static bool IsValidName(std::string_view name);

    /// Announces a name that the server has accepted.
    void ApplySavedName(std::string name);
    engine::Event<std::string> OnNameChanged;

private:
    Project::Net::Api::LoginCredentials LoadCredentials() const;

    bool _inited = false;
    bool _accountCreated = false;
    std::string _gameIdSource;
    Project::Net::Api::LoginResult _lastLogin;
};
