/*
 * Builds two parts of the HUD in code and returns their controllers. AddWaitPanel makes a header
 * plate with a countdown and a hint below it and wires them into a WaitMatchPanel. AddMapVote
 * makes a button, a window with a row for maps, and a switcher, and joins them by click handlers.
 * The row stays empty here: the window gets a template around BuildMapEntry and the container to
 * use it with.
 */
#include "content/hud/WaitingPanels.h"

#include "content/hud/HudParts.h"
#include "content/ui/WindowFrame.h"
#include "game/hud/waiting/MapSelectorWindow.h"
#include "game/hud/waiting/WaitMatchPanel.h"

using namespace engine;
using namespace Content;

namespace {

// Of the 300 height the picture leaves out the lowest 68, which the caption fills. The name stops
// 84 short of the right edge, since the votes plate takes 64 there plus a margin of 10.
void BuildMapEntry(SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(400, 300));
    Picture& frame = AddPlate(root, "Chosen", Placement::Fill(-8), Style::Selected, 10);
    Picture& picture = AddPlate(root, "Picture", Placement::Fill({0, 68, 0, 0}), Color::White, 0);
    picture.catchesPointers = true;
    SceneObject& caption =
        AddPlate(root, "Caption", Placement::Side(Anchor::Bottom, 68), Color::Rgb(0x3E3078), 0).Object();
    caption.Get<Picture>()->catchesPointers = true;

    SceneObject& count =
        AddPlate(caption, "Votes", Placement::At(Anchor::Right, {-10, 0}, {64, 48}), Style::Selected, 24).Object();
    AddValue(count, "Count", Placement::Fill(), TextLook::Heading, Anchor::Center).color = Style::SelectedText;
    AddValue(root, "Name", Placement::Side(Anchor::Bottom, 68, {18, 0, 84, 0}));

    root.Add<Toggle>([&](Toggle& toggle) {
        toggle.targetGraphic = picture;
        toggle.mark = frame.Object();
    });
    // The frame is the toggle's mark; it starts hidden, so that a new entry doesn't look chosen.
    frame.Object().SetActive(false);
    ui.theme.finishControl(root, ButtonLook::Normal);
}

const Template mapEntry("Map", BuildMapEntry);

}  // namespace

WaitMatchPanel& Content::AddWaitPanel(SceneObject& hud) {
    SceneObject& root = AddArea(hud, "Wait Panel", Placement::At(Anchor::Top, {0, -24}, {680, 80}));
    SceneObject& plate = AddPlate(root, "Plate", Placement::Fill(), Style::Unselected, 40).Object();
    return root.Add<WaitMatchPanel>([&](WaitMatchPanel& panel) {
        panel._textHeader = AddReadout(plate, "Header", Placement::Fill({32, 6}), 38);
        panel._textTime = AddReadout(root, "Countdown", Placement::At(Anchor::Top, {0, -88}, {320, 100}), 80);
        // The countdown's own object, so switching it off leaves the hint, which begins at the
        // same height.
        panel._timerPanel = panel._textTime->Object();
        panel._waitingHint =
            AddReadout(root, "Hint", Placement::At(Anchor::Top, {0, -88}, {430, 104}), 26, Anchor::Top);
    });
}

MapSelectorWindow& Content::AddMapVote(SceneObject& hud) {
    PushButton& open =
        AddButton(hud, "Hud.Vote", Placement::At(Anchor::TopRight, {-36, -28}, {310, 84}), ButtonLook::Accent);
    const WindowFrame frame = AddWindowFrame("Map Vote", "Hud.Vote.Title", {1380, 630});
    SceneObject& maps = AddEvenRow(frame.body, "Maps", Placement::Side(Anchor::Top, 310), 28);
    MapSelectorWindow& window = frame.Add<MapSelectorWindow>([&](MapSelectorWindow& made) {
        made._buttonSwitch = open;
        made._toggleTemplate = &mapEntry;
        made._toggleContainer = maps;
    });
    // The flag is copied because the parameter is gone when a click comes. The window is held by
    // reference, so it must still exist then.
    const auto bind = [&window](PushButton& button, bool opens) {
        button.clicked.Subscribe(window, [&window, opens] { window.SetActive(opens); });
    };
    bind(open, true);
    bind(AddButton(frame.body, "Hud.Done", Placement::At(Anchor::Bottom, {0, 0}, {400, 88}), ButtonLook::Accent),
         false);

    hud.Add<MapSelectorWindowSwitcher>([&](MapSelectorWindowSwitcher& switcher) {
        switcher._mapSelectorWindow = window;
        switcher._buttonPrompt = AddKeyPrompt(open, std::nullopt);
    });
    return window;
}
