// A player action, independent of the input device.
#pragma once

#include "engine/core/Event.h"
#include "engine/input/Control.h"
#include "engine/input/Input.h"

#include <array>
#include <string>
#include <vector>

namespace engine {

enum class ActionKind { Button, Axis, Vector };
enum class ActionPhase { Started, Performed, Cancelled };

/// A control, or four sets of them that make up a vector.
struct InputBinding {
    std::string path;                  ///< for a composite, its name
    std::vector<std::string> schemes;  ///< empty: applies to every scheme
    bool isActive = true;

    std::optional<Control> control;
    std::array<std::vector<Control>, 4> directions;  ///< right, left, up, down

    Vector2 Vector() const;
};

class InputAction {
public:
    InputAction(std::string name, ActionKind kind, std::vector<InputBinding> bindings, bool isNormalized);

    const std::string name;
    const ActionKind kind;

    // For buttons. All bindings act as one: a second key adds no press. What is held when the action is enabled must
    // be pressed anew.
    bool IsPressed() const { return !_held.empty(); }
    /// In this frame. Both are true for a press and release within one frame.
    bool WasPressed() const;
    bool WasReleased() const;

    // The current value, including input held before the action was enabled. A held button's is 1.
    Vector2 Vector() const;
    float Axis() const { return Vector().x; }

    /// Raised while the devices are sampled; disabling an action in progress cancels it.
    Event<const InputAction&, ActionPhase> Changed;

    const std::vector<InputBinding>& Bindings() const { return _bindings; }
    /// The display text of the first binding. Throws when there is none.
    std::string BindingText() const { return TextOfPath(_bindings.at(0).path); }

private:
    friend class InputActionMap;
    friend class InputActions;

    void SetEnabled(bool enabled);
    void TakeButton(Button button, ButtonChange change);
    void TakeValue();

    std::vector<InputBinding> _bindings;
    bool _isNormalized;
    bool _isEnabled = false;
    std::vector<Button> _held;  ///< those whose press was seen here
    int64_t _pressedInFrame = -1;
    int64_t _releasedInFrame = -1;
    Vector2 _toldValue{0};
};

}  // namespace engine
