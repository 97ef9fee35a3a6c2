/*
 * Keeps the options and the index of the chosen one, whose text the label shows. Open makes a
 * button for each option and Close destroys them, so every opening starts from the current options
 * and value. SetOptions closes the list and may lower the value, but does not raise changed;
 * SetValue raises it if the index differs.
 */
#include "engine/ui/controls/Dropdown.h"

#include <algorithm>

namespace engine {

void Dropdown::SetOptions(std::vector<std::string> options) {
    _options = std::move(options);
    Close();
    SetValueWithoutNotify(_value);
}

void Dropdown::SetValueWithoutNotify(int value) {
    // Without options both bounds are 0, so the value is 0 and the label goes blank. With three
    // options, 5 becomes 2.
    _value = std::clamp(value, 0, std::max(static_cast<int>(_options.size()) - 1, 0));
    if (label) label->SetText(_options.empty() ? "" : _options[_value]);
}

void Dropdown::SetValue(int value) {
    int before = _value;
    SetValueWithoutNotify(value);
    if (_value != before) changed.Raise(_value);
}

void Dropdown::Open() {
    if (!list || !content || !makeItem || IsOpen()) return;
    for (int i = 0; i < static_cast<int>(_options.size()); ++i) {
        makeItem(*content, _options[i], i == _value).clicked.Subscribe(*this, [this, i] {
            // Closed first, so listeners to changed find the list shut.
            Close();
            SetValue(i);
        });
    }
    list->SetActive(true);
}

void Dropdown::Close() {
    if (!IsOpen()) return;
    list->SetActive(false);
    for (SceneObject* item : content->Children()) item->Destroy();
}

void Dropdown::OnDisable() {
    Selectable::OnDisable();
    Close();
}

void Dropdown::OnPointerClick(PointerEvent&) {
    if (!CanBeUsed()) return;
    if (IsOpen()) return Close();
    Open();
}

}  // namespace engine
