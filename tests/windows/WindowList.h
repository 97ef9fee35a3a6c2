// Every window and screen, with something in it. What is listed here is drawn by demo_view, and checked in all
// languages and on all shapes of screen by test_content. Each subject lists its own, in a file of this folder.
#pragma once

#include "content/ui/SceneUi.h"
#include "tests/support/Frames.h"

namespace engine::test {

class Stage;

/// Opens the UI::Window on that object.
void OpenWindow(SceneObject& root, Frames& frames);
/// Clicks the button of that name below the root.
void Click(SceneObject& root, std::string_view name);

struct WindowSample {
    std::string name;  ///< letters and digits
    /// Runs while the scene is built, and returns the object to check.
    std::function<SceneObject&(const Content::SceneUi& ui)> build;
    /// Runs once the scene is active: opens the window and fills it.
    std::function<void(SceneObject& root, Frames& frames)> show = OpenWindow;
};

class WindowList {
public:
    /// An object at namespace scope registers its samples.
    explicit WindowList(std::vector<WindowSample> samples);

    static const std::vector<WindowSample>& All();
    /// In a new scene.
    static SceneObject& Show(const WindowSample& sample, Stage& stage);
};

}  // namespace engine::test
