// The context shared by all app flow states.
#pragma once

#include "game/app/IAppGameHooks.h"
#include "game/app/IAppSession.h"
#include "game/app/NoAppAnalytics.h"
#include "game/app/connection/ConnectionStatusPresenter.h"
#include "game/app/connection/LoadingScreenPresenter.h"
#include "game/app/flow/AppCommandQueue.h"
#include "game/app/flow/GameServerLink.h"
#include "game/net/services/MatchmakingService.h"

namespace Project::App {

/// Matches the player recently left or failed to join. These are never rejoined automatically.
class TriedMatches {
public:
    static constexpr size_t Remembered = 16;

    void Remember(const std::string& matchId);
    bool Contains(const std::string& matchId) const;

private:
    std::deque<std::string> _matches;  ///< oldest first
};

struct AppFlowContext {
    std::shared_ptr<Net::Realtime::RealtimeConnection> realtime;
    std::shared_ptr<Net::Services::MatchmakingService> matchmaking;
    std::shared_ptr<Net::Services::PartyService> party;
    std::shared_ptr<IGameServerLink> gameServer;
    Net::GameServer::RoomEntryPolicy entryPolicy;
    std::shared_ptr<Net::Services::TickScheduler> entryScheduler;
    std::shared_ptr<Net::Realtime::IConnectivityDiagnostics> diagnostics;  ///< may be missing
    std::shared_ptr<IAppSession> session;
    std::shared_ptr<IAppGameHooks> game;
    std::shared_ptr<AppCommandQueue> commands;
    std::shared_ptr<LoadingScreenPresenter> loading;
    std::shared_ptr<ConnectionStatusPresenter> status;
    std::shared_ptr<IAppAnalytics> analytics = NoAppAnalytics::Instance();
    ConnectionPolicy policy = ConnectionPolicy::Default();
    std::shared_ptr<Net::Services::TickScheduler> scheduler;

    std::shared_ptr<Net::GameServer::RoomEntryFlow> currentEntry = {};  ///< while a room is being entered
    TriedMatches triedMatches = {};

    std::shared_ptr<Net::GameServer::RoomEntryFlow> CreateEntryFlow() const;
};

}  // namespace Project::App
