// Launches the local player who steps on it, and plays the sound for the whole room.
#pragma once

#include "game/audio/AudioSourceProxy.h"
#include "game/world/interaction/NetworkInteractable.h"
#include "game/world/zones/TriggerZone.h"

class JumpPad : public engine::Component {
public:
    // Set by the scene
    float _tossHeight = 5;                           ///< along the pad's up direction, without a landing point
    engine::Ref<engine::SceneObject> _landingPoint;  ///< may be missing
    float _trajectoryClearance = 2.2f;               ///< of the arc above the higher of its ends
    engine::Ref<AudioSourceProxy> _audio;            ///< may be missing
    engine::Ref<NetworkInteractableObject> _networkInteractableObject;
    std::vector<engine::Ref<TriggerZone>> _zones;

    void SetNetworkIndex(int32_t index) { _networkInteractableObject->SetIndex(index); }
    void SetTossHeight(float height) { _tossHeight = height; }

    /// Compensates for this horizontal drag per second.
    engine::Vector3 GetVelocity(const engine::Vector3& position, float horizontalDrag) const;
    void PlayAudio();

    void OnCreate() override;

private:
    bool LiesOnSomething() const;
    void Jump(const TriggerZone::ColliderRef& collider);
};
