/*
 * Holds the shared list of window samples and puts one of them on a stage. Lists in other files
 * add to it during static initialisation; Show later builds a sample in a fresh scene, opens it
 * and lets it settle.
 */
#include "tests/windows/WindowList.h"

#include "engine/render/cameras/Camera.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/ui/Window.h"
#include "tests/game/support/Stage.h"

namespace engine::test {

// Made on first use, so it exists whichever file registers first, and never destroyed, so the
// order of teardown does not matter.
static std::vector<WindowSample>& Samples() {
    static auto& samples = *new std::vector<WindowSample>;
    return samples;
}

void OpenWindow(SceneObject& root, Frames&) { root.Get<UI::Window>()->Open(); }

// Clicks the first button with exactly this name and throws if there is none, so a renamed button
// fails loudly.
void Click(SceneObject& root, std::string_view name) {
    for (const auto& button : root.GetAllInChildren<PushButton>()) {
        if (button->Object().name == name) return button->Click();
    }
    throw std::runtime_error(fmt::format("{} has no button {}", root.name, name));
}

WindowList::WindowList(std::vector<WindowSample> samples) { std::ranges::move(samples, std::back_inserter(Samples())); }

const std::vector<WindowSample>& WindowList::All() { return Samples(); }

SceneObject& WindowList::Show(const WindowSample& sample, Stage& stage) {
    stage.Load([] {});  // the last sample's singletons go first
    SceneObject* root = nullptr;
    stage.Load([&] {
        SceneObject& eye = SceneObject::Create("Main Camera");
        eye.tag = Camera::MainTag;
        eye.Add<Camera>();
        SceneObject::Create("Controls").Add<LobbyStateController>();
        // Kept for after the load, since `show` must run on the active scene.
        root = &sample.build(Content::AddSceneUi());
    });
    sample.show(*root, stage.frames);
    stage.frames.Run(40);  // it may slide or fade in
    return *root;
}

}  // namespace engine::test
