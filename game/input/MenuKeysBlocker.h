// Keeps the menu keys from acting while its object is shown. For overlays that have the keyboard to themselves.
#pragma once

#include "engine/scene/Component.h"
#include "game/input/InputListeneer.h"

class MenuKeysBlocker : public engine::Component {
public:
    void OnEnable() override { InputListeneer::BlockMenuKeys(true); }
    void OnDisable() override { InputListeneer::BlockMenuKeys(false); }
};
