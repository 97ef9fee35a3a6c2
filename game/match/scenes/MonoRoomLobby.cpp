/*
 * Reports the entry into the lobby, and puts the player near its spawn point once the player's
 * object exists.
 */
#include "game/match/scenes/MonoRoomLobby.h"

#include "engine/math/Random.h"
#include "game/analytics/ServersConnectionAnalytics.h"
#include "game/match/players/PlayerNetworkLobby.h"
#include "game/profile/DataBase.h"
#include "game/sdk/TessaroInit.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::ServersConnectionAnalytics;

void MonoRoomLobby::OnStart() {
    ServersConnectionAnalytics::LobbyEntered();
    // The exchange reads and sets the flag in one step, so GameReady is sent on the first entry
    // only. Without static data the flag stays unset, and a later entry can still send it.
    if (!DataBase::HasStaticData() || std::exchange(DataBase::StaticData().isGameReadyComplete, true)) return;
    Tessaro::TessaroInit::Instance()->App().GameReady();
}

Task<> MonoRoomLobby::PlacePlayer() {
    co_await WaitUntil([] { return bool(PlayerNetworkLobby::LocalOwnerNetworkPlayerLobby()); }, LifetimeToken());
    const Vector2 offset = Random::Shared().InCircle() * _randomSpawnRadius;
    // The circle's y becomes z, which keeps the spawn point's height.
    PlayerNetworkLobby::LocalOwnerNetworkPlayerLobby()->ForceSetPositionOwner(_spawnPosirion->Position() +
                                                                              Vector3(offset.x, 0, offset.y));
}
