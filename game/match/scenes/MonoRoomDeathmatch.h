// The scene of a Deathmatch. The HUD's panels stand below it, and follow its events.
#pragma once

#include "game/match/scenes/MonoRoomBattle.h"

namespace engine {
class Label;
}

class MonoRoomDeathmatch : public MonoRoomBattle {
public:
    // Set by the scene
    engine::Ref<engine::Label> _timerText;

    /// A frame after each change of the scoreboard.
    engine::Event<const Scoreboard&> UpdateRating;
    /// With the seconds that are left.
    engine::Event<int32_t> OnUpdateGameTimer;
    const Scoreboard& lastRating() const { return _lastRating; }

    /// A free point by chance, or else the one that is farthest from everybody.
    engine::SceneObject& GetStartPlayerPoint() override;
    /// At the start all choose at once and can't see each other's choice. So every client shuffles the points alike,
    /// and deals them out to the rows of the scoreboard.
    engine::SceneObject& FirstPointOf(uint64_t client);

protected:
    GameModeType Mode() const override { return GameModeType::Deathmatch; }
    engine::Task<> Init() override;
    void SetStartPlayerPosition() override;

private:
    const MapSpawnPoints::Points& SpawnPoints() const;
    void ShowTime(int32_t seconds);
    engine::Routine PublishScoreboard(Scoreboard rows);

    Scoreboard _lastRating;
};
