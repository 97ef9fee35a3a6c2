/*
 * Builds floors, walls, houses, stairs, railings and windows out of boxes, ramps and quads. The
 * slabs and the pieces of walls are blocks from Add or AddDecor, mostly with the sharp-edged box
 * so that they join up. AddBuilding calls AddWall for four sides, and adds trim and a walkable
 * roof. Stairs, railings and windows merge their many parts into one mesh; the first two collide
 * as a simpler shape than they show.
 */
#include "content/places/Buildings.h"

#include "content/Meshes.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/render/meshes/Shapes.h"

using namespace engine;

namespace {

// The corners may come in any order, and their y is the z of the place. From (0, 0) to (4, 6) with
// top 0 and thickness 1, the base is (2, -1, 3) and the size (4, 1, 6).
Content::Block Slab(const Vector2& from, const Vector2& to, float top, float thickness) {
    const Vector2 middle = (from + to) / 2.f, size = glm::abs(to - from);
    return {.base = {middle.x, top - thickness, middle.y}, .size = {size.x, thickness, size.y}};
}

/// Without rounded edges, so that neighbours meet without a groove.
void Sharpen(SceneObject& box) { box.Get<MeshRenderer>()->mesh = Shapes::Box()->rough; }

}  // namespace

void Content::AddFloor(SceneObject& place, const MaterialRef& material, const Vector2& from, const Vector2& to,
                       float top, float thickness) {
    Block floor = Slab(from, to, top, thickness);
    floor.castsShadow = false;
    Sharpen(Add(place, material, floor));
}

void Content::AddDeck(SceneObject& place, const MaterialRef& material, const Vector2& from, const Vector2& to,
                      float top) {
    Sharpen(Add(place, material, Slab(from, to, top, 0.25f)));
}

void Content::AddMarking(SceneObject& place, const MaterialRef& material, const Vector2& from, const Vector2& to,
                         float top) {
    // The paint is 0.02 thick and rises 0.015, so its lower side is sunk into the ground, and its
    // top stays under AboveMarkings.
    Sharpen(AddDecor(place, material, Slab(from, to, top + 0.015f, 0.02f)));
}

// Only the base, size and yaw of `wall` are used. The pieces are boxes that are solid and cast
// shadows, whatever its form and flags say.
void Content::AddWall(SceneObject& place, const MaterialRef& material, const Block& wall, const Openings& openings) {
    SceneObject& group = AddGroup(place, "Wall", wall.base, wall.yaw);
    const auto addPiece = [&](float left, float right, float bottom, float top) {
        // Drops empty pieces, such as the one below a door whose bottom is 0, or the one between
        // openings that touch.
        if (right - left < 0.01f || top - bottom < 0.01f) return;
        Sharpen(Add(group, material, {{(left + right) / 2, bottom, 0}, {right - left, top - bottom, wall.size.z}}));
    };
    // The right end of what is built so far. It moves from left to right, so the openings must be
    // sorted by `at`.
    float done = -wall.size.x / 2;
    for (const Opening& opening : openings) {
        const float left = opening.at - opening.width / 2, right = left + opening.width;
        // The full height before the opening, then the parts below and above it. A wall 10 wide
        // and 3 high with WindowAt(0) gets -5 to -1 in full, -1 to 1 from 0 to 1.1 and from 2.4 to
        // 3, and finally 1 to 5 in full.
        addPiece(done, left, 0, wall.size.y);
        addPiece(left, right, 0, opening.bottom);
        addPiece(left, right, opening.top, wall.size.y);
        done = right;
    }
    addPiece(done, wall.size.x / 2, 0, wall.size.y);
}

SceneObject& Content::AddBuilding(SceneObject& place, const Building& building) {
    constexpr float thickness = 0.4f, roof = 0.3f;
    SceneObject& house = AddGroup(place, "Building", building.base);
    const Vector3& size = building.size;
    // The walls end where the roof slab begins, so that its top is at size.y. x and z lead to the
    // middle of the walls: with a width of 10, x is 4.8, and the outer face is at 5.
    const float height = size.y - roof, x = (size.x - thickness) / 2, z = (size.z - thickness) / 2;
    const auto addSide = [&](const Vector3& base, float length, float yaw, const Openings& openings) {
        AddWall(house, building.walls, {base, {length, height, thickness}, yaw}, openings);
        // The base of a side points away from the middle of the house, so its direction moves the
        // trim outwards. It stands out 0.06 from the wall, and 0.02 above the roof.
        const Vector3 eaves = base + Up * (height - 0.02f) + Normalized(base) * 0.12f;
        AddDecor(house, building.trim, {eaves, {length + 0.1f, roof + 0.04f, 0.28f}, yaw});
        for (const Opening& opening : openings) {
            // `at` counts along the wall, so it is turned by the wall's yaw to get a position in
            // the house.
            const Vector3 above = base + Euler(0, yaw, 0) * Vector3(opening.at, opening.top - 0.02f, 0);
            AddDecor(house, building.trim, {above, {opening.width + 0.3f, 0.22f, thickness + 0.1f}, yaw});
        }
    };
    addSide({0, 0, -z}, size.x, 0, building.south);
    addSide({0, 0, z}, size.x, 0, building.north);
    // These fit between the south and north walls, hence two thicknesses less: 7.2 for a depth of
    // 8. The yaw of -90 turns their own x to +z, so their openings count northwards.
    addSide({-x, 0, 0}, size.z - 2 * thickness, -90, building.west);
    addSide({x, 0, 0}, size.z - 2 * thickness, -90, building.east);
    for (float east : {-x, x}) {
        // Posts hide the corners. They are thicker than the walls and a little higher than the
        // eaves, so that no faces coincide and flicker.
        for (float north : {-z, z}) AddDecor(house, building.trim, {{east, 0, north}, {0.56f, size.y + 0.04f, 0.56f}});
    }
    Sharpen(Add(house, building.roof, {{0, height, 0}, {size.x, roof, size.z}}));
    return house;
}

void Content::AddStairs(SceneObject& place, const MaterialRef& material, Block stairs) {
    const Vector3& size = stairs.size;
    // Rounding down makes steps of 0.19 or slightly more: a height of 3 gives 15 steps of 0.2. The
    // height must allow at least one.
    const int steps = int(size.y / 0.19f);
    const float depth = size.z / float(steps);
    MeshBuilder mesh("Stairs");
    for (int i = 0; i < steps; ++i) {
        // Half above the collider's ramp and half below: what lies on the ramp would vanish in higher steps.
        const float height = size.y * (float(i) + 0.5f) / float(steps);
        // Each box stands on the ground and reaches up to its step. The shades alternate to set
        // the steps apart.
        mesh.Add(*Shapes::Box()->rough, {0, height / 2, depth * (float(i) + 0.5f) - size.z / 2},
                 {size.x, height, depth}, i % 2 ? Color::White : Color{0.86f, 0.86f, 0.86f});
    }
    AddRenderer(AddGroup(place, "Stairs", stairs.base, stairs.yaw), mesh.Build(), {material});
    stairs.form = Form::Ramp;
    // The visible steps have no collider. This ramp of the same size has one, and is itself not
    // drawn.
    Add(place, material, stairs).Get<Renderer>()->SetEnabled(false);
}

void Content::AddRailing(SceneObject& place, const MaterialRef& material, const Vector3& from, const Vector3& to) {
    constexpr float height = 0.85f;
    const float length = Distance(from, to);
    // The railing is built along its own z, and turned by the yaw only, so both ends need the same
    // height.
    SceneObject& railing = AddGroup(place, "Railing", (from + to) / 2.f, EulerAngles(LookRotation(to - from)).y);
    const Mesh& box = *Shapes::Box()->rough;
    MeshBuilder mesh("Railing");
    mesh.Add(box, Up * height, {0.09f, 0.08f, length + 0.09f}).Add(box, Up * (height / 2), {0.04f, 0.04f, length});
    // Rounded up, so that posts are at most 1.8 apart: a length of 4 has 3 gaps and 4 posts.
    const int gaps = int(std::ceil(length / 1.8f));
    for (int i = 0; i <= gaps; ++i) {
        mesh.Add(box, {0, height / 2, length * (float(i) / float(gaps) - 0.5f)}, {0.07f, height, 0.07f});
    }
    AddRenderer(railing, mesh.Build(), {material});
    railing.SetLayer(Layers::Named("Player Border"));
    railing.Add<ConvexCollider>([&](ConvexCollider& border) {
        // Auto-jump would take a flat top for a ledge, and jump over it.
        constexpr float width = 0.1f;
        std::vector<Vector3> ridge;
        for (float end : {-length / 2, length / 2}) {
            // A triangle at each end makes a prism with a sharp upper edge.
            ridge.insert(ridge.end(), {{-width / 2, 0, end}, {width / 2, 0, end}, {0, height, end}});
        }
        border.SetPoints(std::move(ridge));
    });
}

void Content::AddWindows(SceneObject& place, const MaterialRef& material, const Block& front, const Vector2& size,
                         int panes) {
    // Each window claims 1.7 times its size, and only whole ones count. A front of 10 by 6 with
    // windows of 1.2 by 1.5 has 4 columns and 2 rows; `step` then spreads them evenly.
    const glm::ivec2 count(Vector2(front.size) / (size * 1.7f));
    const Vector2 step = Vector2(front.size) / Vector2(count), pane = size / float(panes);
    MeshBuilder mesh("Windows");
    for (int i = 0; i < count.x * count.y; ++i) {
        // The lower left corner of the window, measured from the lower left of the front. Windows
        // are numbered row by row from the bottom.
        const Vector2 corner = (Vector2(i % count.x, i / count.x) + 0.5f) * step - size / 2.f;
        for (int j = 0; j < panes * panes; ++j) {
            const Vector2 at = corner + (Vector2(j % panes, j / panes) + 0.5f) * pane;
            // Moves x from the left edge to the middle of the front, and puts the pane 0.03 before
            // the wall, so that the two don't flicker. The 0.09 leaves gaps as window bars.
            mesh.Add(*Shapes::Quad(), {at.x - front.size.x / 2, at.y, -front.size.z / 2 - 0.03f}, {pane - 0.09f, 1});
        }
    }
    SceneObject& windows = AddGroup(place, "Windows", front.base, front.yaw);
    AddRenderer(windows, mesh.Build(), {material}).castsShadow = false;
}
