/*
 * Builds the four shooting scenes and registers each builder under its scene name. AddRoom lays
 * down the match basics and the room component; AddBattleRoom adds a temporary floor and a map
 * loader for Deathmatch and duel. The builders then fill in what their room still needs and attach
 * the HUD, which for all but the range takes the room and so comes after it.
 */
#include "content/scenes/MatchScenes.h"

#include "content/hud/MatchHud.h"
#include "content/maps/Range.h"
#include "content/maps/WaitingDeck.h"
#include "content/scenes/MatchBasics.h"
#include "content/ui/AdBreakOverlay.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "game/ads/AdBreakController.h"
#include "game/match/modes/NetworkRoom1x1.h"
#include "game/match/modes/NetworkRoomDeathmatch.h"
#include "game/match/scenes/MonoRoom1x1.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/match/scenes/MonoRoomPolygon.h"
#include "game/match/scenes/MonoRoomPreShooter.h"
#include "game/world/interaction/NetworkInteractable.h"

using namespace engine;

namespace {

// The interactable manager shares the room's object, and the basics come first, so camera and
// controls stand before the room is made.
template <class SceneRoom>
SceneRoom& AddRoom() {
    Content::AddMatchBasics();
    SceneObject& object = SceneObject::Create("Room");
    SceneRoom& room = object.Add<SceneRoom>();
    object.Add<NetworkInteractableManager>();
    return room;
}

/// With the map that was voted for, and a floor to stand on until it is there.
template <class SceneRoom>
SceneRoom& AddBattleRoom() {
    SceneRoom& room = AddRoom<SceneRoom>();
    SceneObject& floor = SceneObject::Create("Loading Floor");
    // For a box of unit size the top ends up at -0.5 + 1 / 2 = 0, and the floor reaches 100 to
    // each side.
    floor.SetLocalPosition({0, -0.5f, 0});
    floor.SetLocalScale({200, 1, 200});
    floor.Add<BoxCollider>();
    auto& loader = SceneObject::Create("Map Loader").Add<AddressableMapLoader>();
    loader._defaultMapCollider = floor;
    room._addressableMapLoader = loader;
    return room;
}

void BuildWaitingRoom() {
    auto& room = AddRoom<MonoRoomPreShooter>();
    room._spawnPoints = Content::AddWaitingDeck();
    Content::AddWaitingRoomHud(room);
}

void BuildDeathmatch() {
    auto& room = AddBattleRoom<MonoRoomDeathmatch>();
    room._freeSpawnRadius = 12;
    Content::AddDeathmatchHud(room);
}

void BuildDuel() { Content::AddDuelHud(AddBattleRoom<MonoRoom1x1>()); }

void BuildRange() {
    auto& room = AddRoom<MonoRoomPolygon>();
    room._spawnPosition = Content::AddRange();
    Content::AddRangeHud();
    Content::AddAdBreak().Object().Add<AdBreakPolygonController>();
}

}  // namespace

// Passes the builders as functions, without calling them. Three of the names are constants of the
// network room classes, so a change there carries over to here.
void Content::RegisterMatchScenes() {
    Scenes::Register(NetworkRoomShooter::WaitingSceneName, BuildWaitingRoom);
    Scenes::Register(NetworkRoomDeathmatch::SceneName, BuildDeathmatch);
    Scenes::Register(NetworkRoom1x1::SceneName, BuildDuel);
    Scenes::Register(RangeSceneName, BuildRange);
}
