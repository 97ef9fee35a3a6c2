// Hooks that run on every app launch.
#pragma once

class LaunchHooks {
public:
    /// Also schedules the hooks that run after the first scene.
    static void BeforeFirstScene();

private:
    static void AfterFirstScene();
};
