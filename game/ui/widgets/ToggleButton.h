// Swaps a picture and two sets of objects with the toggle on the same object.
#pragma once

#include "engine/ui/Picture.h"
#include "engine/ui/controls/Toggle.h"

class ToggleButton : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _image;
    engine::SpriteRef _spriteOn;
    engine::SpriteRef _spriteOff;
    std::vector<engine::Ref<engine::SceneObject>> _objrctsOn;
    std::vector<engine::Ref<engine::SceneObject>> _objrctsOff;

    void OnCreate() override {
        engine::Toggle& toggle = *Object().Get<engine::Toggle>();
        toggle.changed.Subscribe(*this, [this](bool on) { Switch(on); });
        Switch(toggle.IsOn());
    }

private:
    void Switch(bool on) {
        _image->sprite = on ? _spriteOn : _spriteOff;
        for (const auto& object : _objrctsOn) object->SetActive(on);
        for (const auto& object : _objrctsOff) object->SetActive(!on);
    }
};
