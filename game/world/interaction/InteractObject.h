// The default interactable. Its object is tagged "Interact" and has a collider.
#pragma once

#include "game/world/interaction/PopUpInteractions.h"

class InteractObject : public engine::Component, public IInteract {
public:
    // Set by the scene
    engine::Ref<::PopUpInteractions> _popUpInteractions;

    ::PopUpInteractions& PopUpInteractions() override { return *_popUpInteractions; }
    void Interact() override {
        OnInteract();
        OnInteractEvent.Raise();
    }
    void Hovered() override { _popUpInteractions->Show(); }
    void Unhovered() override {
        if (_popUpInteractions) _popUpInteractions->Hide();
    }

    engine::Event<> OnInteractEvent;

    void OnCreate() override { _popUpInteractions->Init(this); }

protected:
    virtual void OnInteract() {}
};
