/*
 * Builds the settings window: a frame with three tabs whose pages are filled with rows, a caption
 * or toggle on the left and a control on the right. The Fill functions run while the scene is
 * built; they create the widgets and put setter components beside them, wired up in the configure
 * callbacks, so no setting is read or written here. The controls page depends on the device:
 * phones get a row for the touch layout, other devices the table of keys.
 */
#include "content/ui/SettingsWindow.h"

#include "content/controls/LayoutEditor.h"
#include "content/ui/KeyTable.h"
#include "content/ui/WindowFrame.h"
#include "engine/device/DeviceProfile.h"
#include "game/character/view/SwitcherViewTypePanel.h"
#include "game/menus/controls/LayoutEditorWidgets.h"
#include "game/ui/StandardWindows.h"
#include "game/ui/settings/AudioSetters.h"
#include "game/ui/settings/ControlSetters.h"
#include "game/ui/settings/GraphicsSetters.h"

using namespace engine;
using namespace Content;

namespace {

constexpr float rowMargin = 28;

// Minimum, maximum and step, in that order: 0.1 to 5 in steps of 0.1.
constexpr SliderRange sensitivityRange{0.1f, 5, 0.1f, SliderCustom::InputFieldType::Float};
constexpr SliderRange frameRateRange{30, 240, 10, SliderCustom::InputFieldType::Int};
// Twenty steps of 0.05 lead from 0 to 1; the percent type concerns the value field, while the
// range itself stays a fraction.
constexpr SliderRange volumeRange{0, 1, 0.05f, SliderCustom::InputFieldType::Percent};
// Caption and control meet at 42 percent of the row's width. The 40 on the right of the caption
// keep a long text off the control.
constexpr Placement rowStart = Placement::Part({0, 0}, {0.42f, 1}, {rowMargin, 0, 40, 0});
constexpr Placement rowEnd = Placement::Part({0.42f, 0}, {1, 1}, {0, 0, rowMargin, 0});

/// A row with a caption on the left; the caller adds the control on the right.
SceneObject& AddNamedRow(SceneObject& page, const char* key) {
    SceneObject& row = AddListRow(page, key);
    AddText(row, key, rowStart);
    return row;
}

// The slider gets a child object of its own, because AddStepSlider fills the whole area it is
// given and would otherwise cover the caption.
SliderCustom& AddSlider(SceneObject& row, const SliderRange& range) {
    return AddStepSlider(Rectangle::Create("Control", &row, rowEnd).Object(), range);
}

// Taller than the usual 88, since the button is inset by 16 and 14: of the 104, 74 are left for
// it.
void AddLayoutRow(SceneObject& page) {
    SceneObject& row = AddListRow(page, "Layout", 104);
    PushButton& open = AddButton(row, "Layout_Customize", Placement::Part({0, 0}, {0.42f, 1}, {rowMargin, 16, 40, 14}));
    // AddLayoutEditor runs once, here, when the capture is initialised; a click merely opens the
    // editor it returned. The lambda keeps a reference, so the editor has to live as long as the
    // button can be clicked.
    open.clicked.Subscribe(open, [&editor = AddLayoutEditor()] { editor.Open(); });
    row.Add<MobileControlsSettingsRow>([&](MobileControlsSettingsRow& summary) {
        summary._hint = AddValue(row, "In Use", rowEnd, TextLook::Muted);
        ShowPlain(*summary._hint);
    });
}

// Takes pointers to members, so that one switcher component serves aiming, crouching and sprinting
// alike. The field and the setter must belong to the same setting: the types would accept a mixed
// pair.
void AddControlMode(SceneObject& page, const char* key, bool ControlSettingsData::* mode,
                    void (ControlSettingsData::*setMode)(bool)) {
    SceneObject& row = AddListRow(page, key);
    Toggle& toggle = AddToggle(row, key, Placement::Fill({rowMargin, 0}));
    row.Add<ControlModeSwitcher>([&](ControlModeSwitcher& switcher) {
        switcher._toggle = toggle;
        switcher._mode = mode;
        switcher._setMode = setMode;
    });
}

// The two toggles share a group on their row. Each takes half the width from where it starts: 0 to
// 0.5 for the first person, 0.5 to 1 for the third.
void AddViewChoice(SceneObject& page) {
    SceneObject& row = AddListRow(page, "Settings.View");
    auto& group = row.Add<ToggleGroup>();
    const auto add = [&](const char* key, float from) -> Toggle& {
        Toggle& toggle = AddToggle(row, key, Placement::Part({from, 0}, {from + 0.5f, 1}, {rowMargin, 0}));
        toggle.SetGroup(group);
        return toggle;
    };
    row.Add<SwitcherViewTypePanel>([&](SwitcherViewTypePanel& panel) {
        panel._toggleFPS = add("Settings.View.FirstPerson", 0);
        panel._toggleTPS = add("Settings.View.ThirdPerson", 0.5f);
    });
}

// Rows appear in the order of these calls, because the page stacks its children.
void FillControls(SceneObject& page) {
    if (DeviceProfile::Current().IsPhone()) AddLayoutRow(page);
    SliderCustom& sensitivity = AddSlider(AddNamedRow(page, "Settings.Sensitivity"), sensitivityRange);
    // The setter sits on the slider's own object, not on the row.
    sensitivity.Object().Add<MouseSensitivitySetter>([&](auto& setter) { setter._slider = sensitivity; });
    AddViewChoice(page);
    using Data = ControlSettingsData;
    AddControlMode(page, "Settings.ToggleAim", &Data::isToggleAim, &Data::SetToggleAim);
    AddControlMode(page, "Settings.ToggleCrouch", &Data::isToggleCrouch, &Data::SetToggleCrouch);
    AddControlMode(page, "Settings.ToggleSprint", &Data::isToggleRun, &Data::SetToggleRun);
    if (!DeviceProfile::Current().IsPhone()) AddKeyTable(page);
}

void FillGraphics(SceneObject& page) {
    SceneObject& row = AddNamedRow(page, "Settings.Quality");
    StackLayout& choices = ui.Row(row, "Choices", rowEnd);
    choices.padding = {0, 12};
    // The buttons below are created with a size of 0 by 0, so they get their width and height from
    // this stretching alone.
    choices.width = choices.height = Sizing::Stretch;
    row.Add<QualitySelector>([&](QualitySelector& selector) {
        // The list receives bare buttons, so their position is what tells the levels apart: low is
        // 0, medium 1, high 2. Keep the order when adding a level.
        for (const char* name : {"Settings.Quality.Low", "Settings.Quality.Medium", "Settings.Quality.High"}) {
            PushButton& choice = AddButton(choices.Object(), name, Placement::Sized(0, 0), ButtonLook::Quiet);
            SetSound(choice, AudioUiController::UiSoundType::Choose);
            choice.tints.hovered = Style::LightHovered;  // the chosen one is yellow
            selector._selectorList.push_back(choice);
        }
    });
    SliderCustom& frameRate = AddSlider(AddNamedRow(page, "Settings.FrameRate"), frameRateRange);
    frameRate.Object().Add<FrameRateSetter>([&](auto& setter) { setter._slider = frameRate; });
}

// The toggle stands where other rows have their caption, which is why the row comes from
// AddListRow and not from AddNamedRow. Switch and slider are separate components and must get the
// same mixer group to belong to one volume.
void AddVolume(SceneObject& page, const char* key, AudioMixerGroupType type) {
    SceneObject& row = AddListRow(page, key);
    row.Add<AudioSwitch>([&](AudioSwitch& setter) {
        setter._type = type;
        setter._toggle = AddToggle(row, key, rowStart);
    });
    row.Add<AudioVilumeSlider>([&](AudioVilumeSlider& setter) {
        setter._type = type;
        setter._slider = AddSlider(row, volumeRange);
    });
}

void FillSound(SceneObject& page) {
    AddVolume(page, "Settings.Volume.All", AudioMixerGroupType::Master);
    AddVolume(page, "Settings.Volume.Sounds", AudioMixerGroupType::Sound);
    AddVolume(page, "Settings.Volume.Music", AudioMixerGroupType::Music);
    AddVolume(page, "Settings.Volume.Environment", AudioMixerGroupType::Environment);
}

}  // namespace

UI::Window& Content::AddSettingsWindow() {
    const float height = DeviceProfile::Current().IsPhone() ? 790 : 900;  // the table of keys begins within sight
    const WindowFrame frame = AddWindowFrame("Settings", "Menu.Settings", {1180, height});
    const TabStrip tabs = AddTabs(frame.body);
    // The order of these three calls is the order of the tabs.
    FillControls(tabs.AddPage("Settings.Controls"));
    FillSound(tabs.AddPage("Settings.Sound"));
    FillGraphics(tabs.AddPage("Settings.Graphics"));
    // The window component goes on the root last. The close button was made before it, and works
    // because it looks the window up at the click.
    return frame.Add<UI::StandardWindowHotClose>([](auto& window) { window._state = ControlState::DontMoveAndRotate; });
}
