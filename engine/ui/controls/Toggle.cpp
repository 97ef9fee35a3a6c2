/*
 * Switches marks with an on/off state and lets a group hold at most one toggle that is on. Set
 * applies the group's rules; Apply changes the state without them.
 */
#include "engine/ui/controls/Toggle.h"

namespace engine {

Ref<Toggle> ToggleGroup::Current() const {
    for (const Ref<Toggle>& toggle : _toggles) {
        if (toggle && toggle->IsOn()) return toggle;
    }
    return nullptr;
}

void Toggle::SetGroup(Ref<ToggleGroup> group) {
    if (_group) std::erase(_group->_toggles, Ref<Toggle>(*this));
    _group = group;
    if (!group) return;
    std::erase_if(group->_toggles, [](const Ref<Toggle>& toggle) { return !toggle; });
    // Uses Apply, because Set would refuse to turn it off in a group that needs one on.
    if (_isOn && group->Current()) Apply(false, true);
    group->_toggles.emplace_back(*this);
}

void Toggle::Set(bool on, bool notify) {
    if (on == _isOn) return;
    if (_group && on) {
        // Loops over a copy, as a handler of changed may alter the group's list.
        for (const Ref<Toggle>& other : std::vector(_group->_toggles)) {
            if (other && other->_isOn) other->Apply(false, notify);
        }
    } else if (_group && !_group->mayAllBeOff) {
        // A click on the current toggle does nothing here; turning on another replaces it.
        return;
    }
    Apply(on, notify);
}

void Toggle::Apply(bool on, bool notify) {
    _isOn = on;
    StateChanged();
    if (notify) changed.Raise(on);
}

void Toggle::StateChanged() {
    if (mark) mark->SetActive(_isOn);
    if (offMark) offMark->SetActive(!_isOn);
}

void Toggle::OnPointerClick(PointerEvent& event) {
    if (event.button == PointerButton::Left && CanBeUsed()) SetIsOn(!_isOn);
}

}  // namespace engine
