/*
 * Keeps a graphic's triangles as they appear on the screen, and makes them again when something
 * they depend on has changed. Refresh compares the current placement, area, tint and material with
 * those stored in Drawn. If it has to rebuild, Build makes the mesh in local units, mesh effects
 * alter it, and the result is projected, faded and greyed before the textures are settled.
 * OnScreen returns that stored mesh, so Refresh has to come first.
 */
#include "engine/ui/Graphic.h"

#include "engine/render/cameras/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GreyImage.h"
#include "engine/ui/text/GlyphAtlas.h"

#include <glm/ext/matrix_transform.hpp>

#include <algorithm>

namespace engine {

namespace {

/// A graphic's projection onto the screen.
struct Projection {
    Projection() = default;
    Projection(const SceneObject& object, const Camera* camera)
        : camera(camera), origin(object.Position()), x(object.VectorToWorld(Right)), y(object.VectorToWorld(Up)) {
        if (!camera) return;
        // Clip space from -1 to 1 becomes pixels from 0 to the full size: on a width of 1920, x =
        // 1 gives 960 + 960. The depth is scaled by 1, so it stays as it is.
        const Vector3 pixels = Vector3(camera->PixelSize(), 2) * 0.5f;
        toScreen =
            glm::scale(glm::translate(glm::mat4(1), {pixels.x, pixels.y, 0}), pixels) * camera->View().worldToClip;
    }

    PixelGrid Grid(float unitPixels) const {
        PixelGrid grid;
        grid.unitPixels = unitPixels;
        // The size of a pixel in local units: 0.5 for an overlay object at a scale of 2. The limit
        // avoids a division by zero when the scale is 0.
        grid.pixel = 1 / std::max(camera ? unitPixels : glm::length(x), 1e-6f);
        // On an overlay, this is where the screen's origin lies in local units: at -50 for an
        // object at 100 pixels with a scale of 2.
        grid.origin = -Vector2(origin) * grid.pixel;
        // Only without rotation or mirroring do the local axes run along the rows and columns of
        // pixels.
        grid.isAligned = !camera && x.x > 0 && y.y > 0 && std::abs(x.y) + std::abs(y.x) < 1e-4f;
        return grid;
    }
    /// The position in pixels, and the depth in the camera's view.
    Vector3 operator()(const Vector2& local) const {
        const Vector4 place = toScreen * Vector4(origin + local.x * x + local.y * y, 1);
        return Vector3(place) / place.w;
    }
    friend bool operator==(const Projection&, const Projection&) = default;

    const Camera* camera = nullptr;
    Vector3 origin{0}, x{0}, y{0};
    glm::mat4 toScreen{1};
};

struct MaterialLook {
    explicit MaterialLook(const MaterialRef& material) {
        static const int saturationProperty = ShaderProperty(Graphic::Saturation);
        if (!material) return;
        picture = material->MainTexture();
        if (material->Has(saturationProperty)) saturation = material->GetFloat(saturationProperty);
    }
    friend bool operator==(const MaterialLook&, const MaterialLook&) = default;

    std::shared_ptr<const Image> picture;
    float saturation = 1;
};

}  // namespace

/// The triangles on the screen, and what they were made from beside the graphic's own data.
struct Graphic::Drawn {
    DrawList mesh;
    Projection projection;
    Area area;
    Color tint;
    MaterialLook look{nullptr};
    uint32_t revision = ~0u;
};

Graphic::Graphic() = default;
Graphic::~Graphic() = default;

Rectangle& Graphic::Rect() const {
    if (!_rectangle) _rectangle = Rectangle::Of(Object());
    return *_rectangle;
}

float Graphic::InheritedAlpha() const { return CanvasGroup::AlphaOf(Object()); }

void Graphic::OnParentChange(bool) {
    // Looks up the rectangle before the painter next collects its nodes, which leaves out objects
    // without one.
    Rect();
    Canvas::MarkTreeChanged();
}

const DrawList& Graphic::OnScreen() const { return _drawn->mesh; }

bool Graphic::Refresh(const Camera* camera, float unitPixels, float inheritedAlpha) {
    if (!_drawn) _drawn = std::make_unique<Drawn>();
    Drawn& drawn = *_drawn;
    Projection projection(Object(), camera);
    Color tint = Tint();
    // The faded tint serves only the comparison below, so that a fading group causes a rebuild.
    // The vertices get the inherited alpha separately.
    tint.a *= inheritedAlpha;
    MaterialLook look(material);
    const Area& area = Rect().Local();
    bool changed = TakeChanges();
    // A graphic seen through a camera moves with that camera.
    if (!changed && !camera && drawn.projection == projection && drawn.area == area && drawn.tint == tint &&
        drawn.look == look && drawn.revision == _revision) {
        return false;
    }
    drawn.projection = projection;
    drawn.area = area;
    drawn.tint = tint;
    drawn.look = look;
    drawn.revision = _revision;

    DrawList& mesh = drawn.mesh;
    mesh.vertices.clear();
    mesh.indices.clear();
    mesh.commands.clear();
    Build(mesh, projection.Grid(unitPixels));
    // Effects run in the order of the components, each on the result of the one before, and still
    // in local units.
    for (const Ref<Component>& component : Object().Components()) {
        auto* effect = dynamic_cast<MeshEffect*>(component.Get());
        if (effect && component->IsEnabled()) effect->ChangeMesh(mesh, area);
    }

    // Scaling to 256 rather than 255 makes the shift by 8 keep full opacity: 255 * 256 >> 8 = 255.
    // An alpha of one half gives 255 * 128 >> 8 = 127.
    auto alpha = static_cast<uint32_t>(std::clamp(inheritedAlpha, 0.f, 1.f) * 256);
    for (DrawVertex& vertex : mesh.vertices) {
        const Vector3 place = projection(vertex.position);
        vertex.position = place;
        vertex.depth = place.z;
        vertex.color = (vertex.color & 0xFFFFFF) | ((vertex.color >> 24) * alpha >> 8) << 24;
        if (look.saturation < 1) vertex.color = Greyed(vertex.color, look.saturation);
    }
    // Screen tints spend most of their time fully transparent, and blending them would still cost every pixel.
    if (std::ranges::all_of(mesh.vertices, [](const DrawVertex& vertex) { return vertex.color >> 24 == 0; })) {
        mesh.commands.clear();
    }
    for (DrawCommand& command : mesh.commands) {
        if (!command.image) {
            // Plain colours sample a white spot of the glyph atlas, so that shapes and text batch together.
            command.image = GlyphAtlas::Picture();
            // A command knows only its range of indices, so the vertices are reached through them.
            // Shared ones are simply set again.
            for (uint32_t i = 0; i < command.indexCount; ++i) {
                mesh.vertices[mesh.indices[command.firstIndex + i]].uv = GlyphAtlas::WhiteSpot();
            }
        } else if (!GlyphAtlas::Owns(*command.image)) {
            // The material's picture goes in first, so that it is greyed too. Text and plain
            // shapes keep the atlas and are greyed by their vertex colours alone.
            if (look.picture) command.image = look.picture;
            if (look.saturation < 1) command.image = Greyed(command.image, look.saturation);
        }
    }
    return true;
}

}  // namespace engine
