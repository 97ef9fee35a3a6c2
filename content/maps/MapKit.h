// Map building blocks, beyond those common to all places. To add one, write a MapDefinition and list it in Maps.cpp.
#pragma once

#include "content/places/Buildings.h"
#include "content/places/Furniture.h"
#include "content/places/Mechanisms.h"
#include "content/places/Paints.h"
#include "content/places/Sky.h"

class MapSpawnPoints;

namespace Content {

/// Maps are fair by symmetry: one half is written, towards -z, and built twice, the second time turned about the
/// middle.
struct MapHalf {
    SceneObject& place;
    bool isFirst;
    MaterialRef color;  ///< tells the halves apart
    MapSpawnPoints& spawnPoints;

    void AddSpawn(const Vector3& foot, float yaw) const;
    void AddDuelStart(const Vector3& foot, float yaw) const;
};

struct MapDefinition {
    const char* name;
    Sky sky;
    Vector2 reach;  ///< from the middle to the borders, in x and z
    /// Its first portal leads to the last one of the other half, its second to the last but one, and so on.
    void (*buildHalf)(const MapHalf& half);
    /// Builds the parts that are not mirrored.
    void (*buildMiddle)(SceneObject& place);
    /// What is only seen from afar, and the ambience. Not in the picture for the vote.
    void (*buildSurroundings)(SceneObject& place);
};

/// Four invisible walls that can't be crossed.
void AddBorders(SceneObject& place, const Vector2& from, const Vector2& to);

/// Lets the others hear the jump pads and portals of a finished place.
void NumberInteractables(SceneObject& place);

/// Without its sky and surroundings.
void BuildMap(SceneObject& root, const MapDefinition& map);

}  // namespace Content
