// Small components that animate or switch the things of a scene.
#pragma once

#include "engine/draw/Color.h"
#include "engine/math/Curve.h"
#include "engine/scene/SceneObject.h"

#include <optional>

namespace engine {
class MeshRenderer;
class ParticleSystem;
}  // namespace engine

/// Moves its object's scale to and fro between the one it began with and another.
class Scaling : public engine::Component {
public:
    // Set by the scene
    engine::Vector3 _otherScale{1};
    float _speed = 1;  ///< units of scale per second

    void SetOtherScale(const engine::Vector3& otherScale) { _otherScale = otherScale; }
    void Reset();

    void OnCreate() override { _startScale = Object().LocalScale(); }
    void OnUpdate() override;

private:
    std::optional<engine::Vector3> _startScale;
    bool _goToOther = false;
};

/// Lets all meshes below its object glow red for a moment.
class Blink : public engine::Component {
public:
    // Set by the scene
    float _time = 0.5f;
    engine::Curve _speedT = engine::Curve::Linear(0, 1, 1, 0);  ///< the strength over the flash

    /// Restarts if already playing.
    void StartBlink() { StartBlink(_time); }
    void StartBlink(float time);
    void SetEmissionColorMaterial(const engine::Color& color);

    void OnCreate() override;

private:
    engine::Routine Flash(float time);

    std::vector<engine::Ref<engine::MeshRenderer>> _meshes;
};

class ShellEjector : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> shellSystem;

    /// One casing.
    void Emit();
};

/// Groups of objects that are switched together.
class SwitcjActiveObjects : public engine::Component {
public:
    struct Set {
        std::vector<engine::Ref<engine::SceneObject>> objects;
    };

    // Set by the scene
    std::vector<Set> _sets;

    void SetActive(int index, bool enabled);
    void Activate(int index) { SetActive(index, true); }
    void Deactivate(int index) { SetActive(index, false); }
};

/// Cycles the particle effect of its object through all hues.
class ColorProektorChange : public engine::Component {
public:
    // Set by the scene
    float hueSpeed = 0.2f;  ///< turns per second
    float _transparencyColor = 0.2f;

    void OnStart() override;
    void OnUpdate() override;

private:
    engine::Ref<engine::ParticleSystem> _particleSystem;
    float _hue = 0;
};
