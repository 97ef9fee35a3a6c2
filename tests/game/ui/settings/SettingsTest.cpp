/*
 * Checks that the settings widgets show the stored values, write changes back and apply them at
 * once. The fixture starts from fresh player data, so the first texts are the defaults of the
 * profile. MakeSlider builds the slider that the sensitivity, frame rate and volume setters are
 * attached to, and Settings reaches the live data they change. Tests therefore fill in the data
 * before adding a setter, then operate the widget and compare text, data and engine state.
 */
#include "engine/device/DeviceProfile.h"
#include "engine/frame/FrameLoop.h"
#include "engine/render/Quality.h"
#include "engine/ui/WidgetKit.h"
#include "game/profile/DataBase.h"
#include "game/profile/SaveLoadData.h"
#include "game/ui/settings/AudioSetters.h"
#include "game/ui/settings/ControlSetters.h"
#include "game/ui/settings/GraphicsSetters.h"
#include "game/ui/settings/SettingsTabs.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;

class SettingsWidgets : public testing::Test {
protected:
    SettingsWidgets() {
        DataBase::SetPlayerData(std::make_unique<PlayerData>());
        // The device profile is shared by the whole process, and the graphics test switches it to
        // a phone, so each test sets it again.
        DeviceProfile::Current().kind = DeviceKind::Pc;
    }

    SliderCustom& MakeSlider(SliderCustom::InputFieldType type, float max) {
        SceneObject& object = SceneObject::Create("Slider", &root);
        return object.Add<SliderCustom>([&](SliderCustom& slider) {
            // The track is made for 0 to 1, and _maxValue sets the real upper end: with 12, the
            // first test can set the track to 3.
            slider._slider = kit.Slider(object, "Track", 0, 1, Placement::Fill());
            slider._plus = kit.Button(object, "Plus", "+", Placement::Fill());
            slider._minus = kit.Button(object, "Minus", "-", Placement::Fill());
            slider._textVolume = kit.Text(object, "Value", "", Placement::Fill());
            slider._fieldType = type;
            slider._maxValue = max;
        });
    }
    static PlayerSettings& Settings() { return DataBase::PlayerData().settings; }

    test::TemporaryData data;
    test::Frames frames;
    // Members are initialised in the order they are declared, and root is made by kit, so kit has
    // to stay above it.
    WidgetKit kit{Theme{}};
    SceneObject& root = kit.Screen("Settings").Object();
};

TEST_F(SettingsWidgets, SlidersKeepWithinBoundsAndSayTheirValue) {
    SliderCustom& whole = MakeSlider(SliderCustom::InputFieldType::Int, 12);
    std::vector<float> told;
    whole.OnUpdateValue.Subscribe(whole, [&](float value) { told.push_back(value); });
    // The text drops the fraction, so 9.9 reads 9, and the listener hears nothing.
    whole.SetValueWithoutNotify(9.9f);
    EXPECT_EQ(whole._textVolume->Text(), "9");
    whole._plus->Click();
    whole._minus->Click();
    whole._slider->SetValue(3);
    // Plus would go past the end and stops at 12; minus takes the step of five to 7; the track
    // then gives 3.
    EXPECT_EQ(told, (std::vector<float>{12, 7, 3}));
    EXPECT_EQ(whole._textVolume->Text(), "3");
    SliderCustom& fraction = MakeSlider(SliderCustom::InputFieldType::Float, 1);
    fraction.SetValueWithoutNotify(0.125f);
    // Two places are shown, and 0.125, exactly halfway, goes down to 0.12.
    EXPECT_EQ(fraction._textVolume->Text(), "0.12");
}

TEST_F(SettingsWidgets, ControlSettingsAreShownAndKept) {
    Settings().controlSettings.isToggleAim = true;
    auto& toggle = kit.Toggle(root, "Aim", "Aim", Placement::Fill());
    auto& switcher = toggle.Object().Add<ControlModeSwitcher>([&](ControlModeSwitcher& made) {
        made._toggle = toggle;
        // One pointer reads the setting and the other names the method that stores it, so the same
        // switcher can serve other toggles.
        made._mode = &ControlSettingsData::isToggleAim;
        made._setMode = &ControlSettingsData::SetToggleAim;
    });
    EXPECT_TRUE(toggle.IsOn());
    toggle.SetIsOn(false);
    EXPECT_FALSE(Settings().controlSettings.isToggleAim);
    // The data changes behind the widget's back here, and switching the component off and on makes
    // it read the value again.
    Settings().controlSettings.isToggleAim = true;
    switcher.SetEnabled(false);
    switcher.SetEnabled(true);
    EXPECT_TRUE(toggle.IsOn());

    SliderCustom& slider = MakeSlider(SliderCustom::InputFieldType::Float, 5);
    root.Add<MouseSensitivitySetter>([&](MouseSensitivitySetter& setter) { setter._slider = slider; });
    EXPECT_EQ(slider._textVolume->Text(), "1");
    slider.SetVolume(2.5f);
    EXPECT_EQ(Settings().controlSettings.mouseSensitivity, 2.5f);
}

TEST_F(SettingsWidgets, GraphicsSettingsActAtOnce) {
    SliderCustom& slider = MakeSlider(SliderCustom::InputFieldType::Int, 240);
    root.Add<FrameRateSetter>([&](FrameRateSetter& setter) { setter._slider = slider; });
    EXPECT_EQ(slider._textVolume->Text(), "144");
    // The fraction is cut off, not rounded: 59.9 gives 59, both in the settings and in the frame
    // loop.
    slider.SetVolume(59.9f);
    EXPECT_EQ(Settings().graphicsSettings.frameRate, 59);
    EXPECT_EQ(FrameLoop::TargetFrameRate(), 59);

    auto& selector = root.Add<QualitySelector>([&](QualitySelector& made) {
        for (const char* name : {"Low", "Medium", "High"}) {
            made._selectorList.push_back(kit.Button(root, name, name, Placement::Fill()));
        }
    });
    // The choice is visible in the colour of the button's picture; index 1 is Medium, selected at
    // the start.
    const auto colorOf = [&](int i) { return selector._selectorList[i]->Object().Get<Picture>()->color; };
    EXPECT_EQ(colorOf(1), selector._selectedColor);
    selector._selectorList[2]->Click();
    EXPECT_EQ(colorOf(1), selector._color);
    EXPECT_EQ(colorOf(2), selector._selectedColor);
    EXPECT_EQ(Quality::Level(), 5);
    // The device is looked at when a button is clicked: High gave level 5 on a PC, and Medium
    // gives level 1 on a phone.
    DeviceProfile::Current().kind = DeviceKind::Phone;
    selector._selectorList[1]->Click();
    EXPECT_EQ(Quality::Level(), 1);
}

TEST_F(SettingsWidgets, VolumesActAtOnceAndAreKept) {
    constexpr auto type = AudioMixerGroupType::Music;
    // This is 0.4 percent, which would read 0 as a whole number. A volume above zero must show at
    // least 1.
    Settings().audio.musicVolume = 0.004f;
    SliderCustom& slider = MakeSlider(SliderCustom::InputFieldType::Percent, 1);
    slider._step = 0.05f;
    slider.Object().Add<AudioVilumeSlider>([&](AudioVilumeSlider& setter) {
        setter._type = type;
        setter._slider = slider;
    });
    EXPECT_EQ(slider._textVolume->Text(), "1") << "it can be heard";
    slider._slider->SetValue(0.97f);
    EXPECT_EQ(Settings().audio.musicVolume, 0.97f);
    // 0.97 plus the step of 0.05 would be 1.02, so the value stops at 1 and reads 100.
    slider._plus->Click();
    EXPECT_EQ(slider._textVolume->Text(), "100");
    // Six steps of 0.05 take 0.3 off. Repeated float subtraction may end a hair beside 0.7, yet
    // the text has to read 70, and the saved value is compared with a tolerance.
    for (int i = 0; i < 6; ++i) slider._minus->Click();
    EXPECT_EQ(slider._textVolume->Text(), "70");
    // Loading the settings afresh shows that the change was saved and not just held in memory.
    EXPECT_NEAR(SaveLoadData::LoadSettings().audio.musicVolume, 0.7f, 1e-5f);

    Settings().audio.musicEnabled = false;
    auto& toggle = kit.Toggle(root, "Music", "Music", Placement::Fill());
    root.Add<AudioSwitch>([&](AudioSwitch& made) {
        made._type = type;
        made._toggle = toggle;
    });
    EXPECT_FALSE(toggle.IsOn());
    toggle.SetIsOn(true);
    EXPECT_TRUE(Settings().audio.musicEnabled);
}

TEST_F(SettingsWidgets, OnePageIsOpen) {
    auto& tabs = root.Add<SettingsTabs>([&](SettingsTabs& made) {
        made._scroll = kit.List(root, "Pages", Placement::Fill());
        for (int i = 0; i < 3; ++i) {
            made._tabs.push_back({.Button = kit.Button(root, "Tab", "Tab", Placement::Fill()),
                                  .Underline = SceneObject::Create("Line", &root),
                                  .Content = {SceneObject::Create("Page", &root)}});
        }
    });
    // Gives one character per tab, with an x where both the page and its underline are active.
    // After a click on the third tab, "..x" also proves that the first was closed.
    const auto open = [&] {
        std::string pages;
        for (const auto& tab : tabs._tabs) pages += tab.Content[0]->IsActive() && tab.Underline->IsActive() ? 'x' : '.';
        return pages;
    };
    EXPECT_EQ(open(), "x..");
    tabs._tabs[2].Button->Click();
    EXPECT_EQ(open(), "..x");
}

}  // namespace
