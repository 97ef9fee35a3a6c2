// Every backend error code, and what it means for the caller.
#pragma once

#include <optional>
#include <span>
#include <string_view>

namespace Project::Contracts {

// The catalogue sets the class code by code, as the HTTP status doesn't settle it: token_expired
// and gs_auth_failed both carry 401, yet the first is Session and the second Request.
// ErrorInfo::Class looks it up from the code; the class is not a member of ErrorInfo.
enum class ErrorClass {
    Request,    ///< refused; retrying does not help
    Temporary,  ///< temporary; worth retrying later
    Session     ///< the login or this version of the app is the problem
};

// The exact strings on the wire, which the catalogue compares letter for letter, so changing one
// breaks the match with programs that still use the old spelling. A new constant also needs a row
// in ErrorCatalogue.cpp; without one, IsKnown returns false and ClassOf falls back to Request.
struct ErrorCodes {
    static constexpr const char* Unavailable = "unavailable";
    static constexpr const char* Maintenance = "maintenance";
    // Also what CodeForStatus gives for a 5xx without a case of its own, such as 500 or 501.
    static constexpr const char* Internal = "internal";
    static constexpr const char* RateLimited = "rate_limited";
    static constexpr const char* Timeout = "timeout";
    // A bare 401 becomes this when the request carried no authorization, and token_invalid when it
    // did.
    static constexpr const char* TokenMissing = "token_missing";
    static constexpr const char* TokenInvalid = "token_invalid";
    static constexpr const char* TokenExpired = "token_expired";
    static constexpr const char* SessionReplaced = "session_replaced";
    static constexpr const char* ReloginRequired = "relogin_required";
    // Has to arrive as a code: CodeForStatus has no case for 426 and gives bad_request.
    static constexpr const char* UpdateRequired = "update_required";
    static constexpr const char* ProtocolUnsupported = "protocol_unsupported";
    static constexpr const char* BadRequest = "bad_request";
    static constexpr const char* SelfTarget = "self_target";
    static constexpr const char* Forbidden = "forbidden";
    static constexpr const char* NotFound = "not_found";
    static constexpr const char* PlayerNotFound = "player_not_found";
    static constexpr const char* Conflict = "conflict";
    static constexpr const char* StaleSave = "stale_save";
    static constexpr const char* SchemaTooNew = "schema_too_new";
    static constexpr const char* SchemaTooOld = "schema_too_old";
    static constexpr const char* NameTaken = "name_taken";
    static constexpr const char* NoRequest = "no_request";
    static constexpr const char* FriendsLimit = "friends_limit";
    static constexpr const char* PayloadTooLarge = "payload_too_large";
    static constexpr const char* NameInvalid = "name_invalid";
    // Shares status 500 with internal but is classed as Request, so it doesn't count as worth
    // retrying.
    static constexpr const char* SaveCorrupt = "save_corrupt";
    static constexpr const char* GsAuthFailed = "gs_auth_failed";
    // From here down the table rows give neither a class nor a status, so these codes are Request
    // errors without an HTTP status.
    static constexpr const char* UnknownType = "unknown_type";
    static constexpr const char* InParty = "in_party";
    static constexpr const char* NotLeader = "not_leader";
    static constexpr const char* NotInParty = "not_in_party";
    static constexpr const char* PartyFull = "party_full";
    static constexpr const char* AlreadyInParty = "already_in_party";
    static constexpr const char* TargetInParty = "target_in_party";
    static constexpr const char* InviteNotFound = "invite_not_found";
    static constexpr const char* InviteExpired = "invite_expired";
    static constexpr const char* TargetOffline = "target_offline";
    static constexpr const char* NotInLobby = "not_in_lobby";
    static constexpr const char* IncompatiblePlatform = "incompatible_platform";
    static constexpr const char* IncompatibleVersion = "incompatible_version";
    static constexpr const char* ModeUnavailable = "mode_unavailable";
    static constexpr const char* PartySizeNotAllowed = "party_size_not_allowed";
    static constexpr const char* NoServers = "no_servers";
    static constexpr const char* VersionMismatch = "version_mismatch";
    static constexpr const char* MatchOver = "match_over";
    static constexpr const char* NotInMatch = "not_in_match";
    static constexpr const char* RoomFull = "room_full";
    static constexpr const char* RoomLocked = "room_locked";
    static constexpr const char* AlreadyFriends = "already_friends";
    static constexpr const char* RequestExists = "request_exists";
    static constexpr const char* ChatTooLong = "chat_too_long";
    static constexpr const char* ChatEmpty = "chat_empty";
    static constexpr const char* ChannelForbidden = "channel_forbidden";
    static constexpr const char* TicketInvalid = "ticket_invalid";
    static constexpr const char* TicketExpired = "ticket_expired";
    static constexpr const char* WrongServer = "wrong_server";
    static constexpr const char* RoomGone = "room_gone";
    static constexpr const char* Replaced = "replaced";
    static constexpr const char* Kicked = "kicked";
    static constexpr const char* EnterTimeout = "enter_timeout";
    static constexpr const char* ServerShutdown = "server_shutdown";
    static constexpr const char* ClientTimeout = "client_timeout";
    static constexpr const char* RoomExists = "room_exists";
    static constexpr const char* CapacityExceeded = "capacity_exceeded";
    static constexpr const char* Draining = "draining";
    static constexpr const char* ModeUnsupported = "mode_unsupported";
};

// The member order serves the short rows of the table: a row with just a code is a Request error
// without a status, and the row for timeout, which adds Temporary, leaves out just the status.
struct ErrorCodeInfo {
    const char* code;
    ErrorClass errorClass = ErrorClass::Request;
    std::optional<int> httpStatus = {};  ///< none for codes that travel on the realtime links only
};

struct ErrorCatalog {
    // A view of the static table, in its order and valid for the whole run.
    static std::span<const ErrorCodeInfo> All();
    static bool IsKnown(std::string_view code);
    /// Request for an unknown code.
    static ErrorClass ClassOf(std::string_view code);
    // None both for an unknown code and for a known one without a status, such as timeout; IsKnown
    // tells the two apart.
    static std::optional<int> HttpStatusOf(std::string_view code);

    /// The code for a status without an error body of its own; empty below 400.
    static std::string_view CodeForStatus(int status, bool hadAuthorization);
    /// The same for a response that may come from a proxy.
    static std::string_view CodeForBodylessResponse(int status, bool sentAuthorization);
};

}  // namespace Project::Contracts
