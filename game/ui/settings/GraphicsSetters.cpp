/*
 * Each choice is stored, applied and saved in one go, so it takes effect without a confirmation.
 * OnEnable only shows what is stored and applies nothing.
 */
#include "game/ui/settings/GraphicsSetters.h"

#include "engine/frame/FrameLoop.h"
#include "engine/ui/Picture.h"
#include "game/profile/DataBase.h"

using namespace engine;

static GraphicsSettingsData& Graphics() { return DataBase::PlayerData().settings.graphicsSettings; }

void FrameRateSetter::OnCreate() {
    _slider->OnUpdateValue.Subscribe(*this, [](float value) {
        // The cast cuts off the fraction: 59.9 is stored and applied as 59.
        Graphics().frameRate = int(value);
        FrameLoop::SetTargetFrameRate(int(value));
        DataBase::PlayerData().settings.Save();
    });
}

void FrameRateSetter::OnEnable() { _slider->SetValueWithoutNotify(float(Graphics().frameRate)); }

void QualitySelector::OnCreate() {
    for (int quality = 0; quality < int(_selectorList.size()); ++quality) {
        // The index is captured by value, so each button keeps its own. It is also the quality
        // level that is stored, so reordering the buttons changes what a saved level means.
        _selectorList[quality]->clicked.Subscribe(*this, [this, quality] {
            ShowSelected(quality);
            Graphics().qualityLevel = quality;
            GraphicsSettingsData::ApplyQuality(quality);
            DataBase::PlayerData().settings.Save();
        });
    }
}

void QualitySelector::OnEnable() { ShowSelected(Graphics().qualityLevel); }

void QualitySelector::ShowSelected(int quality) {
    for (int i = 0; i < int(_selectorList.size()); ++i) {
        const SceneObject& button = _selectorList[i]->Object();
        button.Get<Picture>()->color = i == quality ? _selectedColor : _color;
        button.GetInChildren<Label>(true)->color = i == quality ? _selectedTextColor : _textColor;
    }
}
