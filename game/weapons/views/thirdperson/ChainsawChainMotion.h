// Runs the chain of a chainsaw's model, in either view: slowly while it idles, fast while it cuts.
#pragma once

#include "engine/render/Renderer.h"

class Weapon;
class WeaponModel;

class ChainsawChainMotion : public engine::Component {
public:
    static constexpr float IdleSpeed = 5, AttackSpeed = 27;  ///< cycles a second

    /// Only the first call counts. The chain is every blend shape whose name ends in "SawRotate".
    void Init(WeaponModel& model, Weapon& weapon);

    void OnLateUpdate() override;
    void OnDisable() override;

private:
    struct ChainShape {
        engine::Ref<engine::SkinnedMeshRenderer> renderer;
        int index;
    };

    std::vector<ChainShape> _shapes;
    engine::Ref<WeaponModel> _model;
    engine::Ref<Weapon> _weapon;
    bool _attacking = false;
    double _attackUntil = 0;  ///< a replica only reports the start of a swing
    float _phase = 0;
};
