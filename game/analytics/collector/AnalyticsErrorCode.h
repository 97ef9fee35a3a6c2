// Error codes for analytics.
#pragma once

#include "engine/text/EnumNames.h"

#include <stdexcept>

// Gives analytics failures typed codes and turns each into the snake_case text that goes into an
// event's error code. The enum is described to Boost.Describe right after its definition, and
// ToWire looks names up in that description instead of using a switch. None stands for no error
// and becomes an empty string, while a value that the description doesn't hold makes ToWire throw.
enum class AnalyticsErrorCode : int32_t {
    None,
    Unknown,
    Cancelled,
    Timeout,
    NetworkError,
    DnsError,
    TlsError,
    HttpError,
    HttpStatusError,
    InvalidResponse,
    ParseError,
    EmptyResponse,
    NotInitialized,
    InternalException,
    LanguageUnavailable,
    ServerRegionDetectFailed,
    ConfigBaseUrlEmpty,
    ConfigRequestFailed,
    ConfigEmpty,
    ConfigInvalidJson,
    ConfigMissingRequiredField,
    PlayerConfigEmpty,
    RoomConfigEmpty,
    GameSettingsEmpty,
    LaunchConfigEmpty,
    SdkInitFailed,
    PlayServicesAuthenticationFailed,
    PlayServicesEmptyPlayerId,
    AuthRequestFailed,
    AuthInvalidResponse,
    AuthUnknownResult,
    AuthEmptyGameId,
    AuthEmptyUserId,
    GameServerConnectionLost,
    LocalPlayerSpawnTimeout,
    RoomIdEmpty,
    RoomNotFound,
    RoomFull,
    RoomSceneLoadFailed,
    UserLeave,
    ClientTimeout,
    BrowserTabClosed,
    ApplicationQuit,
    AdNotAvailable,
    AdShowFailed,
    AdCancelled,
    AdRewardNotGranted,
    FirebaseInitFailed,
};
// Every enumerator has to be repeated here. One that is added only to the enum still compiles, but
// ToWire won't find it and throws.
BOOST_DESCRIBE_ENUM(AnalyticsErrorCode, None, Unknown, Cancelled, Timeout, NetworkError, DnsError, TlsError, HttpError,
                    HttpStatusError, InvalidResponse, ParseError, EmptyResponse, NotInitialized, InternalException,
                    LanguageUnavailable, ServerRegionDetectFailed, ConfigBaseUrlEmpty, ConfigRequestFailed, ConfigEmpty,
                    ConfigInvalidJson, ConfigMissingRequiredField, PlayerConfigEmpty, RoomConfigEmpty,
                    GameSettingsEmpty, LaunchConfigEmpty, SdkInitFailed, PlayServicesAuthenticationFailed,
                    PlayServicesEmptyPlayerId, AuthRequestFailed, AuthInvalidResponse, AuthUnknownResult,
                    AuthEmptyGameId, AuthEmptyUserId, GameServerConnectionLost, LocalPlayerSpawnTimeout, RoomIdEmpty,
                    RoomNotFound, RoomFull, RoomSceneLoadFailed, UserLeave, ClientTimeout, BrowserTabClosed,
                    ApplicationQuit, AdNotAvailable, AdShowFailed, AdCancelled, AdRewardNotGranted, FirebaseInitFailed)

struct AnalyticsErrorCodeExtensions {
    /// Empty for None. Throws std::out_of_range for an invalid code.
    static std::string ToWire(AnalyticsErrorCode code) {
        // Handled before the lookup because None is a described member too and would otherwise be
        // sent under its own name.
        if (code == AnalyticsErrorCode::None) return "";
        auto* member = engine::FindEnumMember(engine::MembersOf<AnalyticsErrorCode>(), int64_t(code));
        // Reached by a number cast to the enum that matches no described member, such as -1.
        if (!member) throw std::out_of_range("code");
        return member->snakeName;
    }
};
