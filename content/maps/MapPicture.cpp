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
    const MeshView view{400, 260, Euler(-32, 0, 0) * Euler(0, 58, 0)};
    Image image = *DrawMesh(map.name, *MergeSolids(map), std::array{Color::White}, view)->image;
    for (int y = 0; y < image.height; ++y) {
        const Color sky = Lerp(Color::Rgb(map.sky.top), Color::Rgb(map.sky.horizon), float(y) / float(image.height));
        for (uint32_t& pixel : std::span(image.pixels).subspan(y * image.width, image.width)) {
            const Color solid = Color::FromPacked(pixel);
            pixel = Lerp(sky, solid.WithAlpha(1), solid.a).Packed();
        }
    }
    return std::make_shared<Sprite>(Sprite{.name = map.name, .image = std::make_shared<Image>(std::move(image))});
}
