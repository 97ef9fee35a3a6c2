/*
 * Registers samples of the settings pages and of the touch layout editor. Pages and dialogs are
 * reached by clicking named buttons once the window is open, while the inspector sample clicks a
 * control on the stage instead.
 */
#include "content/controls/LayoutEditor.h"
#include "content/ui/SettingsWindow.h"
#include "game/menus/controls/LayoutEditorStage.h"
#include "game/menus/controls/MobileControlsLayoutEditorWindow.h"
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

/// After these buttons were pressed; `part` is what is looked at.
WindowSample Editor(const std::string& name, std::vector<const char*> buttons, const char* part = nullptr) {
    return {"LayoutEditor" + name,
            [part](auto&) -> SceneObject& {
                SceneObject& editor = Content::AddLayoutEditor().Object();
                return part ? *editor.Find(part) : editor;
            },
            [buttons](SceneObject& shown, Frames& frames) {
                // With `part` set, `shown` is just a piece such as the dialog, and the buttons may
                // lie outside it. So the window is found through the parents, and clicks search
                // from its own object.
                const auto editor = shown.GetInParents<MobileControlsLayoutEditorWindow>();
                editor->Open();
                for (const char* button : buttons) {
                    Click(editor->Object(), button);
                    // A frame passes after each click, so the next button may depend on what the
                    // last one opened, as in Add, Presets, Rename.
                    frames.Run(1);
                }
                if (buttons.empty()) editor->_stage->ClickControl(editor->_stage->View(ControlId::Crouch));
            }};
}

WindowSample Keys() {
    WindowSample sample = SettingsPage("Controls");
    sample.name = "SettingsKeys";
    // The capture keeps a copy of the old function, because this assignment replaces it. The new
    // one runs that copy first, then scrolls the page it opened.
    sample.show = [show = sample.show](SceneObject& root, Frames& frames) {
        show(root, frames);
        frames.Run(2);
        root.GetInChildren<ScrollView>()->SetNormalizedPosition({0, 0});
    };
    return sample;
}

const WindowList settingsWindows({SettingsPage("Controls"), Keys(), SettingsPage("Sound"), SettingsPage("Graphics"),
                                  Editor("New", {"Add"}), Editor("Inspector", {}, "Stage/Inspector"),
                                  Editor("Presets", {"Add", "Presets"}, "Top Bar"),
                                  Editor("Unsaved", {"Add", "Close"}, "Dialog"),
                                  Editor("Rename", {"Add", "Presets", "Rename"}, "Dialog")});

}  // namespace
}  // namespace engine::test
