/*
 * Holds one constant table that ties each error code to a class and, for some codes, an HTTP
 * status. Find scans it for the text of a code, and IsKnown, ClassOf and HttpStatusOf each turn
 * its result into their own answer. The way from a status to a code is separate: CodeForStatus has
 * its own switch, since several codes share a status and the table can't simply be inverted.
 */
#include "game/net/contracts/ErrorCatalogue.h"

#include <algorithm>

namespace Project::Contracts {

namespace {

using enum ErrorClass;

// Rows may leave out trailing members: the class then defaults to Request and the status to none.
// Find returns the first match, so a second row for the same code would have no effect on lookups.
constexpr ErrorCodeInfo codes[] = {
    {ErrorCodes::Unavailable, Temporary, 503},
    {ErrorCodes::Maintenance, Temporary, 503},
    {ErrorCodes::Internal, Temporary, 500},
    {ErrorCodes::RateLimited, Temporary, 429},
    {ErrorCodes::Timeout, Temporary},
    {ErrorCodes::TokenMissing, Session, 401},
    {ErrorCodes::TokenInvalid, Session, 401},
    {ErrorCodes::TokenExpired, Session, 401},
    {ErrorCodes::SessionReplaced, Session, 401},
    {ErrorCodes::ReloginRequired, Session, 401},
    {ErrorCodes::UpdateRequired, Session, 426},
    {ErrorCodes::ProtocolUnsupported, Session},
    {ErrorCodes::BadRequest, Request, 400},
    {ErrorCodes::SelfTarget, Request, 400},
    {ErrorCodes::Forbidden, Request, 403},
    {ErrorCodes::NotFound, Request, 404},
    {ErrorCodes::PlayerNotFound, Request, 404},
    {ErrorCodes::Conflict, Request, 409},
    {ErrorCodes::StaleSave, Request, 409},
    {ErrorCodes::SchemaTooNew, Request, 409},
    {ErrorCodes::SchemaTooOld, Request, 409},
    {ErrorCodes::NameTaken, Request, 409},
    {ErrorCodes::NoRequest, Request, 409},
    {ErrorCodes::FriendsLimit, Request, 409},
    {ErrorCodes::PayloadTooLarge, Request, 413},
    {ErrorCodes::NameInvalid, Request, 422},
    {ErrorCodes::SaveCorrupt, Request, 500},
    {ErrorCodes::GsAuthFailed, Request, 401},
    {ErrorCodes::UnknownType},
    {ErrorCodes::InParty},
    {ErrorCodes::NotLeader},
    {ErrorCodes::NotInParty},
    {ErrorCodes::PartyFull},
    {ErrorCodes::AlreadyInParty},
    {ErrorCodes::TargetInParty},
    {ErrorCodes::InviteNotFound},
    {ErrorCodes::InviteExpired},
    {ErrorCodes::TargetOffline},
    {ErrorCodes::NotInLobby},
    {ErrorCodes::IncompatiblePlatform},
    {ErrorCodes::IncompatibleVersion},
    {ErrorCodes::ModeUnavailable},
    {ErrorCodes::PartySizeNotAllowed},
    {ErrorCodes::NoServers},
    {ErrorCodes::VersionMismatch},
    {ErrorCodes::MatchOver},
    {ErrorCodes::NotInMatch},
    {ErrorCodes::RoomFull},
    {ErrorCodes::RoomLocked},
    {ErrorCodes::AlreadyFriends},
    {ErrorCodes::RequestExists},
    {ErrorCodes::ChatTooLong},
    {ErrorCodes::ChatEmpty},
    {ErrorCodes::ChannelForbidden},
    {ErrorCodes::TicketInvalid},
    {ErrorCodes::TicketExpired},
    {ErrorCodes::WrongServer},
    {ErrorCodes::RoomGone},
    {ErrorCodes::Replaced},
    {ErrorCodes::Kicked},
    {ErrorCodes::EnterTimeout},
    {ErrorCodes::ServerShutdown},
    {ErrorCodes::ClientTimeout},
    {ErrorCodes::RoomExists},
    {ErrorCodes::CapacityExceeded},
    {ErrorCodes::Draining},
    {ErrorCodes::ModeUnsupported},
};

// Compares text, not pointers, since code is a string_view; the match is exact, including case.
// The result points into the static table, so it stays valid; null means unknown.
const ErrorCodeInfo* Find(std::string_view code) {
    auto found = std::find_if(std::begin(codes), std::end(codes), [&](auto& info) { return info.code == code; });
    return found == std::end(codes) ? nullptr : found;
}

}  // namespace

std::span<const ErrorCodeInfo> ErrorCatalog::All() { return codes; }

bool ErrorCatalog::IsKnown(std::string_view code) { return Find(code) != nullptr; }

ErrorClass ErrorCatalog::ClassOf(std::string_view code) {
    const ErrorCodeInfo* info = Find(code);
    return info ? info->errorClass : Request;
}

std::optional<int> ErrorCatalog::HttpStatusOf(std::string_view code) {
    const ErrorCodeInfo* info = Find(code);
    return info ? info->httpStatus : std::nullopt;
}

// Exact statuses come first and the ranges take the rest: 503 gives unavailable, while 501 gives
// internal, 422 gives bad_request and 304 gives an empty view.
std::string_view ErrorCatalog::CodeForStatus(int status, bool hadAuthorization) {
    switch (status) {
        // The status alone can't tell a rejected token from one that was not sent, so the caller
        // has to say which it was.
        case 401: return hadAuthorization ? ErrorCodes::TokenInvalid : ErrorCodes::TokenMissing;
        case 403: return ErrorCodes::Forbidden;
        case 404: return ErrorCodes::NotFound;
        case 409: return ErrorCodes::Conflict;
        case 413: return ErrorCodes::PayloadTooLarge;
        case 429: return ErrorCodes::RateLimited;
        case 503: return ErrorCodes::Unavailable;
    }
    if (status >= 500) return ErrorCodes::Internal;
    if (status >= 400) return ErrorCodes::BadRequest;
    return {};
}

std::string_view ErrorCatalog::CodeForBodylessResponse(int status, bool sentAuthorization) {
    // A gateway uses these statuses to report trouble with the server behind it. CodeForStatus
    // would give internal for both; the class is Temporary either way.
    if (status == 502 || status == 504) return ErrorCodes::Unavailable;
    return CodeForStatus(status, sentAuthorization);
}

}  // namespace Project::Contracts
