// Turns mouse and touch input into widget events. A scene needs one for its widgets to react.
#pragma once

#include "engine/scene/Listed.h"
#include "engine/ui/events/PointerEvent.h"

#include <memory>
#include <vector>

namespace engine {

class EventSystem final : public Listed<EventSystem> {
public:
    static constexpr int MouseId = -1;
    /// Presses that follow each other faster than this, in seconds, belong together.
    static constexpr double RepeatTime = 0.3;

    // Set by the scene
    /// How far a pointer moves before a drag starts, in pixels; more on high-DPI screens.
    float dragThreshold = 10;

    /// None when no scene has one. The newest counts.
    static Ref<EventSystem> Current();

    /// The control that typed characters go to.
    const Ref<SceneObject>& Selected() const { return _selected; }
    void Select(Ref<SceneObject> object);
    bool IsChangingSelection() const { return _isChangingSelection; }

    bool IsPointerOverWidget(int pointerId = MouseId) const;

    // The steps of a pointer's input. Devices call these each frame, and so may code that simulates a touch.
    void Press(int pointerId, const Vector2& position, PointerButton button = PointerButton::Left);
    void Move(int pointerId, const Vector2& position);
    void Release(int pointerId, const Vector2& position);
    /// The pointer is gone: its press is released without a click.
    void Cancel(int pointerId);
    void Scroll(const Vector2& position, const Vector2& notches);

    /// For a control that has just got another meaning: a quick next tap on it has no effect.
    static void EndTaps();
    /// For a control that has just appeared: a finger that has rested there since before drags it from now on.
    static void TakeUpDrag(SceneObject& control);

    EventSystem();
    ~EventSystem() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Pointer;
    struct Taps;

    static void RunCurrent();
    void ReadDevices();
    Pointer& Get(int pointerId);
    PointerHit Hit(const Vector2& position);
    int CountTap(const PointerEvent& press);
    void Hover(Pointer& pointer, const Ref<SceneObject>& object);
    void MaybeDrag(Pointer& pointer);
    void LetGo(Pointer& pointer, bool mayClick);

    std::vector<std::unique_ptr<Pointer>> _pointers;
    std::vector<PointerHit> _hits;
    std::vector<Taps> _taps;
    Ref<SceneObject> _selected;
    bool _isChangingSelection = false;
    bool _sawMouse = false;
    Vector2 _lastUnseen{0};  ///< where the captured mouse was
};

/// For controls that can take the keyboard focus.
struct SelectHandler {
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
};

}  // namespace engine
