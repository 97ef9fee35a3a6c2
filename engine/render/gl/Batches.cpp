/*
 * Sorts a scene's solids and layers into batches. Group() serves the shadow casters, the pre-pass
 * and the opaque pass, each with its own filter and key; the transparent layers follow in the
 * scene's order. A solid that belongs to several passes has its instance copied for each, as a
 * batch can only name one unbroken run of the shared instance array.
 */
#include "engine/render/gl/Batches.h"

#include <algorithm>
#include <functional>
#include <tuple>

namespace engine::gl {

namespace {

std::pair<const Mesh*, uint32_t> FormOf(const Solid& solid) { return {solid.mesh.get(), solid.part}; }
auto KindOf(const Solid& solid) { return std::pair(std::tie(solid.look), FormOf(solid)); }

bool IsOpaqueAndSeen(const Solid& solid) { return solid.isSeen && solid.look.surface == Surface::Opaque; }
bool IsWorthPrePass(const Solid& solid) { return IsOpaqueAndSeen(solid) && solid.isLarge && !solid.look.isMirrored; }

/// One batch for each key. Within it the nearest come first, and hide the others.
template <class Filter, class Key>
std::vector<SolidBatch> Group(const SceneGeometry& scene, Filter belongs, Key keyOf,
                              std::vector<SolidInstance>& instances) {
    std::vector<const Solid*> solids;
    for (const Solid& solid : scene.solids) {
        if (std::invoke(belongs, solid)) solids.push_back(&solid);
    }
    // Equal keys must end up side by side, as the loop below only compares a solid with the batch
    // before it.
    std::ranges::sort(solids, {}, [&](const Solid* solid) { return std::pair(keyOf(*solid), solid->distance); });

    std::vector<SolidBatch> batches;
    for (const Solid* solid : solids) {
        if (batches.empty() || keyOf(*batches.back().kind) != keyOf(*solid)) {
            // Starts at the current size, since instances of other scenes or passes may come
            // first.
            batches.push_back({solid, static_cast<uint32_t>(instances.size()), 0});
        }
        instances.push_back(solid->instance);
        ++batches.back().count;
    }
    return batches;
}

// What is transparent keeps its order, so only neighbours share a batch.
template <class Batch>
Batch* LastTransparent(Batches& batches) {
    return batches.transparent.empty() ? nullptr : std::get_if<Batch>(&batches.transparent.back());
}

void AddTransparentSolid(Batches& batches, const Solid& solid, std::vector<SolidInstance>& instances) {
    // The last batch can simply grow because nothing else adds instances between two transparent
    // solids. Quads in between make `last` null, which starts a new batch.
    if (auto* last = LastTransparent<SolidBatch>(batches); last && KindOf(*last->kind) == KindOf(solid)) {
        ++last->count;
    } else {
        batches.transparent.emplace_back(SolidBatch{&solid, static_cast<uint32_t>(instances.size()), 1});
    }
    instances.push_back(solid.instance);
}

void AddQuads(Batches& batches, const Layer& layer) {
    const uint32_t count = layer.quadCount * 6;
    if (auto* last = LastTransparent<QuadBatch>(batches); last && *last->look == layer.look) {
        last->count += count;
    } else {
        batches.transparent.emplace_back(QuadBatch{&layer.look, static_cast<uint32_t>(batches.indices.size()), count});
    }
    // Four vertices and six indices a quad: quad 2 starts at vertex 8 and becomes the triangles 8,
    // 9, 10 and 8, 10, 11.
    for (uint32_t first = layer.firstQuad * 4; first < (layer.firstQuad + layer.quadCount) * 4; first += 4) {
        batches.indices.insert(batches.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
}

}  // namespace

Batches::Batches(const SceneGeometry& scene, std::vector<SolidInstance>& instances) {
    // Casters aren't tested for isSeen: a solid outside the view can still throw a shadow into it.
    casters = Group(scene, &Solid::castsShadow, FormOf, instances);
    large = Group(scene, IsWorthPrePass, FormOf, instances);
    opaque = Group(scene, IsOpaqueAndSeen, KindOf, instances);
    for (const Layer& layer : scene.layers) {
        if (layer.solid >= 0) {
            AddTransparentSolid(*this, scene.solids[layer.solid], instances);
        } else {
            AddQuads(*this, layer);
        }
    }
}

}  // namespace engine::gl
