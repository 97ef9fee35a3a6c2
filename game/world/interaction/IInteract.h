// A thing in the world that the player can use.
#pragma once

class PopUpInteractions;

class IInteract {
public:
    virtual ~IInteract() = default;

    /// The prompt that stands at it.
    virtual ::PopUpInteractions& PopUpInteractions() = 0;
    virtual void Interact() = 0;
    /// The player could use it now, and can't any more.
    virtual void Hovered() = 0;
    virtual void Unhovered() = 0;
};
