// Marks around the crosshair that point to where the damage came from, one for each place, and fade.
#pragma once

#include "engine/math/Curve.h"
#include "engine/scene/Template.h"
#include "engine/ui/Picture.h"

class OwnerController;

class DamageIndicatorPoint : public engine::Component {
public:
    // Set by the scene
    float _visibilityTime = 1;
    engine::Curve _transparencyCurve;  ///< over normalised play time
    engine::Ref<engine::Picture> _indicatorImage;

    void Init(OwnerController& player);
    void Play(const engine::Vector3& position);
    void Restart() { Show(0); }
    void Stop();

    bool IsActive() const { return _isActive; }
    const engine::Vector3& LookPosition() const { return _lookPosition; }
    engine::Event<DamageIndicatorPoint&> OnRelease;

    void OnUpdate() override;
    void OnDisable() override { Stop(); }

private:
    void Show(float progress);

    engine::Ref<OwnerController> _player;
    engine::Vector3 _lookPosition{0};
    float _progress = 0;
    bool _isActive = false;
};

class DamageDirectionIndicator : public engine::Component {
public:
    // Set by the scene
    const engine::Template* _damageIndicatorPrefab = nullptr;  ///< has a DamageIndicatorPoint
    engine::Ref<engine::SceneObject> _pointsContainer;

    /// Requires the player to exist.
    void OnStart() override;

private:
    void Create();
    void Point(const engine::Vector3& source);
    void StopAll();

    engine::Ref<OwnerController> _playerController;
    std::vector<engine::Ref<DamageIndicatorPoint>> _ready;
    std::vector<engine::Ref<DamageIndicatorPoint>> _used;
};
