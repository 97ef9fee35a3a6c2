// A label that shows the version of the app.
#pragma once

#include "engine/device/DeviceProfile.h"
#include "engine/ui/Label.h"

class TessaroTextVersion : public engine::Component {
public:
    void OnStart() override { Object().Get<engine::Label>()->SetText(engine::DeviceProfile::Current().appVersion); }
};
