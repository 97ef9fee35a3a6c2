// Put on a root object, it keeps the object when another scene is loaded.
#pragma once

#include "engine/Engine.h"

class DontDestroy : public engine::Component {
public:
    void OnCreate() override { Object().KeepAcrossScenes(); }
};
