#include "content/maps/MapKit.h"

#include "game/match/maps/Map.h"
#include "game/match/objects/NetworkDestructible.h"
#include "game/world/interaction/Breakable.h"
#include "game/world/interaction/NetworkInteractable.h"
#include "game/world/zones/PlayerPortal.h"

using namespace engine;

/// Below every floor of every map.
static constexpr float deadlyDepth = -12;

static SceneObject& AddPoint(SceneObject& place, const char* name, const Vector3& foot, float yaw) {
    return Content::AddGroup(place, name, foot + Up * 0.05f, yaw);
}

void Content::MapHalf::AddSpawn(const Vector3& foot, float yaw) const {
    spawnPoints.deathmatchSpawnPoints.push_back(AddPoint(place, "Spawn", foot, yaw));
}

void Content::MapHalf::AddDuelStart(const Vector3& foot, float yaw) const {
    auto& points = isFirst ? spawnPoints.teamOneSpawnPoints : spawnPoints.teamTwoSpawnPoints;
    points.push_back(AddPoint(place, "Duel Start", foot, yaw));
}

void Content::AddBorders(SceneObject& place, const Vector2& from, const Vector2& to) {
    // Higher than pads and blasts throw anybody, and so thick that whoever comes out of a portal on a roof behind them
    // is pushed back in.
    constexpr float height = 100, thickness = 12, bottom = deadlyDepth * 2;
    const Vector2 middle = (from + to) / 2.f, size = to - from + thickness * 2;
    for (const Vector2& corner : {from - thickness / 2, to + thickness / 2}) {
        AddBorder(place, {corner.x, bottom, middle.y}, {thickness, height, size.y});
        AddBorder(place, {middle.x, bottom, corner.y}, {size.x, height, thickness});
    }
}

void Content::NumberInteractables(SceneObject& place) {
    // Every client builds in the same order, so these indices match on all of them.
    for (int32_t index = 0; const auto& object : place.GetAllInChildren<NetworkInteractableObject>(true)) {
        object->_index = index++;
    }
}

void Content::BuildMap(SceneObject& root, const MapDefinition& map) {
    auto& spawnPoints = root.Add<MapSpawnPoints>();
    root.Add<Map>();
    map.buildHalf({AddGroup(root, "South"), true, Colors().orange, spawnPoints});
    map.buildHalf({AddGroup(root, "North", Zero, 180), false, Colors().teal, spawnPoints});
    map.buildMiddle(root);
    AddBorders(root, -map.reach, map.reach);
    AddDeadlyDepth(root, deadlyDepth);

    // The first portal leads to the last, and so on: always into the other half.
    const auto portals = root.GetAllInChildren<PlayerPortal>(true);
    for (size_t i = 0; i < portals.size() / 2; ++i) JoinPortals(*portals[i], *portals[portals.size() - 1 - i]);

    NumberInteractables(root);
    auto& destructibles = root.Add<NetworkDestructibleManager>();
    for (const auto& breakable : root.GetAllInChildren<Breakable>(true)) destructibles.Add(breakable->Object());
}
