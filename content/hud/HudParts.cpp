/*
 * Turns lists of strokes into the HUD's icons and inline text sprites, and builds the small
 * widgets from which the other HUD panels are assembled. An icon's strokes come from LinesOf,
 * which SpriteOf hands to the pen's cache together with the icon. The widget functions place their
 * objects, fill the component's fields in a callback and return the component, so that the caller
 * can wire it further.
 */
#include "content/hud/HudParts.h"

#include "content/pictures/IconPen.h"

namespace Content {

using namespace engine;
using IconPen::Arc;
using IconPen::Line;

namespace {

// Angles count from +y towards +x. Rays(4, 28, 44) begins with (50, 78) to (50, 94) and goes on
// with (78, 50) to (94, 50).
std::vector<Line> Rays(int count, float from, float to) {
    std::vector<Line> rays;
    for (int ray = 0; ray < count; ++ray) {
        const float angle = glm::radians(360 * float(ray) / float(count));
        const Vector2 outwards{std::sin(angle), std::cos(angle)};
        rays.push_back({Vector2(50) + outwards * from, Vector2(50) + outwards * to});
    }
    return rays;
}

std::vector<Line> LinesOf(HudIcon icon) {
    switch (icon) {
        case HudIcon::Skull:
            return {Arc({50, 56}, 36, -140, 140),
                    {{27, 28}, {30, 10}, {70, 10}, {73, 28}},
                    Arc({35, 53}, 4),
                    Arc({65, 53}, 4),
                    {{50, 10}, {50, 24}}};
        case HudIcon::HeadShot: {
            std::vector<Line> lines = Rays(4, 28, 44);
            // The ring's radius of 30 crosses the rays, which start at 28, so the two join without
            // a gap.
            lines.insert(lines.end(), {Arc({50, 50}, 30), Arc({50, 50}, 5)});
            return lines;
        }
        case HudIcon::Table: return {{{20, 14}, {20, 56}}, {{50, 14}, {50, 88}}, {{80, 14}, {80, 40}}};
        case HudIcon::Pistol:
            return {{{14, 78}, {92, 78}, {92, 58}, {44, 58}, {34, 18}, {10, 18}, {20, 58}, {14, 78}},
                    {{62, 58}, {58, 40}, {40, 40}}};
        case HudIcon::Swords:
            return {{{12, 12}, {88, 88}}, {{88, 12}, {12, 88}}, {{14, 40}, {40, 14}}, {{86, 40}, {60, 14}}};
        case HudIcon::Target: return {Arc({50, 50}, 42), Arc({50, 50}, 23), Arc({50, 50}, 3)};
        case HudIcon::Burst: return Rays(10, 16, 44);
    }
    return {};
}

void AddTextSprite(const char* name, const std::vector<Line>& lines) {
    TextSprites::Add(std::make_shared<Sprite>(Sprite{.name = name, .image = IconPen::Draw(lines)->image}));
}

}  // namespace

const SpriteRef& SpriteOf(HudIcon icon) { return IconPen::Cached(icon, LinesOf); }

void RegisterHudSprites() {
    // The strokes meet by arithmetic: 17 times the sine of 45 degrees is about 12, so the left arc
    // around (26, 50) ends at (38, 62) and (38, 38), where the crossing lines begin. Another
    // centre or radius would open the loop.
    AddTextSprite(
        "Infinity",
        {{{38, 62}, {62, 38}}, {{38, 38}, {62, 62}}, Arc({26, 50}, 17, 135, 405), Arc({74, 50}, 17, -45, 225)});
    AddTextSprite("AD2", {{{8, 18}, {92, 18}, {92, 82}, {8, 82}, {8, 18}}, {{42, 38}, {62, 50}, {42, 62}, {42, 38}}});
}

Label& AddReadout(SceneObject& parent, const char* name, const Placement& place, float size, Anchor alignment,
                  const char* key) {
    Label& label = key ? AddText(parent, key, place, TextLook::Scene, alignment)
                       : AddValue(parent, name, place, TextLook::Scene, alignment);
    // AddText gets no name, so the object is named here for both cases.
    label.Object().name = name;
    label.SetFontSize(size);
    label.SetSizeRange(size / 2, size);
    // AddKeyPrompt lays a readout over a button, whose presses must get through.
    label.catchesPointers = false;
    return label;
}

Bar& AddBar(SceneObject& parent, const char* name, const Placement& place, const Color& color) {
    SceneObject& track = AddPlate(parent, name, place, Style::Unselected, 4).Object();
    Picture& filler = AddPlate(track, "Filler", Placement::Fill(), color, 4);
    return track.Add<Bar>([&](Bar& bar) {
        bar._filler = filler;
        bar._maxValue = 1;
    });
}

PushButton& AddCornerButton(SceneObject& screen, const char* name, const SpriteRef& icon, int position) {
    // Steps of 104 leave 16 between buttons 88 wide: position 0 starts at 140, position 1 at 244.
    const Placement place = Placement::At(Anchor::TopLeft, {140 + 104 * position, -32}, {88, 88});
    PushButton& button = AddIconButton(screen, name, icon, place);
    PlaceOverScene(button);
    return button;
}

ButtonPromptUI& AddKeyPrompt(PushButton& button, std::optional<PreparedButton> key) {
    const Placement place = Placement::At(Anchor::Bottom, {0, -22}, {76, 30});
    SceneObject& cap = AddPlate(button.Object(), "Key", place, Style::Panel, 8).Object();
    Label& text = AddReadout(cap, "Name", Placement::Fill({4, 0}), 20);
    return cap.Add<ButtonPromptUI>([&](ButtonPromptUI& prompt) {
        prompt._text = text;
        prompt._button = key;
    });
}

}  // namespace Content
