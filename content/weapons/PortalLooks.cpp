/*
 * Paints the portal pictures pixel by pixel and assembles the two portal templates from them.
 * AddModel makes what both templates share: the picture on a child object and the two sounds. The
 * owner's template adds the passage with its entry zone and a mouse icon. AddModel leaves the
 * sprite unset; the sprites are in the skin data that DefaultSkin paints once and shares.
 */
#include "content/weapons/PortalLooks.h"

#include "content/pictures/IconPen.h"
#include "content/places/Buildings.h"
#include "content/sounds/OneShot.h"
#include "engine/render/FlatRenderers.h"
#include "game/skins/WeaponSkinData.h"
#include "game/weapons/views/effects/Portals.h"
#include "game/world/zones/PlayerPortal.h"

using namespace engine;

namespace {

// At 80 pixels per metre the picture is 1.65 m wide and 2.5 m high.
constexpr int width = 132, height = 200;  // of the picture
constexpr float pixelsPerMetre = 80;      // a player fits through

// 1 at the middle, about 0.37 at halfWidth to either side, and close to 0 from twice that
// distance.
float Bell(float x, float middle, float halfWidth) {
    return std::exp(-(x - middle) * (x - middle) / (halfWidth * halfWidth));
}

/// A dark whirl inside a burning rim. The radius is 1 at the edge of the picture.
Color WhirlAt(const Vector2& point, const Color& glow) {
    const float angle = std::atan2(point.y, point.x);
    // The angle is multiplied by whole numbers, here and for the arms, so the wobble meets itself
    // where atan2 jumps from pi to -pi. A fraction would leave a seam there.
    const float radius = Length(point) + 0.008f * std::sin(9 * angle) + 0.006f * std::sin(17 * angle + 1);
    constexpr float rim = 0.84f;
    // Three arms; the radius term turns them into spirals.
    const float arms = 0.5f + 0.5f * std::sin(3 * angle + 14 * radius);
    const float depth = std::min(1.0f, radius / rim);
    Color color = Lerp(Color::Rgb(0x05060D), glow, depth * depth * (0.3f + 0.55f * arms) + Bell(radius, rim, 0.1f));
    if (radius > rim) color = glow;
    color = Lerp(color, Color::White, 0.75f * Bell(radius, rim, 0.025f));
    // Opaque up to the rim, then fading: at radius 1 the alpha is about 0.01, so the edge of the
    // picture doesn't show as a cut.
    return color.WithAlpha(radius > rim ? Bell(radius, rim, 0.075f) : 1);
}

SpriteRef Whirl(const Color& glow) {
    auto image = std::make_shared<Image>(Image{width, height, {}});
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Takes the centre of the pixel and scales each axis by its own size, from about
            // -0.992 to 0.992 across. The round whirl so becomes an oval that fills the picture.
            const Vector2 point = (Vector2(x, y) + 0.5f) / Vector2(width, height) * 2.0f - 1.0f;
            image->pixels.push_back(WhirlAt(point, glow).Packed());
        }
    }
    return std::make_shared<Sprite>(Sprite{"Portal", image, {}, Vector4(0)});
}

/// A mouse with one button filled: the left one, as seen from the portal's front.
const SpriteRef& MouseIcon() {
    static const SpriteRef icon = [] {
        // Two half circles one after the other; repeating the first point closes the outline.
        IconPen::Line outline = IconPen::Arc({50, 62}, 28, -90, 90);
        for (const Vector2& point : IconPen::Arc({50, 38}, 28, 90, 270)) outline.push_back(point);
        outline.push_back(outline.front());
        // The upright strokes lie 7 apart and get shorter towards the side, so that they stay
        // under the round top: at x = 71 the outline is at about 80, and the stroke ends at 76.
        return IconPen::Draw({outline,
                              {{22, 56}, {78, 56}},
                              {{50, 56}, {50, 90}},
                              {{57, 58}, {57, 86}},
                              {{64, 58}, {64, 83}},
                              {{71, 58}, {71, 76}}});
    }();
    return icon;
}

PortalModel& AddModel(SceneObject& root) {
    using namespace waves;
    static const AudioClipPtr opening = Content::OneShot(
        "Portal opens", 0.7,
        Mix({Louder(Struck(Tone(110, 440, 0.25f), 0.12f, 0.04f), 0.5f), Louder(Struck(Noise(4000), 0.1f, 0.08f), 0.4f),
             Later(Louder(Chime(880, 0.1f), 0.2f), 0.18f)}));
    static const AudioClipPtr passing = Content::OneShot("Portal passage", 0.5,
                                                         Mix({Louder(Struck(Tone(900, 140, 0.3f), 0.09f, 0.02f), 0.45f),
                                                              Louder(Struck(Noise(2200), 0.07f, 0.04f), 0.4f)}));

    SceneObject& center = SceneObject::Create("Opening", &root);
    // Moves the picture forward, off the plane of the root.
    center.SetLocalPosition(Forward * Content::AboveMarkings);
    SpriteRenderer& picture = center.Add<SpriteRenderer>();
    picture.pixelsPerMetre = pixelsPerMetre;

    PortalModel& model = root.Add<PortalModel>();
    model._portalModel = picture;
    model._scaleCenter = center;
    model._soundShowSetting = {.clip = opening, .volume = 0.8f, .pitchRange = 0.05f, .distance = 35};
    model._teleportingSetting = {.clip = passing, .volume = 0.8f, .pitchRange = 0.05f, .distance = 25};
    return model;
}

SceneObject& AddMouseIndicator(SceneObject& root) {
    SceneObject& indicator = SceneObject::Create("Mouse button", &root);
    // A little further forward than the picture, so the icon isn't hidden behind it.
    indicator.SetLocalPosition(Forward * (Content::AboveMarkings + 0.03f));
    SpriteRenderer& icon = indicator.Add<SpriteRenderer>();
    icon.sprite = MouseIcon();
    // Makes the icon 0.45 m high whatever its size in pixels.
    icon.pixelsPerMetre = icon.sprite->Size().y / 0.45f;
    icon.color = Color::White.WithAlpha(0.85f);
    icon.sortingOrder = 1'000'000;  // over every portal
    return indicator;
}

}  // namespace

const Template PortalLooks::model("Portal", [](SceneObject& root) { AddModel(root); });

const Template PortalLooks::ownerPortal("Own portal", [](SceneObject& root) {
    PlayerPortal& passage = root.Add<PlayerPortal>();
    passage._triggerZone = Content::AddZone(root, "Entry", {0, -0.9f, 0.1f}, {1, 1.8f, 0.3f}).Add<TriggerZone>();
    passage._exitPoint = root;

    auto& portal = root.Add<PortalGunOwnerPortal>();
    // The passage and the model sit on the same root; the portal component gets references to
    // both.
    portal._portal = passage;
    portal._model = AddModel(root);
    portal._mouseIndicator = AddMouseIndicator(root);
    portal._referenceDistance = 10;
    portal._distanceScaleFactor = 0.6f;
});

const std::shared_ptr<PortalGunSkinData>& PortalLooks::DefaultSkin() {
    // Painted at the first call. Owner and remote guns then share the same three sprites.
    static const auto skin = [] {
        auto images = std::make_shared<PortalGunSkinData>();
        images->firstPlayerPortal = Whirl(Color::Rgb(0x2F8CFF));
        images->secondPlayerPortal = Whirl(Color::Rgb(0xFF8A1F));
        images->enemyPortal = Whirl(Color::Rgb(0xE0364C));
        return images;
    }();
    return skin;
}
