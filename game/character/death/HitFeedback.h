// What floats above a body that the local player hits: the damage as a number, and a sign of its death.
#pragma once

#include "engine/math/Curve.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/base/terms/Damage.h"

class PathCurve;
class Unit;

/// Hits add up in one number until it has gone.
class TextDMG : public engine::Component {
public:
    // Set by the scene
    engine::Ref<Unit> _unit;  ///< a training unit whose damage it shows by itself; may be missing
    engine::Ref<engine::Label> _textDmg;
    engine::Ref<engine::SceneObject> _textContainer;
    engine::Ref<PathCurve> _path;
    float _scalecoeff = 0.9f;  ///< the text's scale is this to the power of its distance from the camera
    bool _useIntegers = true;
    float _time = 1;
    // Over normalised play time: the number's path position, rotation and shrink
    engine::Curve _speedT;
    engine::Curve _rotateT;
    engine::Curve _scaleT;
    engine::Color _critColor{1, 0, 0, 1};

    void UpdateDmg(const Damage& damage);

    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override { _accumulatedDmg = 0; }

private:
    engine::Routine Animate();

    engine::Color _normalColor;
    float _accumulatedDmg = 0;
};

class EnemyDieEffect : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _image;
    engine::Ref<PathCurve> _path;
    float _time = 1;
    // Over normalised play time
    engine::Curve _speedCurve;
    engine::Curve _transparencyCurve;
    engine::Curve _scaleCurve;

    /// Restarts if already playing.
    void Play();

    void OnUpdate() override;
    /// Being drawn over solids, it would tell of deaths behind walls.
    void OnLateUpdate() override;

private:
    engine::Routine Animate();
};
