// The strokes around the crosshair that confirm a hit: they jump in from outside, tilted to one side and the other in
// turn.
#pragma once

#include "engine/math/Curve.h"
#include "engine/ui/Picture.h"

class HitMarker : public engine::Component {
public:
    // Set by the scene
    engine::Curve _transparencyCurve;  ///< opacity over normalised play time
    float _visibilityTime = 0.5f;
    engine::Ref<engine::SceneObject> _markerPartsContainer;
    std::vector<engine::Ref<engine::Picture>> _markerParts;
    engine::Color _markerColor;
    engine::Color _markerColorDie;
    engine::Curve _distanceCurve;  ///< how far the strokes have come, and the marker has turned back
    engine::Curve _rotationCurve;
    float _startDistance = 20;
    float _endDistance = 10;
    float _maxRandomRotation = 10;  ///< degrees

    /// Restarts the animation; uses another colour for a kill.
    void Play(bool die);
    /// Compensates for a screen that is not 1920 by 1080.
    void RecalculateResolution();

    void OnEnable() override { Show(1); }
    void OnUpdate() override;

private:
    void Show(float progress);

    engine::Color _currentColor;
    float _progress = 1;
    float _startZAngle = 0;
    float _sign = 1;
};
