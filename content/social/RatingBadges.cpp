/*
 * Draws one picture per row of a badge table and offers the results as a single asset. Register
 * reads the rows, turns each key into a number and has Draw model the badge from simple shapes.
 * The drawing is done during registration, so loading the asset later only hands out the same
 * shared collection.
 */
#include "content/social/RatingBadges.h"

#include "content/TableRows.h"
#include "content/pictures/MeshPicture.h"
#include "engine/assets/Assets.h"
#include "engine/render/meshes/Shapes.h"
#include "engine/text/ParseNumber.h"
#include "game/match/rating/RatingSpriteCollection.h"

using namespace engine;

namespace {

struct BadgeRow {
    DataFiles::ColorCell metal;
    DataFiles::ColorCell field;
    int32_t stripes = 0;
    bool star = false;
};
// A new field must be named here as well, because Boost.Describe knows just the members that are
// listed.
BOOST_DESCRIBE_STRUCT(BadgeRow, (), (metal, field, stripes, star))

/// Seen from the front: a ring around a field, and on it an emblem of the ring's metal.
SpriteRef Draw(const std::string& key, const BadgeRow& badge) {
    const Quaternion facing = Euler(90, 0, 0);
    MeshBuilder mesh("Badge");
    mesh.Add(*Shapes::Cylinder(), Zero, {1, 0.1f, 1}, Color::White, facing);
    if (badge.star) {
        // Five cones, 72 degrees apart, each pushed 0.16 outwards along its own direction. The
        // small cylinder after them fills the middle.
        for (int ray = 0; ray < 5; ++ray) {
            const Quaternion turn = Euler(0, 0, float(ray) * 72);
            mesh.Add(*Shapes::Cone(), turn * Vector3(0, 0.16f, -0.2f), {0.22f, 0.34f, 0.1f}, Color::White, turn);
        }
        mesh.Add(*Shapes::Cylinder(), {0, 0, -0.2f}, {0.24f, 0.1f, 0.24f}, Color::White, facing);
    }
    for (int stripe = 0; stripe < badge.stripes; ++stripe) {
        // Centres the stack on the badge: three stripes lie at -0.2, 0 and 0.2, a single one at 0.
        float height = (float(stripe) - float(badge.stripes - 1) / 2) * 0.2f;
        // Two boxes with opposite tilts meet in the middle, so that each stripe is a chevron.
        for (float side : {-1.f, 1.f}) {
            mesh.Add(*Shapes::Box(), {side * 0.13f, height, -0.2f}, {0.32f, 0.1f, 0.1f}, Color::White,
                     Euler(0, 0, side * -28));
        }
    }
    // The field is a part of its own because colours go by part: the first takes the metal, the
    // second the field, in the order of the array below. Its depth of -0.1 puts it between the
    // ring at 0 and the emblem at -0.2.
    mesh.NextPart().Add(*Shapes::Cylinder(), {0, 0, -0.1f}, {0.82f, 0.1f, 0.82f}, Color::White, facing);
    const Color colors[] = {badge.metal, badge.field};
    return DrawMesh("Badge " + key, *mesh.Build(), colors, {64, 64});
}

int32_t ReadKey(const std::string& text) {
    if (const auto key = engine::ParseNumber<int32_t>(text)) return *key;
    throw std::runtime_error("The key is not a number");
}

}  // namespace

void RatingBadges::Register() {
    auto badges = std::make_shared<RatingSpriteCollection>();
    DataFiles::ReadRows<BadgeRow>("social/RatingBadges.json", "Badges", [&](auto& key, const BadgeRow& badge) {
        badges->spriteDictionary.push_back({ReadKey(key), Draw(key, badge)});
    });
    Assets::Register<RatingSpriteCollection>("RatingSpriteCollection", {}, [badges] { return badges; });
}
