// The actions of a game, grouped in maps that are switched on and off together, read from a JSON text:
//
//   {"version": 1, "name": "Example",
//    "schemes": {"Keyboard&Mouse": ["<Keyboard>", "<Mouse>"], "Gamepad": ["<Gamepad>"]},
//    "maps": {"Movement": {
//      "Jump": {"kind": "button", "bindings": [{"path": "<Keyboard>/space", "schemes": ["Keyboard&Mouse"]}]},
//      "Move": {"kind": "vector", "processors": ["NormalizeVector2"], "bindings": [
//        {"path": "<Gamepad>/leftStick"},
//        {"composite": "WASD", "up": ["<Keyboard>/w"], "down": ["<Keyboard>/s"], "left": [], "right": []}]}}}}
//
// Inconsistent definitions are rejected during parsing.
#pragma once

#include "engine/input/InputAction.h"

#include <map>
#include <memory>

namespace engine {

class InputActionMap {
public:
    explicit InputActionMap(std::string name) : name(std::move(name)) {}

    const std::string name;

    /// A disabled map reads released and zero at once.
    void Enable() { SetEnabled(true); }
    void Disable() { SetEnabled(false); }
    bool IsEnabled() const { return _isEnabled; }

    /// Throws when there is none of this name.
    InputAction& operator[](std::string_view action) const;
    const std::vector<std::unique_ptr<InputAction>>& Actions() const { return _actions; }

    /// What a receiver does at each phase of an action, by the action's name.
    using Callbacks = std::map<std::string, std::function<void(const InputAction&, ActionPhase)>>;
    /// Lasts as long as the receiver, which is not added twice.
    void AddCallbacks(const Managed& receiver, const Callbacks& callbacks);
    void RemoveCallbacks(const Managed& receiver);
    /// In place of those of all receivers.
    void SetCallbacks(const Managed& receiver, const Callbacks& callbacks);

private:
    friend class InputActions;
    void SetEnabled(bool enabled);

    std::vector<std::unique_ptr<InputAction>> _actions;
    std::vector<Ref<const Managed>> _receivers;
    bool _isEnabled = false;
};

struct InputScheme {
    std::string name;
    std::vector<std::string> devices;
};

class InputActions {
public:
    explicit InputActions(std::string_view json);

    std::string name;

    /// Throws when there is none of this name.
    InputActionMap& operator[](std::string_view map) const;
    const std::vector<std::unique_ptr<InputActionMap>>& Maps() const { return _maps; }
    /// Throws when there is none of this name.
    const InputScheme& Scheme(std::string_view name) const;
    /// The first one with this path, such as "<Keyboard>/e"; null when there is none.
    const InputBinding* FindBinding(std::string_view path) const;

    /// Restricts input to the bindings of this scheme and those without a scheme; an empty name allows all again.
    void UseOnly(std::string_view scheme);

private:
    std::vector<std::unique_ptr<InputActionMap>> _maps;
    std::vector<std::unique_ptr<InputScheme>> _schemes;
    Subscription _buttons;
    Subscription _values;
};

}  // namespace engine
