/*
 * Provides two developer tools: a text switcher, registered as a template under its resource path
 * for a scene to instantiate, and a log console. AddConsole builds the console's screen with the
 * panel hidden and connects its filters, size field and buttons to one ConsoleViewer.
 */
#include "content/testing/SdkTools.h"

#include "content/style/Style.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/sdk/console/SdkConsole.h"
#include "game/sdk/console/TextSwitcher.h"

using namespace engine;

void Content::SdkTools::Register() {
    // Static, because the registered function returns a reference to it, which has to stay valid
    // after Register returns.
    static const Template switcher("Text Switcher", [](SceneObject& root) { root.Add<Tessaro::TextSwitcher>(); });
    Assets::Register<const Template>(Tessaro::TextSwitcher::ResourcePath, {}, []() -> auto& { return switcher; });
}

void Content::SdkTools::AddConsole() {
    SceneObject& canvas = ui.Screen("Sdk Console", Style::Testers).Object();
    Picture& plate = ui.Panel(canvas, "Panel", Placement::Fill(24));
    plate.color = Color::Rgb(0x05070B);
    SceneObject& panel = plate.Object();
    // Hidden at first. The button that opens the panel therefore hangs on the canvas and not in
    // here, where it would be hidden too.
    panel.SetActive(false);
    StackLayout& bar = ui.Row(panel, "Bar", Placement::Side(Anchor::Top, 76, {20, 0, 20, 8}));
    bar.spacing = 28;
    Label& text = ui.Text(panel, "Lines", "", Placement::Fill({24, 20, 24, 92}), TextLook::Small, Anchor::TopLeft);
    // The style is changed in a copy and set back as a whole. Cutting keeps a long log from
    // running out of the panel.
    TextStyle style = text.Style();
    style.overflow = Overflow::Cut;
    text.SetStyle(style);

    canvas.Add<Tessaro::ConsoleViewer>([&](Tessaro::ConsoleViewer& console) {
        const auto addFilter = [&](const char* name, float width) -> Toggle& {
            Toggle& toggle = ui.Toggle(bar.Object(), name, name, Placement::Sized(width, 56));
            // Every filter starts switched on. It is set silently and before the subscription, so
            // UpdateLogs does not run while the console's fields are still being filled in.
            toggle.SetIsOnWithoutNotify(true);
            toggle.changed.Subscribe(console, [&console](bool) { console.UpdateLogs(); });
            return toggle;
        };
        console._logPanel = panel;
        console._logText = text;
        console._log = addFilter("Log", 150);
        console._warning = addFilter("Warning", 225);
        console._error = addFilter("Error", 175);
        ui.Input(bar.Object(), "Text Size", "Size", Placement::Sized(120, 56))
            .changed.Subscribe(console, [&console](const std::string& size) { console.SetTextSize(size); });
        console._closeButton = ui.Button(bar.Object(), "Close", "Close", Placement::Sized(150, 56));
        console._closeButton->clicked.Subscribe(console, [&panel] { panel.SetActive(false); });
        ui.Button(canvas, "Sdk Log", "SDK log ×4", Placement::At(Anchor::TopRight, {-36, -36}, {220, 64}),
                  ButtonLook::Quiet)
            .clicked.Subscribe(console, [&console] { console.TouchToSwitch(); });
    });
}
