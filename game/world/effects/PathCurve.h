// Smooth paths through points of a scene, made of cubic Bézier segments.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class LineRenderer;
}

/// The parameter is clamped to 0..1.
struct Bezier {
    using Point = const engine::Vector3&;

    static engine::Vector3 GetPoint(Point p0, Point p1, Point p2, Point p3, float t);
    static engine::Vector3 GetFirstDerivative(Point p0, Point p1, Point p2, Point p3, float t);
};

class PathPoint;

/// A handle of a point: the path is drawn towards it.
class PathGuidePoint : public engine::Component {
public:
    // Set by the scene
    engine::Ref<PathPoint> _point;

    /// Also moves the point's other handle, as far as the point's constraints link the two.
    void MoveTo(const engine::Vector3& position);
};

class PathPoint : public engine::Component {
public:
    enum class GuidePointState { Fixed = 0, Free = 1 };

    // Set by the scene
    GuidePointState _direction = GuidePointState::Fixed;  ///< the handles stay on one line through the point
    GuidePointState _distance = GuidePointState::Fixed;   ///< and equally far from it
    engine::Ref<PathGuidePoint> _backGuide;
    engine::Ref<PathGuidePoint> _forwardGuide;

    engine::Vector3 Position() const { return Object().Position(); }
    engine::Vector3 BackGuidePosition() const { return _backGuide->Object().Position(); }
    engine::Vector3 ForwardGuidePosition() const { return _forwardGuide->Object().Position(); }
};

class PathCurve : public engine::Component {
public:
    enum class Mode { Normal = 0, Loop = 1, Connect = 2 };

    // Set by the scene
    Mode _mode = Mode::Normal;
    engine::Ref<PathCurve> _connectBefore;  ///< these two count in Connect mode, and may be missing
    engine::Ref<PathCurve> _connectAfter;
    std::vector<engine::Ref<PathPoint>> _points;

    /// Builds a point below this object, with its forward handle that far from it and the other one opposite.
    PathPoint& AddPoint(const engine::Vector3& localPosition, const engine::Vector3& forwardGuide);

    // From 0 to 1, split evenly between segments regardless of length. In world space.
    engine::Vector3 GetPoint(float t) const;
    engine::Vector3 GetFirstDerivative(float t) const;

    float GetSgmentLength() const { return 1.f / float(CountSegments()); }
    int SgmentCount() const { return int(_points.size()) - (_mode == Mode::Normal ? 1 : 0); }
    const PathPoint& FirstPoint() const { return *_points.at(0); }
    const PathPoint& LastPoint() const { return *_points.at(_points.size() - 1); }

private:
    int CountSegments() const;
    const PathPoint& PointAt(int index) const;
    engine::Vector3 Evaluate(float t, decltype(Bezier::GetPoint) function) const;
};

/// Lays a line along a path.
class SetLineToSpline : public engine::Component {
public:
    // Set by the scene
    int _srgmentCount = 10;
    engine::Ref<engine::LineRenderer> _line;
    engine::Ref<PathCurve> _spline;

    void UpdateLine();
};
