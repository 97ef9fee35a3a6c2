/*
 * Copies the projection settings late in the frame, and does nothing until a target is set.
 */
#include "game/character/camera/CopyCameraSettings.h"

void CopyCameraSettings::OnLateUpdate() {
    if (!_targetCamera) return;
    // Source() is the camera that is written to.
    const engine::Ref<engine::Camera> camera = Source();
    camera->isOrthographic = _targetCamera->isOrthographic;
    camera->orthographicSize = _targetCamera->orthographicSize;
    camera->fieldOfView = _targetCamera->fieldOfView;
}
