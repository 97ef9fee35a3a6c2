// What moves on the minigun's models: its aiming pose in first person, its barrel in third.
#pragma once

#include "game/weapons/views/thirdperson/WeaponModelTPS.h"

class MinigunRemote;
namespace WeaponSpace {
class Minigun;
}

class MinigunAiming : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _targetNormal;
    engine::Ref<engine::SceneObject> _targetAiming;
    engine::Ref<engine::SceneObject> _model;  ///< moves between those two poses
    float _speedExitTheAiming = 0.5f;         ///< seconds back to the normal pose

    void Init(WeaponSpace::Minigun& minigun);

    void OnUpdate() override;

private:
    void Blend(const engine::SceneObject& from, const engine::SceneObject& to, float share);

    engine::Ref<WeaponSpace::Minigun> _minigun;
    bool _isAiming = false;
    float _exitProgress = 1;
};

class MinigunModelTPS : public GumModelTPS {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _barrel;
    float _barrelRotationSpeed = 20;  ///< degrees a frame, at full speed

    void Init(Weapon& weapon) override;

    void OnUpdate() override;

private:
    engine::Ref<WeaponSpace::Minigun> _minigun;
    engine::Ref<MinigunRemote> _minigunRemote;
};
