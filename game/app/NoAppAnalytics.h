// Takes the place of missing analytics.
#pragma once

#include "game/app/IAppAnalytics.h"

namespace Project::App {

// Implements the whole reporting interface with empty bodies, so callers can hold a usable pointer
// and report at any time without a null check. Arguments are dropped unread and nothing is stored,
// so calls may come in any order and none depends on an earlier one. A method added to the
// interface as pure virtual needs an empty body here too, or this class can no longer be
// instantiated.
class NoAppAnalytics : public IAppAnalytics {
public:
    static std::shared_ptr<IAppAnalytics> Instance() {
        // The pointer is allocated once and never deleted, so it stays valid even for reports made
        // while other statics are being destroyed.
        static const auto& instance = *new std::shared_ptr<IAppAnalytics>(std::make_shared<NoAppAnalytics>());
        return instance;
    }

    void MatchStartRequested(GameMode, Text, Text) override {}
    void SeatRequested(Text, Text, GameMode, int) override {}
    void SeatRequestFailed(Text, Text, int) override {}
    void SeatFailed(const SeatOffer&, const Net::GameServer::EnterFailure&, EnterTarget) override {}
    void EnterStep(const std::optional<SeatOffer>&, Net::GameServer::EnterStep, EnterTarget, bool) override {}
    void MatchEntryFailed(GameMode, Text, int) override {}
    void LobbyEntered() override {}
    void StartupCompleted(Text) override {}
    void NextAction(GameMode, Text) override {}
    void MatchLeaveRequested(Text, Text) override {}
    void PartyRematchRequested(GameMode, int, Text) override {}
    void PartyRematchByLeader(GameMode, int) override {}
    void GameServerDisconnected(const Net::GameServer::GameServerDisconnect&, bool) override {}
    void ReconnectStarted(GameMode, EnterTarget, Text) override {}
    void ReconnectCompleted(Text, int64_t, int, Text) override {}
    void ProblemShown(const ConnectionProblemReport&) override {}
    void ProblemResolved(const ConnectionProblemReport&, int64_t, int, Text) override {}
    void SessionEnded(Net::Api::SessionEndReason, Text, AppStage) override {}
    void UpdateRequiredShown(Text) override {}
    void ConnectionScreenStuck(int64_t, SplashStage) override {}
    void LoadingFailed(Text) override {}
};

}  // namespace Project::App
