/*
 * Flips one shared flag on either key and applies it to the labels found, so texts hidden with one
 * key can be brought back with the other. SwitchText either disables the whole label or, in symbol
 * mode, takes its letters out and later restores the saved text.
 */
#include "game/sdk/console/TextSwitcher.h"

#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

using namespace engine;

namespace Tessaro {

void TextSwitcher::OnUpdate() {
    if (Input::WentDown(_buttonSwitchInUI)) TextSwitchInUI();
    if (Input::WentDown(_buttonSwitchAll)) TextSwitchAll();
}

void TextSwitcher::TextSwitchInUI() {
    _isEnabled = !_isEnabled;
    for (const auto& label : Scenes::FindAll<Label>()) {
        const auto canvas = Canvas::Of(label->Object());
        // Labels without a canvas, and those on a canvas placed in the world, are left alone.
        if (canvas && canvas->Root().mode != CanvasMode::World) SwitchText(*label);
    }
}

void TextSwitcher::TextSwitchAll() {
    _isEnabled = !_isEnabled;
    for (const auto& label : Scenes::FindAll<Label>(true)) SwitchText(*label);
}

void TextSwitcher::SwitchText(Label& label) {
    if (!IsSwitchWithSymbols) return label.SetEnabled(_isEnabled);
    if (_isEnabled) {
        // One that was never blanked keeps its text.
        if (const auto saved = _stringsTexts.find(label); saved != _stringsTexts.end()) label.SetText(saved->second);
        return;
    }
    // Keeps the first saved text, so blanking again cannot replace it with a stripped one. "Level
    // 12" is saved whole and shown as " 12".
    _stringsTexts.try_emplace(label, label.Text());
    std::u32string characters = ToUtf32(label.Text());
    std::erase_if(characters, IsLetter);
    label.SetText(ToUtf8(characters));
}

}  // namespace Tessaro
