/*
 * Holds the steps that both match modes share. A mode's Init calls FollowRoom once, which feeds
 * player count, kills and status to analytics and the HUD's state until the room is deactivated.
 * Spawning builds on DistanceToOthers, which only knows the positions of remote players as this
 * client sees them.
 */
#include "game/match/scenes/MonoRoomBattle.h"

#include "game/analytics/FirstTimeAnalytics.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/diagnostics/DebugMode.h"
#include "game/input/GameStateController.h"
#include "game/match/modes/NetworkRoomShooter.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/scenes/LocalShooter.h"
#include "game/world/KillManager.h"

using namespace engine;
using namespace Project::Scripts::Analytics::Facades;

void MonoRoomBattle::FollowRoom() {
    NetworkRoomShooter& room = *networkRoom().As<NetworkRoomShooter>();
    // Reported ahead of the entry. Follow repeats the count below, as it calls its handler at
    // once.
    MatchAnalytics::PlayersChanged(room.currentPlayersCount.Value(), room.maxPlayersCount.Value());
    MatchAnalytics::MatchEntered(Mode(), 0);  // the shooter was waited for before the map

    Follow(room.currentPlayersCount, [this](int32_t count) { PlayerCountChanged(count); });
    Keep(room.onPlayerDieClient.Subscribe(KillManager::SI_RegisterKill));
    Follow(room.shooterStatus, [this](ShooterModeStatus status) {
        GameShoteorStatus::SetState(status);
        FirstTimeAnalytics::TryFirstSpawn(Mode());
    });
    // The first spawn is tried on changes of the control state as well as of the room's status, as
    // either can come last.
    Keep(GameStateController::Instance()->OnUpdateCurrentStateEvent.Subscribe(
        [this](ControlState) { FirstTimeAnalytics::TryFirstSpawn(Mode()); }));
}

void MonoRoomBattle::PlayerCountChanged(int32_t count) const {
    const int32_t most = networkRoom()->maxPlayersCount.Value();
    MatchAnalytics::PlayersChanged(count, most);
    if (Mode() == GameModeType::Game1vs1) return Log::Info("Игроков в комнате {}/{}", count, most);
    DebugMode::Log("Игроков в комнате {}/{}", count, most);
}

void MonoRoomBattle::RespawnOwnerPlayer() { LocalShooter::RespawnAt(GetStartPlayerPoint()); }

Ref<SceneObject> MonoRoomBattle::PickFreePoint(const MapSpawnPoints::Points& points) const {
    MapSpawnPoints::Points free = points;
    // Works on a copy, so the map's own list stays whole. With a radius of 5, a point 4.9 away
    // from somebody is dropped and one at exactly 5 stays.
    std::erase_if(free, [this](const auto& point) { return DistanceToOthers(*point) < _freeSpawnRadius; });
    return PickAnyPoint(free);
}

float MonoRoomBattle::DistanceToOthers(const SceneObject& point) {
    // With nobody else there the result stays infinite, and every point counts as free.
    float nearest = std::numeric_limits<float>::infinity();
    for (const Vector3& other : MultiplayerManager::GetAllRemotePlayersPosition()) {
        nearest = std::min(nearest, Distance(point.Position(), other));
    }
    return nearest;
}

void MonoRoomBattle::FinishGame(const Scoreboard& rows) {
    // In a duel, fewer than two players at the end means that the other one is gone. For
    // Deathmatch this is always false.
    const bool opponentLeft = Mode() == GameModeType::Game1vs1 && networkRoom()->currentPlayersCount.Value() < 2;
    MatchAnalytics::MatchFinished(rows, MultiplayerManager::GetMyNetworkID(), opponentLeft);
    finishGame.Raise(rows);
}
