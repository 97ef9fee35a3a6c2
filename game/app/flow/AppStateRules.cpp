/*
 * Decides where the player goes when the node hands out a seat or the game server connection
 * drops. A seat's kind, mode and reason, together with party membership, pick the entry goal. A
 * disconnect goes to RoomEntryPolicy first; what the policy leaves open is settled here by whether
 * the player was in a match, by the mode and by the match id that matchmaking holds.
 */
#include "game/app/flow/AppStateRules.h"

#include "engine/text/Names.h"
#include "game/app/flow/EnterRoomState.h"
#include "game/app/flow/SessionEndedState.h"

namespace Project::App {

using namespace engine;
using namespace Contracts;
using namespace Net::GameServer;

bool AppStateRules::IsPartySeat(const SeatOffer& offer) {
    switch (offer.seat.reason) {
        case SeatReason::PartyStart:
        case SeatReason::PartyContinue:
        case SeatReason::PartyLobby:
        case SeatReason::PartyJoin: return true;
        default: return false;
    }
}

bool AppStateRules::IsLobbySeat(const SeatOffer& offer) {
    return offer.seat.kind == SeatKind::Lobby || offer.seat.mode == GameMode::Lobby;
}

RoomEntryGoal AppStateRules::GoalFor(const SeatOffer& offer, const AppFlowContext& app) {
    const SeatAssignedEvent& seat = offer.seat;
    if (IsLobbySeat(offer)) return RoomEntryGoal::LobbyBySeat();

    const bool isPartyGame = seat.reason == SeatReason::PartyStart || seat.reason == SeatReason::PartyContinue;
    if (!seat.matchId.empty()) {
        // Kind Rejoin is a rejoin with or without a party. If only the reason says Rejoin and the
        // kind is Match, a player in a party gets the party goal instead, and one without a party
        // rejoins.
        const bool followsParty = seat.kind == SeatKind::Match && app.party->IsInParty();
        if (seat.kind == SeatKind::Rejoin || (seat.reason == SeatReason::Rejoin && !followsParty)) {
            return RoomEntryGoal::Rejoin(seat.matchId, app.scheduler->Now(), app.policy);
        }
        if (isPartyGame || app.party->IsInParty()) return RoomEntryGoal::PartyMatch(seat.matchId, app.policy);
    } else if (isPartyGame) {
        return RoomEntryGoal::PartyMatch("", app.policy);
    }
    // Left here are seats with no party start that either lack a match id or reach a player
    // outside a party. An unknown mode is played as Deathmatch.
    const GameMode mode = seat.mode == GameMode::Unknown ? GameMode::Deathmatch : seat.mode;
    return RoomEntryGoal::Play(mode, PlaySource::ModeButton, app.policy);
}

bool AppStateRules::CanJoinLate(const AppFlowContext& app, const std::string& matchId) {
    // A tried match is refused, so a player who left it is not pulled back in.
    if (matchId.empty() || !app.party->IsInParty() || app.triedMatches.Contains(matchId)) return false;
    const auto& current = app.gameServer->Current();
    return !current || current->seat.matchId != matchId;
}

AppStatePtr AppStateRules::AfterDisconnect(const std::shared_ptr<AppFlowContext>& app,
                                           const GameServerDisconnect& disconnect, bool inMatch) {
    app->analytics->GameServerDisconnected(disconnect, inMatch);
    const RoomEntryDecision decision = RoomEntryPolicy::AfterDisconnect(&disconnect);
    Log::Warning("[AppFlow] game server disconnected ({}), in match {}: {}", disconnect.ToString(),
                 engine::FlagText(inMatch), decision.ToString());

    const auto toLobby = [&](LobbyNotice notice) {
        return EnterRoomState::ToLobby(app, LobbySeatSource::Recovery, {.isRecovery = true, .notice = notice});
    };
    switch (decision.action) {
        case RoomEntryAction::Ignore: return nullptr;
        case RoomEntryAction::GoToLobby: return toLobby(LobbyNotice::None);
        case RoomEntryAction::SessionEnded:
            return std::make_shared<SessionEndedState>(app, SessionEnd{Net::Api::SessionEndReason::Replaced, "gs",
                                                                       inMatch ? AppStage::Match : AppStage::Lobby});
        default: break;
    }
    // The policy left the choice open; outside a match there is nothing to rejoin.
    if (!inMatch) return toLobby(LobbyNotice::None);

    const GameMode mode = disconnect.seat.seat.mode;
    const std::string matchId = app->matchmaking->CurrentMatchId();
    if (mode == GameMode::Duel) {
        Log::Warning("[AppFlow] the duel {} ends on a disconnect: no rejoin, to the lobby", matchId);
        // Keeps CanJoinLate from accepting this duel again.
        app->triedMatches.Remember(matchId);
        if (!app->party->IsInParty()) app->matchmaking->ForgetMatch();
        return toLobby(LobbyNotice::MatchOver);
    }
    // Past this line an empty id implies Polygon.
    if (matchId.empty() && mode != GameMode::Polygon) return toLobby(LobbyNotice::None);

    // The shooting range has no match to come back to, so it begins anew.
    const auto goal = matchId.empty() ? RoomEntryGoal::Play(GameMode::Polygon, PlaySource::PolygonRestore, app->policy)
                                      : RoomEntryGoal::Rejoin(matchId, app->scheduler->Now(), app->policy);
    // The first non-empty text wins: the policy's code, then closedBy, then a fixed word. Without
    // a match id closedBy is skipped, so a range lost with no code reports "disconnect".
    std::string reason = decision.code;
    if (reason.empty() && !matchId.empty()) reason = disconnect.closedBy;
    if (reason.empty()) reason = "disconnect";
    app->analytics->ReconnectStarted(mode, goal.target, reason);
    return std::make_shared<EnterRoomState>(
        app, goal, std::nullopt, RoomEntryOptions{.stage = AppStage::Match, .isRecovery = true, .interrupted = mode});
}

}  // namespace Project::App
