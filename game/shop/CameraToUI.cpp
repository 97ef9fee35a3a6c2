/*
 * Renders the source camera into an image, blurs it if wanted and hands it to a picture, which
 * shows it until ReleaseFrame clears it.
 */
#include "game/shop/CameraToUI.h"

#include "engine/draw/Screen.h"
#include "engine/render/Graphics.h"

using namespace engine;

void CameraToUI::OnCreate() {
    if (const Shader* shader = Shader::Find(BlurShaderName)) {
        _blurMaterial = std::make_shared<Material>(shader);
    } else {
        Log::Error("Shader {} was not found", BlurShaderName);
    }
}

void CameraToUI::CaptureFrame() {
    if (!_sourceCamera || !_rawImage) return;
    // A missing shader or a strength of 0 gives a sharp picture at full size; otherwise 1920x1080
    // shrinks to 960x540.
    const bool isBlurred = _blure > 0 && _blurMaterial;
    const int divisor = isBlurred ? BlurDownscale : 1;
    const Image blank{.width = std::max(int(Screen::Width()) / divisor, 1),
                      .height = std::max(int(Screen::Height()) / divisor, 1)};
    const auto still = std::make_shared<Image>(blank);
    Graphics::Render(*_sourceCamera, *still);
    if (!isBlurred) return _rawImage->SetImage(still);

    static const int blurSize = ShaderProperty("_BlurSize"), sampleCount = ShaderProperty("_SampleCount");
    _blurMaterial->SetFloat(blurSize, _blure * 0.5f);
    // At the default strength of 20 the size is 10 and the count is 30.
    _blurMaterial->SetInt(sampleCount, int(_blure * 1.5f));
    // The blur reads one image while it writes the other.
    const auto blurred = std::make_shared<Image>(blank);
    Graphics::Copy(still, *blurred, *_blurMaterial);
    _rawImage->SetImage(blurred);
}

void CameraToUI::ReleaseFrame() {
    if (_rawImage) _rawImage->SetImage(nullptr);
}
