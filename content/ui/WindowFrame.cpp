/*
 * Assembles the parts that windows share: functions create objects under a parent and return
 * structs of references to them. A frame starts inactive and without a window component; the
 * caller fills its body and puts its own window class on the root with Add. Dialogs build on a
 * frame, tabs on a body, and lists and cards on whatever parent they are given. The structs own
 * nothing, so they must not be used after their objects are destroyed.
 */
#include "content/ui/WindowFrame.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/layout/GridLayout.h"
#include "game/ui/settings/SettingsTabs.h"

namespace Content {

using namespace engine;

// Chooses by the key: a text for that key, or for null a value label named "Text" that code fills.
static Label& AddTextOrValue(SceneObject& parent, const char* key, const Placement& place, TextLook look, Anchor at) {
    return key ? AddText(parent, key, place, look, at) : AddValue(parent, "Text", place, look, at);
}

WindowFrame AddWindowFrame(const char* name, const char* titleKey, const Vector2& size, int layer) {
    SceneObject& root = ui.Screen(name, layer).Object();
    // Switched off before the contents are added, so that they are built under an inactive root.
    root.SetActive(false);
    // Comes before the panel, so that it lies behind it.
    AddBackdrop(root);
    SceneObject& panel = ui.Panel(root, "Panel", Placement::At(Anchor::Center, {0, 0}, size)).Object();
    // The 160 on the right keep a long title off the close button, which reaches 36 + 76 = 112
    // from that edge.
    Label& title = AddTextOrValue(panel, titleKey, Placement::Side(Anchor::Top, 84, {56, 0, 160, 36}), TextLook::Title,
                                  Anchor::Left);
    PushButton& close =
        AddIconButton(panel, "Close", Icon::Close, Placement::At(Anchor::TopRight, {-36, -36}, {76, 76}));
    // The window is looked up at the click, because the root has none yet. One must be there
    // before the button can be clicked, as the result is used without a check.
    close.clicked.Subscribe(close, [&root] { root.Get<UI::Window>()->Close(); });
    SceneObject& body = AddArea(panel, "Body", Placement::Fill({56, 48, 56, 148}));
    return {root, panel, body, title, close};
}

// Of 940 by 500 the body keeps 828 by 304. The text ends 112 above its bottom: 88 for the row of
// buttons and a gap of 24.
Dialog AddDialog(const char* name, const char* titleKey, const char* textKey) {
    const WindowFrame frame = AddWindowFrame(name, titleKey, {940, 500}, Style::Popups);
    Label& text = AddTextOrValue(frame.body, textKey, Placement::Fill({0, 112, 0, 0}), TextLook::Normal, Anchor::Left);
    SceneObject& buttons = AddEvenRow(frame.body, "Buttons", Placement::Side(Anchor::Bottom, 88), 24);
    return {frame, text, buttons};
}

PushButton& Dialog::AddAnswer(const char* key, ButtonLook look) const {
    // The size is 0 by 0 because the even row shares its width among the answers.
    return AddButton(buttons, key, Placement::Sized(0, 0), look);
}

TabStrip AddTabs(SceneObject& body) {
    SceneObject& strip = ui.Row(body, "Tabs", Placement::Side(Anchor::Top, 64)).Object();
    // The 92 at the top are the strip's 64 and a gap of 28.
    ScrollView& pages = ui.List(body, "Pages", Placement::Fill({0, 0, -12, 92}));  // its bar lies in the margin
    return {body.Add<SettingsTabs>([&](SettingsTabs& tabs) { tabs._scroll = pages; }), strip};
}

// Makes a button and its page together and enters them as one tab, so that they cannot get out of
// step. It is const because the struct merely refers to the SettingsTabs whose list grows.
SceneObject& TabStrip::AddPage(const char* key) const {
    PushButton& button = AddButton(strip, key, Placement::Sized(300, 64), ButtonLook::Quiet);
    SetSound(button, AudioUiController::UiSoundType::Choose);
    Picture& underline = ui.Panel(button.Object(), "Underline", Placement::Side(Anchor::Bottom, 6));
    underline.color = Style::Selected;
    underline.plate = {.radius = 3};
    SceneObject& page = ui.Column(tabs._scroll->content->Object(), key, Placement::Sized(0, 0)).Object();
    // Fits the height alone; the width is left to the list of pages.
    page.Add<ContentFitter>().fitsWidth = false;
    tabs._tabs.push_back(
        {.Button = button, .Underline = underline.Object(), .Tinted = {LabelOf(button)}, .Content = {page}});
    return page;
}

SceneObject& AddListRow(SceneObject& list, const char* name, float height) {
    Picture& row = ui.Panel(list, name, Placement::Sized(0, height));
    row.color = Color::White.WithAlpha(0.05f);
    row.plate = {.radius = 14};
    return row.Object();
}

CardGrid AddCardGrid(SceneObject& parent, const Placement& place, const Vector2& cellSize, int columns) {
    ScrollView& list = ui.List(parent, "List", place);
    SceneObject& cells = AddArea(list.content->Object(), "Cards", Placement::Sized(0, 0));
    cells.Add<GridLayout>([&](GridLayout& grid) {
        grid.cellSize = cellSize;
        grid.spacing = Vector2(12);
        grid.columns = columns;
    });
    // The height follows from the cards, which lets the list scroll; the width stays that of the
    // list.
    cells.Add<ContentFitter>().fitsWidth = false;
    return {list, cells};
}

// From the left: minus up to 64, the slider from 84. From the right: the value up to 84, plus from
// 96 to 160, the slider from 180. This leaves 20 beside both buttons. Areas need to be well over
// 264 wide for a usable slider.
SliderCustom& AddStepSlider(SceneObject& area, const SliderRange& range) {
    return area.Add<SliderCustom>([&](SliderCustom& slider) {
        slider._minus = AddIconButton(area, "Minus", Icon::Minus, Placement::At(Anchor::Left, {0, 0}, {64, 64}));
        slider._plus = AddIconButton(area, "Plus", Icon::Plus, Placement::At(Anchor::Right, {-96, 0}, {64, 64}));
        slider._slider = ui.Slider(area, "Slider", range.min, range.max, Placement::Fill({84, 0, 180, 0}));
        slider._textVolume =
            ui.Text(area, "Value", "", Placement::Side(Anchor::Right, 84), TextLook::Normal, Anchor::Right);
        slider._fieldType = range.type;
        slider._step = range.step;
        // The same limits went to the inner slider above; both come from one range, so they agree.
        slider._minValue = range.min;
        slider._maxValue = range.max;
    });
}

PlayerRow AddPlayerRow(SceneObject& list, float actionsWidth) {
    SceneObject& row = AddListRow(list, "Player", 96);
    Picture& badge = AddSign(row, SpriteRef(), Placement::At(Anchor::Left, {16, 0}, {64, 64}));
    // With actions 200 wide, the texts end 232 from the right, clear of the buttons. On the left,
    // 96 are the badge's 64 with 16 on both sides.
    const float right = actionsWidth + 32;
    Label& name = AddValue(row, "Name", Placement::Part({0, 0.42f}, {1, 1}, {96, 0, right, 8}));
    ShowPlain(name);
    Label& detail = AddValue(row, "Detail", Placement::Part({0, 0}, {1, 0.42f}, {96, 8, right, 0}), TextLook::Muted);
    StackLayout& actions = ui.Row(row, "Actions", Placement::Side(Anchor::Right, actionsWidth, {0, 0, 16, 0}));
    actions.alignment = Anchor::Right;
    return {row, badge, name, detail, actions.Object()};
}

PriceButton AddPriceButton(SceneObject& parent, const Placement& place) {
    PushButton& button = ui.Button(parent, "Shop.Buy", "", place, ButtonLook::Accent);
    return {button, LabelOf(button)};
}

Label& AddCardName(SceneObject& card) {
    const Placement foot = Placement::Side(Anchor::Bottom, 58, {8, 5});
    Label& name = AddValue(card, "Name", foot, TextLook::Small, Anchor::Center);
    // A copy: the new spacing takes effect with SetStyle.
    TextStyle style = name.Style();
    style.lineSpacing = 0.85f;  // two lines have to fit
    name.SetStyle(style);
    name.SetSizeRange(16, ui.theme.smallSize);
    return name;
}

ItemCard AddItemCard(SceneObject& parent, const char* name, const Placement& place) {
    PushButton& button = ui.Button(parent, name, "", place, ButtonLook::Quiet);
    SetSound(button, AudioUiController::UiSoundType::Choose);
    SceneObject& card = button.Object();
    card.Get<Picture>()->color = Style::Card;
    Picture& picture = AddSign(card, SpriteRef(), Placement::Fill({22, 59, 22, 7}));
    Label& text = AddCardName(card);
    // Opaque, since a frame is as transparent as its plate.
    Picture& frame = AddPlate(card, "Selected", Placement::Fill(), Color::Rgb(0x8676B4),
                              {.radius = 14, .frameWidth = 4, .frameColor = Style::Selected});
    // Moved to the back, because the opaque plate would otherwise cover the picture and the name.
    frame.Object().SetSiblingIndex(0);
    frame.Object().SetActive(false);
    SceneObject& lock = AddSign(card, Icon::Lock, Placement::At(Anchor::TopRight, {-12, -12}, {36, 36})).Object();
    lock.SetActive(false);
    return {button, picture, text, frame.Object(), lock};
}

}  // namespace Content
