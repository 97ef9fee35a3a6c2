// Flat renderers in the world: sprites, lines and trails.
#pragma once

#include "engine/draw/Gradient.h"
#include "engine/draw/Sprite.h"
#include "engine/render/Renderer.h"

#include <deque>

namespace engine {

class SpriteRenderer : public Renderer {
public:
    // Set by the scene
    SpriteRef sprite;
    Color color = Color::White;
    float pixelsPerMetre = 100;

    void Describe(SceneGeometry& scene) const override;
};

/// A camera-facing ribbon through points.
class LineRenderer : public Renderer {
public:
    // Set by the scene
    std::vector<Vector3> positions;
    bool isInWorldSpace = true;
    float startWidth = 0.1f;
    float endWidth = 0.1f;
    float widthMultiplier = 1;
    Color startColor = Color::White;
    Color endColor = Color::White;

    void Describe(SceneGeometry& scene) const override;
};

/// Follows its object with a line that vanishes behind it.
class TrailRenderer : public Renderer {
public:
    // Set by the scene
    float seconds = 0.5f;      ///< how long each point is seen
    float minDistance = 0.1f;  ///< between two points, in metres
    float startWidth = 0.1f;
    float endWidth = 0;
    Color startColor = Color::White;
    Color endColor = Color::White.WithAlpha(0);
    bool isEmitting = true;

    void Clear() { _points.clear(); }

    /// A new object misses LateUpdate in its first frame, and may be far away by the next.
    void OnStart() override { OnLateUpdate(); }
    void OnLateUpdate() override;
    void OnDisable() override;
    void Describe(SceneGeometry& scene) const override;

private:
    struct Point {
        Vector3 position;
        double time;
    };
    std::deque<Point> _points;  ///< the oldest first
};

}  // namespace engine
