/*
 * Turns sprites, lines and trails into coloured quads in world space. A sprite becomes one quad in
 * its object's plane, while lines and trails are first gathered as points with a width and colour,
 * then built by one shared routine into a ribbon that faces the eye. Only the trail keeps points
 * between frames: its late update adds and expires them, and describing it just reads them.
 */
#include "engine/render/FlatRenderers.h"

#include "engine/frame/Time.h"
#include "engine/render/SceneGeometry.h"

namespace engine {

namespace {

/// As a share of its distance. Otherwise, a line that passes the eye would hide the picture.
constexpr float thickestLine = 0.05f;

struct BandPoint {
    Vector3 position;
    float width;
    Color color;
};

/// Adds the points where pieces pass closest to the eye, so that they can be thin there.
void AddClosestPoints(std::vector<BandPoint>& points, const Vector3& eye) {
    // Runs backwards, so that an insertion shifts only points already handled and the indices
    // still to come stay right.
    for (size_t i = points.size() - 1; i > 0; --i) {
        const BandPoint &from = points[i - 1], &to = points[i];
        const Vector3 way = to.position - from.position;
        const float t = glm::dot(eye - from.position, way) / glm::dot(way, way);
        // Two equal points give 0 / 0. The negated test skips that NaN too, where t <= 0 || t >= 1
        // would let it through.
        if (!(t > 0 && t < 1)) continue;
        const BandPoint closest{from.position + way * t, Lerp(from.width, to.width, t), Lerp(from.color, to.color, t)};
        points.insert(points.begin() + ptrdiff_t(i), closest);
    }
}

/// The newest last. Neighbouring pieces share their edge, so that bends stay closed, unless the band turns back there.
void AddBand(SceneGeometry& scene, const Renderer& renderer, std::vector<BandPoint> points) {
    // Must come first: for an empty band, points.size() - 1 would wrap around below.
    if (points.size() < 2) return;
    scene.BeginQuads(renderer, points[points.size() / 2].position);
    const Vector3& eye = scene.view.position;
    AddClosestPoints(points, eye);
    const size_t last = points.size() - 1;
    // Pieces are numbered by their end point, from 1 to last. The side is at right angles to both
    // the piece and the line of sight, which turns the ribbon's face to the eye.
    const auto sideOf = [&](size_t piece) {
        const Vector3 &from = points[piece - 1].position, &to = points[piece].position;
        return Normalized(glm::cross(to - from, to - eye));
    };
    // The offset from point i to one edge. Both ends of the band have a single piece, so the
    // clamped indices make before and after equal there. The piece matters only where the band
    // turns back, since the two sides would then nearly cancel out.
    const auto edgeAt = [&](size_t i, size_t piece) {
        const Vector3 before = sideOf(std::max<size_t>(i, 1)), after = sideOf(std::min(i + 1, last));
        const bool turnsBack = glm::dot(before, after) < 0;
        const Vector3 side = turnsBack ? sideOf(piece) : Normalized(before + after);
        // A width of 0.2 seen from 1 metre is cut to 0.05, so the edge lies 0.025 from the middle.
        return side * std::min(points[i].width, Distance(points[i].position, eye) * thickestLine) * 0.5f;
    };
    for (size_t i = 1; i <= last; ++i) {
        const BandPoint &from = points[i - 1], &to = points[i];
        const Vector3 edge = edgeAt(i - 1, i), next = edgeAt(i, i);
        // Counts points, not metres, including the inserted ones: of 5 points, the second piece
        // spans 0.25 to 0.5.
        float v = float(i - 1) / float(last), w = float(i) / float(last);
        uint32_t fromColor = from.color.Packed(), toColor = to.color.Packed();
        scene.AddQuad({{from.position - edge, {0, v}, fromColor},
                       {to.position - next, {0, w}, toColor},
                       {to.position + next, {1, w}, toColor},
                       {from.position + edge, {1, v}, fromColor}});
    }
}

}  // namespace

void SpriteRenderer::Describe(SceneGeometry& scene) const {
    if (!sprite || !sprite->image) return;
    const SceneObject& object = Object();
    const Image& image = *sprite->image;
    // A size of 200 by 100 at 100 pixels per metre gives 1 by 0.5, half of a quad of 2 by 1.
    Vector2 half = sprite->Size() / pixelsPerMetre * 0.5f;
    Vector2 whole(image.width, image.height);
    Area part = sprite->part.Width() > 0 ? sprite->part : Area{Vector2(0), whole};
    Vector2 low = part.min / whole, high = part.max / whole;

    uint32_t packed = color.Packed();
    scene.BeginQuads(*this, object.Position(), sprite->image);
    // The part's low y belongs to the bottom edge, so v is flipped: a part from 0 to 0.25 of the
    // height runs from v = 1 at the bottom to 0.75 at the top.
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
    AddBand(scene, *this, std::move(points));
}

// Old points expire even when nothing is emitted, so that a trail cut off still fades out.
void TrailRenderer::OnLateUpdate() {
    double now = Time::Now();
    while (!_points.empty() && now - _points.front().time > seconds) _points.pop_front();
    if (!isEmitting) return;
    const Vector3& position = Object().Position();
    if (_points.empty() || Distance(_points.back().position, position) >= minDistance) {
        _points.push_back({position, now});
    }
}

// Without clearing, an object enabled again elsewhere would draw a band from its old place to the
// new one.
void TrailRenderer::OnDisable() {
    Clear();
    Renderer::OnDisable();
}

void TrailRenderer::Describe(SceneGeometry& scene) const {
    std::vector<BandPoint> points;
    auto add = [&](const Vector3& position, double time) {
        // 0 for the newest point and near 1 for the oldest: with 0.5 seconds, a point 0.1 seconds
        // old has 0.2.
        float age = static_cast<float>((Time::Now() - time) / seconds);
        points.push_back({position, Lerp(startWidth, endWidth, age), Lerp(startColor, endColor, age)});
    };
    for (const Point& point : _points) add(point.position, point.time);
    // Joins the band to the object itself, which may have moved up to minDistance since the last
    // stored point.
    if (isEmitting) add(Object().Position(), Time::Now());
    // A new trail would start with a blunt end, right in front of the shooter's camera.
    if (!points.empty()) points.front().width = endWidth;
    AddBand(scene, *this, std::move(points));
}

}  // namespace engine
