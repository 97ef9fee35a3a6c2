// Rules shared by several app flow states.
#pragma once

#include "game/app/flow/AppState.h"

namespace Project::App {

struct AppStateRules {
    /// The node gave it because of the player's party.
    static bool IsPartySeat(const Net::GameServer::SeatOffer& seat);
    static bool IsLobbySeat(const Net::GameServer::SeatOffer& seat);

    /// For a seat that the node pushed unrequested.
    static Net::GameServer::RoomEntryGoal GoalFor(const Net::GameServer::SeatOffer& seat, const AppFlowContext& app);
    /// Whether the party's match may be joined although it has begun.
    static bool CanJoinLate(const AppFlowContext& app, const std::string& matchId);
    /// Null when the player stays where they are.
    static AppStatePtr AfterDisconnect(const std::shared_ptr<AppFlowContext>& app,
                                       const Net::GameServer::GameServerDisconnect& disconnect, bool inMatch);
};

}  // namespace Project::App
