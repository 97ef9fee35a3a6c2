// An interactable object.
#pragma once

class PopUpInteractions;

class IInteract {
public:
    virtual ~IInteract() = default;

    /// Its interaction prompt.
    virtual ::PopUpInteractions& PopUpInteractions() = 0;
    virtual void Interact() = 0;
    /// Called when it becomes, and stops being, the player's target.
    virtual void Hovered() = 0;
    virtual void Unhovered() = 0;
};
