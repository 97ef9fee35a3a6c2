// The view of the local player: takes the main camera of the scene over, decides on its field of view and on the ear
// that hears.
#pragma once

#include "engine/audio/AudioListener.h"
#include "engine/render/Camera.h"
#include "game/character/camera/CameraViewController.h"

class CopyCameraSettings;

class PlayerCamera : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<CopyCameraSettings>> _additionalCameras;  ///< drawn on top, in this order
    engine::Ref<engine::AudioListener> _audioListener;

    /// The newest one; none without a player.
    static engine::Ref<PlayerCamera> Instance();

    CameraViewController& ViewController() { return _viewController; }
    void Reset() { _viewController.Reset(); }

    /// Puts it under the camera's holder, at its origin and turned as the world is.
    void AddObject(engine::SceneObject& object);

    /// The ear that is in use.
    engine::Ref<engine::AudioListener> AudioListener() const;
    /// Another ear in place of the camera's; none gives it back.
    void SetOverrideAudioListener(engine::Ref<engine::AudioListener> listener);

    void OnCreate() override;
    void OnLateUpdate() override { _viewController.Update(); }

private:
    CameraViewController _viewController;
    engine::Ref<engine::AudioListener> _overrideAudioListener;
};
