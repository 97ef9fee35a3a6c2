/*
 * Evaluates a path by mapping 0..1 to a segment and a position inside it, then passing the
 * segment's two points and the handles between them to a Bézier function. GetPoint and
 * GetFirstDerivative share that mapping in Evaluate. The neighbours in Connect mode are reached
 * through PointAt, so the evaluation itself needs no special cases. SetLineToSpline samples the
 * result into a line, and has to be called again after the path changes.
 */
#include "game/world/effects/PathCurve.h"

#include "engine/Engine.h"
#include "engine/render/FlatRenderers.h"

using namespace engine;

Vector3 Bezier::GetPoint(Point p0, Point p1, Point p2, Point p3, float t) {
    t = std::clamp(t, 0.f, 1.f);
    const float u = 1 - t;
    // The weights add up to 1; at t = 0.5 they are 1/8, 3/8, 3/8 and 1/8.
    return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
}

Vector3 Bezier::GetFirstDerivative(Point p0, Point p1, Point p2, Point p3, float t) {
    t = std::clamp(t, 0.f, 1.f);
    const float u = 1 - t;
    return 3 * u * u * (p1 - p0) + 6 * u * t * (p2 - p1) + 3 * t * t * (p3 - p2);
}

void PathGuidePoint::MoveTo(const Vector3& position) {
    using enum PathPoint::GuidePointState;
    Object().SetPosition(position);
    SceneObject& other = (&*_point->_backGuide == this ? _point->_forwardGuide : _point->_backGuide)->Object();
    const Vector3 middle = _point->Position(), opposite = middle - position, own = other.Position() - middle;
    // Each constraint picks its part separately. With the point at the origin, this handle moved
    // to (2, 0, 0) and the other at (0, 0, -1), the other goes to (-2, 0, 0) if both are fixed,
    // (-1, 0, 0) if only the direction is, and (0, 0, -2) if only the distance is.
    const Vector3 direction = Normalized(_point->_direction == Fixed ? opposite : own);
    other.SetPosition(middle + direction * Length(_point->_distance == Fixed ? opposite : own));
}

PathPoint& PathCurve::AddPoint(const Vector3& localPosition, const Vector3& forwardGuide) {
    SceneObject& object = SceneObject::Create("Point", &Object());
    object.SetLocalPosition(localPosition);
    auto& point = object.Add<PathPoint>();
    const auto addGuide = [&](const char* name, const Vector3& offset) -> PathGuidePoint& {
        SceneObject& guide = SceneObject::Create(name, &object);
        guide.SetLocalPosition(offset);
        return guide.Add<PathGuidePoint>([&](PathGuidePoint& handle) { handle._point = point; });
    };
    // Opposite offsets of equal length satisfy the constraints that a new point has by default.
    point._backGuide = addGuide("Back Guide", -forwardGuide);
    point._forwardGuide = addGuide("Forward Guide", forwardGuide);
    _points.push_back(point);
    return point;
}

Vector3 PathCurve::GetPoint(float t) const { return Evaluate(t, Bezier::GetPoint); }
Vector3 PathCurve::GetFirstDerivative(float t) const { return Evaluate(t, Bezier::GetFirstDerivative); }

int PathCurve::CountSegments() const {
    if (_mode != Mode::Connect) return SgmentCount();
    // Each neighbour adds the segment that leads to it: 3 points with both neighbours make 4
    // segments.
    return int(_points.size()) - 1 + bool(_connectBefore) + bool(_connectAfter);
}

/// Counted along the path, with the points of other curves that it begins and ends at.
const PathPoint& PathCurve::PointAt(int index) const {
    // With a curve before, index 0 is its last point and the own points start at 1. Without one
    // the index is not shifted.
    if (_mode == Mode::Connect && _connectBefore && --index < 0) return _connectBefore->LastPoint();
    if (index < int(_points.size())) return *_points[index];
    // Only the end of the last segment gets here, in Loop mode or with a curve after. In Normal
    // mode the indices stop at the last own point.
    return _mode == Mode::Loop ? FirstPoint() : _connectAfter->FirstPoint();
}

Vector3 PathCurve::Evaluate(float t, decltype(Bezier::GetPoint) function) const {
    if (_points.size() < 2) {
        Log::Error("The path cannot consist of less than 2 points");
        return Zero;
    }
    const int segments = CountSegments();
    const float along = (t > 0 ? std::min(t, 1.f) : 0) * float(segments);
    // For 4 segments, t = 0.6 is 2.4 along: segment 2 at 0.4. At t = 1 the limit gives segment 3
    // at 1, rather than a segment 4 that doesn't exist.
    const int segment = std::min(int(along), segments - 1);
    const PathPoint &from = PointAt(segment), &to = PointAt(segment + 1);
    return function(from.Position(), from.ForwardGuidePosition(), to.BackGuidePosition(), to.Position(),
                    along - float(segment));
}

void SetLineToSpline::UpdateLine() {
    _line->isInWorldSpace = false;
    _line->positions.clear();
    // One position more than there are pieces, so that both ends of the path are included.
    for (int i = 0; i <= _srgmentCount; ++i) {
        _line->positions.push_back(_line->Object().PointToLocal(_spline->GetPoint(float(i) / float(_srgmentCount))));
    }
}
