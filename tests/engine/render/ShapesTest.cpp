/*
 * Checks generated meshes by measuring their triangles instead of comparing them with stored data.
 * One test goes over a list of shapes and their rough versions, matching up edges and adding up
 * volume. The other joins two solids into one mesh and checks its parts, bounds and colour.
 */
#include "engine/render/meshes/Shapes.h"

#include "tests/support/Frames.h"

#include <map>

namespace engine {
namespace {

// Vertices at the same position count as one, since a box has three at each corner.
TEST(Shapes, SolidsAreClosedAndTurnedOutwards) {
    for (MeshRef shape : {Shapes::Box(), Shapes::Sphere(), Shapes::Capsule(0.3f, 2), Shapes::Cylinder(), Shapes::Cone(),
                          Shapes::Wedge()}) {
        for (const MeshRef& mesh : {shape, shape->rough}) {
            // The rough version is optional, so a shape without one is passed over.
            if (!mesh) continue;
            std::map<std::array<int, 3>, int> places;
            std::map<std::pair<int, int>, int> edges;
            float volume = 0;
            auto placeOf = [&](uint32_t index) {
                Vector3 p = mesh->vertices[index].position * 1000.0f;
                auto place = std::array{int(std::lround(p.x)), int(std::lround(p.y)), int(std::lround(p.z))};
                // A new place gets the next free number; emplace leaves a known one as it is.
                return places.emplace(place, int(places.size())).first->second;
            };
            for (size_t i = 0; i < mesh->indices.size(); i += 3) {
                const uint32_t* corners = &mesh->indices[i];
                for (int side = 0; side < 3; ++side) {
                    int from = placeOf(corners[side]), to = placeOf(corners[(side + 1) % 3]);
                    // Two triangles with the same winding run through their shared edge in
                    // opposite directions: 2 to 5 adds 1, 5 to 2 takes it away. A side whose ends
                    // round to the same place has no length and is left out.
                    if (from != to) edges[{std::min(from, to), std::max(from, to)}] += from < to ? 1 : -1;
                }
                auto at = [&](int corner) { return mesh->vertices[corners[corner]].position; };
                // Signed volume of the tetrahedron between the origin and this triangle. For a
                // closed mesh the sum is negative when the triangles are turned inwards.
                volume += glm::dot(at(0), glm::cross(at(1), at(2))) / 6;
            }
            for (auto [edge, balance] : edges) ASSERT_EQ(balance, 0) << mesh->name << " is open";
            EXPECT_GT(volume, 0.1f) << mesh->name;
        }
    }
}

TEST(MeshBuilder, PutsSolidsTogetherInParts) {
    MeshRef table = MeshBuilder("Table")
                        .Add(*Shapes::Box(), {0, 1, 0}, {2, 0.1f, 1})
                        .NextPart()
                        .Add(*Shapes::Cylinder(), {0, 0.5f, 0}, {0.2f, 1, 0.2f}, Color::Rgb(0xFF0000))
                        .Build();
    EXPECT_EQ(table->PartCount(), 2u);
    EXPECT_EQ(table->Part(0).second, Shapes::Box()->indices.size());
    EXPECT_EQ(table->Part(1).second, Shapes::Cylinder()->indices.size());
    EXPECT_LT(table->rough->Part(1).second, table->Part(1).second);
    // The box spans 0.95 to 1.05 in height and the cylinder 0 to 1, so together they span 1.05,
    // half of which is 0.525.
    EXPECT_LT(Distance(table->halfSize, {1, 0.525f, 0.5f}), 1e-4f);
    EXPECT_EQ(table->vertices.back().color, Color::Rgb(0xFF0000).Packed());
}

}  // namespace
}  // namespace engine
