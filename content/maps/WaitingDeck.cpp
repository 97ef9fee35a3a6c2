/*
 * Builds a round deck and its sky, and returns the points where players appear. AddWaitingDeck
 * creates one root object and hangs the floor, the podium, the rim and the spawn points on it, so
 * everything is placed relative to the deck's centre, with the ground at height 0. The rim is a
 * single piece repeated around the centre: BuildSide works as if its side lay straight ahead, and
 * the group it receives is already turned.
 */
#include "content/maps/WaitingDeck.h"

#include "content/places/Furniture.h"
#include "content/places/Letters.h"
#include "content/places/Paints.h"
#include "content/places/Sky.h"
#include "content/sounds/Ambience.h"

#include <numbers>

using namespace engine;
using namespace Content;

namespace {

constexpr float radius = 15;
constexpr int sides = 12;

void BuildFloor(SceneObject& deck) {
    const auto disc = [&](const MaterialRef& paint, float width, float top, bool isSolid) {
        // A column one unit high whose base is a unit below top, so top is the height of its upper
        // face. The two painted discs lie 0.01 and 0.02 up, as faces at the same height would
        // flicker.
        const Vector3 size{width, 1, width};
        Add(deck, paint, {{0, top - 1, 0}, size, 0, Form::Column, isSolid, false});
    };
    disc(Colors().paving, radius * 2 + 2, 0, true);
    disc(Colors().teal, 13, 0.01f, false);
    disc(Colors().path, 12, 0.02f, false);
}

/// One twelfth of the rim, with a border above the parapet that is as thick and high as those of the maps.
void BuildSide(SceneObject& side, int index) {
    // A twelve-sided ring around a circle of 15 needs sides of 2 * 15 * tan(15°) = 8.04, or 8.17
    // at the wall's outer face, so 8.2 closes the corners. Changing radius or sides means working
    // this out again.
    constexpr float width = 8.2f;
    Add(side, Colors().wall, {.base = {0, 0, radius}, .size = {width, 1, 0.5f}});
    Add(side, index % 2 ? Colors().orange : Colors().teal, {.base = {0, 1, radius}, .size = {width, 0.12f, 0.62f}});
    // With a depth of 12 around 20.75, the border begins at 14.75, level with the inner face of
    // the wall at 15 - 0.25.
    AddBorder(side, {0, 0, radius + 5.75f}, {width * 3, 100, 12});
    // Sides take turns by index: 0, 3, 6 and 9 get a planter, 1, 4, 7 and 10 a bench, and the
    // other four a pair of crates.
    if (index % 3 == 0) return AddPlanter(side, {0, 0, radius - 1.6f}, index % 2 ? Colors().leaves : Colors().blossom);
    if (index % 3 == 1) return AddBench(side, {0, 0, radius - 1.3f}, 180, Colors().wood);
    AddCrate(side, {-0.8f, 0, radius - 3}, 1, 12);
    AddCrate(side, {0.7f, 0, radius - 2.4f}, 1.7f);
}

void BuildPodium(SceneObject& deck) {
    Add(deck, Colors().stone, {.size = {4.4f, 0.25f, 4.4f}, .form = Form::Column});
    Add(deck, Colors().wall, {.base = {0, 0.25f, 0}, .size = {1.4f, 2.4f, 1.4f}, .form = Form::Column});
    // The upper collar reaches from 2.4 to 2.67 and so hides the column's edge at 2.65.
    for (float y : {0.25f, 2.4f}) {
        AddDecor(deck, Colors().teal, {.base = Up * y, .size = {1.8f, 0.27f, 1.8f}, .form = Form::Column});
    }
    AddCrystal(deck, Up * 3.9f);
    // These are the angles of sides 1 and 7, which face each other and both have a bench.
    for (float yaw : {30.f, 210.f}) {
        AddLetters(AddGroup(deck, "Sign", Zero, yaw), "HALVEX", Colors().pink, {0, 1.1f, radius}, 1.3f);
    }
}

/// Far more than there are players, and a step apart: each takes one at random.
MapSpawnPoints::Points AddSpawnPoints(SceneObject& deck) {
    constexpr float apart = 1.1f, innermost = 5, outermost = 8.4f;
    MapSpawnPoints::Points points;
    // Rings lie at 5, 6.1, 7.2 and 8.3. Rounding the count down keeps neighbours at least a step
    // apart along the ring: 2π * 5 / 1.1 = 28.6 gives 28 points, and the four rings together 150.
    for (float ring = innermost; ring < outermost; ring += apart) {
        const int count = int(2 * std::numbers::pi_v<float> * ring / apart);
        for (int index = 0; index < count; ++index) {
            const float yaw = 360.f * float(index) / float(count);
            // The half turn makes a player face the podium.
            points.push_back(AddGroup(deck, "Spawn", Euler(0, yaw, 0) * Vector3(0, 0.05f, ring), yaw + 180));
        }
    }
    return points;
}

}  // namespace

MapSpawnPoints::Points Content::AddWaitingDeck() {
    AddSky({.top = 0x3A58B8, .horizon = 0xFFC9A0, .ground = 0xC98F9B, .sun = 0xFFDDB0, .sunAngles = {48, 60}});
    SceneObject& deck = SceneObject::Create("Deck");
    BuildFloor(deck);
    BuildPodium(deck);
    for (int index = 0; index < sides; ++index) {
        BuildSide(AddGroup(deck, "Side", Zero, 360.f * float(index) / sides), index);
    }
    Ambience::Add(deck, Ambience::Wind(1500, 0.5f), 0.13f,
                  {{Ambience::Birds(), {4, 12}, {{-13, 5, 0}, {13, 5, 0}, {0, 5, 13}}}});
    return AddSpawnPoints(deck);
}
