// A button that does something when it is clicked.
#pragma once

#include "engine/ui/controls/Selectable.h"

namespace engine {

class PushButton final : public Selectable, public PointerClickHandler {
public:
    /// For handlers bound by the scene. Code may clear the other event without losing these.
    Event<> clickedInScene;
    Event<> clicked;

    /// Acts as if it had been clicked, if it can be used.
    void Click();

    void OnPointerClick(PointerEvent& event) override;
};

}  // namespace engine
