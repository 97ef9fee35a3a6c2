/*
 * Builds the pieces that the shop's pages share, from line icons and fitted canvases to cards and
 * preview stands. The builders attach components to the objects they are given and fill in the
 * fields through which the game's shop classes drive them. MakeCard puts a catalogue card together
 * from the smaller builders. The card sprites, the frame and the locked material are created once
 * and shared, so changing one of them shows wherever it is used.
 */
#include "content/shop/ShopParts.h"

#include "content/pictures/IconPen.h"
#include "content/pictures/PaintedImage.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "game/base/inhouse/Rotate.h"
#include "game/shop/CataloguePage.h"
#include "game/shop/ShopPreview.h"
#include "game/shop/offers/AdAvailability.h"

namespace Content::ShopParts {

using namespace engine;
using IconPen::Arc;

// An inner list is one stroke. A closed outline has to repeat its first point, as the bag does
// with {22, 66}. A value without a case gives no strokes.
static std::vector<IconPen::Line> LinesOf(ShopIcon icon) {
    switch (icon) {
        case ShopIcon::Bag: return {{{22, 66}, {78, 66}, {85, 12}, {15, 12}, {22, 66}}, Arc({50, 68}, 18, -90, 90)};
        case ShopIcon::Shirt:
            return {{{37, 86}, {8, 70}, {17, 50}, {29, 55}, {29, 13}, {71, 13}, {71, 55}, {83, 50}, {92, 70}, {63, 86}},
                    Arc({50, 86}, 13, 90, 270)};
        case ShopIcon::Coins: return {Arc({38, 40}, 28), Arc({62, 60}, 28, -45, 150), {{38, 31}, {38, 49}}};
        case ShopIcon::Gift:
            return {{{14, 64}, {86, 64}, {86, 12}, {14, 12}, {14, 64}},
                    {{50, 64}, {50, 12}},
                    Arc({37, 77}, 12),
                    Arc({63, 77}, 12)};
    }
    return {};
}

const SpriteRef& IconOf(ShopIcon icon) { return IconPen::Cached(icon, LinesOf); }

SceneObject& AddCanvas(SceneObject& parent, const char* name, int layer) {
    Canvas& canvas = ui.Screen(name, layer, &parent);
    // Matches the axis with the smaller scale, so that the other one gets more units than the
    // reference and not fewer. With a reference of 1920 by 1080, a screen of 2400 by 1080 has
    // scales of 1.25 and 1: the height is matched and the canvas becomes 2400 units wide.
    const auto fit = [&canvas] {
        const Vector2 scale = Screen::Size() / canvas.referenceSize;
        canvas.matchHeight = scale.y < scale.x ? 1 : 0;
        canvas.Fit();
    };
    Screen::Changed().Subscribe(canvas, fit);
    // Fits the present size now instead of waiting for the next change.
    fit();
    return canvas.Object();
}

SpriteRef RoundedSprite(const Color& color, float lineWidth) {
    constexpr int size = 32;
    constexpr float radius = 14;
    const auto image = PaintImage(size, [&](Vector2 pixel) {
        const Vector2 fromMiddle = glm::abs(pixel - size / 2.f);
        // How far the pixel lies inside the rounded edge: 14 in the centre, 0 halfway along a
        // side, about -5.8 at the square's corner. The cover fades from 1 to 0 over half a pixel
        // on either side of the edge, which keeps the curve smooth.
        const float depth = radius - Length(glm::max(fromMiddle - (size / 2.f - radius), Vector2(0)));
        float cover = std::clamp(depth + 0.5f, 0.f, 1.f);
        // An outline fades again on its inner side: with a width of 4 the cover is 1 at depth 3.5
        // and 0 at 4.5.
        if (lineWidth > 0) cover *= std::clamp(lineWidth - depth + 0.5f, 0.f, 1.f);
        return color.WithAlpha(color.a * cover);
    });
    // Borders of 14 keep the corners in shape and leave 4 of the 32 pixels to stretch.
    return std::make_shared<Sprite>(Sprite{.image = image, .border = Vector4(radius)});
}

Picture& MakeButton(SceneObject& object, const Vector2& size, const Color& color) {
    Rectangle::Of(object).SetPlace(Placement::Sized(size.x, size.y));
    auto& plate = object.Add<Picture>();
    plate.color = color;
    plate.plate = {.radius = 14, .bottomShade = {0.78f, 0.78f, 0.84f, 1}};
    auto& button = object.Add<PushButton>([&](PushButton& made) { made.targetGraphic = plate; });
    ui.theme.finishControl(object, ButtonLook::Quiet);
    SetSound(button, AudioUiController::UiSoundType::Choose);
    return plate;
}

static Picture& AddStretched(SceneObject& card, const SpriteRef& sprite, const Placement& place) {
    Picture& picture = AddSign(card, sprite, place);
    picture.keepsAspect = false;
    return picture;
}

Picture& AddFrame(SceneObject& card) {
    static const auto& frame = *new SpriteRef(RoundedSprite(Style::Selected, 4));
    return AddStretched(card, frame, Placement::Fill());
}

SceneObject& AddPadlock(SceneObject& card) {
    return AddSign(card, Icon::Lock, Placement::At(Anchor::TopLeft, {4, -4}, {24, 24})).Object();
}

const MaterialRef& LockedMaterial() {
    static const auto& material = *new MaterialRef(std::make_shared<Material>());
    material->SetFloat(ShaderProperty(Graphic::Saturation), 0.75f);
    return material;
}

void MakeCard(Shop::CatalogueCard& card, SceneObject& root) {
    static const auto& sprites = *new std::array{
        RoundedSprite(Color::Clear), RoundedSprite(Color::White, 4), RoundedSprite(Color::Black.WithAlpha(0.3f)),
        RoundedSprite(Color::Rgb(0x30245C)), RoundedSprite(Color::Rgb(0x2F9147))};
    const auto& [noFrame, lockedFrame, panel, lockedPanel, ownedPanel] = sprites;
    // Has to come first, since the next line fetches the push button that this adds.
    MakeButton(root, {0, 0}, Style::Card);
    card._button = root.Get<PushButton>();
    card._image = AddSign(root, SpriteRef(), Placement::Fill({16, 62, 16, 12}));
    card._namePanel = AddStretched(root, panel, Placement::Side(Anchor::Bottom, 60));
    card._nameSelectOffSprite = lockedPanel;
    card._nameSelectOnSprite = ownedPanel;
    card._textName = AddCardName(card._namePanel->Object());
    card._frame = AddFrame(root);
    // AddFrame gives the frame its selected look. The exchange saves that sprite for selection and
    // puts the clear one in its place, so a new card shows no frame.
    card._frameSelectOnSprite = std::exchange(card._frame->sprite, noFrame);
    card._frameSelectOffSprite = lockedFrame;
    card._lockIcon = AddPadlock(root);
    card._saturationMaterial = LockedMaterial();
}

Rotate& AddSpinner(SceneObject& parent, const Placement& place) {
    static const auto& arc = *new SpriteRef(IconPen::Draw({Arc({50, 50}, 36, 0, 270)}));
    return AddSign(parent, arc, place).Object().Add<Rotate>([](Rotate& spin) { spin._rotateVelocity = {0, 0, -360}; });
}

SceneObject& AddSpaces(Shop::CataloguePage& page, SceneObject& canvas) {
    page._loadingSpace = AddSpinner(canvas).Object();
    page._loadedSpace = AddArea(canvas, "Page", Placement::Fill({Margin, Margin, Margin, 0}));
    return *page._loadedSpace;
}

PreviewStand& AddStand(SceneObject& page, Camera& camera, SceneObject& area, float yaw) {
    SceneObject& stand = SceneObject::Create("Stand", &page);
    SceneObject& pivot = SceneObject::Create("Pivot", &stand);
    // Dragging turns the pivot. The swinging object is a child of it, so the two motions add up.
    stand.Add<ShopRotateObj>([&](ShopRotateObj& drag) { drag._weaponMocelRotateCenter = pivot; });
    return stand.Add<PreviewStand>([&](PreviewStand& made) {
        made._camera = camera;
        made._area = Rectangle::Of(area);
        made._swinging = SceneObject::Create("Swing", &pivot);
        // Relative to the camera, so the model shows the viewer the same side whichever way the
        // showroom faces: a camera at 40 and a yaw of 100 give 140.
        made._yaw = camera.Object().EulerAngles().y + yaw;
    });
}

RewardAdButton& GreyWithoutAd(PushButton& button) {
    return button.Object().Add<RewardAdButton>([&](RewardAdButton& made) { made._button = button; });
}

}  // namespace Content::ShopParts
