/*
 * Turns a refusal, a failed entry or a disconnect into the next step. Codes that end things for
 * any target are checked first, then those that matter to the goal's target, and what is left of
 * the failures goes to TryAgain, which picks a delay or gives up. The caller passes in the counts
 * and the time, so the policy keeps neither.
 */
#include "game/net/gameserver/RoomEntryPolicy.h"

#include "engine/math/Random.h"
#include "engine/text/EnumNames.h"
#include "game/net/contracts/ErrorCatalogue.h"

#include <algorithm>

namespace Project::Net::GameServer {

using Contracts::ErrorCodes;
using enum EnterTarget;
using enum RoomEntryAction;

static bool IsOneOf(std::string_view code, std::initializer_list<std::string_view> codes) {
    return std::ranges::find(codes, code) != codes.end();
}

// Decisions

RoomEntryDecision RoomEntryDecision::NewSeat(SeatRequest request, double delay, bool showProblem) {
    return {.action = RequestSeat, .request = std::move(request), .delay = delay, .showProblem = showProblem};
}

RoomEntryDecision RoomEntryDecision::Lobby(LobbyNotice notice, std::string code) {
    return {.action = GoToLobby, .notice = notice, .code = std::move(code)};
}

RoomEntryDecision RoomEntryDecision::Of(RoomEntryAction action, std::string code) {
    return {.action = action, .code = std::move(code)};
}

std::string RoomEntryDecision::ToString() const {
    if (action == RequestSeat) {
        // The delay is held in seconds and printed in milliseconds: 1.5 gives "1500 ms".
        return fmt::format("{} in {:.0f} ms{}", request->ToString(), delay * 1000, showProblem ? ", problem" : "");
    }
    if (action == GoToLobby) return fmt::format("lobby ({})", notice);
    return code.empty() ? engine::EnumName(action) : fmt::format("{} ({})", action, code);
}

// Policy

RoomEntryPolicy::RoomEntryPolicy(App::ConnectionPolicy policy, std::function<double()> random)
    : _policy(std::move(policy)),
      _random(random ? std::move(random) : [] { return engine::Random::Shared().Unit(); }) {}

bool RoomEntryPolicy::IsPartyMatchClosed(const std::string& code) {
    return IsOneOf(code, {ErrorCodes::RoomLocked, ErrorCodes::MatchOver, ErrorCodes::NotInMatch, ErrorCodes::RoomFull});
}

RoomEntryDecision RoomEntryPolicy::AfterSeatRefused(const RoomEntryGoal& goal, const std::string& code, int failedSeats,
                                                    double now, std::optional<int> failedSinceRetry) const {
    if (IsOneOf(code, {ErrorCodes::VersionMismatch, ErrorCodes::UpdateRequired, ErrorCodes::ProtocolUnsupported})) {
        return RoomEntryDecision::Of(UpdateRequired, code);
    }
    if (code == ErrorCodes::SessionReplaced) return RoomEntryDecision::Of(SessionEnded, code);
    // Must come before the switch, where the Match case would answer the same codes with
    // MatchEnterFailed.
    if (goal.IsPartyMatch() && IsPartyMatchClosed(code)) {
        return RoomEntryDecision::Lobby(LobbyNotice::PartyInMatch, code);
    }
    // Any refusal ends an entry to a match, the range or a rejoin. Just the lobby goes on to ask
    // again.
    switch (goal.target) {
        case Match:
        case Polygon:
            return RoomEntryDecision::Lobby(
                code == ErrorCodes::InParty ? LobbyNotice::None : LobbyNotice::MatchEnterFailed, code);
        case Rejoin:
            return RoomEntryDecision::Lobby(
                code == ErrorCodes::MatchOver ? LobbyNotice::MatchOver : LobbyNotice::RejoinFailed, code);
        case Lobby: break;
    }
    // Unlike a broken connection, a refusal is not worth an immediate second try.
    const int failed = std::max(2, failedSeats);
    // A first refusal counts as two failures, so TryAgain skips its immediate retry and takes the
    // first delay, with the problem shown.
    return TryAgain(goal, failed, failedSinceRetry.value_or(failed), now);
}

RoomEntryDecision RoomEntryPolicy::AfterEnterFailure(const RoomEntryGoal& goal, const EnterFailure& failure,
                                                     int failedSeats, double now,
                                                     std::optional<int> failedSinceRetry) const {
    const std::string code = failure.code.value_or("");
    if (code == ErrorCodes::VersionMismatch) return RoomEntryDecision::Of(UpdateRequired, code);
    if (code == ErrorCodes::SessionReplaced) return RoomEntryDecision::Of(SessionEnded, code);
    if (IsOneOf(code, {ErrorCodes::TicketInvalid, ErrorCodes::WrongServer, EnterFailureCodes::NoRoute,
                       EnterFailureCodes::NoTicket})) {
        return RoomEntryDecision::Of(ShowError, code);
    }
    // Codes not listed for the target fall through to TryAgain. RoomFull is one for a match: it
    // ends a rejoin, but another seat may still be tried for a match.
    if (goal.target == Rejoin) {
        if (code == ErrorCodes::RoomGone) return RoomEntryDecision::Lobby(LobbyNotice::MatchOver, code);
        if (IsOneOf(code,
                    {ErrorCodes::RoomLocked, ErrorCodes::RoomFull, ErrorCodes::Kicked, ErrorCodes::ServerShutdown})) {
            return RoomEntryDecision::Lobby(LobbyNotice::RejoinFailed, code);
        }
    } else if (goal.target != Lobby) {
        // Has to precede the next check, which also takes RoomLocked but gives the general notice.
        if (code == ErrorCodes::RoomLocked && goal.IsPartyMatch()) {
            return RoomEntryDecision::Lobby(LobbyNotice::PartyInMatch, code);
        }
        if (IsOneOf(code, {ErrorCodes::RoomLocked, ErrorCodes::Kicked})) {
            return RoomEntryDecision::Lobby(LobbyNotice::MatchEnterFailed, code);
        }
    }
    return TryAgain(goal, failedSeats, failedSinceRetry.value_or(failedSeats), now);
}

RoomEntryDecision RoomEntryPolicy::TryAgain(const RoomEntryGoal& goal, int failedSeats, int failedSinceRetry,
                                            double now) const {
    const int all = std::max(1, failedSeats);
    // Kept from 1 to the total, since the recent failures are part of all of them. The recent
    // count chooses the delay, while the total decides when to give up.
    const int recent = std::max(1, std::min(all, failedSinceRetry));
    switch (goal.target) {
        case Rejoin: {
            const double delay = _policy.Delay(_policy.rejoinDelays, recent, _random());
            // The next request must start inside the window: if it ends at 160 and it is now 158,
            // a delay of 1 is accepted, but 2 or more leads to the lobby.
            if (now + delay < goal.windowEndsAt) return RoomEntryDecision::NewSeat(goal.retry, delay);
            return RoomEntryDecision::Lobby(LobbyNotice::RejoinFailed);
        }
        case Match:
        case Polygon:
            // The limit counts failed seats, not retries: with maxSeats at 3, the third failure
            // ends the entry after two retries.
            if (all >= goal.maxSeats) return RoomEntryDecision::Lobby(LobbyNotice::MatchEnterFailed);
            return RoomEntryDecision::NewSeat(goal.retry,
                                              _policy.Delay(_policy.matchSeatRequestDelays, recent, _random()));
        case Lobby: break;
    }
    // The first failure on the way to the lobby is retried at once, without showing the player a
    // problem.
    if (all == 1) return RoomEntryDecision::NewSeat(goal.retry);
    // The immediate retry had no delay, so it is left out: the third failure in a row takes delay
    // 2. After a press, five failures in all with one recent take delay 1.
    return RoomEntryDecision::NewSeat(goal.retry, _policy.RetryDelay(std::min(all - 1, recent), _random()), true);
}

// A null disconnect is handled like one with an empty code. Recover and Ignore come from here
// alone, and RoomEntryOutcome::From doesn't accept them.
RoomEntryDecision RoomEntryPolicy::AfterDisconnect(const GameServerDisconnect* disconnect) {
    const std::string code = disconnect ? disconnect->code : "";
    if (code == ErrorCodes::Replaced) return RoomEntryDecision::Of(Ignore, code);
    if (code == ErrorCodes::SessionReplaced) return RoomEntryDecision::Of(SessionEnded, code);
    if (IsOneOf(code, {ErrorCodes::Kicked, ErrorCodes::ServerShutdown})) {
        return RoomEntryDecision::Lobby(LobbyNotice::None, code);
    }
    return RoomEntryDecision::Of(Recover, code);
}

}  // namespace Project::Net::GameServer
