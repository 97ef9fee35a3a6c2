// Hides its chat button on platforms that allow no chat.
#pragma once

#include "engine/scene/SceneObject.h"

class TessaroChatButtonActivator : public engine::Component {
public:
    void OnStart() override { Object().SetActive(false); }
};
