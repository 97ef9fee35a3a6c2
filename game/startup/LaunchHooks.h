// What runs by itself whenever the app is launched.
#pragma once

class LaunchHooks {
public:
    /// Sees to it that what belongs after the first scene follows by itself.
    static void BeforeFirstScene();

private:
    static void AfterFirstScene();
};
