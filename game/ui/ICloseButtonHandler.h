// Marks windows and screens that the back key closes.
#pragma once

namespace UI {

class ICloseButtonHandler {
public:
    virtual ~ICloseButtonHandler() = default;
    /// While it is false the key does nothing, for what lies below neither.
    virtual bool CanCloseHotButton() const { return true; }
};

}  // namespace UI
