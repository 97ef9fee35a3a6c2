/*
 * Builds the two screens that cover the game while it loads. The load screen stacks a backdrop, a
 * title, a spinner and lines of text, and gives its LoadScreen component references to the parts
 * that change. The splash canvas repeats only the plain background, one step lower in the sorting
 * order, and starts hidden.
 */
#include "content/scenes/LoadScreenWidgets.h"

#include "content/style/Style.h"
#include "engine/ui/Canvas.h"
#include "game/base/inhouse/DontDestroy.h"
#include "game/diagnostics/TessaroTextVersion.h"

using namespace engine;

namespace {

constexpr Color sky = Color::Rgb(0x3A2B6E);
constexpr Color ground{0.32f, 0.3f, 0.42f, 1};

Picture& AddShape(SceneObject& parent, const Color& color, const PlateLook& look, const Placement& place) {
    Picture& shape = ui.Panel(parent, "Shape", place);
    shape.color = color;
    shape.plate = look;
    return shape;
}

/// Beams of light across the whole screen, whatever its shape.
void AddBackdrop(SceneObject& screen) {
    AddShape(screen, sky, {.bottomShade = ground}, Placement::Fill());
    struct Beam {
        float position, width, strength;
    };
    for (auto [position, width, strength] :
         {Beam{-640, 260, 0.05f}, {-330, 90, 0.08f}, {560, 420, 0.04f}, {830, 60, 0.09f}}) {
        // The length leaves room for the tilt, so that the ends stay out of sight above and below;
        // towards its lower end the beam fades to nothing.
        Picture& beam = AddShape(screen, Color::White.WithAlpha(strength), {.bottomShade = Color::White.WithAlpha(0)},
                                 Placement::At(Anchor::Center, {position, 0}, {width, 2600}));
        beam.Object().SetLocalRotation(Euler(0, 0, -24));
    }
}

/// A spinner of dots with a fading tail.
Rotate& AddSpinner(SceneObject& screen, const Placement& place) {
    SceneObject& spinner = Rectangle::Create("Spinner", &screen, place).Object();
    constexpr int dots = 9;
    for (int i = 0; i < dots; ++i) {
        // The dots run clockwise from small and faint to large and solid: the first is 6 units
        // wide at 11 percent opacity, the ninth 14 units at full. The arc is shorter than a full
        // turn, which leaves a gap between head and tail.
        const float share = float(i + 1) / dots, angle = -share * 5.2f, size = 5 + 9 * share;
        AddShape(spinner, Style::Selected.WithAlpha(share), {.radius = size / 2},
                 Placement::At(Anchor::Center, Vector2(std::cos(angle), std::sin(angle)) * 30.f, {size, size}));
    }
    // Turning clockwise as well puts the largest dot in front; one turn takes 360 / 260, about 1.4
    // seconds.
    return spinner.Add<Rotate>([](Rotate& rotate) { rotate._rotateVelocity = {0, 0, -260}; });
}

}  // namespace

LoadScreen& Content::BuildLoadScreen() {
    SceneObject& screen = ui.Screen("Load Screen", Style::Loading).Object();
    AddBackdrop(screen);

    Label& title = ui.Text(screen, "Title", "HALVEX", Placement::At(Anchor::Center, {0, 265}, {1400, 200}),
                           TextLook::Title, Anchor::Center);
    title.SetFontSize(170);
    AddShape(screen, Style::Selected, {.radius = 4}, Placement::At(Anchor::Center, {0, 165}, {180, 8}));

    Rotate& spinner = AddSpinner(screen, Placement::At(Anchor::Center, {0, -15}, {72, 72}));
    // This label and the next start empty; LoadScreen gets references to both below.
    Label& text = ui.Text(screen, "Text", "", Placement::At(Anchor::Center, {0, -115}, {1000, 60}), TextLook::Heading,
                          Anchor::Center);
    Label& stage = ui.Text(screen, "Stage", "", Placement::At(Anchor::Center, {0, -171}, {1000, 44}), TextLook::Muted,
                           Anchor::Center);
    ui.Text(screen, "Version", "", Placement::At(Anchor::BottomRight, {-40, 32}, {300, 40}), TextLook::Muted,
            Anchor::Right)
        .Object()
        .Add<TessaroTextVersion>();
    screen.Add<DontDestroy>();
    return screen.Add<LoadScreen>([&](LoadScreen& load) {
        load._rotateIcon = spinner;
        load._mainText = text;
        load._stageText = stage;
    });
}

SceneObject& Content::BuildSplashCanvas() {
    SceneObject& canvas = ui.Screen("Splash Canvas", Style::Loading - 1).Object();
    AddShape(canvas, sky, {.bottomShade = ground}, Placement::Fill());
    // Whoever wants it seen has to activate it through the returned object.
    canvas.SetActive(false);
    return canvas;
}
