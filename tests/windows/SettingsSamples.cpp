#include "content/ui/SettingsWindow.h"
#include "tests/windows/WindowList.h"

namespace engine::test {
namespace {

WindowSample SettingsPage(const std::string& page) {
    return {"Settings" + page, [](auto&) -> SceneObject& { return Content::AddSettingsWindow().Object(); },
            [page](SceneObject& root, Frames& frames) {
                OpenWindow(root, frames);
                Click(root, "Settings." + page);
            }};
}

const WindowList listed({SettingsPage("Controls"), SettingsPage("Sound"), SettingsPage("Graphics")});

}  // namespace
}  // namespace engine::test
