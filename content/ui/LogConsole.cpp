/*
 * Builds a log panel with a bar of filters and buttons, and a small button at the left edge that
 * opens it. Both live on one canvas, which DontDestroy keeps across scenes, and both start hidden.
 * The caller gets the opener and decides whether to show it; a click on it then opens the console.
 */
#include "content/ui/LogConsole.h"

#include "content/ui/MenuParts.h"
#include "engine/ui/Canvas.h"
#include "game/base/inhouse/DontDestroy.h"
#include "game/diagnostics/console/ConsolePanel.h"
#include "game/input/ControlsBlocker.h"
#include "game/input/MenuKeysBlocker.h"

using namespace engine;

namespace {

constexpr float BarHeight = 76;

Toggle& AddFilter(SceneObject& bar, const char* name, float width) {
    Toggle& toggle = ui.Toggle(bar, name, name, Placement::Sized(width, 56));
    // Filters start switched on, without telling listeners of a change that no one made.
    toggle.SetIsOnWithoutNotify(true);
    return toggle;
}

PushButton& AddBarButton(SceneObject& bar, const char* text) {
    return ui.Button(bar, text, text, Placement::Sized(150, 56));
}

ConsolePanel& AddConsole(SceneObject& canvas) {
    Picture& plate = ui.Panel(canvas, "Log Console", Placement::Fill(24));
    plate.color = Color::Rgb(0x05070B, 0.96f);  // the red of errors is a dark one
    SceneObject& panel = plate.Object();
    // The blockers below sit on this hidden panel and not on the canvas, which is present the
    // whole time.
    panel.SetActive(false);
    panel.Add<MenuKeysBlocker>();
    panel.Add<ControlsBlocker>();
    StackLayout& row = ui.Row(panel, "Bar", Placement::Side(Anchor::Top, BarHeight, {20, 0, 20, 8}));
    row.spacing = 28;
    SceneObject& bar = row.Object();
    // The bar takes 8 to 84 from the upper edge, so the inset of 76 + 16 = 92 leaves a gap of 8
    // under it.
    Label& text =
        ui.Text(panel, "Lines", "", Placement::Fill({24, 20, 24, BarHeight + 16}), TextLook::Small, Anchor::TopLeft);
    TextStyle style = text.Style();
    // Cuts off what doesn't fit, so that a long log can't run out of the panel.
    style.overflow = Overflow::Cut;
    text.SetStyle(style);

    // The widgets are created while the fields are filled in, so the order of these lines is also
    // their order in the bar. Their widths add up to 1350, and eight gaps of 28 bring that to
    // 1574.
    return panel.Add<ConsolePanel>([&](ConsolePanel& console) {
        console._logText = text;
        console._log = AddFilter(bar, "Log", 150);
        console._warning = AddFilter(bar, "Warning", 225);
        console._error = AddFilter(bar, "Error", 175);
        console._upButton = AddBarButton(bar, "Newer");
        console._downButton = AddBarButton(bar, "Older");
        console._copyButton = AddBarButton(bar, "Copy");
        console._inputFieldTextSize = ui.Input(bar, "Text Size", "Size", Placement::Sized(120, 56));
        console._fpsText = ui.Text(bar, "FPS", "", Placement::Sized(80, 56), TextLook::Muted, Anchor::Right);
        console._closeButton = AddBarButton(bar, "Close");
    });
}

}  // namespace

SceneObject& Content::AddLogConsole() {
    SceneObject& canvas = ui.Screen("Testers", Style::Testers).Object();
    canvas.Add<DontDestroy>();
    PushButton& opener =
        ui.Button(canvas, "Open Log", "Log", Placement::At(Anchor::Left, {12, 0}, {110, 56}), ButtonLook::Quiet);
    opener.Object().SetActive(false);
    // The capture calls AddConsole right here, not at the first click. The console thus comes
    // after the opener on the canvas and lies over it.
    opener.clicked.Subscribe(opener, [panel = Ref(&AddConsole(canvas))] { panel->Open(); });
    return opener.Object();
}
