/*
 * Draws a full-screen scope picture and ties it to the rifle's aiming. AddScope puts an Animator,
 * a ScopeFade and a SniperRifleScope on one child of the model. The animator's "IsAiming" drives
 * both sides: the controller goes from Lowered to Raised, and ScopeFade shows the picture. The
 * canvas is made at the first aim and lives outside the model, so ScopeFade has to hide and
 * destroy it itself.
 */
#include "content/weapons/ScopePicture.h"

#include "content/pictures/PaintedImage.h"
#include "content/ui/MenuParts.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "game/base/inhouse/FrameShare.h"

using namespace engine;

namespace {

// In seconds. Both the fade and the "Raise" clip take this long, which keeps the picture in step
// with the full-aim event.
constexpr float raiseTime = 0.12f;
constexpr float lens = 1080;  // as high as the screen

/// Clear in the middle, darker towards the rim, black around it.
const std::shared_ptr<const Image>& LensImage() {
    static const std::shared_ptr<const Image> image = Content::PaintCentered(384, [](Vector2 point) {
        const float radius = Length(point);
        // The first term darkens gently, the second closes the rim: next to nothing at radius 0.5,
        // about 0.48 at 0.93, and over 1 at 0.95, which min cuts to black.
        const float shade = 0.6f * std::pow(radius / 0.95f, 10.0f) + std::max(0.0f, radius - 0.93f) * 25;
        return Color::Black.WithAlpha(std::min(shade, 1.0f));
    });
    return image;
}

Picture& AddPart(SceneObject& screen, const Vector2& middle, const Vector2& size, const Color& color = Color::Black) {
    return Content::AddPlate(screen, "Part", Placement::At(Anchor::Center, middle, size), color, 0);
}

CanvasGroup& MakePicture() {
    Canvas& canvas = Canvas::Create("Scope", {1920, 1080}, -10);  // under the HUD
    canvas.receivesPointers = false;
    SceneObject& screen = canvas.Object();
    AddPart(screen, {0, 0}, {lens, lens}, Color::White).SetImage(LensImage());
    for (float side : {-1.0f, 1.0f}) {
        // The plate's centre is at 1618 and half its width is 1080, so it begins at 538, 2 inside
        // the lens edge at 540. Without that overlap a gap could show. The plates reach far past
        // 1920 by 1080 to cover screens of other shapes.
        AddPart(screen, {side * (lens * 1.5f - 2), 0}, {2 * lens, lens});
        AddPart(screen, {0, side * (lens * 1.5f - 2)}, {5 * lens, 2 * lens});
        // Heavy posts that lead to the fine cross, and dots along it.
        AddPart(screen, {side * 390, 0}, {280, 9});
        AddPart(screen, {0, side * 390}, {9, 280});
        // Marks at 50, 100, 150 and 200; the posts begin at 250.
        for (float offset = 50; offset < 250; offset += 50) {
            AddPart(screen, {side * offset, 0}, {2, 16});
            AddPart(screen, {0, side * offset}, {16, 2});
        }
    }
    AddPart(screen, {0, 0}, {lens, 2});
    AddPart(screen, {0, 0}, {2, lens});
    // The corner radius is half the size, which makes the plate a round dot.
    AddPart(screen, {0, 0}, {7, 7}, Color::Rgb(0xFF3030)).plate.radius = 3.5f;
    // One group on the canvas's root fades all the parts with a single alpha.
    return screen.Add<CanvasGroup>();
}

/// Fades the picture in with the animator's "IsAiming". It goes at once, since the rifle is back in the same frame. It
/// lies on the screen, so it cannot be a child of the model.
class ScopeFade : public Component {
public:
    // Set by the scene
    Ref<Animator> _animator;

    void OnLateUpdate() override {
        const bool isAiming = _animator->GetBool("IsAiming");
        // Does nothing while lowered and already hidden, so no canvas is made before the first
        // aim. When aiming ends, Show(0) runs once.
        if (isAiming || _opacity > 0) Show(isAiming ? MoveTowards(_opacity, 1, FrameShare(raiseTime)) : 0);
    }
    void OnDisable() override {
        // OnLateUpdate can't hide the picture once this is disabled. The check avoids making a
        // canvas just to hide it.
        if (_picture) Show(0);
    }
    void OnDestroy() override {
        if (_picture) _picture->Object().Destroy();
    }

private:
    void Show(float opacity) {
        if (!_picture) _picture = MakePicture();
        _picture->alpha = _opacity = opacity;
        // At 0 the canvas is switched off, not just transparent.
        _picture->Object().SetActive(opacity > 0);
    }

    Ref<CanvasGroup> _picture;
    float _opacity = 0;
};

std::shared_ptr<const AnimationController> ScopeController() {
    auto isAiming = [](const Animator& animator) { return animator.GetBool("IsAiming"); };
    auto raise = MakeClip({.name = "Raise", .length = raiseTime, .events = {{0.99f, "A_SetFullAim", true}}});
    return std::make_shared<AnimationController>(AnimationController{
        .bones = {},
        .parameters = {{"IsAiming", AnimationParameterType::Bool}},
        .layers = {{.name = "Scope",
                    .states = {{"Lowered", nullptr, {{.to = "Raised", .when = isAiming, .seconds = 0}}},
                               {"Raised", raise, {{.to = "Lowered", .when = std::not_fn(isAiming), .seconds = 0}}}}}}});
}

}  // namespace

SniperRifleScope& Content::AddScope(SceneObject& model) {
    // Made once and shared by the scopes.
    static const auto controller = ScopeController();
    SceneObject& object = SceneObject::Create("Scope picture", &model);
    Animator& animator = object.Add<Animator>([](Animator& added) { added.controller = controller; });
    object.Add<ScopeFade>()._animator = animator;
    SniperRifleScope& scope = object.Add<SniperRifleScope>();
    scope._animator = animator;
    return scope;
}
