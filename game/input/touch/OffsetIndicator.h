// A trail of dots from where a finger began to where it is, which grows towards the finger.
#pragma once

#include "engine/ui/Picture.h"

class OffsetIndicator : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<engine::Picture>> _points;  ///< children of one rectangle
    float _maxDistance = 20;                            ///< between two dots, in pixels of an unscaled canvas
    float _minScale = 0.5f;                             ///< of the first dot
    float _minAlpha = 0.2f;                             ///< at the start
    float _alphaDistanceScale = 3;                      ///< after how many such distances a dot is opaque

    /// Points on the screen.
    void Activate(const engine::Vector2& start, const engine::Vector2& end);
    void Deactivate() { Object().SetActive(false); }
};
