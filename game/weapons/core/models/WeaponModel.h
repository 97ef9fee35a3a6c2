// A weapon's visual model: wears its skin, is shown and hidden with it, and falls to the ground when its holder dies.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "game/base/inhouse/AddrUsageHandle.h"
#include "game/base/terms/IWeaponId.h"

namespace engine {
class Collider;
class Rigidbody;
}  // namespace engine
class Weapon;
class WeaponProjectileSkin;
class WeaponSkinSetter;
struct WeaponSkinData;

class WeaponModel : public engine::Component, public engine::AnimationEventHandler {
public:
    // Set by the scene
    std::vector<engine::Ref<WeaponSkinSetter>> _skinSetters;
    engine::Ref<engine::Rigidbody> _rigidbody;    ///< the part that falls; may be absent
    engine::Ref<engine::SceneObject> _container;  ///< where that part returns to
    engine::Ref<engine::SceneObject> _attackPoint;

    engine::SceneObject& AttackPoint() const { return *_attackPoint; }
    bool IsDroped() const { return _isDroped; }

    /// After the weapon's own Init. Every subscription that a model makes ends with the model.
    virtual void Init(Weapon& weapon);
    /// The last skin that was asked for wins. Until it is loaded the model keeps its look.
    void SetSkin(const IWeaponId& id);

    virtual void OnSwitchActiveHandler(bool enabled);
    virtual void SetActiveDrop(bool enabled);
    /// The whole model, its dropped part included; not just this component.
    virtual void Destroy();
    void PlayAudio(const std::string& soundKey) { OnInvokeSpecialSoundEvent.Raise(soundKey); }

    void OnDestroy() override;
    bool OnAnimationEvent(std::string_view name, const engine::AnimationArgument& argument) override;

    engine::Event<bool> OnSwitchActiveEvent;
    engine::Event<WeaponModel&, bool> OnSwitchEnableModelEvent;
    engine::Event<const std::string&> OnInvokeSpecialSoundEvent;

protected:
    /// Only colliders that were enabled at creation are ever enabled. A held weapon must not block shots.
    void SwitchColliders(bool enabled);

    engine::Ref<Weapon> _weapon;
    AddrUsageHandle<WeaponSkinData> _skinData;

private:
    engine::Task<> LoadSkin(IWeaponId id, engine::CancellationToken token);
    void GiveSkinToWeapon();

    engine::CancellationSource _skinLoadCts;
    engine::Ref<WeaponProjectileSkin> _projectileSkin;
    std::optional<std::vector<engine::Ref<engine::Collider>>> _colliders;
    bool _isDroped = false;
};
