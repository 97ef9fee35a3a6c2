// The scene of a duel: keeps the player on the team's spawn point until a round starts, and feeds the round state to
// the duel panel. The HUD's panels are its children.
#pragma once

#include "game/base/terms/ShooterModeStatus.h"
#include "game/input/ControlStateRequest.h"
#include "game/match/scenes/MonoRoomBattle.h"

class MonoRoom1x1UI;
class NetworkRoom1x1;

class MonoRoom1x1 : public MonoRoomBattle {
public:
    // Set by the scene
    engine::Ref<MonoRoom1x1UI> _room1x1UI;

    /// Called by the networked room in every frame.
    void ApplyRoundState(ShooterModeStatus status, bool respawn);
    void SetMoveLock(bool enabled);
    /// A random free point of the player's team, or else any of its points.
    engine::SceneObject& GetStartPlayerPoint() override;

protected:
    GameModeType Mode() const override { return GameModeType::Game1vs1; }
    engine::Task<> Init() override;
    void SetStartPlayerPosition() override;

private:
    void ShowTime(int32_t seconds);
    void ShowScore();

    engine::Ref<NetworkRoom1x1> _networkRoom1x1;
    MapSpawnPoints::Points _spawnPointThisTeam;
    std::optional<ControlStateRequest> _moveLock;
    std::optional<ShooterModeStatus> _appliedRoundState;
};
