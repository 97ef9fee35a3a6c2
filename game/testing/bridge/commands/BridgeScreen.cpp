/*
 * Converts between the engine's screen, where y grows upwards, and what the agent is told:
 * fractions from the top left corner, lists in reading order, angles in degrees and JPEG
 * screenshots. CenterOf produces the pixel that Contains, TouchedAt and AddPlace take. No state is
 * kept between calls.
 */
#include "game/testing/bridge/commands/BridgeScreen.h"

#include "engine/draw/ImageFile.h"
#include "engine/math/Rounding.h"
#include "engine/render/Graphics.h"
#include "engine/tasks/Waits.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/events/EventSystem.h"
#include "game/ui/FullInputPassthrough.h"

#include <cmath>

using engine::Screen;
using engine::Vector2;

std::string BridgeScreen::Size() { return fmt::format("{:.0f}x{:.0f}", Screen::Width(), Screen::Height()); }

bool BridgeScreen::Contains(const Vector2& pixel) {
    return pixel.x >= 0 && pixel.y >= 0 && pixel.x <= Screen::Width() && pixel.y <= Screen::Height();
}

// Only y is flipped. On a 1280x720 screen the pixel (320, 540) becomes x 0.25 and y 1 - 0.75 =
// 0.25.
void BridgeScreen::AddPlace(engine::Json& to, const Vector2& pixel) {
    to["x"] = engine::RoundToEven(double(pixel.x) / Screen::Width(), 3);
    to["y"] = engine::RoundToEven(1 - double(pixel.y) / Screen::Height(), 3);
}

// Rows are fixed bands of 12 pixels, higher ones first: y 719 and 709 share band 59 and go by x,
// while 707 falls into band 58. Comparing the distance between two heights instead would not be
// transitive, and std::sort needs an order that is.
bool BridgeScreen::IsBefore(const Vector2& a, const Vector2& b) {
    constexpr float SameRowPixels = 12;
    const float rowA = std::floor(a.y / SameRowPixels), rowB = std::floor(b.y / SameRowPixels);
    return rowA != rowB ? rowA > rowB : a.x < b.x;
}

Vector2 BridgeScreen::CenterOf(const engine::SceneObject& widget) {
    const engine::Camera* camera = engine::Canvas::Of(widget)->Root().ViewCamera().Get();
    // Starts from lowest() because a float's min() is a tiny positive number, which would spoil
    // the box for corners at negative pixels.
    Vector2 min{std::numeric_limits<float>::max()}, max{std::numeric_limits<float>::lowest()};
    for (const auto& corner : widget.Get<engine::Rectangle>()->WorldCorners()) {
        const Vector2 pixel = engine::Rectangle::WorldToScreen(corner, camera);
        min = glm::min(min, pixel);
        max = glm::max(max, pixel);
    }
    return (min + max) / 2.f;
}

engine::PointerHit BridgeScreen::TouchedAt(const Vector2& pixel) {
    std::vector<engine::PointerHit> hits;
    if (engine::EventSystem::Current()) engine::Canvas::RaycastAll(pixel, hits);
    // Takes the first hit in the raycast's order that doesn't carry FullInputPassthrough. Without
    // an event system the list stays empty, and so does the result.
    for (const engine::PointerHit& hit : hits) {
        if (!hit.object->Get<FullInputPassthrough>()) return hit;
    }
    return {};
}

// The direction needn't have unit length, as only ratios matter: (1, 0, 1) gives yaw 45 and pitch
// 0.
Vector2 BridgeScreen::YawPitch(const engine::Vector3& direction) {
    return glm::degrees(
        Vector2(std::atan2(direction.x, direction.z), std::atan2(direction.y, std::hypot(direction.x, direction.z))));
}

engine::Json BridgeScreen::Angles(const engine::Transform& view) {
    const Vector2 angles = YawPitch(view.Forward());
    return {{"yaw", engine::RoundToEven(double(angles.x), 1)}, {"pitch", engine::RoundToEven(double(angles.y), 1)}};
}

// The arguments are taken by value because the coroutine outlives the caller's statement once it
// waits for the end of the frame.
engine::Task<BridgeResponse> BridgeScreen::Screenshot(BridgeArgs args) {
    const float scale = std::clamp(args.Float("scale", 0.5f), 0.1f, 1.f);
    const int quality = std::clamp(args.Int("quality", 70), 10, 100);
    co_await engine::EndOfFrame(args.Cancellation);
    engine::Image image = engine::Graphics::Capture();
    if (image.pixels.empty()) throw BridgeException("рисовать не на чем: нет графического устройства", 500);
    // At least one pixel is kept: a height of 4 at scale 0.1 would otherwise round to 0.
    const int width = std::max(1, engine::RoundToInt(image.width * scale));
    const int height = std::max(1, engine::RoundToInt(image.height * scale));
    if (width != image.width) image = engine::Scaled(image, width, height);
    co_return BridgeResponse::Binary("image/jpeg", engine::EncodeJpeg(image, quality));
}
