// What all controls have in common: they can be switched off, and show by a colour what the pointer does to them.
#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/events/PointerEvent.h"

namespace engine {

/// Colours that are laid over the target graphic.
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

    /// The switch of this control alone.
    bool IsInteractable() const { return _interactable; }
    void SetInteractable(bool interactable);
    /// Also running, and in no group that is switched off.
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

    Color _shown;
    bool _interactable = true;
    bool _isHovered = false;
    bool _isPressed = false;
    bool _isFading = false;
};

}  // namespace engine
