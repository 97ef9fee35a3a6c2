/*
 * Translates screen positions and view directions into what the agent reads, and takes its
 * pictures. Pixels count y from the bottom and the agent counts it from the top, so AddPlace flips
 * y and IsBefore puts the larger y first.
 */
#include "game/testing/bridge/BridgeScreen.h"

#include "engine/draw/ImageFile.h"
#include "engine/math/Rounding.h"
#include "engine/render/Graphics.h"
#include "engine/tasks/Waits.h"

#include <cmath>

using engine::Screen;
using engine::Vector2;

std::string BridgeScreen::Size() { return fmt::format("{:.0f}x{:.0f}", Screen::Width(), Screen::Height()); }

bool BridgeScreen::Contains(const Vector2& pixel) {
    return pixel.x >= 0 && pixel.y >= 0 && pixel.x <= Screen::Width() && pixel.y <= Screen::Height();
}

// On a 1280x720 screen the pixel (320, 540) becomes x 0.25 and y 1 - 0.75 = 0.25.
void BridgeScreen::AddPlace(engine::Json& to, const Vector2& pixel) {
    to["x"] = engine::RoundToEven(double(pixel.x) / Screen::Width(), 3);
    to["y"] = engine::RoundToEven(1 - double(pixel.y) / Screen::Height(), 3);
}

// Rows are fixed bands, so y 25 and 35 share band 2 and are ordered by x, while 36 starts band 3
// and comes first. A plain "closer than 12 pixels" test would not be transitive, which std::sort
// requires.
bool BridgeScreen::IsBefore(const Vector2& a, const Vector2& b) {
    constexpr float SameRowPixels = 12;
    const float rowA = std::floor(a.y / SameRowPixels), rowB = std::floor(b.y / SameRowPixels);
    return rowA != rowB ? rowA > rowB : a.x < b.x;
}

engine::Json BridgeScreen::Angles(const engine::Transform& view) {
    const engine::Vector3 forward = view.Forward();
    const double yaw = glm::degrees(std::atan2(forward.x, forward.z));
    const double pitch = glm::degrees(std::atan2(forward.y, std::hypot(forward.x, forward.z)));
    return {{"yaw", engine::RoundToEven(yaw, 1)}, {"pitch", engine::RoundToEven(pitch, 1)}};
}

engine::Task<BridgeResponse> BridgeScreen::Screenshot(BridgeArgs args) {
    const float scale = std::clamp(args.Float("scale", 0.5f), 0.1f, 1.f);
    const int quality = std::clamp(args.Int("quality", 70), 10, 100);
    // The frame has to be drawn completely before it is captured.
    co_await engine::EndOfFrame(args.Cancellation);
    engine::Image image = engine::Graphics::Capture();
    if (image.pixels.empty()) throw BridgeException("рисовать не на чем: нет графического устройства", 500);
    const int width = std::max(1, engine::RoundToInt(image.width * scale));
    // The lower bound of 1 keeps a very flat image from being scaled to nothing.
    const int height = std::max(1, engine::RoundToInt(image.height * scale));
    if (width != image.width) image = engine::Scaled(image, width, height);
    co_return BridgeResponse::Binary("image/jpeg", engine::EncodeJpeg(image, quality));
}
