#include "content/style/Style.h"

#include "game/ui/UIButtonSound.h"

namespace Style {

using namespace engine;

namespace {

void AddSound(SceneObject& control, ButtonLook look) {
    using enum AudioUiController::UiSoundType;
    const bool isPositive = look == ButtonLook::Accent, isNegative = look == ButtonLook::Danger;
    control.Add<UIButtonSound>()._type = isPositive ? Accept : isNegative ? Decline : Click;
}

Theme MakeTheme() {
    constexpr Color darker{0.78f, 0.76f, 0.82f, 1};
    PlateLook raised{.radius = 12, .bottomShade = darker, .shadowBlur = 10};
    Theme theme;
    theme.panel = {Color::Rgb(0x241B40, 0.94f),
                   {.radius = 20,
                    .bottomShade = {0.62f, 0.62f, 0.7f, 1},
                    .frameWidth = 2,
                    .frameColor = Color::Rgb(0x8C7BC8, 0.35f),
                    .shadowBlur = 36,
                    .shadowOffset = {0, -8}}};
    theme.buttons[static_cast<int>(ButtonLook::Normal)] = {Color::Rgb(0x5A4A94), raised};
    theme.buttons[static_cast<int>(ButtonLook::Accent)] = {Selected, raised, SelectedText};
    theme.buttons[static_cast<int>(ButtonLook::Danger)] = {Color::Rgb(0xD8453E), raised};
    theme.buttons[static_cast<int>(ButtonLook::Quiet)] = {Color::White.WithAlpha(0.1f), {.radius = 12}};
    theme.field = {Color::Rgb(0x0E0A1C, 0.75f),
                   {.radius = 10, .frameWidth = 2, .frameColor = Color::Rgb(0x8C7BC8, 0.4f)}};
    theme.text = Color::Rgb(0xF6F3FF);
    theme.mutedText = Muted;
    theme.accent = Selected;
    theme.track = Color::White.WithAlpha(0.16f);
    theme.finishControl = AddSound;
    return theme;
}

}  // namespace

const WidgetKit& Widgets() {
    static const auto& kit = *new WidgetKit(MakeTheme());
    return kit;
}

}  // namespace Style
