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

/// Who holds it from before a new round, a freeze or a menu goes on with running, ducking or aiming.
static InputButton HeldButtonOf(const InputAction& action) {
    InputButton button = ButtonOf(action);
    button.pressed |= action.Axis() != 0;
    return button;
}

/// For buttons that the game asks whether they are held. A tap that fits into one frame, such as one on a touchpad, is
/// held for that frame and let go in the next.
static InputButton TriggerOf(InputButton button, bool& owesRelease) {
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
    const bool isTyping = IsTyping();
    _isTypedCHeld = isTyping || (_isTypedCHeld && Input::IsHeld(Button::C));
    SetInputMotion({.move = input.move.Vector(),
                    .sprint = HeldButtonOf(input.sprint),
                    .jump = TriggerOf(ButtonOf(input.jump), _owesJumpRelease),
                    .crouch = _isTypedCHeld ? ButtonOf(input.crouch) : HeldButtonOf(input.crouch)});
    SetInputRotation(ReadRotation());
    SetInputWeapons({.attack = TriggerOf(ButtonOf(input.attack), _owesAttackRelease),
                     .altAction = TriggerOf(HeldButtonOf(input.attackAlt), _owesAltRelease),
                     .recharge = input.recharge.WasPressed(),
                     .scroll = ReadScroll(),
                     .inspect = input.inspect.WasPressed(),
                     .weapon1 = input.weapon1.WasPressed(),
                     .weapon2 = input.weapon2.WasPressed(),
                     .weapon3 = input.weapon3.WasPressed(),
                     .weapon4 = input.weapon4.WasPressed()});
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

/// Whole notches, one at a time with a 0 in between, since only changes are published.
float InputListeneerPc::ReadScroll() {
    constexpr float mostWaiting = 3;  // or a wheel that spins freely would change weapons long after it has stopped
    const auto& input = PlayerInput();
    _notches = input.weapons.IsEnabled() ? std::clamp(_notches + input.scroll.Axis(), -mostWaiting, mostWaiting) : 0;
    if (InputWeapons().scroll != 0 || std::abs(_notches) < 0.99f) return 0;  // parts of a notch are rounded
    const float notch = std::copysign(1.f, _notches);
    _notches -= notch;
    return notch;
}
