// Where every part of the game says that the player waits for it. Nothing is shown yet.
#pragma once

#include "game/startup/LoadStage.h"

class Splashscreen {
public:
    static void Stage(LoadStage /*stage*/) {}
};
