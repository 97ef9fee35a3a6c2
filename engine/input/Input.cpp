/*
 * Gathers device events in a queue and turns them into one input state per frame. Push only
 * queues; Sample, run by the frame loop, clears what lasts a single frame, applies the queue in
 * order and then raises the sampled event. The Input functions read the result, all of it held in
 * one Devices object. Nothing is locked, so pushing, sampling and reading belong on one thread.
 */
#include "engine/input/Input.h"

#include "engine/frame/AppEvents.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/input/DeviceFeed.h"

#include <algorithm>
#include <array>
#include <bitset>

namespace engine {

namespace {

/// Worn sticks rest this far off centre.
constexpr float StickDeadZone = 0.2f;
/// A touch no longer than this, in seconds, is a tap.
constexpr double TapTime = 0.2;
/// A click no later than this after the focus, in seconds, has brought it. A slow frame may lie between them.
constexpr double FocusClickTime = 0.1;

using Buttons = std::bitset<static_cast<size_t>(Button::Count)>;

size_t Index(Button button) { return static_cast<size_t>(button); }

bool IsOver(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled; }

class Devices {
public:
    Devices() {
        FrameLoop::Add("Clocks", {"Input", [this] { Sample(); }});
        // Releases are never reported while another window has the focus.
        AppEvents::FocusChanged().SubscribeForever([this](bool focused) {
            // Queued rather than applied, so these releases show up in WentUp and ButtonChanged
            // like reported ones.
            for (size_t i = 0; !focused && i < held.size(); ++i) {
                if (held[i]) events.push_back(ButtonEvent{static_cast<Button>(i), false});
            }
            if (focused) focusTime = Time::Real();
        });
    }

    void Sample() {
        wentDown.reset();
        wentUp.reset();
        mouseDelta = scroll = {0, 0};
        // Ended touches stay for one frame so that readers see the end.
        std::erase_if(touches, IsOver);
        for (Touch& touch : touches) {
            touch.phase = TouchPhase::Stationary;
            touch.delta = {0, 0};
        }
        // The queue is emptied first, so events pushed meanwhile, by a handler or by a touch put
        // off, wait for the next frame instead of changing the vector being walked.
        for (const DeviceEvent& event : std::exchange(events, {})) {
            std::visit([this](const auto& known) { Apply(known); }, event);
        }
        sampled.RaiseGuarded("Input");
    }

    std::vector<DeviceEvent> events;
    Buttons held, wentDown, wentUp;
    Vector2 mousePosition{0}, mousePressPosition{0}, mouseDelta{0}, scroll{0};
    std::array<Vector2, 4> sticks{};
    std::vector<Touch> touches;
    bool cursorLocked = false;

    Event<Button, ButtonChange> buttonChanged;
    Event<const std::string&> textTyped;
    Event<> sampled;

private:
    void Apply(const ButtonEvent& event) {
        const bool isClick = event.isDown && (event.button == Button::MouseLeft || event.button == Button::MouseRight);
        // The mouse button isn't marked as held, so its later release is dropped below.
        if (isClick && Time::Real() < focusTime + FocusClickTime) return Tap(Button::FocusClick);
        size_t i = Index(event.button);
        // Repeats reach subscribers but don't set wentDown.
        if (event.isDown && held[i]) return buttonChanged.RaiseGuarded("Input", event.button, ButtonChange::Repeat);
        if (event.isDown == held[i]) return;
        held[i] = event.isDown;
        (event.isDown ? wentDown : wentUp).set(i);
        // Relies on the mouse buttons being neighbours in the enumeration. Moves later in the same
        // queue don't affect the press position.
        if (event.isDown && event.button >= Button::MouseLeft && event.button <= Button::MouseMiddle) {
            mousePressPosition = mousePosition;
        }
        buttonChanged.RaiseGuarded("Input", event.button, event.isDown ? ButtonChange::Down : ButtonChange::Up);
    }
    void Apply(const TextEvent& event) { textTyped.RaiseGuarded("Input", event.text); }
    void Apply(const MouseEvent& event) {
        mousePosition = event.position;
        mouseDelta += event.delta;
    }
    void Apply(const ScrollEvent& event) { scroll += event.notches; }
    void Apply(const StickEvent& event) {
        float length = Length(event.tilt);
        // Rescales what lies beyond the dead zone, so the tilt grows from 0 instead of jumping to
        // 0.2: a length of 0.6 gives (0.6 - 0.2) / 0.8 = 0.5.
        float reach = std::clamp((length - StickDeadZone) / (1 - StickDeadZone), 0.0f, 1.0f);
        sticks[static_cast<size_t>(event.stick)] = Normalized(event.tilt) * reach;
    }

    // An event too early for its touch goes back into the queue: a Began and an Ended queued
    // together show as Began in this frame and Ended in the next.
    void Apply(const TouchEvent& event) {
        auto touch = std::ranges::find(touches, event.id, &Touch::id);
        if (event.phase == TouchPhase::Began) {
            if (touch != touches.end()) return events.push_back(event);  // its last touch still shows as ended
            // Set only when no other touch is listed. If that one begins at 10.0, the limit is
            // 10.2, and a finger that joins it at 11 can't tap.
            if (touches.empty()) tapEnd = Time::Real() + TapTime;
            touches.push_back({event.id, TouchPhase::Began, event.position, {0, 0}});
            return;
        }
        if (touch == touches.end()) return;
        // A beginning is seen first, and what follows an end belongs to the next touch.
        if (touch->phase == TouchPhase::Began || IsOver(*touch)) return events.push_back(event);
        // Added up, since several moves may arrive in one frame.
        touch->delta += event.position - touch->position;
        touch->position = event.position;
        touch->phase = event.phase;
        if (event.phase == TouchPhase::Ended && touches.size() == 1 && Time::Real() <= tapEnd) {
            Tap(Button::Tap);
        }
    }
    void Tap(Button button) {
        // Both changes fall in one frame, so afterwards WentDown and WentUp are true while IsHeld
        // is false.
        for (bool isDown : {true, false}) Apply(ButtonEvent{button, isDown});
    }

    double tapEnd = 0;
    double focusTime = -1;
};

Devices& Get() {
    // Never deleted, since the callbacks registered in the constructor keep its address.
    static auto& devices = *new Devices;
    return devices;
}

}  // namespace

void DeviceFeed::Push(DeviceEvent event) { Get().events.push_back(std::move(event)); }

bool Input::IsHeld(Button button) { return Get().held[Index(button)]; }
bool Input::WentDown(Button button) { return Get().wentDown[Index(button)]; }
bool Input::WentUp(Button button) { return Get().wentUp[Index(button)]; }
Vector2 Input::MousePosition() { return Get().mousePosition; }
Vector2 Input::MousePressPosition() { return Get().mousePressPosition; }
Vector2 Input::MouseDelta() { return Get().mouseDelta; }
Vector2 Input::Scroll() { return Get().scroll; }
Vector2 Input::Tilt(Stick stick) { return Get().sticks[static_cast<size_t>(stick)]; }
// The view lasts until the next Sample, which may add or remove touches.
std::span<const Touch> Input::Touches() { return Get().touches; }
Event<Button, ButtonChange>& Input::ButtonChanged() { return Get().buttonChanged; }
Event<const std::string&>& Input::TextTyped() { return Get().textTyped; }
Event<>& Input::Sampled() { return Get().sampled; }
bool Input::IsCursorLocked() { return Get().cursorLocked; }
void Input::LockCursor(bool locked) { Get().cursorLocked = locked; }

}  // namespace engine
