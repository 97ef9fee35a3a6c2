/*
 * The shared builders that menus are put together from. They create a widget under a parent with
 * `ui`, adjust its look and return a reference to what the scene now holds. Those that take a key
 * attach a localisation component and leave the text itself empty; the rest leave text to the
 * caller. Plates and signs let pointers through, so that decoration doesn't take clicks from the
 * buttons it lies on, and blockers are the exception.
 */
#include "content/ui/MenuParts.h"

#include "game/base/inhouse/Switching.h"
#include "game/sdk/LocalisedComponents.h"
#include "game/ui/Window.h"
#include "game/ui/widgets/UIButtonSound.h"

using namespace engine;

// Takes the present size as the upper limit and half of it as the lower: 40 may shrink to 20. Set
// the style's size before calling this, as the limits don't follow a later change.
static void ShrinkToFit(Label& label) {
    label.SetSizeRange(label.Style().size * 0.5f, label.Style().size);
    label.SetFitsSize(true);
}

static void Translate(Label& label, const char* key) {
    ShrinkToFit(label);  // translations vary in length
    label.Object().Add<Tessaro::LocalisationText>([&](Tessaro::LocalisationText& text) { text._key = key; });
}

SceneObject& Content::AddArea(SceneObject& parent, const char* name, const Placement& place) {
    return Rectangle::Create(name, &parent, place).Object();
}

SceneObject& Content::AddEvenRow(SceneObject& parent, const char* name, const Placement& place, float spacing) {
    StackLayout& row = ui.Row(parent, name, place);
    row.spacing = spacing;
    // Stretching both ways makes the row decide its children's sizes, whatever size they were
    // placed with.
    row.width = row.height = Sizing::Stretch;
    return row.Object();
}

Picture& Content::AddPlate(SceneObject& parent, const char* name, const Placement& place, const Color& color,
                           float radius) {
    // Naming PlateLook picks the other overload, so this doesn't call itself. Frame and shadow
    // stay at their defaults.
    return AddPlate(parent, name, place, color, PlateLook{.radius = radius});
}

Picture& Content::AddPlate(SceneObject& parent, const char* name, const Placement& place, const Color& color,
                           const PlateLook& look) {
    Picture& plate = ui.Panel(parent, name, place);
    plate.color = color;
    // Replaces the theme's look as a whole: what the caller leaves out falls back to PlateLook's
    // defaults, not to the theme.
    plate.plate = look;
    plate.catchesPointers = false;
    return plate;
}

Picture& Content::AddBlocker(SceneObject& parent, const char* name, const Color& color) {
    Picture& blocker = AddPlate(parent, name, Placement::Fill(), color, 0);
    // Has to follow AddPlate, which switches this off.
    blocker.catchesPointers = true;
    return blocker;
}

Label& Content::AddText(SceneObject& parent, const char* key, const Placement& place, TextLook look, Anchor alignment) {
    // The object is named "Text" whatever the key, unlike buttons and toggles, which carry their
    // key as name.
    Label& label = ui.Text(parent, "Text", "", place, look, alignment);
    Translate(label, key);
    return label;
}

Label& Content::AddValue(SceneObject& parent, const char* name, const Placement& place, TextLook look,
                         Anchor alignment) {
    Label& label = ui.Text(parent, name, "", place, look, alignment);
    ShrinkToFit(label);
    return label;
}

void Content::ShowPlain(Label& label) {
    // Works on a copy of the style, which takes effect through SetStyle.
    TextStyle style = label.Style();
    style.isRich = false;
    label.SetStyle(style);
}

PushButton& Content::AddButton(SceneObject& parent, const char* key, const Placement& place, ButtonLook look) {
    PushButton& button = ui.Button(parent, key, "", place, look);
    Translate(LabelOf(button), key);
    return button;
}

Picture& Content::AddSign(SceneObject& parent, Icon icon, const Placement& place) {
    return AddSign(parent, SpriteOf(icon), place);
}

Picture& Content::AddSign(SceneObject& parent, const SpriteRef& sprite, const Placement& place) {
    Picture& sign = ui.Panel(parent, "Sign", place);
    sign.sprite = sprite;
    sign.keepsAspect = true;
    // White leaves the sprite's own colours unchanged. Callers can tint the sign afterwards.
    sign.color = Color::White;
    sign.catchesPointers = false;
    return sign;
}

PushButton& Content::AddIconButton(SceneObject& parent, const char* name, const SpriteRef& sprite,
                                   const Placement& place) {
    PushButton& button = ui.Button(parent, name, "", place, ButtonLook::Quiet);
    // The sign takes the middle 56 percent of the button, about 49 units on one of 88, and grows
    // with it.
    AddSign(button.Object(), sprite, Placement::Part({0.22f, 0.22f}, {0.78f, 0.78f}));
    return button;
}

PushButton& Content::AddIconButton(SceneObject& parent, const char* name, Icon icon, const Placement& place) {
    PushButton& button = AddIconButton(parent, name, SpriteOf(icon), place);
    // Sounds can be chosen here because the icon tells what the button is for. The overload with a
    // sprite keeps the sound of the button's look.
    if (icon == Icon::Close) SetSound(button, AudioUiController::UiSoundType::Decline);
    if (icon == Icon::Menu) SetSound(button, AudioUiController::UiSoundType::Popup);
    return button;
}

Picture& Content::PlaceOverScene(PushButton& button) {
    // Factors above 1 brighten the plate under the pointer, where a usual tint would darken it.
    button.tints.hovered = {2.2f, 2.2f, 2.2f, 1};
    Picture& plate = *button.Object().Get<Picture>();
    plate.color = Style::OverScene;
    return plate;
}

Toggle& Content::AddToggle(SceneObject& parent, const char* key, const Placement& place) {
    Toggle& toggle = ui.Toggle(parent, key, "", place);
    Translate(*toggle.Object().GetInChildren<Label>(true), key);
    return toggle;
}

// Takes the first label found beneath the button, which must have one. A label added by hand
// should come after the button's own.
Label& Content::LabelOf(const PushButton& button) { return *button.Object().GetInChildren<Label>(true); }

void Content::SetSound(PushButton& button, AudioUiController::UiSoundType type) {
    // Changes the sound component that the button already carries, so the button must have one.
    button.Object().Get<UIButtonSound>()->_type = type;
}

void Content::SwitchWithin(SceneObject& object, float seconds) {
    object.Add<SwitchingComponent>([=](SwitchingComponent& switching) { switching._switchTime = seconds; });
}

// Call it before adding the window's other content, so that it lies beneath.
Picture& Content::AddBackdrop(SceneObject& window) {
    Picture& backdrop = AddBlocker(window, "Backdrop", Color::Black.WithAlpha(0.55f));
    PushButton& button = backdrop.Object().Add<PushButton>();
    // The window component is looked up at the click, because it may be added after the backdrop,
    // as AddMenu does. The reference holds since the backdrop is a child of that object.
    button.clicked.Subscribe(button, [&window] { window.Get<UI::Window>()->Close(); });
    return backdrop;
}
