/*
 * Switches the animator, the bodies with their parts, and the parts of the living in opposite
 * directions, then throws the fallen body.
 */
#include "game/character/death/RagdollSwitcher.h"

#include "engine/Engine.h"

using namespace engine;

void RagdollSwitcher::SwitchActice(bool enabled) {
    _ctsSwitching.Cancel();
    _ctsSwitching = CancellationSource::Linked({LifetimeToken()});
    DelaySwitchActiceCoroutine(enabled, _ctsSwitching.Token()).Forget();
    if (!enabled) _discarding = Zero;
}

Task<> RagdollSwitcher::DelaySwitchActiceCoroutine(bool enabled, CancellationToken token) {
    // A model that was shown just now gets a frame to take its pose.
    if (enabled) co_await NextFrame(token);
    if (_animator) {
        // A disabled animator means that the body was a ragdoll, whose limbs physics has moved.
        if (!enabled && !_animator->IsEnabled()) _animator->ReturnToRest();
        _animator->SetEnabled(!enabled);
    }
    for (const auto& body : _rigidbodies) {
        body->SetKinematic(!enabled);
        body->SetEnabled(enabled);
    }
    for (const auto& part : _parts) part->SetEnabled(enabled);
    for (const auto& part : _partsOfTheLiving) part->SetEnabled(!enabled);
    if (!enabled) co_return;
    // Comes last, since kinematic bodies ignore velocity; a direction of length 1 gives 8 by
    // default.
    for (const auto& body : _rigidbodies) body->AddVelocity(_discarding * _discardingForceScale);
}
