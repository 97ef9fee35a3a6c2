// Keeps a phone's screen lit while the game runs. A desktop's window does so itself.
#pragma once

#include "engine/device/DeviceProfile.h"
#include "engine/frame/AppEvents.h"

class KeepScreenAwake {
public:
    /// Once, before the first scene. Other apps may have changed it whenever the player comes back.
    static void Install() {
        Apply();
        engine::AppEvents::FocusChanged().SubscribeForever([](bool focused) {
            if (focused) Apply();
        });
    }
    static void Apply() { engine::DeviceProfile::Current().sleepTimeout = -1; }
};
