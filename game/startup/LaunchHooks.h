// What runs by itself whenever the app is launched, around its first scene.
#pragma once

class LaunchHooks {
public:
    static void BeforeFirstScene();
    static void AfterFirstScene();
};
