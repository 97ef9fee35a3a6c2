#include "engine/input/InputActions.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

using Json = nlohmann::ordered_json;

template <class Named>
Named& Find(const std::vector<std::unique_ptr<Named>>& all, std::string_view name) {
    auto found = std::ranges::find_if(all, [&](const auto& one) { return one->name == name; });
    if (found == all.end()) throw std::out_of_range("There is no input called " + std::string(name));
    return **found;
}

std::vector<Control> ReadControls(const Json& paths) {
    std::vector<Control> controls;
    for (const std::string path : paths) {
        if (auto control = Control::At(path)) controls.push_back(*control);
    }
    return controls;
}

InputBinding ReadBinding(const Json& json) {
    InputBinding binding;
    binding.schemes = json.value("schemes", std::vector<std::string>());
    if (json.contains("composite")) {
        binding.path = json["composite"];
        binding.directions = {ReadControls(json.at("right")), ReadControls(json.at("left")),
                              ReadControls(json.at("up")), ReadControls(json.at("down"))};
    } else {
        binding.path = json.at("path");
        binding.control = Control::At(binding.path);
    }
    return binding;
}

ActionKind ReadKind(const std::string& kind) {
    if (kind == "button") return ActionKind::Button;
    if (kind == "axis") return ActionKind::Axis;
    if (kind == "vector") return ActionKind::Vector;
    throw std::invalid_argument("There is no kind of input action called " + kind);
}

std::unique_ptr<InputAction> ReadAction(const std::string& name, const Json& json) {
    std::vector<InputBinding> bindings;
    for (const Json& binding : json.at("bindings")) bindings.push_back(ReadBinding(binding));
    auto processors = json.value("processors", std::vector<std::string>());
    for (const std::string& processor : processors) {
        if (processor != "NormalizeVector2") throw std::invalid_argument("There is no processor called " + processor);
    }
    return std::make_unique<InputAction>(name, ReadKind(json.at("kind")), std::move(bindings), !processors.empty());
}

}  // namespace

InputAction& InputActionMap::operator[](std::string_view action) const { return Find(_actions, action); }

void InputActionMap::AddCallbacks(const Managed& receiver, const Callbacks& callbacks) {
    if (std::ranges::find(_receivers, Ref(receiver)) != _receivers.end()) return;
    for (const auto& [action, callback] : callbacks) (*this)[action].Changed.Subscribe(receiver, callback);
    _receivers.push_back(receiver);
}

void InputActionMap::RemoveCallbacks(const Managed& receiver) {
    std::erase(_receivers, Ref(receiver));
    for (const auto& action : _actions) action->Changed.Unsubscribe(receiver);
}

void InputActionMap::SetCallbacks(const Managed& receiver, const Callbacks& callbacks) {
    for (const auto& former : std::exchange(_receivers, {})) {
        if (former) RemoveCallbacks(*former);
    }
    AddCallbacks(receiver, callbacks);
}

void InputActionMap::SetEnabled(bool enabled) {
    if (std::exchange(_isEnabled, enabled) == enabled) return;
    for (const auto& action : _actions) action->SetEnabled(enabled);
}

InputActions::InputActions(std::string_view text) {
    Json json = Json::parse(text);
    if (json.at("version") != 1) throw std::invalid_argument("Input actions of an unknown version");
    name = json.at("name");
    for (const auto& [scheme, devices] : json.at("schemes").items()) {
        _schemes.push_back(std::make_unique<InputScheme>(scheme, devices));
    }
    for (const auto& [mapName, actions] : json.at("maps").items()) {
        auto& map = _maps.emplace_back(std::make_unique<InputActionMap>(mapName));
        for (const auto& [action, settings] : actions.items()) map->_actions.push_back(ReadAction(action, settings));
    }

    auto forEachEnabled = [this](bool isButton, auto call) {
        for (const auto& map : _maps) {
            for (const auto& action : map->_actions) {
                if (map->IsEnabled() && (action->kind == ActionKind::Button) == isButton) call(*action);
            }
        }
    };
    _buttons = Input::ButtonChanged().Subscribe([=](Button button, ButtonChange change) {
        forEachEnabled(true, [&](InputAction& action) { action.TakeButton(button, change); });
    });
    _values =
        Input::Sampled().Subscribe([=] { forEachEnabled(false, [](InputAction& action) { action.TakeValue(); }); });
}

InputActionMap& InputActions::operator[](std::string_view map) const { return Find(_maps, map); }

const InputScheme& InputActions::Scheme(std::string_view name) const { return Find(_schemes, name); }

const InputBinding* InputActions::FindBinding(std::string_view path) const {
    for (const auto& map : _maps) {
        for (const auto& action : map->Actions()) {
            const auto found = std::ranges::find(action->Bindings(), path, &InputBinding::path);
            if (found != action->Bindings().end()) return &*found;
        }
    }
    return nullptr;
}

void InputActions::UseOnly(std::string_view scheme) {
    for (const auto& map : _maps) {
        for (const auto& action : map->_actions) {
            for (InputBinding& binding : action->_bindings) {
                binding.isActive = scheme.empty() || binding.schemes.empty() ||
                                   std::ranges::find(binding.schemes, scheme) != binding.schemes.end();
            }
        }
    }
}

}  // namespace engine
