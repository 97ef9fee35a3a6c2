// Shows a blurred snapshot of a camera's view as a backdrop.
#pragma once

#include "engine/render/cameras/Camera.h"
#include "engine/ui/Picture.h"

class CameraToUI : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Camera> _sourceCamera;
    engine::Ref<engine::Picture> _rawImage;
    float _blure = 20;  ///< blur strength; 0 for none

    static constexpr const char* BlurShaderName = "Custom/StochasticBlur";
    static constexpr int BlurDownscale = 2;

    void CaptureFrame();
    void ReleaseFrame();

    void OnCreate() override;
    void OnDestroy() override { ReleaseFrame(); }

private:
    engine::MaterialRef _blurMaterial;  ///< null without the shader
};
