/*
 * Hangs the scene's main camera under this object, stacks the additional cameras on it, and
 * answers queries about sight and the active audio listener. OnCreate registers the instance
 * first, then catches up with what was there earlier: enabled view executors join, and a listener
 * override already in force is applied.
 */
#include "game/character/camera/PlayerCamera.h"

#include "engine/Engine.h"
#include "engine/physics/Physics.h"
#include "engine/render/Occluder.h"
#include "engine/scene/Scenes.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/character/camera/CameraViewExecutor.h"
#include "game/character/camera/CopyCameraSettings.h"
#include "game/character/camera/OverrideAudioListener.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

static constexpr auto& Registered = InstanceSlot<PlayerCamera>;

Ref<PlayerCamera> PlayerCamera::Instance() { return Registered(); }

// A place behind the camera or exactly beside it gives a dot product of zero or less and counts as
// unseen. The edges of the screen are not tested, so a place outside the picture but in front can
// still pass.
bool PlayerCamera::Sees(const Vector3& place) {
    static const LayerMask walls = WeaponSpace::Expandings::CombatEnvironmentMask() & ~Layers::Mask({"Ignore Player"});
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return false;
    const Vector3& eye = camera->Object().Position();
    if (glm::dot(place - eye, camera->Object().Forward()) <= 0) return false;
    return !Occluder::IsBetween(eye, place) && !Physics::Linecast(eye, place, walls);
}

void PlayerCamera::OnCreate() {
    Registered() = *this;
    Ref<Camera> main = Camera::Main();
    main->Object().SetParent(&Object(), false);
    main->Object().SetLocalPose(Zero, Identity);
    for (auto& additional : _additionalCameras) {
        additional->SetTargetCamera(main);
        main->stack.push_back(additional->Source());
    }
    // In a networked room the body may be there before the scene.
    for (auto& executor : Scenes::FindAll<CameraViewExecutor>()) {
        if (executor->IsActiveAndEnabled()) executor->Join();
    }
    if (auto listener = OverrideAudioListener::ActiveListener()) SetOverrideAudioListener(listener);
}

void PlayerCamera::AddObject(SceneObject& object) {
    object.SetParent(&Object());
    object.SetPose(Object().Position(), Identity);
}

Ref<AudioListener> PlayerCamera::AudioListener() const {
    return _overrideAudioListener ? _overrideAudioListener : _audioListener;
}

void PlayerCamera::SetOverrideAudioListener(Ref<engine::AudioListener> listener) {
    // A null listener clears the override and switches the camera's own listener back on, so the
    // two don't listen at once.
    _overrideAudioListener = listener;
    if (_audioListener) _audioListener->SetEnabled(!listener);
}
