/*
 * Shows, sounds and places portals. PortalModel draws the image, plays the opening and turns a
 * teleport of the local player into a network action, whose OnVoidAction brings back the teleport
 * sound. PortalGunOwnerPortal joins such a model to a PlayerPortal and a mouse indicator that it
 * rescales in each update. Its Init must run before the indicator is scaled, as it records the
 * starting size.
 */
#include "game/weapons/views/effects/Portals.h"

#include "engine/device/DeviceProfile.h"
#include "engine/math/Random.h"
#include "engine/render/FlatRenderers.h"
#include "engine/render/cameras/Camera.h"
#include "game/audio/SoundEffectsController.h"
#include "game/base/inhouse/FrameShare.h"
#include "game/world/interaction/NetworkInteractable.h"
#include "game/world/zones/PlayerPortal.h"

using namespace engine;

// PortalModel

void PortalModel::OnCreate() {
    if (auto interactable = Object().GetInParents<NetworkInteractableObject>()) Listen(*interactable);
    if (auto portal = Object().GetInParents<PlayerPortal>()) {
        portal->OnPlayerEnterEvent.Subscribe(*this, [this] { SendTeleportingAudio(); });
        portal->OnPlayerReleaseEvent.Subscribe(*this, [this] { OnPlayerTeleport(); });
    }
}

void PortalModel::Listen(NetworkInteractableObject& interactable) {
    // The first interactable stays. OnCreate and SetNetworkIndex can both lead here, and a second
    // subscription would double the sound.
    if (_networkInteractable) return;
    _networkInteractable = interactable;
    interactable.OnVoidAction.Subscribe(*this, [this] { PlayTeleportingAudio(); });
}

void PortalModel::SetNetworkIndex(int index) {
    // Without an interactable among the parents, one is added to the object here, so the index
    // always has a place to go.
    if (!_networkInteractable) Listen(Object().GetOrAdd<NetworkInteractableObject>());
    _networkInteractable->SetIndex(index);
}

void PortalModel::SetImage(SpriteRef sprite) {
    if (sprite) _portalModel->sprite = std::move(sprite);
}

void PortalModel::SetActivePortal(SpriteRef sprite, bool isOwner) {
    static int lastIndex = 0;
    SetImage(std::move(sprite));
    // The counter is shared by all models. If the fifth opening is another player's, it gets order
    // 5; if it is the player's own, 2005.
    _portalModel->sortingOrder = ++lastIndex + (isOwner ? 2000 : 0);
    if (auto sounds = SoundEffectsController::Instance()) sounds->PlayAudio(_soundShowSetting, Object().Position());

    // An opening still under way has to stop, or two animations would write the same scale. The
    // link to the lifetime token also ends the new one with the component.
    _ctsShowAnimation.Cancel();
    _ctsShowAnimation = CancellationSource::Linked({LifetimeToken()});
    ShowAnimation(_ctsShowAnimation.Token()).Forget();
}

Task<> PortalModel::ShowAnimation(CancellationToken token) {
    for (float size = 0; size < 1; size += FrameShare(_showAnimationTime)) {
        _scaleCenter->SetLocalScale(Vector3(size));
        co_await NextFrame(token);
    }
    // The loop stops short of full size: in steps of 0.3 it shows 0, 0.3, 0.6 and 0.9, so 1 is set
    // here.
    _scaleCenter->SetLocalScale(One);
}

void PortalModel::PlayTeleportingAudio() {
    if (auto sounds = SoundEffectsController::Instance()) sounds->PlayAudio(_teleportingSetting, Object().Position());
}

void PortalModel::OnPlayerTeleport() {
    // Played locally without a position, in addition to the network action. Entering a portal
    // sends the action alone.
    if (auto sounds = SoundEffectsController::Instance()) sounds->PlayLocalAudio(_teleportingSetting);
    SendTeleportingAudio();
}

void PortalModel::SendTeleportingAudio() {
    if (_networkInteractable) _networkInteractable->TriggerVoidAction();
}

// PortalGunOwnerPortal

void PortalGunOwnerPortal::Init() {
    // OnUpdate multiplies this stored size and not the current one, so the growth doesn't build up
    // from frame to frame.
    _indicatorScaleStart = _mouseIndicator->WorldScale();
    SetActive(false);
    _mouseIndicator->SetActive(!DeviceProfile::Current().IsPhone());
}

void PortalGunOwnerPortal::SetActive(bool enabled) {
    Object().SetActive(enabled);
    // SetupPortal switches on the object but leaves _portal alone, so the teleporting part is
    // switched here.
    _portal->SetActive(enabled);
}

void PortalGunOwnerPortal::Link(PortalGunOwnerPortal& other) { _portal->Link(other._portal); }

void PortalGunOwnerPortal::SetupPortal(int index, const Vector3& position, const Vector3& normal, SpriteRef sprite) {
    _index = index;
    // Portals that overlap on a wall must not lie in one plane.
    Object().SetPose(position + normal * Random::Shared().Range(0.01f, 0.02f), LookRotation(normal));
    Object().SetActive(true);
    // The model plays its opening sound at its own position, so the pose has to be set by now.
    _model->SetActivePortal(std::move(sprite), true);
}

void PortalGunOwnerPortal::OnUpdate() {
    auto camera = Camera::Main();
    if (!camera) return;
    const float distance = Distance(Object().Position(), camera->Object().Position());
    // With a reference distance of 5 and a scale factor of 0.5, a camera 15 away gives (3 - 1) *
    // 0.5 + 1 = 2. Up to 5 away the factor stays 1. The reference distance must not be 0.
    const float factor = std::max(0.0f, distance / _referenceDistance - 1) * _distanceScaleFactor + 1;
    Vector3 scale = _indicatorScaleStart * factor;
    scale.x = _index == 1 ? -std::abs(scale.x) : std::abs(scale.x);  // mirrored, it shows the right button
    _mouseIndicator->SetLocalScale(scale);
}
