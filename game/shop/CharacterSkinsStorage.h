// The looks that a player's character can have. There are none to load yet.
#pragma once

#include "engine/tasks/Task.h"

class CharacterSkinsStorage {
public:
    engine::Task<> Init() {
        _isLoaded = true;
        return {};
    }
    bool IsLoaded() const { return _isLoaded; }

private:
    bool _isLoaded = false;
};
