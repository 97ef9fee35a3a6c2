// Covers the game until the app is updated. It cannot be closed.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/PushButton.h"

class UpdateRequiredScreen : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _updateButton;

    void OnCreate() override;
    void OnStart() override { ReportShown().Forget(); }

private:
    static engine::Task<> ReportShown();
    void OnUpdateClicked();
};
