// Animates the local player's body as it is seen from outside, and hides its head when the camera comes too close.
#pragma once

#include "game/character/OwnerController.h"
#include "game/character/animation/AnimationOutside.h"
#include "game/character/camera/CameraOutsideController.h"

class AnimationControllerOutside : public engine::Component {
public:
    // Set by the scene. An AnimationOutside is on the same object.
    engine::Ref<CameraOutsideController> _cameraOutsideController;
    engine::Ref<engine::SceneObject> _headModel;  ///< may be missing
    float _hideHeadRange = 0;                     ///< hide the head when the camera is this close

    void Init(OwnerController& body);

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

protected:
    virtual void UpdateMotion();

    engine::Ref<OwnerController> _body;
    engine::Ref<AnimationOutside> _animationOutside;

private:
    void FollowCamera(float distance) { ShowHead(distance > _hideHeadRange); }
    void ShowHead(bool isShown);

    bool _isHeadShown = true;
    bool _isTossed = false;
};
