// The analytics interface of the app flow and its presenters.
#pragma once

#include "game/app/connection/ConnectionProblems.h"
#include "game/loading/SplashStage.h"
#include "game/net/gameserver/GameServerConnection.h"

namespace Project::App {

class IAppAnalytics {
public:
    virtual ~IAppAnalytics() = default;

    using GameMode = Contracts::GameMode;
    using EnterTarget = Net::GameServer::EnterTarget;
    using SeatOffer = Net::GameServer::SeatOffer;
    using Text = const std::string&;

    // On the way into a room
    virtual void MatchStartRequested(GameMode mode, Text path, Text source) = 0;
    virtual void SeatRequested(Text kind, Text source, GameMode mode, int attempt) = 0;
    virtual void SeatRequestFailed(Text kind, Text code, int attempt) = 0;
    virtual void SeatFailed(const SeatOffer& seat, const Net::GameServer::EnterFailure& failure,
                            EnterTarget target) = 0;
    virtual void EnterStep(const std::optional<SeatOffer>& seat, Net::GameServer::EnterStep step, EnterTarget target,
                           bool isRecovery) = 0;
    virtual void MatchEntryFailed(GameMode mode, Text code, int seats) = 0;
    virtual void LobbyEntered() = 0;
    /// Startup ended in a match ("match", "polygon"). Ending in the lobby is reported by LobbyEntered.
    virtual void StartupCompleted(Text entry) = 0;

    // After a match
    virtual void NextAction(GameMode mode, Text source) = 0;
    virtual void MatchLeaveRequested(Text reason, Text source) = 0;
    virtual void PartyRematchRequested(GameMode mode, int partySize, Text source) = 0;
    virtual void PartyRematchByLeader(GameMode mode, int partySize) = 0;

    // When a room is lost
    virtual void GameServerDisconnected(const Net::GameServer::GameServerDisconnect& disconnect, bool inMatch) = 0;
    virtual void ReconnectStarted(GameMode interrupted, EnterTarget target, Text reason) = 0;
    virtual void ReconnectCompleted(Text result, int64_t durationMs, int attempts, Text code) = 0;

    // Problems shown to the player
    virtual void ProblemShown(const ConnectionProblemReport& report) = 0;
    virtual void ProblemResolved(const ConnectionProblemReport& report, int64_t durationMs, int attempts,
                                 Text resolvedBy) = 0;
    virtual void SessionEnded(Net::Api::SessionEndReason reason, Text link, AppStage stage) = 0;
    virtual void UpdateRequiredShown(Text source) = 0;
    virtual void ConnectionScreenStuck(int64_t waitedMs, SplashStage stage) = 0;
    virtual void LoadingFailed(Text code) = 0;
};

}  // namespace Project::App
