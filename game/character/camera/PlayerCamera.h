// The local player's view: takes over the scene's main camera and controls its field of view and audio listener.
#pragma once

#include "engine/audio/AudioListener.h"
#include "engine/render/cameras/Camera.h"
#include "game/character/camera/CameraViewController.h"

class CopyCameraSettings;

class PlayerCamera : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<CopyCameraSettings>> _additionalCameras;  ///< drawn on top, in this order
    engine::Ref<engine::AudioListener> _audioListener;

    /// The newest one; none without a player.
    static engine::Ref<PlayerCamera> Instance();

    /// Whether no wall or smoke is between the main camera and this place. Falling bodies and weapons don't count.
    static bool Sees(const engine::Vector3& place);

    CameraViewController& ViewController() { return _viewController; }
    void Reset() { _viewController.Reset(); }

    /// Parents it to the camera holder, at its origin and world-aligned.
    void AddObject(engine::SceneObject& object);

    /// The active audio listener.
    engine::Ref<engine::AudioListener> AudioListener() const;
    /// Overrides the camera's listener; null restores it.
    void SetOverrideAudioListener(engine::Ref<engine::AudioListener> listener);

    void OnCreate() override;
    void OnLateUpdate() override { _viewController.Update(); }

private:
    CameraViewController _viewController;
    engine::Ref<engine::AudioListener> _overrideAudioListener;
};
