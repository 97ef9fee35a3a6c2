/*
 * Builds two canvases that lie behind the HUD: the vitals one order below it and the effects two,
 * so a flash or smoke doesn't cover the health bar. Each builder creates its pictures, adds the
 * component that drives them to the canvas, and stores pictures, sounds and curves in that
 * component's fields. The shapes are painted from formulas on first use and shared from then on.
 * Within a canvas, later children lie over earlier ones, so the order of the calls is also the
 * order of the layers.
 */
#include "content/characters/PlayerScreens.h"

#include "content/characters/CharacterSounds.h"
#include "content/characters/CombatSounds.h"
#include "content/pictures/IconPen.h"
#include "content/pictures/PaintedImage.h"
#include "content/sounds/GameMixer.h"
#include "content/ui/MenuParts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ParticleGraphic.h"
#include "game/character/OwnerShooterHitController.h"
#include "game/character/health/DamageDirectionIndicator.h"
#include "game/character/health/PlayerHealthView.h"
#include "game/character/view/ViewShooterVFX.h"

using namespace engine;
using Content::AddArea;

namespace {

/// Behind the HUD and the touch controls, and blocks no input.
SceneObject& AddCanvas(SceneObject& parent, const char* name, int order) {
    Canvas& canvas = ui.Screen(name, order, &parent);
    canvas.receivesPointers = false;
    return canvas.Object();
}

Picture& AddPicture(SceneObject& parent, const char* name, const Color& color,
                    const Placement& place = Placement::Fill(), const SpriteRef& sprite = nullptr) {
    Picture& picture = Content::AddPlate(parent, name, place, color, 0);
    picture.sprite = sprite;
    return picture;
}

/// White, as opaque at each point as the function says. Points run from -1 to 1, y upwards.
SpriteRef Paint(float (*opacity)(Vector2 point)) {
    // Clamped because the formulas may leave the range: the pointer's is scaled by 48 and runs far
    // below 0 and above 1.
    const auto colorAt = [=](Vector2 point) { return Color::White.WithAlpha(std::clamp(opacity(point), 0.f, 1.f)); };
    return std::make_shared<Sprite>(Sprite{.image = Content::PaintCentered(96, colorAt)});
}

struct Sprites {
    // Clear in the middle and strongest in the corners: the middle of a side, at distance 1, gets
    // about 0.34, a corner, at 1.41, the full 0.75.
    SpriteRef edges = Paint([](Vector2 point) { return 0.75f * glm::smoothstep(0.65f, 1.4f, Length(point)); });
    SpriteRef frost = Paint([](Vector2 point) {
        const float angle = std::atan2(point.y, point.x);
        // Spikes are taken off the distance, so the frost begins further out where they are high.
        // The factors 9 and 23 must stay whole numbers, or a seam would show on the left, where
        // atan2 jumps from pi to -pi.
        const float spikes = 0.12f * std::abs(std::sin(angle * 9)) + 0.08f * std::abs(std::sin(angle * 23 + 1));
        // Even the centre keeps 0.22, so the entire view is veiled; the rim reaches 0.92.
        return 0.22f + 0.7f * glm::smoothstep(0.6f, 1.05f, Length(point) - spikes);
    });
    SpriteRef glare = Paint([](Vector2 point) { return glm::smoothstep(1.f, 0.f, Length(point)); });
    /// A piece of a ring around a centre far below, with a tip that points outwards.
    SpriteRef pointer = Paint([](Vector2 point) {
        // How far the point lies outside a circle of radius 2.2 that passes through the middle of
        // the picture.
        const float out = Length(point - Vector2(0, -2.2f)) - 2.2f, aside = std::abs(point.x);
        // The band thins from 0.16 to nothing at the sides; the tip adds up to 0.22 within 0.22 of
        // the middle, so it is 0.38 thick there.
        const float thickness = 0.16f * (1 - aside * aside) + std::max(0.f, 0.22f - aside);
        // The distance to the nearer edge, in pixels: 96 pixels across 2 units are 48 per unit.
        // Adding 0.5 puts half opacity on the edge itself and softens it over one pixel.
        return std::min(out, thickness - out) * 48 + 0.5f;
    });
    SpriteRef cross = IconPen::Draw({{{50, 16}, {50, 84}}, {{16, 50}, {84, 50}}});
};

const Sprites& Pictures() {
    // Created at the first call and never destroyed, so the sprites stay valid even while the
    // program shuts down.
    static const auto& sprites = *new Sprites;
    return sprites;
}

/// Left of the ammunition, above the weapon slots.
PlayerHealthBar& AddHealthBar(SceneObject& canvas) {
    SceneObject& root = AddArea(canvas, "Health", Placement::At(Anchor::Bottom, {-163, 135}, {286, 50}));
    Content::AddPlate(root, "Plate", Placement::Fill({-12, -7}), Style::OverScene);
    // The inset of 116 is the sign's 34 plus the 82 of the number, so the bar starts where the
    // text box ends.
    Picture& filler = ui.Bar(root, "Bar", Style::Good, Placement::Fill({116, 11, 0, 11}));
    const auto addBehind = [&](const char* name, const Color& color) -> Picture& {
        // Takes over the filler's place and plate, so that the strips coincide with it in outline.
        Picture& strip = AddPicture(*filler.Object().Parent(), name, color, filler.Rect().Place());
        strip.plate = filler.plate;
        // Each new strip goes to the very back. "Lost" is added before "Returning" and so ends up
        // between it and the filler.
        strip.Object().SetSiblingIndex(0);
        return strip;
    };
    AddPicture(root, "Sign", Style::Good, Placement::At(Anchor::Left, {0, 0}, {34, 34}), Pictures().cross);
    auto& health = root.Add<PlayerHealthBar>();
    health._textHealth =
        ui.Text(root, "Value", "", Placement::At(Anchor::Left, {34, 0}, {82, 50}), TextLook::Scene, Anchor::Left);
    health._textHealth->SetFontSize(36);
    health._bar = root.Add<Bar>();
    health._bar->_filler = filler;
    health._bar->_fillerBack = addBehind("Lost", Style::Bad);
    health._grayFiller = addBehind("Returning", Color::White.WithAlpha(0.45f));
    return health;
}

void AddHealth(SceneObject& canvas) {
    auto& tint = canvas.Add<HealthScreenIndicator>();
    // Added before the bar, the markers and the directions, so the tint stays beneath them. It
    // starts clear.
    tint._imageScreen = AddPicture(canvas, "Tint", Color::Clear, Placement::Fill(), Pictures().edges);
    tint._timeOut = 1.2f;
    tint._damageColor = Color::Rgb(0xD81414);
    tint._regenColor = Color::Rgb(0xCFF5DC);
    tint._healColor = Style::Good;

    auto& view = canvas.Add<PlayerHealthView>();
    view._audioplayer = Content::AddAudioPlayer(canvas);
    view._healthScreenIndicator = tint;
    view._playerHealthBar = AddHealthBar(canvas);
    // Rises from 0.35 at 0 to 1 at 80: an input of 40 gives 0.675, and even a tiny one gives a
    // noticeable share.
    view._owerFromDamageScreenIndicatorCurve = Curve::Linear(0, 0.35f, 80, 1);
    view._regenClip = CombatSounds::Get().regeneration;
    view._healClip = CombatSounds::Get().heal;
}

HitMarker& AddHitMarker(SceneObject& canvas, const char* name, const Color& color, const Vector2& stroke) {
    // Without a size, so that everything inside is measured from the centre of the screen.
    const Placement middle = Placement::Sized(0, 0);
    auto& marker = Rectangle::Create(name, &canvas, middle).Object().Add<HitMarker>();
    marker._markerPartsContainer = AddArea(marker.Object(), "Strokes", middle);
    // The arm carries the angle and the stroke only its size, so a stroke that moves along its own
    // y axis travels along a diagonal of the cross.
    for (float angle : {45, 135, 225, 315}) {
        SceneObject& arm = AddArea(*marker._markerPartsContainer, "Arm", middle);
        arm.SetLocalRotation(Euler(0, 0, angle));
        Picture& part = AddPicture(arm, "Stroke", color, Placement::Sized(stroke.x, stroke.y));
        part.plate = {.radius = 2, .shadowBlur = 4, .shadowColor = Color::Black, .shadowOffset = {0, 0}};
        marker._markerParts.push_back(part);
    }
    marker._markerColor = color;
    marker._markerColorDie = Style::Bad;
    marker._visibilityTime = 0.35f;
    marker._startDistance = 46;
    marker._endDistance = 32;
    marker._transparencyCurve = Curve::EaseInOut(0.5f, 1, 1, 0);
    marker._distanceCurve = marker._rotationCurve = Curve::EaseInOut(0, 0, 0.3f, 1);
    return marker;
}

void AddHitMarkers(SceneObject& canvas, WeaponsController& weapons) {
    auto& hits = canvas.Add<OwnerShooterHitController>();
    // On an object of its own, as the canvas was already given a player for the health sounds.
    hits._audioPlayer = Content::AddAudioPlayer(SceneObject::Create("Hit Sounds", &canvas));
    hits._weaponsController = weapons;
    hits._normalMarker = AddHitMarker(canvas, "Hit Marker", Color::White, {5, 26});
    hits._critMarker = AddHitMarker(canvas, "Crit Marker", Style::Selected, {7, 30});
    hits._hit = CombatSounds::Get().hit;
    hits._hitCrit = CombatSounds::Get().headShot;
    hits._hitKill = CombatSounds::Get().kill;
}

// The root is a point at the screen's centre, so turning it swings the pointer around at a radius
// of 220. The picture is 200 wide for 2 units of its painting, which puts the painted ring's
// centre 2.2 * 100 = 220 below it, exactly on the root. Change the size or the distance and the
// arc no longer follows the circle.
const Template damageIndicator("Damage Indicator", [](SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(0, 0));
    auto& point = root.Add<DamageIndicatorPoint>();
    point._visibilityTime = 1.4f;
    point._transparencyCurve = Curve::EaseInOut(0.4f, 0.9f, 1, 0);
    point._indicatorImage = AddPicture(root, "Pointer", Color::Rgb(0xFF2E24),
                                       Placement::At(Anchor::Center, {0, 220}, {200, 200}), Pictures().pointer);
});

ViewShooterFlashVFX& AddFlash(SceneObject& canvas) {
    SceneObject& overlay = AddPicture(canvas, "Flash", Color::Rgb(0xF1F3F7)).Object();
    // On the canvas rather than the overlay, so that it stays active while the overlay is switched
    // off.
    auto& flash = canvas.Add<ViewShooterFlashVFX>();
    flash._canvasRect = Rectangle::Of(overlay);
    flash._halo =
        AddPicture(overlay, "Halo", Color::Rgb(0xFFFDF0), Placement::Sized(1400, 1400), Pictures().glare).Rect();
    // One group for the overlay and the halo inside it, so both can fade together.
    flash._canvasGroup = overlay.Add<CanvasGroup>();
    flash._audio = Content::AddSource(canvas);
    flash._audio->clip = CombatSounds::Get().ringing;
    flash._audio->loop = true;
    flash._audioVolumeMax = 0.15f;
    overlay.SetActive(false);
    return flash;
}

/// Puffs drift outwards over the grey, as if one walked through them.
ViewShooterSmokeVFX& AddSmoke(SceneObject& canvas) {
    auto& smoke = canvas.Add<ViewShooterSmokeVFX>();
    // Alpha 0: the grey is there from the start but can't be seen.
    smoke._smokeScreen = AddPicture(canvas, "Smoke", Color::Rgb(0xA9AEB5, 0));
    SceneObject& puffs = AddArea(smoke._smokeScreen->Object(), "Puffs");
    smoke._puffs = puffs.Add<ParticleGraphic>();
    puffs.Add<ParticleSystem>([](ParticleSystem& system) {
        ParticleSettings& settings = system.settings;
        settings.isLooping = settings.prewarm = true;
        // With lifetimes of 4 to 5 seconds, 12 to 15 puffs exist at a time.
        settings.rate = 3;
        settings.shape = EmitterShape::Sphere;
        settings.radius = 900;
        settings.startLifetime = {4, 5};
        settings.startSpeed = {40, 110};
        settings.startSize = {500, 900};
        settings.sizeOverLife = {0.8f, 1.3f};
        // Opacity starts and ends at 0, so no puff pops in or out.
        settings.colorOverLife = Gradient({{0, {0.5f, 0.52f, 0.55f}}, {1, {0.86f, 0.88f, 0.9f}}},
                                          {{0, 0}, {0.3f, 0.7f}, {0.7f, 0.7f}, {1, 0}});
    });
    // Comes last, once both the screen and the puffs are assigned.
    smoke.Reset();
    return smoke;
}

}  // namespace

SceneObject& Content::AddVitalsScreen(SceneObject& parent, WeaponsController& weapons) {
    SceneObject& canvas = AddCanvas(parent, "Vitals", Style::Hud - 1);
    AddHealth(canvas);
    AddHitMarkers(canvas, weapons);
    auto& directions = canvas.Add<DamageDirectionIndicator>();
    // Only the address is kept; the template lives at namespace scope and so outlasts the screen.
    directions._damageIndicatorPrefab = &damageIndicator;
    directions._pointsContainer = AddArea(canvas, "Damage Directions");
    return canvas;
}

// Smoke, then frost, then flash: the flash is added last and so covers the other two.
ViewShooterVFXController& Content::AddEffectsScreen(SceneObject& parent) {
    SceneObject& canvas = AddCanvas(parent, "Effects", Style::Hud - 2);
    auto& effects = canvas.Add<ViewShooterVFXController>();
    effects._smokeVFX = AddSmoke(canvas);
    effects._freezeVFX = canvas.Add<ViewShooterFreezeVFX>();
    effects._freezeVFX->_freezeScreen =
        AddPicture(canvas, "Frost", Color::Rgb(0xC4EDFF), Placement::Fill(), Pictures().frost);
    effects._freezeVFX->Reset();
    effects._flashVFX = AddFlash(canvas);
    return effects;
}
