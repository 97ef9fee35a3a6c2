/*
 * Turns a map into its picture in memory. MergeSolids builds the map under an inactive root, folds
 * its enabled renderers into one coloured mesh and destroys the root again. DrawMap then renders
 * that mesh and blends it over a gradient from the sky's top colour to its horizon colour.
 */
#include "content/maps/MapPicture.h"

#include "content/maps/MapKit.h"
#include "content/pictures/MeshPicture.h"
#include "engine/render/Renderer.h"

using namespace engine;

static MeshRef MergeSolids(const Content::MapDefinition& map) {
    SceneObject& root = SceneObject::CreateInactive(map.name);
    Content::BuildMap(root, map);
    MeshBuilder merged(map.name);
    for (const auto& renderer : root.GetAllInChildren<MeshRenderer>(true)) {
        if (!renderer->IsEnabled()) continue;
        const SceneObject& object = renderer->Object();
        const Mesh& mesh = renderer->mesh->rough ? *renderer->mesh->rough : *renderer->mesh;
        merged.Add(mesh, object.Position(), object.WorldScale(), renderer->SharedMaterial()->BaseColor().WithAlpha(1),
                   object.Rotation());
    }
    root.Destroy();
    return merged.Build();
}

SpriteRef Content::DrawMap(const MapDefinition& map) {
    // Drawn larger than it is shown, so that the map fills the picture.
    constexpr int width = 420, height = 244, cut = 70;
    const MeshView view{width + 2 * cut, height + 2 * cut, Euler(-36, 0, 0) * Euler(0, 58, 0)};
    const auto whole = DrawMesh(map.name, *MergeSolids(map), std::array{Color::White}, view)->image;
    Image image{.width = width, .height = height};
    for (int y = 0; y < height; ++y) {
        const Color sky = Lerp(Color::Rgb(map.sky.top), Color::Rgb(map.sky.horizon), float(y) / height);
        // Skips the margin of 70 pixels on each side: the view is 560 wide, so the first row
        // starts at pixel 70 * 560 + 70 = 39270.
        for (uint32_t pixel : std::span(whole->pixels).subspan((y + cut) * view.width + cut, width)) {
            const Color solid = Color::FromPacked(pixel);
            // The alpha serves only as the weight, so the sky shows wherever no solid was drawn.
            image.pixels.push_back(Lerp(sky, solid.WithAlpha(1), solid.a).Packed());
        }
    }
    return std::make_shared<Sprite>(Sprite{.name = map.name, .image = std::make_shared<Image>(std::move(image))});
}
