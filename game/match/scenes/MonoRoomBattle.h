// What the scenes of Deathmatch and duel have in common: spawning on the map, the status for the HUD, and the end of
// the match.
#pragma once

#include "game/base/terms/GameModeType.h"
#include "game/base/terms/MatchRows.h"
#include "game/match/scenes/MonoRoom.h"

class MonoRoomBattle : public MonoRoom {
public:
    /// A row for each player, in the room's order.
    using Scoreboard = std::vector<NetworkRaitingValues>;

    // Set by the scene
    float _freeSpawnRadius = 5;  ///< a spawn point with another player closer than this is occupied

    /// Once, when the match is over on this client.
    engine::Event<const Scoreboard&> finishGame;

    virtual engine::SceneObject& GetStartPlayerPoint() = 0;
    /// Asks the server to respawn the local player at that point.
    void RespawnOwnerPlayer();
    /// Called by the networked room.
    void FinishGame(const Scoreboard& rows);

protected:
    virtual GameModeType Mode() const = 0;

    /// Reports the entry, and follows the room's player count, status and kills from now on.
    void FollowRoom();
    /// A random point with no other player nearby; null if all are occupied.
    engine::Ref<engine::SceneObject> PickFreePoint(const MapSpawnPoints::Points& points) const;
    /// From the nearest other player; infinite when there is none.
    static float DistanceToOthers(const engine::SceneObject& point);

private:
    void PlayerCountChanged(int32_t count) const;
};
