/*
 * Puts props together beneath a given place, either from separate blocks or from many small shapes
 * merged into one mesh. A prop with several parts usually gets a group of its own at the foot, and
 * its parts are then placed in the group's coordinates, so one yaw turns them together. Crates,
 * barrels and the crowns of pines each share one mesh, built by the first call and kept for good,
 * so nothing in its builder may depend on the arguments of a call.
 */
#include "content/places/Furniture.h"

#include "content/Meshes.h"
#include "content/places/Paints.h"
#include "engine/math/Random.h"
#include "engine/render/meshes/Shapes.h"
#include "game/base/inhouse/Rotate.h"

using namespace engine;

void Content::AddTree(SceneObject& place, const Vector3& foot, float size, const MaterialRef& crown, bool isSolid) {
    // The turn comes from the position: foot.x = 2 gives 80 degrees. Trees in a row along x
    // differ, yet a place looks the same whenever it is built.
    SceneObject& tree = AddGroup(place, "Tree", foot, foot.x * 40);
    Add(tree, Colors().bark, {.size = Vector3(0.36f, 2.2f, 0.36f) * size, .form = Form::Column, .isSolid = isSolid});
    const Block leaves[] = {{{0, 1.75f, 0}, {2.3f, 1.9f, 2.3f}},
                            {{0.7f, 2.5f, 0.35f}, {1.5f, 1.4f, 1.5f}},
                            {{-0.55f, 2.6f, -0.3f}, {1.7f, 1.6f, 1.7f}},
                            {{0.1f, 1.9f, 0.85f}, {1.2f, 1.1f, 1.2f}}};
    // Taken by copy, because each ball is scaled before it is added. The crown is not solid
    // whatever `isSolid` says; that decides about the trunk alone.
    for (Block ball : leaves) {
        ball.base *= size;
        ball.size *= size;
        ball.form = Form::Ball;
        ball.isSolid = false;
        Add(tree, crown, ball);
    }
}

void Content::AddPlanter(SceneObject& place, const Vector3& foot, const MaterialRef& crown) {
    Add(place, Colors().stone, {.base = foot, .size = {2.6f, 0.45f, 2.6f}});
    Add(place, Colors().grass, {.base = foot + Up * 0.45f, .size = {2.2f, 0.06f, 2.2f}, .isSolid = false});
    // The grass ends at 0.51, so flowers that start at 0.5 have their stems just inside it. The
    // trunk starts at 0.4, sunk into the stone, which ends at 0.45.
    AddFlowers(place, foot + Up * 0.5f, {2, 0, 2});
    AddTree(place, foot + Up * 0.4f, 1, crown);
}

void Content::AddFlowers(SceneObject& place, const Vector3& middle, const Vector3& size) {
    constexpr uint32_t colors[] = {0xFFFFFF, 0xFFD34F, 0xFF7FA8, 0xF25F4C, 0xB48CFF};
    // The seed depends on the position alone, so a bed grows the same flowers each time: a middle
    // at x = 2, z = 1 gives 79. A negative sum must lose its sign before the conversion to an
    // unsigned number.
    Random chance(uint64_t(std::abs(middle.x * 31 + middle.z * 17)));
    MeshBuilder flowers("Flowers");
    // Four to a square metre: 2 by 2 gives 16. The height in `size` is not used.
    const int count = int(size.x * size.z * 4);
    for (int i = 0; i < count; ++i) {
        const Vector3 foot{chance.Range(-size.x, size.x) / 2, 0, chance.Range(-size.z, size.z) / 2};
        const float height = chance.Range(0.12f, 0.26f);
        // The box is centred on its origin, hence half the height for the stem, while the blossom
        // below is centred on the stem's tip.
        flowers.Add(*Shapes::Box(), foot + Up * (height / 2), {0.03f, height, 0.03f}, Color::Rgb(0x4FA64A));
        flowers.Add(*Shapes::Box(), foot + Up * height, Vector3(0.11f, 0.07f, 0.11f), Color::Rgb(colors[i % 5]),
                    Euler(0, chance.Range(0.f, 90.f), 0));
    }
    AddRenderer(AddGroup(place, "Flowers", middle), flowers.Build(), {Colors().white});
}

void Content::AddBench(SceneObject& place, const Vector3& foot, float yaw, const MaterialRef& color) {
    SceneObject& bench = AddGroup(place, "Bench", foot, yaw);
    Add(bench, color, {.base = {0, 0.4f, 0}, .size = {1.9f, 0.1f, 0.5f}});
    // The backrest starts 0.02 below the top of the seat, so no gap shows. It stands at negative
    // z, so whoever sits here looks along z.
    Add(bench, color, {.base = {0, 0.48f, -0.24f}, .size = {1.9f, 0.49f, 0.08f}});
    for (float side : {-0.75f, 0.75f}) Add(bench, Colors().metal, {.base = {side, 0, 0}, .size = {0.1f, 0.4f, 0.45f}});
}

void Content::AddTable(SceneObject& place, const Vector3& foot, const MaterialRef& shade) {
    SceneObject& table = AddGroup(place, "Table", foot);
    Add(table, Colors().white, {.base = {0, 0.72f, 0}, .size = {1.2f, 0.07f, 1.2f}, .form = Form::Column});
    Add(table, Colors().metal, {.size = {0.09f, 2.5f, 0.09f}, .form = Form::Column});
    Add(table, shade, {.base = {0, 2.25f, 0}, .size = {2.7f, 0.6f, 2.7f}, .form = Form::Cone, .isSolid = false});
    // Three stools, 120 degrees apart and 1.05 from the pole. The table's edge is at 0.6 and a
    // stool's inner edge at 0.84.
    for (float yaw : {30.f, 150.f, 270.f}) {
        const Vector3 seat = Euler(0, yaw, 0) * Vector3(0, 0, 1.05f);
        Add(table, shade, {.base = seat, .size = {0.42f, 0.45f, 0.42f}, .form = Form::Column});
    }
}

void Content::AddLantern(SceneObject& place, const Vector3& foot) {
    Add(place, Colors().navy, {.base = foot, .size = {0.5f, 0.25f, 0.5f}});
    Add(place, Colors().navy, {.base = foot, .size = {0.12f, 3, 0.12f}, .form = Form::Column});
    Add(place, Colors().lamp, {.base = foot + Up * 3.f, .size = Vector3(0.42f), .form = Form::Ball, .isSolid = false});
    Add(place, Colors().navy,
        {.base = foot + Up * 3.36f, .size = {0.5f, 0.12f, 0.5f}, .form = Form::Cone, .isSolid = false});
}

void Content::AddGarland(SceneObject& place, const Vector3& from, const Vector3& to) {
    // Counts the stretches between lights, so there is one light more than this. 10 m gives 16
    // stretches and 17 lights. The ends need to be at least 0.6 apart, as `at` divides by this.
    const int lights = int(Distance(from, to) / 0.6f);
    const auto at = [&](int light) {
        const float share = float(light) / float(lights);
        // A parabola that is 0 at both ends and 1 in the middle, times 12% of the distance: over
        // 10 m the middle hangs 1.2 m low, a quarter of the way 0.9 m.
        const float sag = 0.12f * Distance(from, to) * share * (1 - share) * 4;
        return Lerp(from, to, share) - Up * sag;
    };
    MeshBuilder garland("Garland");
    for (int i = 0; i <= lights; ++i) {
        garland.Add(*Shapes::Box(), at(i), Vector3(0.1f), Color::White, Euler(45, 0, 45));
    }
    // The cord is a second part, so that it takes the second material, navy, while the lights take
    // the first.
    garland.NextPart();
    for (int i = 0; i < lights; ++i) AddBar(garland, at(i), at(i + 1), {0.03f, 0.03f});
    AddRenderer(AddGroup(place, "Garland"), garland.Build(), {Colors().lamp, Colors().navy});
}

void Content::AddCrystal(SceneObject& place, const Vector3& middle) {
    SceneObject& crystal = AddGroup(place, "Crystal", middle);
    crystal.Add<Rotate>()._rotateVelocity = {0, 35, 0};
    const Block point{.size = {0.9f, 1, 0.9f}, .form = Form::Cone, .isSolid = false};
    Add(crystal, Colors().crystal, point);
    // The same cone upside down. It turns about its own centre, so it has to sit half its height
    // lower for the two bases to meet at the group's middle.
    Add(crystal, Colors().crystal, point).SetLocalPose({0, -0.5f, 0}, Euler(180, 0, 0));
}

void Content::AddCrate(SceneObject& place, const Vector3& foot, float size, float yaw) {
    static const auto& shape = *new MeshRef([] {
        constexpr Color batten{0.72f, 0.68f, 0.64f}, gap{0.4f, 0.36f, 0.32f}, lid{0.88f, 0.86f, 0.84f};
        const Mesh &box = *Shapes::Box()->rough, &line = *Shapes::Quad();
        MeshBuilder crate("Crate");
        // From the outside in, so that nothing is drawn where something else will cover it.
        for (float a : {-0.44f, 0.44f}) {
            for (float b : {-0.44f, 0.44f}) {
                crate.Add(box, {a, 0, b}, {0.12f, 1, 0.12f}, batten);
                crate.Add(box, {0, a, b}, {0.76f, 0.12f, 0.12f}, batten);
                crate.Add(box, {a, b, 0}, {0.12f, 0.12f, 0.76f}, batten);
            }
        }
        for (float yaw : {0.f, 90.f, 180.f, 270.f}) {
            const Quaternion side = Euler(0, yaw, 0);
            // The brace is 1.1 long because the diagonal of the 0.76 panel is about 1.07. Depths
            // from the outside in are 0.5 for the battens, 0.49 here, 0.478 for the gaps and 0.475
            // for the core.
            crate.AddDetail(line, side * Vector3(0, 0, -0.49f), {1.1f, 0.12f, 1}, batten, side * Euler(0, 0, 45));
            for (float y : {-0.19f, 0.f, 0.19f}) {
                crate.AddDetail(line, side * Vector3(0, y, -0.478f), {0.76f, 0.02f, 1}, gap, side);
            }
        }
        // Of four boards, each 0.19 wide, only the first and the third get the lighter colour, so
        // the lid looks planked.
        for (float z : {-0.285f, 0.095f}) {
            crate.AddDetail(line, {0, 0.478f, z}, {0.76f, 0.19f, 1}, lid, Euler(90, 0, 0));
        }
        crate.Add(box, Zero, Vector3(0.95f));
        return crate.Build();
    }());
    // The shared mesh fills a unit cube, so it fits the block's own scale and only the mesh has to
    // be exchanged.
    Add(place, Colors().wood, {.base = foot, .size = Vector3(size), .yaw = yaw}).Get<MeshRenderer>()->mesh = shape;
}

void Content::AddBarrel(SceneObject& place, const Vector3& foot, const MaterialRef& color) {
    static const auto& shape = *new MeshRef([] {
        constexpr Color rib{0.86f, 0.86f, 0.86f};
        const Mesh& round = *Shapes::Cylinder();
        MeshBuilder barrel("Barrel");
        // The uppermost is the lid.
        for (float y : {0.47f, 0.25f, -0.25f}) barrel.AddDetail(round, {0, y, 0}, {1.05f, 0.06f, 1.05f}, rib);
        barrel.Add(round, Zero, {1, 0.99f, 1});
        // The band is a part of its own, to stay white whatever the barrel's colour. At 1.04 it
        // stands out from the body but less than the ribs do.
        barrel.NextPart().Add(round, Zero, {1.04f, 0.15f, 1.04f});
        return barrel.Build();
    }());
    MeshRenderer& barrel =
        *Add(place, color, {.base = foot, .size = {0.7f, 0.95f, 0.7f}, .form = Form::Column}).Get<MeshRenderer>();
    barrel.mesh = shape;
    barrel.sharedMaterials = {color, Colors().white};
}

void Content::AddPine(SceneObject& place, const Vector3& foot, float size) {
    static const auto& crown = *new MeshRef([] {
        MeshBuilder tiers("Pine");
        for (int i = 0; i < 3; ++i) {
            // Widths are 2.6, 1.95 and 1.3 at heights 2.7, 3.65 and 4.6. Each cone is 1.7 tall, so
            // it reaches 0.75 into the one below.
            const float width = 2.6f - 0.65f * float(i), y = 2.7f + 0.95f * float(i);
            tiers.Add(*Shapes::Cone()->rough, {0, y, 0}, {width, 1.7f, width}, Color::Rgb(0x2F7F68));
            tiers.Add(*Shapes::Cone()->rough, {0, y + 0.36f, 0}, {width * 0.66f, 1.05f, width * 0.66f});
        }
        return tiers.Build();
    }());
    SceneObject& pine = AddGroup(place, "Pine", foot, foot.x * 40);
    // The group is scaled, not each part as in AddTree, so that one crown mesh serves every size.
    pine.SetLocalScale(Vector3(size));
    Add(pine, Colors().bark, {.size = {0.4f, 2.4f, 0.4f}, .form = Form::Column});
    AddRenderer(pine, crown, {Colors().white});
}
