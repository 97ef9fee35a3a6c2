/*
 * Puts together the frame of a scene's UI: a main screen with a menu button, a main menu that
 * slides in, the settings window, the toast and a controller. AddSceneUi creates the menu before
 * the components that point to it, then returns the parts as a SceneUi. Further entries are added
 * through AddMenuEntry on that result and land below the two made here.
 */
#include "content/ui/SceneUi.h"

#include "content/ui/MenuParts.h"
#include "content/ui/SettingsWindow.h"
#include "content/ui/Toast.h"
#include "engine/ui/Canvas.h"
#include "game/ui/MainScreen.h"
#include "game/ui/UiController.h"
#include "game/ui/widgets/VersionViewer.h"

using namespace engine;
using namespace Content;
using namespace UI;

namespace {

constexpr float menuWidth = 560;

// A point without size, which marks a position for the slide.
Rectangle& AddPoint(SceneObject& parent, const char* name, float x) {
    return Rectangle::Create(name, &parent, Placement::At(Anchor::Left, {x, 0}, {0, 0}));
}

/// Slides in from the left.
MainMenuWindow& AddMenu(SceneObject& canvas) {
    SceneObject& object = AddArea(canvas, "Main Menu");
    object.SetActive(false);
    // Made before the panel, so that it lies beneath it and clicks on the panel don't close the
    // menu.
    Picture& backdrop = AddBackdrop(object);
    Picture& panel = ui.Panel(object, "Panel", Placement::Side(Anchor::Left, menuWidth));
    panel.plate.radius = panel.plate.frameWidth = 0;
    SceneObject& sheet = panel.Object();
    ui.Text(sheet, "Title", "HALVEX", Placement::Side(Anchor::Top, 90, {48, 0, 48, 40}), TextLook::Title);
    Picture& line = ui.Panel(sheet, "Line", Placement::At(Anchor::TopLeft, {48, -134}, {96, 6}));
    line.color = Style::Selected;
    line.plate = {.radius = 3};
    ui.Text(sheet, "Version", "", Placement::Side(Anchor::Bottom, 40, {48, 24, 48, 0}), TextLook::Muted)
        .Object()
        .Add<VersionViewer>();
    // The insets keep the list clear of its neighbours: the line under the title ends at 140 from
    // the top and the list starts at 184, the version ends at 64 from the bottom and the list at
    // 90.
    ScrollView& entries = ui.List(sheet, "Entries", Placement::Fill({48, 90, 36, 184}));
    entries.content->Object().Get<StackLayout>()->spacing = 18;

    SwitchWithin(object, 0.22f);
    const Ref<SwitchingPanel> slide = object.Add<SwitchingPanel>([&](SwitchingPanel& made) {
        made._panel = sheet;
        // A full panel width to the left of the edge, so that nothing of the panel shows when it
        // is out.
        made._hidePoint = AddPoint(object, "Out", -menuWidth).Object();
        made._showPoint = AddPoint(object, "In", 0).Object();
        made._background = backdrop;
    });
    return object.Add<MainMenuWindow>([&](MainMenuWindow& window) {
        window._slide = slide;
        window._scrollRect = entries;
    });
}

}  // namespace

PushButton& Content::SceneUi::AddMenuEntry(const char* key, Icon icon, std::function<void()> action,
                                           ButtonLook look) const {
    PushButton& button = AddButton(menu, key, Placement::Sized(0, 88), look);
    Label& text = LabelOf(button);
    TextStyle style = text.Style();
    style.alignment = Anchor::Left;
    text.SetStyle(style);
    // The text starts after the icon: 28 + 44 + a gap of 24 = 96.
    text.Rect().SetPlace(Placement::Fill({96, 6, 20, 6}));
    // Copies the label's colour as the look has set it. A later change to the text doesn't reach
    // the icon.
    AddSign(button.Object(), icon, Placement::At(Anchor::Left, {28, 0}, {44, 44})).color = text.color;
    const Ref<MainMenuWindow> window = menu.GetInParents<MainMenuWindow>();
    button.clicked.Subscribe(button, [window, action = std::move(action)] {
        // The menu closes first, so that a window opened by the action comes after it. An entry
        // with an empty action, such as Continue, simply closes the menu.
        window->Close();
        action();
    });
    return button;
}

Content::SceneUi Content::AddSceneUi() {
    SceneObject& canvas = ui.Screen("Ui", Style::Menus).Object();
    SceneObject& screen = AddArea(canvas, "Main Screen");
    // Comes after the main screen on the canvas and so covers it.
    MainMenuWindow& menu = AddMenu(canvas);
    // Touch screens have no back key.
    PushButton& toMenu = AddIconButton(screen, "Menu", Icon::Menu, Placement::At(Anchor::TopLeft, {36, -32}, {88, 88}));
    PlaceOverScene(toMenu);
    // Subscribed in the menu's name, as the handler holds a reference to the menu.
    toMenu.clicked.Subscribe(menu, [&menu] { menu.Open(); });
    const Ref<MainScreen> main = screen.Add<MainScreen>([&](MainScreen& made) { made._mainMenuWindow = menu; });
    Window& settings = AddSettingsWindow();
    SceneObject::Create("Ui Controller").Add<UiController>([&](UiController& made) { made._mainScreen = main; });

    // Entries go into the content of the scroll view, so AddMenuEntry can find the menu window
    // among its parents.
    const SceneUi made{screen, menu._scrollRect->content->Object(), toMenu, AddToast()};
    made.AddMenuEntry("Menu.Continue", Icon::Play, [] {}, ButtonLook::Accent);
    made.AddMenuEntry("Menu.Settings", Icon::Settings, [&settings] { settings.Open(); });
    return made;
}
