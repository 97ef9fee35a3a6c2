/*
 * Shows and hides a prompt by scaling its object with the value of the SwitchingComponent. Show
 * activates the object before it switches on; Hide only switches off, and the object is
 * deactivated when that change has ended.
 */
#include "game/world/interaction/PopUpInteractions.h"

#include "game/input/InputListeneerPc.h"
#include "game/input/PlayerInput.h"

void PopUpInteractions::OnCreate() {
    _switching = Object().Get<SwitchingComponent>();
    _switching->OnChangeValueEvent.Subscribe(*this,
                                             [this](float value) { Object().SetLocalScale(engine::Vector3(value)); });
    _switching->OnEndChangeEvent.Subscribe(*this, [this] { Object().SetActive(_switching->IsOn()); });
    Object().SetLocalScale(engine::Zero);
}

void PopUpInteractions::OnStart() {
    // A Show that came before OnStart has already set the target to on, and its prompt must stay.
    if (!_switching->TargetIsOn()) Object().SetActive(false);
    if (!_buttonView) return;
    const bool hasKeys = dynamic_cast<InputListeneerPc*>(InputListeneer::Instance());
    _buttonView->SetInput(hasKeys ? &InputListeneerPc::PlayerInput().interaction : nullptr);
}

void PopUpInteractions::Show() {
    Object().SetActive(true);
    _switching->On();
}

void PopUpInteractions::Hide() {
    if (_switching) _switching->Off();
}

void PopUpInteractions::TryInteract() {
    if (_interact) _interact->Interact();
}
