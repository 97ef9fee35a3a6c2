#include "engine/input/InputAction.h"

#include "engine/frame/Time.h"

#include <algorithm>

namespace engine {

Vector2 InputBinding::Vector() const {
    if (control) return control->Vector();
    std::array<float, 4> amounts{};
    for (size_t i = 0; i < amounts.size(); ++i) {
        for (const Control& part : directions[i]) amounts[i] = std::max(amounts[i], part.Amount());
    }
    return {amounts[0] - amounts[1], amounts[2] - amounts[3]};
}

InputAction::InputAction(std::string name, ActionKind kind, std::vector<InputBinding> bindings, bool isNormalized)
    : name(std::move(name)), kind(kind), _bindings(std::move(bindings)), _isNormalized(isNormalized) {}

bool InputAction::WasPressed() const { return _pressedInFrame == Time::FrameCount(); }
bool InputAction::WasReleased() const { return _releasedInFrame == Time::FrameCount(); }

Vector2 InputAction::Vector() const {
    Vector2 strongest{0};
    if (!_isEnabled) return strongest;
    for (const InputBinding& binding : _bindings) {
        if (!binding.isActive) continue;
        Vector2 value = binding.Vector();
        if (SqrLength(value) > SqrLength(strongest)) strongest = value;
    }
    return _isNormalized ? Normalized(strongest) : strongest;
}

void InputAction::SetEnabled(bool enabled) {
    _isEnabled = enabled;
    bool wasUnderWay = IsPressed() || _toldValue != Vector2{0, 0};
    _held.clear();
    _toldValue = {0, 0};
    _pressedInFrame = _releasedInFrame = -1;
    if (wasUnderWay) Changed.RaiseGuarded("Input", *this, ActionPhase::Cancelled);
}

void InputAction::TakeButton(Button button, ButtonChange change) {
    if (change == ButtonChange::Up) {
        if (std::erase(_held, button) == 0 || IsPressed()) return;
        _releasedInFrame = Time::FrameCount();
        Changed.RaiseGuarded("Input", *this, ActionPhase::Cancelled);
        return;
    }
    bool isBound = std::ranges::any_of(_bindings, [&](const InputBinding& binding) {
        return binding.isActive && binding.control && binding.control->Button() == button;
    });
    if (!isBound || change != ButtonChange::Down) return;
    _held.push_back(button);
    if (_held.size() > 1) return;
    _pressedInFrame = Time::FrameCount();
    Changed.RaiseGuarded("Input", *this, ActionPhase::Started);
    Changed.RaiseGuarded("Input", *this, ActionPhase::Performed);
}

void InputAction::TakeValue() {
    if (!Changed.HasSubscribers()) return;
    Vector2 value = Vector();
    if (value == _toldValue) return;
    bool isStart = std::exchange(_toldValue, value) == Vector2{0, 0};
    if (isStart) Changed.RaiseGuarded("Input", *this, ActionPhase::Started);
    Changed.RaiseGuarded("Input", *this, value == Vector2{0, 0} ? ActionPhase::Cancelled : ActionPhase::Performed);
}

}  // namespace engine
