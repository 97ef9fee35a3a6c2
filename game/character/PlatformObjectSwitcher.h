// Shows objects on phones only, or on PCs only.
#pragma once

#include "engine/device/DeviceProfile.h"
#include "engine/scene/SceneObject.h"

class PlatformObjectSwitcher : public engine::Component {
public:
    struct ObjectPlatform {
        engine::DeviceKind platform;
        engine::Ref<engine::SceneObject> obj;
    };

    // Set by the scene
    std::vector<ObjectPlatform> List;

    void OnCreate() override {
        for (const auto& [platform, obj] : List) obj->SetActive(platform == engine::DeviceProfile::Current().kind);
    }
};
