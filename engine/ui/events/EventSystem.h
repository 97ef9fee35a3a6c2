// Turns what mouse and fingers do into events for widgets. A scene needs one for its widgets to react.
#pragma once

#include "engine/ui/events/PointerEvent.h"

#include <memory>
#include <vector>

namespace engine {

class EventSystem final : public Component {
public:
    static constexpr int MouseId = -1;

    // Set by the scene
    /// How far a pointer moves before it drags, in pixels; more where pixels are small.
    float dragThreshold = 10;

    /// None when no scene has one. The newest counts.
    static Ref<EventSystem> Current();

    /// The control that typed characters go to.
    const Ref<SceneObject>& Selected() const { return _selected; }
    void Select(Ref<SceneObject> object);
    bool IsChangingSelection() const { return _isChangingSelection; }

    bool IsPointerOverWidget(int pointerId = MouseId) const;

    // A pointer's way, step by step. Devices come through here each frame, and who plays a finger may do so too.
    void Press(int pointerId, const Vector2& position, PointerButton button = PointerButton::Left);
    void Move(int pointerId, const Vector2& position);
    void Release(int pointerId, const Vector2& position);
    /// The pointer is gone: what it pressed is let go without a click.
    void Cancel(int pointerId);
    void Scroll(const Vector2& position, const Vector2& notches);

    EventSystem();
    ~EventSystem() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Pointer;

    static void RunCurrent();
    void ReadDevices();
    Pointer& Get(int pointerId);
    PointerHit Hit(const Vector2& position);
    void Hover(Pointer& pointer, const Ref<SceneObject>& object);
    void MaybeDrag(Pointer& pointer);
    void LetGo(Pointer& pointer, bool mayClick);

    std::vector<std::unique_ptr<Pointer>> _pointers;
    std::vector<PointerHit> _hits;
    Ref<SceneObject> _selected;
    bool _isChangingSelection = false;
    bool _sawMouse = false;
};

/// For controls that typed characters can go to.
struct SelectHandler {
    virtual void OnSelect() = 0;
    virtual void OnDeselect() = 0;
};

}  // namespace engine
