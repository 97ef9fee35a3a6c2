#include "game/input/InputListeneerPc.h"

#include "engine/frame/FrameLoop.h"
#include "engine/ui/controls/InputField.h"
#include "engine/window/Window.h"
#include "game/input/PlayerInput.h"

using namespace engine;

static InputButton ButtonOf(const InputAction& action) {
    return {.pressUp = action.WasReleased(), .pressDown = action.WasPressed(), .pressed = action.IsPressed()};
}

bool InputListeneerPc::IsTyping() {
    const auto events = EventSystem::Current();
    const auto field = events && events->Selected() ? events->Selected()->Get<InputField>() : nullptr;
    return field && field->IsFocused();
}

/// For buttons that the game asks whether they are held. A tap that fits into one frame, such as one on a touchpad, is
/// held for that frame and let go in the next.
static InputButton TriggerOf(const InputAction& action, bool& owesRelease) {
    InputButton button = ButtonOf(action);
    if (owesRelease && !button.pressed) button.pressUp = true;
    owesRelease = button.pressDown && !button.pressed;
    return owesRelease ? InputButton{.pressDown = true, .pressed = true} : button;
}

/// A quick second press is meant for what the first has met. It would do something else, such as open the chat.
static bool WasPressedOnce(const InputAction& action, double& lastTime) {
    return action.WasPressed() && Time::Real() - std::exchange(lastTime, Time::Real()) >= EventSystem::RepeatTime;
}

PlayerInput& InputListeneerPc::PlayerInput() {
    static auto& input = *new ::PlayerInput;
    return input;
}

void InputListeneerPc::Init() {
    InputListeneer::Init();
    PlayerInput().mainControol.Enable();
    _wasCursorLocked = Input::IsCursorLocked();
    // After a "gg" in the chat, Enter is no second press.
    Input::TextTyped().SubscribeForever([this](auto&) {
        if (IsTyping()) _lastChatKey = -1;
    });
    FrameLoop::Add("Start", {"InputListeneerPc", [this] { Read(); }}, "OnStart");
}

void InputListeneerPc::SwitchActiveInput(PlayerInputType type, bool enabled) {
    auto& input = PlayerInput();
    auto switchMap = [&](InputActionMap& map) { enabled ? map.Enable() : map.Disable(); };
    switch (type) {
        case PlayerInputType::Movement: switchMap(input.movement); break;
        case PlayerInputType::Rotation: switchMap(input.rotation); break;
        case PlayerInputType::Weapons: switchMap(input.weapons); break;
        case PlayerInputType::Environment: switchMap(input.environment); break;
        default: Log::Error("Type {0} is not handled", int(type));
    }
    InputListeneer::SwitchActiveInput(type, enabled);
}

void InputListeneerPc::Read() {
    const auto& input = PlayerInput();
    SetInputMotion({.move = input.move.Vector(),
                    .sprint = ButtonOf(input.sprint),
                    .jump = TriggerOf(input.jump, _owesJumpRelease),
                    .crouch = ButtonOf(input.crouch)});
    SetInputRotation(ReadRotation());
    SetInputWeapons({.attack = TriggerOf(input.attack, _owesAttackRelease),
                     .altAction = TriggerOf(input.attackAlt, _owesAltRelease),
                     .recharge = input.recharge.WasPressed(),
                     .scroll = input.scroll.Axis(),
                     .inspect = input.inspect.WasPressed(),
                     .weapon1 = input.weapon1.WasPressed(),
                     .weapon2 = input.weapon2.WasPressed(),
                     .weapon3 = input.weapon3.WasPressed(),
                     .weapon4 = input.weapon4.WasPressed()});
    const bool isTyping = IsTyping();
    SetInputMainControol({.escape = isTyping ? Input::WentDown(Button::Escape) : input.escape.WasPressed(),
                          .tab = ButtonOf(input.tab),
                          .hotPopUp = !isTyping && input.hotPopUp.WasPressed(),
                          .chat = WasPressedOnce(input.chat, _lastChatKey),
                          .changeWeapon = !isTyping && input.changeWeapon.WasPressed(),
                          .respawn = !isTyping && input.respawn.WasPressed()});
    SetInputEnvironment({.interaction = input.interaction.WasPressed()});
    // Last, since a key may just have opened a text field. The chat and the testers' windows take text without one.
    Window::TakeText(IsTyping() || AreMenuKeysBlocked() || !input.movement.IsEnabled());
}

InputRotation InputListeneerPc::ReadRotation() {
    const bool isCursorLocked = Input::IsCursorLocked();
    if (isCursorLocked && !_wasCursorLocked) _dropsNextLook = true;
    _wasCursorLocked = isCursorLocked;

    const auto& input = PlayerInput();
    Vector2 look = input.look.Vector();
    if (look != Vector2(0) && std::exchange(_dropsNextLook, false)) look = Vector2(0);
    return {.rotate = Vector2(-look.y, look.x) * LookCoefficient,
            .lobbyCameraRotation = input.lobbyCameraRotation.IsPressed()};
}
