/*
 * Keeps a short memory of match ids, and builds a new room entry from the services in the context.
 */
#include "game/app/flow/AppFlowContext.h"

namespace Project::App {

void TriedMatches::Remember(const std::string& matchId) {
    if (matchId.empty() || Contains(matchId)) return;
    _matches.push_back(matchId);
    // The 17th distinct id pushes out the oldest. Repeating a known id does not renew its place.
    if (_matches.size() > Remembered) _matches.pop_front();
}

bool TriedMatches::Contains(const std::string& matchId) const {
    return std::ranges::find(_matches, matchId) != _matches.end();
}

std::shared_ptr<Net::GameServer::RoomEntryFlow> AppFlowContext::CreateEntryFlow() const {
    return std::make_shared<Net::GameServer::RoomEntryFlow>(gameServer, matchmaking, entryPolicy, entryScheduler,
                                                            diagnostics);
}

}  // namespace Project::App
