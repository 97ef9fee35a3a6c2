#include "game/input/InputListenerInitializer.h"

#include "engine/device/DeviceProfile.h"
#include "game/input/InputListeneerPc.h"
#include "game/input/touch/InputListeneerMobile.h"

bool InputListenerInitializer::IsInitialized() const { return InputListeneer::Instance(); }

void InputListenerInitializer::Init() {
    // It serves all scenes, and lives as long as the process.
    InputListeneer* source = nullptr;
    if (engine::DeviceProfile::Current().IsPhone()) {
        source = new InputListeneerMobile;
    } else {
        source = new InputListeneerPc;
    }
    source->Init();
}
