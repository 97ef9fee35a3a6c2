#include "engine/render/SceneGeometry.h"

#include "engine/render/HollowBody.h"
#include "engine/render/meshes/Shapes.h"

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/component_wise.hpp>

#include <algorithm>
#include <tuple>

namespace engine {

namespace {

/// What takes less than this share of the picture's height is small, what takes more than that is large.
constexpr float smallShare = 0.07f, largeShare = 0.25f;
/// Seas and plains of this size lie behind everything else, and hide nothing.
constexpr float backdropRadius = 100;
/// A smaller radius, in metres, covers only a few texels of the shadow map.
constexpr float smallestCaster = 0.12f;
/// Below this radius, what an occluder hides casts no shadow: it would betray a fighter in smoke.
constexpr float largestHiddenCaster = 0.7f;

/// Squares the colour into linear space.
Vector4 AsLight(const Color& color) { return {color.r * color.r, color.g * color.g, color.b * color.b, color.a}; }

/// A material slot's properties: the slot's overrides, else the renderer's, else the material's.
class Values {
public:
    Values(const PropertyBlock* slot, const PropertyBlock& renderer, const Material* material)
        : _slot(slot), _renderer(renderer), _material(material) {}

    const PropertyBlock* Holder(int property) const {
        if (_slot && _slot->Has(property)) return _slot;
        if (_renderer.Has(property)) return &_renderer;
        return _material && _material->Has(property) ? _material : nullptr;
    }
    Color GetColor(int property, const Color& otherwise) const {
        const PropertyBlock* holder = Holder(property);
        return holder ? holder->GetColor(property) : otherwise;
    }

private:
    const PropertyBlock* _slot;
    const PropertyBlock& _renderer;
    const Material* _material;
};

/// From a mesh's bounding box to a point, squared; 0 for one within it.
float SquaredGap(const SceneObject& object, const Mesh& mesh, const Vector3& point) {
    const Vector3& scale = object.WorldScale();
    const Vector3 offset = glm::inverse(object.Rotation()) * (point - object.Position()) - mesh.center * scale;
    const Vector3 gap = glm::max(glm::abs(offset) - mesh.halfSize * glm::abs(scale), Vector3(0));
    return glm::dot(gap, gap);
}

/// Whether any point light reaches a mesh's bounding box.
bool IsInLampLight(const SceneLight& light, const SceneObject& object, const Mesh& mesh) {
    for (size_t i = 0; i < light.points.size(); i += 2) {
        const Vector4& lamp = light.points[i];
        if (SquaredGap(object, mesh, lamp) * lamp.w < 1) return true;
    }
    return false;
}

/// Whether the near plane of the view, whose corners are farther away than its middle, may cut one of the parts open.
bool IsEntered(const HollowBody& body, const Viewpoint& view) {
    const float reach = view.lens.near * 1.5f;
    return std::ranges::any_of(body.parts, [&](const Ref<MeshRenderer>& part) {
        return SquaredGap(part->Object(), *part->mesh, view.position) < reach * reach;
    });
}

/// The size that decides on the level of detail: a long pipe needs no more sides than a short one.
float DetailRadius(const Mesh& mesh, const Vector3& scale) {
    const Vector3 size = glm::abs(scale);
    return Length(mesh.halfSize) * (glm::compAdd(size) - glm::compMin(size) - glm::compMax(size));
}

Look LookOf(const Values& values, const Material* material) {
    static const Shader* unlit = Shader::Find("Unlit");
    static const Shader* vertexLit = Shader::Find("Vertex Lit");
    Look look;
    if (const PropertyBlock* holder = values.Holder(SurfaceProperty::BaseMap)) {
        look.image = holder->GetTexture(SurfaceProperty::BaseMap);
    }
    if (!material) return look;
    look.surface = material->surface;
    look.isLit = material->shader != unlit;
    look.isShadedPerVertex = material->shader == vertexLit;
    look.tilesByMetre = material->tilesByMetre;
    look.isPolished = material->isPolished;
    look.isTwoSided = material->isTwoSided;
    return look;
}

void Paint(SolidInstance& instance, const Values& values, const Material* material) {
    const Color blink = values.GetColor(SurfaceProperty::BlinkColor, Color::Clear);
    const Color base = values.GetColor(SurfaceProperty::BaseColor, Color::White);
    Color glow = Color::Clear;
    if (material && material->IsKeywordEnabled("_EMISSION")) {
        glow = values.GetColor(SurfaceProperty::EmissionColor, Color::Clear);
    }
    instance.color = AsLight(Lerp(base, blink.WithAlpha(base.a), blink.a));
    instance.glow = AsLight(Lerp(glow, blink * Color{0.5f, 0.5f, 0.5f}, blink.a));
    const PropertyBlock* window = values.Holder(SurfaceProperty::BaseMapWindow);
    instance.window = window ? window->GetVector(SurfaceProperty::BaseMapWindow) : Vector4(1, 1, 0, 0);
}

}  // namespace

SceneGeometry::SceneGeometry(const Viewpoint& view, const SceneLight& light, const Viewpoint* shadowView,
                             uint32_t layerMask)
    : view(view), _light(light), _shadowView(shadowView) {
    const auto isShown = [&](const Component& component) { return layerMask >> (component.Object().Layer() & 31) & 1; };
    for (const Occluder* occluder : Occluder::Running()) {
        if (view.lens.isOrthographic || !isShown(*occluder)) continue;
        if (const auto occlusion = occluder->From(view.position)) _occlusions.push_back(*occlusion);
    }
    std::vector<const SceneObject*> hidden;
    for (const HollowBody* body : HollowBody::Running()) {
        if (body->isHidden || IsEntered(*body, view)) hidden.push_back(&body->Object());
    }
    const auto isHidden = [&](const Component& component) {
        return std::ranges::any_of(hidden, [&](auto* body) { return component.Object().IsBelow(*body); });
    };
    for (const Renderer* renderer : Renderer::Running()) {
        if (isShown(*renderer) && !isHidden(*renderer)) renderer->Describe(*this);
    }
    std::ranges::sort(layers, [](const Layer& a, const Layer& b) {
        return std::tuple(a.sortingOrder, -a.distance) < std::tuple(b.sortingOrder, -b.distance);
    });
}

bool SceneGeometry::Sees(const Vector3& center, float radius) const {
    return view.Sees(center, radius) &&
           std::ranges::none_of(_occlusions, [&](const Occlusion& behind) { return behind.Hides(center, radius); });
}

void SceneGeometry::AddSolid(const Renderer& renderer, const MeshRef& mesh) {
    const SceneObject& object = renderer.Object();
    const Vector3 &position = object.Position(), &scale = object.WorldScale();
    const Quaternion& rotation = object.Rotation();

    Vector3 middle = position + rotation * (mesh->center * scale);
    float radius = Length(mesh->halfSize * scale);
    bool isSeen = Sees(middle, radius);
    bool castsShadow =
        renderer.castsShadow && radius > smallestCaster && _shadowView && _shadowView->Sees(middle, radius);
    // In the frustum and yet unseen: an occluder hides it.
    if (castsShadow && !isSeen && radius < largestHiddenCaster && view.Sees(middle, radius)) return;
    if (!isSeen && !castsShadow) return;

    const float distance = Distance(middle, view.position), halfHeight = view.HalfSizeAt(distance).y;
    const float detail = DetailRadius(*mesh, scale) - halfHeight * smallShare;
    const bool isSmall = detail < 0;
    const bool isLarge = radius > halfHeight * largeShare && radius < backdropRadius;
    Solid solid{isSmall && mesh->rough ? mesh->rough : mesh, 0, {}, isSeen, castsShadow, isLarge, distance, {}};
    Vector3 x = rotation * Vector3(scale.x, 0, 0), y = rotation * Vector3(0, scale.y, 0),
            z = rotation * Vector3(0, 0, scale.z);
    for (int i = 0; i < 3; ++i) solid.instance.rows[i] = {x[i], y[i], z[i], position[i]};
    // Soft edges grow from nothing where the rough mesh ends, or one would see them snap on and off.
    float edge = solid.mesh->hasSoftEdges
                     ? std::min({Shapes::EdgeWidth, glm::compMin(glm::abs(scale)) * 0.25f, detail * 0.5f})
                     : 0;

    const bool hasLamps = isSeen && IsInLampLight(_light, object, *mesh);

    for (size_t part = 0; part < mesh->PartCount(); ++part) {
        const Material* material =
            part < renderer.sharedMaterials.size() ? renderer.sharedMaterials[part].get() : nullptr;
        Values values(renderer.SlotProperties(part), renderer._properties, material);
        solid.part = static_cast<uint32_t>(part);
        solid.look = LookOf(values, material);
        solid.look.hasLamps = hasLamps && solid.look.isLit;
        solid.look.isMirrored = scale.x * scale.y * scale.z < 0;

        Paint(solid.instance, values, material);
        solid.instance.glow.w = edge;

        // An opaque mesh can be faded out through its renderer's properties.
        const float opacity = solid.instance.color.a;
        if (solid.look.surface == Surface::Opaque && opacity < 1 &&
            values.Holder(SurfaceProperty::BaseColor) != material) {
            solid.look.surface = Surface::Transparent;
        }
        if (solid.look.surface != Surface::Opaque) {
            if (!isSeen || opacity <= 0) continue;
            solid.castsShadow = false;
            layers.push_back({renderer.sortingOrder, distance, solid.look, static_cast<int>(solids.size()), 0, 0});
        }
        solids.push_back(solid);
    }
}

void SceneGeometry::BeginQuads(const Renderer& renderer, const Vector3& middle, std::shared_ptr<const Image> image) {
    const Material* material = renderer.SharedMaterial().get();
    Look look = LookOf(Values(nullptr, renderer._properties, material), material);
    if (image) look.image = std::move(image);
    if (look.surface == Surface::Opaque) look.surface = Surface::Transparent;
    look.isLit = false;
    _quadTint = Values(renderer.SlotProperties(0), renderer._properties, nullptr)
                    .GetColor(SurfaceProperty::BaseColor, Color::White);
    layers.push_back(
        {renderer.sortingOrder, Distance(middle, view.position), look, -1, static_cast<uint32_t>(quads.size() / 4), 0});
}

void SceneGeometry::AddQuad(const FlatVertex (&corners)[4]) {
    quads.insert(quads.end(), corners, corners + 4);
    ++layers.back().quadCount;
    if (_quadTint == Color::White) return;
    for (FlatVertex& corner : std::span(quads).last(4)) {
        corner.color = (Color::FromPacked(corner.color) * _quadTint).Packed();
    }
}

}  // namespace engine
