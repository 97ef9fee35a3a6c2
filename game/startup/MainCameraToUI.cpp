/*
 * Renders the main camera into an image when enabled, shows it on the object's picture and takes
 * it off again when disabled. OnCreate prepares the blur material; without one, because _blure
 * isn't positive or the shader is missing, the still is shown sharp and in full size.
 */
#include "game/startup/MainCameraToUI.h"

#include "engine/draw/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"

using namespace engine;

void MainCameraToUI::OnCreate() {
    _rawImage = Object().Get<Picture>();
    if (_blure <= 0) return;
    if (const Shader* shader = Shader::Find(BlurShaderName)) {
        _blurMaterial = std::make_shared<Material>(shader);
    } else {
        Log::Error("Shader {} was not found", BlurShaderName);
    }
}

void MainCameraToUI::OnEnable() {
    const auto camera = Camera::Main();
    if (!camera || !_rawImage) return;
    const int share = _blurMaterial ? BlurDownscale : 1;
    // Integer division can reach 0 on a tiny screen, as 3 / 4 does, so each side is at least 1.
    auto still = std::make_shared<Image>(Image{.width = std::max(int(Screen::Width()) / share, 1),
                                               .height = std::max(int(Screen::Height()) / share, 1)});
    Graphics::Render(*camera, *still);
    if (_blurMaterial) {
        static const int blurSize = ShaderProperty("_BlurSize"), sampleCount = ShaderProperty("_SampleCount");
        _blurMaterial->SetFloat(blurSize, _blure * 0.5f);
        // The cast drops the fraction: a _blure of 3 gives a size of 1.5 and 4 samples, from 4.5.
        _blurMaterial->SetInt(sampleCount, int(_blure * 1.5f));
        // The blur reads one image while it writes the other, so it needs a second one of the same
        // size.
        auto blurred = std::make_shared<Image>(Image{.width = still->width, .height = still->height});
        Graphics::Copy(still, *blurred, *_blurMaterial);
        still = blurred;
    }
    _rawImage->SetImage(still);
}

void MainCameraToUI::OnDisable() {
    if (_rawImage) _rawImage->SetImage(nullptr);
}
