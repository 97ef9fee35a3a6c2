// The scene of a Deathmatch. The HUD's panels are its children and follow its events.
#pragma once

#include "game/match/scenes/MonoRoomBattle.h"

namespace engine {
class Label;
}

class MonoRoomDeathmatch : public MonoRoomBattle {
public:
    // Set by the scene
    engine::Ref<engine::Label> _timerText;
    engine::Ref<engine::SceneObject> _aloneHint;  ///< shown while nobody else is in the running match

    /// A frame after each change of the scoreboard.
    engine::Event<const Scoreboard&> UpdateRating;
    /// With the seconds that are left.
    engine::Event<int32_t> OnUpdateGameTimer;
    const Scoreboard& lastRating() const { return _lastRating; }

    /// A random free point, or else the one farthest from all players.
    engine::SceneObject& GetStartPlayerPoint() override;
    /// At match start all clients pick at once without seeing each other's choice. So each puts the points into the
    /// same order, far apart, and assigns them by scoreboard row.
    engine::SceneObject& FirstPointOf(uint64_t client);

protected:
    GameModeType Mode() const override { return GameModeType::Deathmatch; }
    engine::Task<> Init() override;
    void SetStartPlayerPosition() override;

private:
    const MapSpawnPoints::Points& SpawnPoints() const;
    void ShowTime(int32_t seconds);
    void ShowWhetherAlone() const;
    engine::Routine PublishScoreboard(Scoreboard rows);
    /// Everybody comes onto the map at once, and the others still seem to stand where they have waited.
    bool HasJustStarted() const;
    void OnRespawn();

    Scoreboard _lastRating;
};
