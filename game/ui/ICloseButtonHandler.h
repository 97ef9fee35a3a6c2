// Marks windows and screens that the back key closes.
#pragma once

namespace UI {

class ICloseButtonHandler {
public:
    virtual ~ICloseButtonHandler() = default;
    /// While false, the back key does nothing, not even for windows below.
    virtual bool CanCloseHotButton() const { return true; }
};

}  // namespace UI
