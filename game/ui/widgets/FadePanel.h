// Fades everything on its object in and out.
#pragma once

#include "engine/ui/CanvasGroup.h"
#include "game/base/inhouse/Switching.h"

/// A SwitchingComponent is on the same object.
class FadePanel : public engine::Component {
public:
    void Show() { _switching->On(); }
    void Hide() { _switching->Off(); }
    void ForceShow() { _switching->OnForce(); }
    void ForceHide() { _switching->OffForce(); }

    void OnCreate() override {
        auto& group = Object().GetOrAdd<engine::CanvasGroup>();
        _switching = Object().Get<SwitchingComponent>();
        _switching->OnChangeValueEvent.Subscribe(*this, [&group](float value) { group.alpha = value; });
    }

private:
    engine::Ref<SwitchingComponent> _switching;
};
