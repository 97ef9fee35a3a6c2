// Hides the texts for screenshots, and brings them back: T those on the screen, R all of them.
#pragma once

#include "engine/input/Button.h"
#include "game/base/inhouse/LastingService.h"

#include <unordered_map>

namespace engine {
class Label;
}

namespace Tessaro {

class TextSwitcher : public LastingService<TextSwitcher> {
public:
    static constexpr const char* ResourcePath = "Tools/TextSwitcher";

    // Set by the scene
    bool IsSwitchWithSymbols = false;  ///< takes only the letters away, and leaves digits and signs
    engine::Button _buttonSwitchInUI = engine::Button::T;
    engine::Button _buttonSwitchAll = engine::Button::R;

    void OnUpdate() override;

private:
    void TextSwitchInUI();
    void TextSwitchAll();
    void SwitchText(engine::Label& label);

    bool _isEnabled = true;
    /// Each label's text when it was first blanked.
    std::unordered_map<engine::Ref<engine::Label>, std::string> _stringsTexts;
};

}  // namespace Tessaro
