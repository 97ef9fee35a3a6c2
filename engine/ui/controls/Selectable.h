// Base of all controls: they can be disabled, and show their pointer state with a tint.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/events/PointerEvent.h"

namespace engine {

/// Tints for the target graphic.
struct StateTints {
    Color normal;
    Color hovered = {1.12f, 1.12f, 1.12f, 1};
    Color pressed = {0.78f, 0.78f, 0.78f, 1};
    Color disabled = {0.6f, 0.6f, 0.6f, 0.5f};
    float fadeTime = 0.08f;
};

class Selectable : public Component,
                   public PointerEnterHandler,
                   public PointerExitHandler,
                   public PointerDownHandler,
                   public PointerUpHandler {
public:
    // Set by the scene
    Ref<Graphic> targetGraphic;
    StateTints tints;

    Rectangle& Rect() const { return Rectangle::Of(Object()); }

    /// This control's own flag, ignoring groups.
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);
    /// Interactable, active and enabled, and not inside a non-interactable group.
    bool CanBeUsed() const;

    bool IsHovered() const { return _isHovered; }
    bool IsPressed() const { return _isPressed; }
    /// Brings the colour up to date.
    void ShowState();

    void OnEnable() override;
    void OnDisable() override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;

protected:
    /// The control may show more than a colour.
    virtual void StateChanged() {}

private:
    const Color& Wanted() const;
    Routine Fade();
    void Tint(const Color& color);

    Color _shown;
    int64_t _enabledIn = 0;  ///< frame
    bool _interactable = true;
    bool _isHovered = false;
    bool _isPressed = false;
    bool _isFading = false;
};

}  // namespace engine
