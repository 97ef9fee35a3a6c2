// The local player's body, in the lobby and in matches: movement, damage, skin and sounds. The mode's controller sits
// on the same object, calls Init and feeds it input.
#pragma once

#include "game/character/health/PlayerHealth.h"
#include "game/character/motion/MotionController.h"
#include "game/world/zones/SurfaceManager.h"

class CharacterSkinSetterTPS;
class OwnerSoundsController;

class OwnerController : public engine::Component {
public:
    // Set by the scene. A CharacterCapsule is on the same object.
    engine::Ref<OwnerSoundsController> _soundsController;
    std::vector<engine::Ref<CharacterSkinSetterTPS>> _skinSetters;
    MotionController _motionController;

    /// Once. The transforms follow before the first frame.
    void Init();
    void SetTransforms(engine::SceneObject& horizontal, engine::SceneObject& vertical, engine::SceneObject& body) {
        _motionController.SetMotionObjects(horizontal, vertical, body);
    }

    ::MotionIndicators& MotionIndicators() { return _motionController.Indicators; }
    ::PlayerHealth& PlayerHealth() { return _playerHealth; }
    ::SurfaceManager& SurfaceManager() { return _surfaceManager; }
    bool IsAlive() const { return _playerHealth.IsAlive(); }

    // What the player wants
    void SetInputMotion(const InputMotion& input) { _motionController.SetInputMotion(input); }
    void SetInputRotation(const InputRotation& input) { _motionController.Rotate.SetInput(input); }
    /// Weapons take it away while they are used.
    void SetRunPermission(bool isAllowed);
    /// The zoom factor; look sensitivity is divided by it. 1 or less means no zoom.
    void SetRotationSensitivityMultiplier(float zoom) {
        _motionController.Rotate.SetSensitivityMultiplier(1 / std::max(zoom, 1.f));
    }
    /// Aim assist. Ignored while the body is dead or held.
    void ApplyAutoRotation(const engine::Vector2& delta);

    // What happens to the body
    int AddSpeedCorrectionParameter(float multiplier) {
        return _motionController.Move.AddSpeedCorrectionParameter(multiplier);
    }
    void RemoveSpeedCorrectionParameter(int index) { _motionController.Move.RemoveSpeedCorrectionParameter(index); }
    void KnockBack(const engine::Vector3& velocity, bool isOverrideForce);
    void Dash(const engine::Vector3& direction, float distance, float time) {
        _motionController.Dash(direction, distance, time);
    }
    void ForceSetPosition(const engine::Vector3& position, float bodyYaw, float headPitch) {
        _motionController.Teleport(position, bodyYaw, headPitch);
    }
    void Respawn(const engine::Vector3& position, float bodyYaw, float headPitch);
    /// Restores full health, standing pose, zero velocity and the default view.
    void Reset();

    void ApplayDamage(const Damage& damage);
    void TakeDamage(const Damage& damage, const engine::Vector3& dealerPosition);
    void RestoreHealth(float amount) { _playerHealth.RestoreHealth(amount); }
    void StartRegenHealth(float delay) { _playerHealth.StartRegenHealth(delay); }
    void SetSkin(const std::string& key);

    engine::Event<> OnDieEvent;
    engine::Event<> OnDestroyEvent;
    engine::Event<const Damage&> OnApplayDamageEvent;
    engine::Event<const Damage&, const engine::Vector3&> OnTakeDamageEvent;  ///< with where it came from
    engine::Event<const std::string&> OnChangeSkin;

    void OnUpdate() override;
    void OnDestroy() override;

private:
    void LeadCamera();
    void ShowRun(bool isRun);
    void Die();

    ::PlayerHealth _playerHealth;
    ::SurfaceManager _surfaceManager;
    double _weaponUseTime = -1;
    bool _isWideningLater = false;
};
