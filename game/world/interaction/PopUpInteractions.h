// The prompt at a thing that the player can use: which key to press, or what to tap.
#pragma once

#include "game/base/inhouse/Switching.h"
#include "game/ui/widgets/ButtonPromptUI.h"
#include "game/world/interaction/IInteract.h"

class PopUpInteractions : public engine::Component {
public:
    // Set by the scene. A SwitchingComponent is on the same object.
    engine::Ref<ButtonInteractionView> _buttonView;  ///< may be missing

    void Init(engine::Ref<IInteract> interact) { _interact = interact; }
    void Show();
    void Hide();
    void TryInteract();

    void OnCreate() override;
    void OnStart() override;

private:
    engine::Ref<SwitchingComponent> _switching;
    engine::Ref<IInteract> _interact;
};
