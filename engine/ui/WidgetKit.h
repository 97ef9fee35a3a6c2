// Builds whole widgets in one line each, all in the look of one theme. They stay ordinary objects: the caller may
// change any part afterwards.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/PushButton.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/StackLayout.h"

namespace engine {

/// A plate, and the colour of what is written on it.
struct PlateStyle {
    Color color;
    PlateLook look{};
    Color text{};
};

enum class ButtonLook { Normal, Accent, Danger, Quiet };

enum class TextLook {
    Normal,
    Title,
    Heading,
    Small,
    Muted,
    Scene,  ///< outlined, to be read over whatever the scene shows
};

struct Theme {
    PlateStyle panel{Color::Rgb(0x10151F, 0.88f),
                     {.radius = 16, .frameWidth = 1.5f, .frameColor = Color::White.WithAlpha(0.1f), .shadowBlur = 24}};
    PlateStyle buttons[4] = {
        {Color::Rgb(0x35425A), {.radius = 10, .bottomShade = {0.82f, 0.82f, 0.82f, 1}, .shadowBlur = 8}},
        {Color::Rgb(0x2E8BE6), {.radius = 10, .bottomShade = {0.82f, 0.82f, 0.82f, 1}, .shadowBlur = 8}},
        {Color::Rgb(0xC93A3A), {.radius = 10, .bottomShade = {0.82f, 0.82f, 0.82f, 1}, .shadowBlur = 8}},
        {Color::White.WithAlpha(0.06f), {.radius = 10}}};
    PlateStyle field{Color::Rgb(0x05080E, 0.8f),
                     {.radius = 8, .frameWidth = 1.5f, .frameColor = Color::White.WithAlpha(0.18f)}};
    Color text = Color::Rgb(0xF2F5FA);
    Color mutedText = Color::Rgb(0x9FACC0);
    Color accent = Color::Rgb(0x2E8BE6);  ///< of what is on, filled or selected
    Color track = Color::White.WithAlpha(0.16f);
    Color knob = Color::Rgb(0xF2F5FA);

    // On a phone's screen of 1080 units, anything smaller is hard to read.
    float textSize = 32;
    float smallSize = 26;
    float headingSize = 40;
    float titleSize = 60;
    float spacing = 12;

    /// Lets the game add to every pressable control, for example a click sound.
    void (*finishControl)(SceneObject& control, ButtonLook look) = [](SceneObject&, ButtonLook) {};
};

class WidgetKit {
public:
    explicit WidgetKit(const Theme& theme) : theme(theme) {}

    const Theme theme;

    /// An overlay canvas with a reference height of 1080.
    Canvas& Screen(std::string name, int sortingOrder = 0, SceneObject* parent = nullptr) const;

    Picture& Panel(SceneObject& parent, std::string name, const Placement& place) const;
    Label& Text(SceneObject& parent, std::string name, std::string text, const Placement& place,
                TextLook look = TextLook::Normal, Anchor alignment = Anchor::Left) const;
    PushButton& Button(SceneObject& parent, std::string name, std::string text, const Placement& place,
                       ButtonLook look = ButtonLook::Normal) const;
    /// A switch at the right end of its text.
    engine::Toggle& Toggle(SceneObject& parent, std::string name, std::string text, const Placement& place) const;
    engine::Slider& Slider(SceneObject& parent, std::string name, float min, float max, const Placement& place) const;
    InputField& Input(SceneObject& parent, std::string name, std::string placeholder, const Placement& place) const;
    engine::Dropdown& Dropdown(SceneObject& parent, std::string name, std::vector<std::string> options,
                               const Placement& place) const;
    /// The picture whose fill amount is the bar's value.
    Picture& Bar(SceneObject& parent, std::string name, const Color& color, const Placement& place) const;
    /// Rows are children of its content, which stacks them and grows with them.
    ScrollView& List(SceneObject& parent, std::string name, const Placement& place) const;
    /// Children side by side, or one below the other, as wide as the stack is.
    StackLayout& Row(SceneObject& parent, std::string name, const Placement& place) const;
    StackLayout& Column(SceneObject& parent, std::string name, const Placement& place) const;

private:
    Picture& Plate(SceneObject& parent, std::string name, const Color& color, const PlateLook& look,
                   const Placement& place) const;
    SceneObject& Switch(SceneObject& parent, bool isOn) const;
};

}  // namespace engine
