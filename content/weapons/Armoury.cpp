/*
 * Puts the components for a character's weapons into the scene and builds the crosshairs. The
 * functions for weapons add a component and hand it the objects it works with. For the crosshairs,
 * AddCrosshairs goes through the enum, StrokesOf turns a type into a list of strokes, and
 * AddCrosshair makes a picture of each; they start hidden, and the switcher holds them all.
 */
#include "content/weapons/Armoury.h"

#include "content/sounds/GameMixer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Picture.h"
#include "game/character/OwnerController.h"
#include "game/character/camera/CameraWeaponAnimationRotation.h"

using namespace engine;

namespace {

/// A stroke of a crosshair, in pixels. One without a direction stays where it is.
struct Stroke {
    Vector2 size;
    // Its length counts too: a stroke with a longer direction moves farther for the same spread.
    Vector2 direction{0};
    Vector2 gap{0};  ///< from the centre, at no spread
};

const Stroke dot{{6, 6}};

// Begins with the dot and adds strokes by type; the loop makes them in mirrored pairs. Standard
// and Borders come to five strokes, BordersH to three, Throwing to four. A type not named here
// gets the dot alone.
std::vector<Stroke> StrokesOf(CrosshairType type) {
    std::vector<Stroke> strokes{dot};
    for (float side : {-1.f, 1.f}) {
        if (type == CrosshairType::Standard) {
            // The stroke lies along its direction, so it points at the centre.
            strokes.push_back({{18, 4}, {side, 0}, {side * 14, 0}});
            strokes.push_back({{4, 18}, {0, side}, {0, side * 14}});
        }
        // Here the stroke lies across its direction, so that the four of them frame the centre.
        if (type == CrosshairType::Borders) strokes.push_back({{22, 4}, {0, side}, {0, side * 14}});
        if (type == CrosshairType::Borders) strokes.push_back({{4, 22}, {side, 0}, {side * 14, 0}});
        if (type == CrosshairType::BordersH) strokes.push_back({{4, 44}, {side, 0}, {side * 10, 0}});
    }
    if (type == CrosshairType::Throwing) {
        // Widths of 33, 22 and 11, with directions one, two and three long, downwards. Without a
        // gap they share the centre until spread parts them into a ladder that narrows towards the
        // bottom.
        for (float step : {1.f, 2.f, 3.f}) strokes.push_back({{44 - 11 * step, 4}, {0, -step}});
    }
    return strokes;
}

Crosshair& AddCrosshair(SceneObject& canvas, CrosshairType type) {
    SceneObject& object = Rectangle::Create(EnumName(type), &canvas, Placement::Sized(0, 0)).Object();
    object.SetActive(false);
    auto& crosshair = object.Add<CrosshairStandard>();
    crosshair.type = type;
    crosshair._distanceMultiplier = 10;  // about a degree
    crosshair._changeSpeed = 25;
    crosshair._shotOffsetCurve = Curve::Smooth({{0, 0.2f}, {0.2f, 0.33f}, {1, 0}});
    for (const Stroke& stroke : StrokesOf(type)) {
        Placement place = Placement::Sized(stroke.size.x, stroke.size.y);
        // Puts the gap into the pivot, so that the position stays zero at no spread and is free
        // for the movement. For a width of 18 and a gap of 14 the pivot goes from 0.5 to about
        // -0.28, and the stroke reaches from 5 to 23: the gap is measured to its middle.
        place.pivot -= stroke.gap / stroke.size;
        Rectangle& rectangle = Rectangle::Create("Stroke", &object, place);
        auto& picture = rectangle.Object().Add<Picture>();
        picture.color = Color::Rgb(0x52FF8A);  // stands out from sky, sand and stone
        picture.catchesPointers = false;
        picture.plate = {.radius = 1.5f, .shadowBlur = 4, .shadowColor = Color::Black, .shadowOffset = {0, 0}};
        crosshair._visibleParts.push_back(picture);
        // The same stroke is entered twice: above as a picture, here as a rectangle with its
        // direction.
        crosshair._parts.push_back({rectangle, stroke.direction});
    }
    return crosshair;
}

}  // namespace

WeaponFPSController& Content::AddFirstPersonWeapons(SceneObject& container, OwnerController& owner,
                                                    CameraWeaponAnimationRotation& cameraRotation) {
    return container.Add<WeaponFPSController>([&](WeaponFPSController& models) {
        // The container carries the component and is also the parent it is given for the models.
        models._weaponContainer = container;
        models._ownerController = owner;
        models._cameraWeaponAnimationRotation = cameraRotation;
    });
}

WeaponWeaponOitsideControllerController& Content::AddThirdPersonWeapons(SceneObject& object,
                                                                        AnimationOutsideWeapons& animation,
                                                                        SceneObject& leftHand, SceneObject& rightHand) {
    return object.Add<WeaponWeaponOitsideControllerController>([&](auto& models) {
        models._animation = animation;
        models._weaponContainerL = leftHand;
        models._weaponContainerR = rightHand;
    });
}

WeaponAudio& Content::AddWeaponAudio(SceneObject& parent, bool isOwn) {
    SceneObject& object = SceneObject::Create("Weapon Audio", &parent);
    return object.Add<WeaponAudio>([&](WeaponAudio& audio) {
        // Two sources on one object, so that single shots have one apart from the other sounds.
        audio._audio = AddSource(object);
        audio._audioOneShot = AddSource(object);
        // The player's own weapon is heard without a place in the world; for others the mode stays
        // as the component has it.
        if (isOwn) audio._forcedBlendMode = AudioPlayer::BlendMode::Mode2d;
    });
}

CrosshairSwitcher& Content::AddCrosshairs(SceneObject& parent) {
    // Under the HUD and its windows. The switcher enlarges the strokes for screens smaller than the reference.
    Canvas& canvas = Canvas::Create("Crosshairs", {1920, 1080}, -1, &parent);
    canvas.receivesPointers = false;
    return canvas.Object().Add<CrosshairSwitcher>([&](CrosshairSwitcher& switcher) {
        // Goes through the enum itself, so a new type gets a crosshair without a change here; None
        // is left out.
        for (auto& member : MembersOf<CrosshairType>()) {
            const auto type = CrosshairType(member.value);
            if (type != CrosshairType::None) switcher._crosshairs.push_back(AddCrosshair(canvas.Object(), type));
        }
    });
}
