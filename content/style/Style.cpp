/*
 * Defines the look of the game's menus as one theme and builds the shared widget kit from it. The
 * theme holds plates, text colours and the button looks. It also carries FinishControl, through
 * which controls get their sound and their reaction to the mouse.
 */
#include "content/style/Style.h"

#include "game/ui/widgets/InteractiveCell.h"
#include "game/ui/widgets/UIButtonSound.h"

namespace Style {

using namespace engine;

namespace {

/// Adds the press sound and animation.
void FinishControl(SceneObject& control, ButtonLook look) {
    using enum AudioUiController::UiSoundType;
    auto& sound = control.Add<UIButtonSound>();
    if (look == ButtonLook::Accent) sound._type = Accept;
    if (look == ButtonLook::Danger) sound._type = Decline;
    // A control without a push button gets the choosing sound whatever its look, and no tint or
    // animation.
    const Ref<PushButton> button = control.Get<PushButton>();
    if (!button) {
        sound._type = Choose;
        return;
    }
    // Factors above 1 brighten. The alpha of 1.8 matters for translucent plates: the quiet look
    // goes from 0.1 to 0.18.
    button->tints.hovered = look == ButtonLook::Accent ? LightHovered : Color{1.25f, 1.25f, 1.25f, 1.8f};
    control.Add<UiButtonAnimated>([](UiButtonAnimated& animated) {
        animated._hoveredScale = 1.03f;
        animated._pressedScale = 0.95f;
    });
}

/// Stands on an edge of its own, like a key.
PlateStyle Key(const Color& color, const Color& edge, const Color& text = Color::White) {
    // The edge is really a shadow, moved 6 down and hardly blurred, in a darker shade of the
    // plate's colour.
    return {color,
            {.radius = 14,
             .bottomShade = {0.9f, 0.9f, 0.92f, 1},
             .shadowBlur = 1.5f,
             .shadowColor = edge,
             .shadowOffset = {0, -6}},
            text};
}

Theme MakeTheme() {
    Theme theme;
    theme.panel = {Panel,
                   {.radius = 20,
                    .bottomShade = {0.62f, 0.62f, 0.7f, 1},
                    .frameWidth = 2,
                    .frameColor = Color::Rgb(0x8C7BC8, 0.35f),
                    .shadowBlur = 36,
                    .shadowOffset = {0, -8}}};
    // Looks are stored by their enumeration value, so a new look needs an entry here too.
    theme.buttons[static_cast<int>(ButtonLook::Normal)] = Key(Button, Color::Rgb(0x3E3078));
    theme.buttons[static_cast<int>(ButtonLook::Accent)] = Key(Selected, Color::Rgb(0xC08D14), SelectedText);
    theme.buttons[static_cast<int>(ButtonLook::Danger)] = Key(Color::Rgb(0xE0524A), Color::Rgb(0x962A24));
    theme.buttons[static_cast<int>(ButtonLook::Quiet)] = {Color::White.WithAlpha(0.1f), {.radius = 14}};
    theme.field = {Color::Rgb(0x0E0A1C, 0.75f),
                   {.radius = 10, .frameWidth = 2, .frameColor = Color::Rgb(0x8C7BC8, 0.4f)}};
    theme.text = Color::Rgb(0xF6F3FF);
    theme.mutedText = Muted;
    theme.accent = Selected;
    theme.track = Color::White.WithAlpha(0.16f);
    theme.finishControl = FinishControl;
    return theme;
}

}  // namespace

const WidgetKit& Widgets() {
    // Built on the first call, because the global `ui` asks for it during static initialisation,
    // whose order across source files isn't fixed. It is never destroyed, so that reference stays
    // valid until the program ends.
    static const auto& kit = *new WidgetKit(MakeTheme());
    return kit;
}

}  // namespace Style
