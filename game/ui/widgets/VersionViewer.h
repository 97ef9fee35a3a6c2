// Shows the app's version, after a "v", on the label of its object.
#pragma once

#include "engine/device/DeviceProfile.h"
#include "engine/ui/Label.h"

class VersionViewer : public engine::Component {
public:
    void OnCreate() override {
        Object().Get<engine::Label>()->SetText("v" + engine::DeviceProfile::Current().appVersion);
    }
};
