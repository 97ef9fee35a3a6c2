#include "engine/render/FlatRenderers.h"

#include "engine/frame/Time.h"
#include "engine/render/SceneGeometry.h"

namespace engine {

namespace {

struct BandPoint {
    Vector3 position;
    float width;
    Color color;
};

/// The newest last. Neighbouring pieces share their edge, so that bends stay closed.
void AddBand(SceneGeometry& scene, const Renderer& renderer, const std::vector<BandPoint>& points) {
    if (points.size() < 2) return;
    scene.BeginQuads(renderer, points[points.size() / 2].position);
    auto edgeAt = [&](size_t i) {
        Vector3 along = points[std::min(i + 1, points.size() - 1)].position - points[i ? i - 1 : 0].position;
        Vector3 side = Normalized(glm::cross(along, points[i].position - scene.view.position));
        return side * points[i].width * 0.5f;
    };
    Vector3 edge = edgeAt(0);
    for (size_t i = 1; i < points.size(); ++i) {
        const BandPoint &from = points[i - 1], &to = points[i];
        Vector3 next = edgeAt(i);
        float v = float(i - 1) / float(points.size() - 1), w = float(i) / float(points.size() - 1);
        uint32_t fromColor = from.color.Packed(), toColor = to.color.Packed();
        scene.AddQuad({{from.position - edge, {0, v}, fromColor},
                       {to.position - next, {0, w}, toColor},
                       {to.position + next, {1, w}, toColor},
                       {from.position + edge, {1, v}, fromColor}});
        edge = next;
    }
}

}  // namespace

void SpriteRenderer::Describe(SceneGeometry& scene) const {
    if (!sprite || !sprite->image) return;
    const SceneObject& object = Object();
    const Image& image = *sprite->image;
    Vector2 half = sprite->Size() / pixelsPerMetre * 0.5f;
    Vector2 whole(image.width, image.height);
    Area part = sprite->part.Width() > 0 ? sprite->part : Area{Vector2(0), whole};
    Vector2 low = part.min / whole, high = part.max / whole;

    uint32_t packed = color.Packed();
    scene.BeginQuads(*this, object.Position(), sprite->image);
    scene.AddQuad({{object.PointToWorld({-half.x, -half.y, 0}), {low.x, 1 - low.y}, packed},
                   {object.PointToWorld({-half.x, half.y, 0}), {low.x, 1 - high.y}, packed},
                   {object.PointToWorld({half.x, half.y, 0}), {high.x, 1 - high.y}, packed},
                   {object.PointToWorld({half.x, -half.y, 0}), {high.x, 1 - low.y}, packed}});
}

void LineRenderer::Describe(SceneGeometry& scene) const {
    std::vector<BandPoint> points;
    for (size_t i = 0; i < positions.size(); ++i) {
        float t = positions.size() > 1 ? float(i) / float(positions.size() - 1) : 0;
        points.push_back({isInWorldSpace ? positions[i] : Object().PointToWorld(positions[i]),
                          Lerp(startWidth, endWidth, t) * widthMultiplier, Lerp(startColor, endColor, t)});
    }
    AddBand(scene, *this, points);
}

void TrailRenderer::OnLateUpdate() {
    double now = Time::Now();
    while (!_points.empty() && now - _points.front().time > seconds) _points.pop_front();
    if (!isEmitting) return;
    const Vector3& position = Object().Position();
    if (_points.empty() || Distance(_points.back().position, position) >= minDistance) {
        _points.push_back({position, now});
    }
}

void TrailRenderer::OnDisable() {
    Clear();
    Renderer::OnDisable();
}

void TrailRenderer::Describe(SceneGeometry& scene) const {
    std::vector<BandPoint> points;
    auto add = [&](const Vector3& position, double time) {
        float age = static_cast<float>((Time::Now() - time) / seconds);
        points.push_back({position, Lerp(startWidth, endWidth, age), Lerp(startColor, endColor, age)});
    };
    for (const Point& point : _points) add(point.position, point.time);
    if (isEmitting) add(Object().Position(), Time::Now());
    // A new trail would start with a blunt end, right in front of the shooter's camera.
    if (!points.empty()) points.front().width = endWidth;
    AddBand(scene, *this, points);
}

}  // namespace engine
