// A training dummy: it flashes when hit, can be frozen, falls as a ragdoll and stands up again.
#pragma once

#include "game/base/inhouse/Timer.h"
#include "game/world/training/Unit.h"

class AimRig;
class Blink;
class CharacterSkinSetterTPS;
class HitBlink;
class IceBlockEffectRemote;
class RagdollSwitcher;
namespace engine {
class Animator;
class Renderer;
}  // namespace engine

/// A dummy in a block of ice takes no hits.
class MannequinFreezeController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _iceBlockModel;
    engine::Ref<IceBlockEffectRemote> _iceBlockEffectRemote;

    void Init(HitBoxesOwner& owner);
    bool IsFrozen() const { return _isFrozen; }
    /// Freezes for `time` real seconds. Does nothing if already frozen.
    void FreezeIntoIceBlock(float time);
    void Unfreeze();

    void OnCreate() override;

private:
    engine::Ref<HitBoxesOwner> _hitBoxesOwner;
    bool _startHitBoxesActive = true;
    bool _isFrozen = false;
    Timer _timerIceBlock;
};

class Mannequin : public Unit {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _mannequinObject;
    engine::Ref<HitBlink> _hitBlink;
    engine::Ref<MannequinFreezeController> _freezeController;
    engine::Ref<RagdollSwitcher> _ragdollSwitcher;
    engine::Ref<Blink> _blink;
    bool _useStaticPose = true;  ///< one that doesn't patrol is not animated

    MannequinFreezeController& FreezeController() const { return *_freezeController; }
    /// False until the first reset.
    bool IsAlive() const { return _isAlive; }
    void SetAlive(bool enabled);

    void BeAttacked(const AttackResult& attack) override;
    void Reset() override;

    void OnCreate() override;
    void OnEnable() override;

private:
    void OnDie() override;
    engine::Routine ResetLater();

    engine::Ref<engine::Animator> _staticAnimator;
    engine::Ref<AimRig> _staticRig;
    engine::Vector3 _lastAttackPoint{0};
    bool _isAlive = false;
};

/// Draws a dummy as one mesh in place of its parts, until it gets a skin.
class MannequinCombinedMesh : public engine::Component {
public:
    using Renderers = std::vector<engine::Ref<engine::Renderer>>;

    void Initialize(Renderers sources, engine::Ref<engine::Renderer> combined,
                    engine::Ref<CharacterSkinSetterTPS> skinSetter, engine::Ref<HitBlink> hitBlink);
    void RestoreSources();

    void OnStart() override;

private:
    Renderers _sources;
    engine::Ref<engine::Renderer> _combined;
    engine::Ref<HitBlink> _hitBlink;
    engine::Subscription _skinChanging;
    bool _sourcesRestored = false;
};
