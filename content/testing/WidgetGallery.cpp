/*
 * Shows widgets one by one, each on a titled card in a grid. BuildWidgetGallery sets up the sky,
 * camera and lobby backdrop, then goes through the table Exhibits and gives each function an empty
 * area to fill. These functions know nothing of the grid or the title, and most put the widget in
 * the upper half and a control for it in the lower. A further widget needs one function and one
 * row in the table.
 */
#include "content/testing/WidgetGallery.h"

#include "content/hud/HudParts.h"
#include "content/places/Blocks.h"
#include "content/places/Sky.h"
#include "content/scenes/LobbyPlace.h"
#include "content/scenes/LobbyScene.h"
#include "content/scenes/MainCamera.h"
#include "content/ui/SceneUi.h"
#include "content/ui/WindowFrame.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Mask.h"
#include "engine/ui/layout/GridLayout.h"
#include "game/character/PlatformObjectSwitcher.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/character/health/HealthBar.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/loading/LoadingText.h"
#include "game/menus/lobby/Announcements.h"
#include "game/sdk/LocalisedComponents.h"
#include "game/startup/MainCameraToUI.h"
#include "game/ui/FullInputPassthrough.h"
#include "game/ui/StandardWindows.h"
#include "game/ui/widgets/FakeProgress.h"
#include "game/ui/widgets/InteractiveCell.h"
#include "game/ui/widgets/SwitchingPanel.h"
#include "game/ui/widgets/TessaroChatButtonActivator.h"
#include "game/ui/widgets/ToggleButton.h"
#include "game/ui/widgets/UiVerticalGradient.h"

using namespace engine;
using namespace Content;

namespace {

// The two halves of a card, for what is shown and for what controls it.
constexpr Placement upper = Placement::Part({0, 0.5f}, {1, 1}, 4), lower = Placement::Part({0, 0}, {1, 0.5f}, 4);

Label& AddNote(SceneObject& parent, const char* text, const Placement& place = Placement::Fill()) {
    return ui.Text(parent, "Note", text, place, TextLook::Normal, Anchor::Center);
}

void AddFakeProgress(SceneObject& card) {
    card.Add<FakeProgress>()._bar = AddBar(card, "Bar", Placement::Fill({0, 56}), Style::Selected);
}

void AddHealthBar(SceneObject& card) {
    auto& health = card.Add<HealthBar>();
    health._bar = AddBar(card, "Bar", upper, Style::Good);
    // Equal to the slider's upper end below, so that 75 on the slider is half a bar; the two
    // numbers must change together.
    health._bar->_maxValue = 150;
    // The bar and the health display share one filler: the bar sets its length, and the gradient
    // is meant for the same picture.
    health._filler = health._bar->_filler;
    health._textHealth = AddNote(card, "Move the slider", upper);
    health._gradient = {Style::Bad, Style::Good};
    ui.Slider(card, "Health", 0, 150, lower).changed.Subscribe(health, [&health](float left) {
        health.SetValue(left);
    });
}

// The label starts empty, and the component on it is given only the key of its text.
void AddLoadingText(SceneObject& card) { AddNote(card, "").Object().Add<LoadingText>()._keyLocalisation = "Loading"; }

void AddToggleButton(SceneObject& card) {
    auto& button = ui.Toggle(card, "Unlock", "Unlock", lower).Object().Add<ToggleButton>();
    // Starts with the same lock that serves as the "off" sprite.
    button._image = AddSign(card, Icon::Lock, Placement::At(Anchor::TopLeft, {8, -8}, {56, 56}));
    button._spriteOn = SpriteOf(Icon::Check);
    button._spriteOff = SpriteOf(Icon::Lock);
    // Both notes fill the same rectangle, so they are readable only while the button shows one and
    // hides the other.
    button._objrctsOn = {AddNote(card, "Open", upper).Object()};
    button._objrctsOff = {AddNote(card, "Locked", upper).Object()};
}

// Three layers work together: the toggle calls SlidePanel, which passes on to SwitchingPanel,
// which moves the sheet between two points.
void AddSlidePanel(SceneObject& card) {
    SceneObject& window = AddArea(card, "Window", upper);
    window.Add<Mask>();
    SwitchWithin(window, 0.3f);
    auto& switching = window.Add<SwitchingPanel>();
    switching._panel = AddPlate(window, "Sheet", Placement::Fill(), Style::Selected).Object();
    // From -1 to 0 is one full width to the left of the window. There the mask cuts the sheet off
    // completely, so it seems to be gone.
    switching._hidePoint = AddArea(window, "Out", Placement::Part({-1, 0}, {0, 1}));
    switching._showPoint = AddArea(window, "In");
    auto& slide = card.Add<SlidePanel>();
    slide._switchingPanel = switching;
    ui.Toggle(card, "Slide In", "Slide in", lower).changed.Subscribe(slide, [&slide](bool isOn) {
        isOn ? slide.Show() : slide.Hide();
    });
}

void AddScalingCell(SceneObject& card) {
    Picture& cell = ui.Panel(card, "Cell", Placement::Fill(12));
    // The component sits on the panel while its content is the label, so the area that takes the
    // pointer is separate from what is scaled.
    cell.Object().Add<InteractiveCellScale>()._content = AddNote(cell.Object(), "Point and press").Object();
}

// Tests whether clicks get through a covering picture: the number rises only if they reach the
// button below.
void AddPassthrough(SceneObject& card) {
    Label& count = AddNote(card, "0", upper);
    ui.Button(card, "Covered", "Under a veil", lower).clicked.Subscribe(count, [&count] {
        // The label's text is itself the counter, "0" becoming "1" and so on. It must remain a
        // number, since std::stoi throws on anything else.
        count.SetText(std::to_string(std::stoi(count.Text()) + 1));
    });
    Picture& veil = AddPlate(card, "Veil", Placement::Fill(), Color::White.WithAlpha(0.2f));
    // Made after the button and covering the whole card, the veil would keep the clicks to itself
    // without FullInputPassthrough.
    veil.catchesPointers = true;
    veil.Object().Add<FullInputPassthrough>();
}

void AddGradient(SceneObject& card) {
    SceneObject& plate = AddPlate(card, "Plate", Placement::Fill(), Color::White).Object();
    plate.Add<Project::App::UiVerticalGradient>().SetColors(Style::Selected, Style::Bad);
}

void AddInfoPopUp(SceneObject& card) {
    // The dialog is built apart from the card, which holds only the button to open it. The handle
    // is local, so the callback keeps the component instead.
    const Dialog dialog = AddDialog("Information", nullptr, nullptr);
    dialog.title.SetText("PopUpInfo");
    dialog.text.SetText("One button, and no answer.");
    auto& popUp = dialog.root.Add<UI::PopUpInfo>();
    popUp._buttonOk = dialog.AddAnswer("Menu.Ok", ButtonLook::Accent);
    ui.Button(card, "Inform", "Open", lower).clicked.Subscribe(popUp, [&popUp] { popUp.Open(); });
}

void AddBlurredStill(SceneObject& card) {
    SceneObject& still = AddPlate(card, "Still", upper, Color::White, 0).Object();
    // Switched off before the component is added, so that the picture is taken when the toggle
    // turns the object on, and again each time after that.
    still.SetActive(false);
    auto& capture = still.Add<MainCameraToUI>();
    ui.Toggle(card, "Capture", "Capture", lower).changed.Subscribe(capture, [&still](bool isOn) {
        still.SetActive(isOn);
    });
}

void AddLocalisedPicture(SceneObject& card) {
    // Begins with the cross, which none of the six languages uses, so a cross on the card means
    // that no language was applied.
    auto& picture = AddSign(card, Icon::Close, Placement::Sized(96, 96)).Object().Add<Tessaro::LocalisationImage>();
    picture._enSprite = SpriteOf(Icon::Check);
    picture._ruSprite = SpriteOf(Icon::Aim);
    picture._trSprite = SpriteOf(Icon::Jump);
    picture._esSprite = SpriteOf(Icon::Play);
    picture._deSprite = SpriteOf(Icon::Settings);
    picture._jaSprite = SpriteOf(Icon::Plus);
}

void AddPlatformNotes(SceneObject& card) {
    // Both notes fill the whole card, so the switcher has to leave only the one for the current
    // kind of device.
    card.Add<PlatformObjectSwitcher>().List = {{DeviceKind::Pc, AddNote(card, "On a computer").Object()},
                                               {DeviceKind::Phone, AddNote(card, "On a phone").Object()}};
}

void AddAnnouncementTitle(SceneObject& card) {
    auto& announcement = card.Add<Quorvane::Announcements::AnnouncementTimer>();
    announcement._fileName = "Announcements/Banner.json";
    announcement._text = AddNote(card, "", upper);
    // Only the note is the main object, so hiding the announcement leaves the button in place.
    announcement._mainObject = announcement._text->Object();
    ui.Button(card, "Fetch", "Fetch", lower).clicked.Subscribe(announcement, [&announcement] {
        // Nothing is fetched while the gallery is being built; the address is asked for at each
        // press.
        announcement.Enable(NetworkConfigLoader::MainConfigsAddress());
    });
}

void AddPortalChatButton(SceneObject& card) {
    AddNote(card, "Hides its button", upper);
    ui.Button(card, "Portal Chat", "Chat", lower).Object().Add<TessaroChatButtonActivator>();
}

constexpr std::pair<const char*, void (*)(SceneObject& card)> Exhibits[] = {
    {"FakeProgress", AddFakeProgress},
    {"HealthBar", AddHealthBar},
    {"LoadingText", AddLoadingText},
    {"ToggleButton", AddToggleButton},
    {"SlidePanel", AddSlidePanel},
    {"InteractiveCellScale", AddScalingCell},
    {"FullInputPassthrough", AddPassthrough},
    {"UiVerticalGradient", AddGradient},
    {"PopUpInfo", AddInfoPopUp},
    {"MainCameraToUI", AddBlurredStill},
    {"LocalisationImage", AddLocalisedPicture},
    {"PlatformObjectSwitcher", AddPlatformNotes},
    {"AnnouncementTimer", AddAnnouncementTitle},
    {"TessaroChatButtonActivator", AddPortalChatButton}};

}  // namespace

void Content::DeveloperScenes::BuildWidgetGallery() {
    AddSky();
    AddMainCamera();
    // Moves the lobby so that the point 2 above its spawn falls on the origin. A spawn at (3, 0,
    // 5) would put the place at (-3, -2, -5).
    BuildLobbyPlace(AddGroup(SceneObject::Create("Backdrop"), "Place", -(LobbySpawn + 2.f * Up)));
    SceneObject::Create("Controls").Add<LobbyStateController>();

    SceneObject& cards = AddArea(AddSceneUi().screen, "Cards", Placement::Fill({36, 24, 36, 140}));
    auto& grid = cards.Add<GridLayout>();
    grid.cellSize = {330, 216};
    grid.spacing = {16, 16};
    for (const auto& [name, add] : Exhibits) {
        // The size is left at zero because the grid gives each card its 330 by 216.
        SceneObject& card = ui.Panel(cards, name, Placement::Sized(0, 0)).Object();
        AddValue(card, "Name", Placement::Side(Anchor::Top, 36, {16, 0, 16, 8}), TextLook::Muted).SetText(name);
        // Leaves 216 - 12 - 52 = 152 in height. Each half is 76, and with a margin of 4 on both
        // sides a control gets 68, the height of the buttons on the benches. The title ends at 8 +
        // 36 = 44, so it stays clear of the exhibit.
        add(AddArea(card, "Exhibit", Placement::Fill({16, 12, 16, 52})));
    }
}
