// What runs by itself whenever the app is launched, before its first scene.
#pragma once

class LaunchHooks {
public:
    static void BeforeFirstScene();
};
