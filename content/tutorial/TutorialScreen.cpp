/*
 * Builds the tutorial's widgets in code and wires them into the components that run them.
 * AddScreen is the entry: it puts markers, hints, toast and card on a canvas of their own that
 * takes no pointers, puts the skip button on the canvas of the match's screen, and gives the
 * result window its own canvas. Each helper makes the objects first and stores references to them
 * in its component's fields. Texts and several sprites start empty here. The hints also receive
 * parts of the real touch controls, so those have to exist beforehand.
 */
#include "content/tutorial/TutorialScreen.h"

#include "content/hud/HudParts.h"
#include "content/pictures/Currencies.h"
#include "content/tutorial/TutorialPictures.h"
#include "content/ui/WindowFrame.h"
#include "engine/scene/Template.h"
#include "game/character/controls/MobileInputControl.h"
#include "game/input/touch/Joystick.h"
#include "game/profile/DataBase.h"
#include "game/tutorial/steps/TutorialStep.h"
#include "game/weapons/core/WeaponStorege.h"

using namespace engine;
using namespace Content;
using Tutorial::Cutout;

namespace {

constexpr Color dark = Style::Panel.WithAlpha(0.92f);

// Takes top as a distance downwards and negates it, as offsets grow upwards: a top of 42 becomes
// -42.
Placement Row(float left, float top, const Vector2& size) { return Placement::At(Anchor::TopLeft, {left, -top}, size); }

Label& AddLine(SceneObject& parent, const char* name, const Placement& place, TextLook look, float size) {
    Label& label = ui.Text(parent, name, "", place, look);
    // Replaces the size that the look brought along, so it has to follow the creation of the
    // label.
    label.SetFontSize(size);
    label.catchesPointers = false;
    return label;
}

// The card and the toast

void AddCardIcon(StepCard& card, SceneObject& body) {
    SceneObject& badge = AddArea(body, "Badge", Placement::At(Anchor::Left, {24, 0}, {104, 104}));
    card._circleRing = AddPlate(badge, "Ring", Placement::Fill(), Style::Selected, Style::Round);
    // Inset by 5 and laid over the ring, so that the ring shows as a band 5 wide.
    card._circle = AddPlate(badge, "Circle", Placement::Fill(5), Style::Button, Style::Round);
    card._icon = AddSign(badge, SpriteRef(), Placement::Sized(60, 60));
    card._iconOk = SpriteOf(Icon::Check);
    // Fetched once for all seven signs, because SpriteOf paints a new image at each call.
    const SpriteRef star = SpriteOf(Cutout::Star);
    for (int i = 0; i < 7; ++i) card._stars.push_back(AddSign(badge, star, Placement::Sized(34, 34)));
}

StepCard& AddCard(SceneObject& canvas) {
    // The badge spans 24 to 128, which leaves a gap of 24 before the texts.
    constexpr float left = 152;
    SceneObject& root = AddArea(canvas, "Step Card", Placement::At(Anchor::Top, {0, -28}, {560, 160}));
    SceneObject& body = AddArea(root, "Body");
    return root.Add<StepCard>([&](StepCard& card) {
        card._group = root.Add<CanvasGroup>();
        // The body is what gets scaled; the root around it keeps its own place and carries the
        // group and the component.
        card._scaled = Rectangle::Of(body);
        card._maxWidth = 940;  // leaves room for the skip button on a tablet
        card._wideIconSize = {128, 70};
        // Added before the panel in order to lie beneath it. It reaches 3 beyond the panel, and
        // its radius of 27 is the panel's 24 plus those 3, which keeps the corners parallel.
        card._okGlow = AddPlate(body, "Glow", Placement::Fill(-3), card._barDone, 27);
        card._okGlow->plate.shadowBlur = 30;
        card._okGlow->plate.shadowColor = card._barDone.WithAlpha(0.8f);
        card._okGlow->plate.shadowOffset = {0, 0};
        card._panel = ui.Panel(body, "Panel", Placement::Fill());
        card._panel->plate.radius = 24;
        card._panel->catchesPointers = false;
        card._panelOk = Color::Rgb(0x17502F);

        card._header = AddLine(body, "Header", Row(left, 12, {200, 32}), TextLook::Muted, 24);
        card._header->color = Style::Selected;
        card._title = AddLine(body, "Title", Row(left, 42, {360, 58}), TextLook::Heading, 44);
        card._subtitle = AddLine(body, "Subtitle", Row(left, 98, {360, 54}), TextLook::Normal, 30);
        // Wide enough for one step per bar. Each bar is 36 wide, so _barStep has to be larger than
        // that to leave gaps.
        SceneObject& bars = AddArea(body, "Bars", Row(left, 24, {TutorialContext::StepCount * card._barStep, 10}));
        card._barsRoot = Rectangle::Of(bars);
        for (int i = 0; i < TutorialContext::StepCount; ++i) {
            card._bars.push_back(AddPlate(bars, "Bar", Row(card._barStep * float(i), 0, {36, 10}), Color::White, 5));
        }
        AddCardIcon(card, body);
    });
}

// The card ends 28 + 160 = 188 below the top edge, so the toast at 208 starts 20 beneath it.
TutorialToast& AddToast(SceneObject& canvas) {
    SceneObject& root =
        AddPlate(canvas, "Toast", Placement::At(Anchor::Top, {0, -208}, {400, 76}), Style::Selected, 20).Object();
    return root.Add<TutorialToast>([&](TutorialToast& toast) {
        toast._group = root.Add<CanvasGroup>();
        // Half of the horizontal padding goes to either side, so a plate that is wider than its
        // text by _padding.x fits it exactly.
        toast._text =
            ui.Text(root, "Text", "", Placement::Fill({toast._padding.x / 2, 0}), TextLook::Normal, Anchor::Center);
        toast._text->color = Style::SelectedText;
    });
}

// Hints and markers

Picture& AddKey(SceneObject& parent, const char* name, const Placement& place) {
    // Draws a key cap. The dark shadow, moved down by 6 and hardly blurred, looks like the side of
    // the key. The name serves both as the object's name and as the text on the cap.
    Picture& key = AddPlate(parent, name, place, Color::White, 14);
    key.plate = {.radius = 14,
                 .frameWidth = 3,
                 .frameColor = dark,
                 .shadowBlur = 1.5f,
                 .shadowColor = dark,
                 .shadowOffset = {0, -6}};
    ui.Text(key.Object(), "Name", name, Placement::Fill(), TextLook::Heading, Anchor::Center).color = dark;
    return key;
}

/// A line around its parent, that far inside it.
Picture& AddCircle(SceneObject& parent, const char* name, const Color& color, float margin) {
    // A negative margin makes the circle larger than its parent: -30 around the stick of 260 gives
    // 320.
    Picture& circle = AddPlate(parent, name, Placement::Fill(margin), color);
    circle.sprite = Tutorial::CircleLine();
    return circle;
}

// Builds the hint for touch and the one for the keyboard in the same corner. Both are handed over,
// and nothing here chooses between them.
void AddMoveHints(TutorialHints& hints, SceneObject& root) {
    SceneObject& stick = AddArea(root, "Stick", Placement::At(Anchor::BottomLeft, {200, 180}, {260, 260}));
    // With the pivot in the middle, scaling leaves the centre where it is.
    Rectangle::Of(stick).SetPivot({0.5f, 0.5f});
    hints._joystick = Rectangle::Of(stick);
    hints._joystickPulse = AddCircle(stick, "Pulse", Style::Selected, -30);
    hints._joystickRing = AddCircle(stick, "Ring", Color::White, 0);
    hints._joystickKnob = AddPlate(stick, "Knob", Placement::Sized(100, 100), Style::Selected, Style::Round).Rect();

    SceneObject& keys = AddArea(root, "Keys", Placement::At(Anchor::BottomLeft, {160, 260}, {292, 196}));
    hints._keys = Rectangle::Of(keys);
    // Columns are 100 apart. Rows lie at -52 and 52, thus 104 apart. With caps of 88 the keys take
    // up 288 by 192, which leaves 2 on each side of the area.
    const auto key = [&](Button button, float x, float y) -> Picture& {
        return AddKey(keys, TextOf(button).c_str(), Placement::At(Anchor::Center, {x * 100, y * 52}, {88, 88}));
    };
    key(Button::A, -1, -1);
    key(Button::S, 0, -1);
    key(Button::D, 1, -1);
    // Only W is kept by the hints. The other three are there to show where it lies on a keyboard.
    hints._keyW = key(Button::W, 0, 1);
}

/// Right of the middle, where the thumb looks around, and low enough to leave the enemy in view.
void AddTurnHint(TutorialHints& hints, SceneObject& root) {
    Placement place = Placement::Sized(460, 120);
    // Both anchors share one point, so the hint keeps its size of 460 by 120 on any screen and
    // only its position follows the screen's size.
    place.anchorMin = place.anchorMax = {0.62f, 0.3f};
    SceneObject& turn = AddArea(root, "Turn", place);
    hints._turn = Rectangle::Of(turn);
    AddPlate(turn, "Way", Placement::Sized(460, 56), dark, Style::Round);
    AddSign(turn, Icon::Back, Placement::At(Anchor::Left, {10, 0}, {36, 36}));
    AddSign(turn, Icon::Next, Placement::At(Anchor::Right, {-10, 0}, {36, 36}));
    // Starts without a sprite and is more than twice as high as the way it lies on.
    hints._turnMouse = AddSign(turn, SpriteRef(), Placement::Sized(120, 120));
}

void AddGrenadeHints(TutorialHints& hints, SceneObject& root) {
    // The size of 100 is only a start. Pulse, ring and ripple all fill this area, so resizing it
    // to fit a control resizes them too.
    SceneObject& highlight = AddArea(root, "Highlight", Placement::Sized(100, 100));
    hints._highlight = Rectangle::Of(highlight);
    hints._highlightPulse = AddCircle(highlight, "Pulse", Style::Selected, -8);
    hints._highlightRing = AddPlate(highlight, "Ring", Placement::Fill(), Color::Clear);
    // Sets the whole plate anew. With a clear colour only the frame is left, and whatever is
    // highlighted stays visible through it.
    hints._highlightRing->plate = {.radius = 20, .frameWidth = 6, .frameColor = Style::Selected};
    hints._ripple = AddCircle(highlight, "Ripple", Color::White, 0);

    Picture& key = AddKey(root, "Slot Key", Placement::At(Anchor::Bottom, {0, 0}, {80, 80}));
    hints._keyPrompt = key.Rect();
    // AddKey wrote "Slot Key" on the cap as its first text, so the hints need the label in order
    // to show the real key.
    hints._keyPromptText = key.Object().GetInChildren<Label>(true);
    hints._clickMouseImage = AddSign(root, SpriteRef(), Placement::At(Anchor::Center, {0, -220}, {130, 130}));
    // The same object as the image above, kept a second time as a rectangle for moving it.
    hints._clickMouse = hints._clickMouseImage->Rect();
}

TutorialHints& AddHints(SceneObject& canvas) {
    SceneObject& root = AddArea(canvas, "Hints");
    return root.Add<TutorialHints>([&](TutorialHints& hints) {
        AddMoveHints(hints, root);
        AddTurnHint(hints, root);
        AddGrenadeHints(hints, root);
        // Added last, so that the finger lies over all other hints.
        hints._finger = AddSign(root, SpriteRef(), Placement::Sized(150, 150));
        // Placing the finger now places the point that touches, which is 60 from the left and 135
        // from the bottom of the 150 wide picture.
        hints._finger->Rect().SetPivot(Tutorial::Fingertip);
    });
}

// Lives as long as the program, which AddMarkers relies on when it stores the address.
const Template enemyTag("Enemy Tag", [](SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(150, 22));
    AddPlate(root, "Frame", Placement::Fill(), dark, 8);
    // The frame of 150 by 22 leaves a border of 4 around the fill of 142 by 14. Anchored at the
    // left, the fill keeps that end in place when its width changes.
    Rectangle& fill = AddPlate(root, "Health", Placement::At(Anchor::Left, {4, 0}, {142, 14}), Style::Bad, 5).Rect();
    root.Add<TutorialEnemyTag>([&](TutorialEnemyTag& tag) { tag._fill = fill; });
});

TutorialMarkers& AddMarkers(SceneObject& canvas) {
    SceneObject& root = AddArea(canvas, "Markers");
    return root.Add<TutorialMarkers>([&](TutorialMarkers& markers) {
        markers._tagTemplate = &enemyTag;
        // This picture has its tip at the bottom, to stand above a target. The edge arrow's
        // picture points up, so a rotation for it counts from there.
        markers._marker = AddSign(root, SpriteOf(Cutout::Pointer), Placement::Sized(64, 64)).Rect();
        markers._edgeArrow = AddSign(root, SpriteOf(Cutout::Arrow), Placement::Sized(120, 120)).Rect();
    });
}

// The ways out

TutorialSkip& AddSkip(SceneObject& canvas) {
    // The question is a dialog of its own, made before the button so that its answers can be
    // stored in the same component.
    const Dialog dialog = AddDialog("Skip Question", "Tutorial.Skip.Title", "Tutorial.Skip.About");
    PushButton& button = AddButton(canvas, "Tutorial.Skip", Placement::At(Anchor::TopRight, {-36, -32}, {200, 76}));
    SceneObject& root = button.Object();
    // Looks for the label before the key badge adds a readout of its own, so it can only find the
    // button's text.
    root.Add<PressShift>().Target = root.GetInChildren<Label>(true)->Rect();
    return root.Add<TutorialSkip>([&](TutorialSkip& skip) {
        skip._button = button;
        skip._group = root.Add<CanvasGroup>();
        // Is 36 high and sits 28 below the button's lower edge, so it overlaps the button by 8.
        skip._keyBadge = AddPlate(root, "Key", Placement::At(Anchor::Bottom, {0, -28}, {48, 36}), dark, 8).Object();
        skip._keyBadgeText = AddReadout(*skip._keyBadge, "Name", Placement::Fill({4, 0}), 24);
        skip._yes = dialog.AddAnswer("Tutorial.Skip.Confirm");
        skip._no = dialog.AddAnswer("Menu.Continue", ButtonLook::Accent);
        skip._dialog = dialog.root.Add<TutorialWindow>();
    });
}

// A row across the panel, 56 from either side, with its top at the given distance from the panel's
// top and 20 between its children.
SceneObject& AddBlock(SceneObject& panel, const char* name, float top, float height) {
    return AddEvenRow(panel, name, Placement::Side(Anchor::Top, height, {56, 0, 56, top}), 20);
}

// The key names the tile and gives the fixed caption. The returned label is the number below it,
// which the caller keeps.
Label& AddStat(SceneObject& stats, const char* key) {
    SceneObject& tile = AddListRow(stats, key, 0);
    AddText(tile, key, Placement::Side(Anchor::Top, 40, {12, 10}), TextLook::Muted, Anchor::Center);
    return AddValue(tile, "Value", Placement::Fill({12, 6, 12, 46}), TextLook::Title, Anchor::Center);
}

void AddRewards(TutorialResult& result, SceneObject& rewards) {
    const auto addCard = [&](const char* name) -> SceneObject& {
        // The size is zero because the row around the cards gives them their share of the width.
        Picture& card = AddPlate(rewards, name, Placement::Sized(0, 0), Style::Card, 18);
        card.plate.frameWidth = 3;
        card.plate.frameColor = Style::Selected;
        return card.Object();
    };
    // Stacks texts from the bottom up: the name takes 14 to 54, the weapon 54 to 104, and the
    // skin's icon starts at 104.
    const auto line = [](float bottom, float height) { return Placement::Side(Anchor::Bottom, height, {16, bottom}); };

    SceneObject& skin = addCard("Skin");
    result._skinIcon = AddSign(skin, SpriteRef(), Placement::Fill({24, 104, 24, 16}));
    result._skinWeapon = AddValue(skin, "Weapon", line(54, 50), TextLook::Heading, Anchor::Center);
    result._skinName = AddValue(skin, "Name", line(14, 40), TextLook::Small, Anchor::Center);

    SceneObject& coins = addCard("Coins");
    AddSign(coins, SpriteOf(ResourceType::Obolin), Placement::Fill({24, 120, 24, 36}));
    result._coins = AddValue(coins, "Amount", line(22, 80), TextLook::Title, Anchor::Center);
    result._coins->color = Style::Selected;
}

/// Unlike other windows it has no way to close it: the player has to choose.
TutorialResult& AddResult() {
    SceneObject& root = ui.Screen("Tutorial Result", Style::Popups).Object();
    // Hidden until the result is due. The fields are still filled right away, so the component is
    // complete before it is first shown.
    root.SetActive(false);
    AddBlocker(root, "Backdrop", Color::Black.WithAlpha(0.65f));
    SceneObject& panel = ui.Panel(root, "Panel", Placement::Sized(1000, 780)).Object();
    return root.Add<TutorialResult>([&](TutorialResult& result) {
        result._window = root.Add<TutorialWindow>([](TutorialWindow& window) { window.ClosableByEscape = false; });
        result._group = root.Add<CanvasGroup>();
        result._container = Rectangle::Of(panel);
        result._title =
            AddValue(panel, "Title", Placement::Side(Anchor::Top, 84, {56, 36}), TextLook::Title, Anchor::Center);

        // The height leaves a gap of 20 above the rewards, whose top lies _skippedShift lower than
        // this one. Moving the rewards up by _skippedShift therefore puts them exactly where the
        // stats were.
        result._stats = AddBlock(panel, "Stats", 144, result._skippedShift - 20);
        result._kills = AddStat(*result._stats, "Hud.Table.Kills");
        result._damage = AddStat(*result._stats, "Tutorial.Damage");
        result._time = AddStat(*result._stats, "Tutorial.Time");

        // Ends at 454 + _skippedShift, so a shift of more than 186 would run into the buttons at
        // 640.
        SceneObject& rewards = AddBlock(panel, "Rewards", 144 + result._skippedShift, 310);
        result._rewards = Rectangle::Of(rewards);
        AddRewards(result, rewards);

        SceneObject& buttons = AddBlock(panel, "Buttons", 640, 92);
        result._buttons = Rectangle::Of(buttons);
        result._toLobby = AddButton(buttons, "Results.ToLobby", Placement::Sized(0, 0));
        result._toBattle = AddButton(buttons, "Tutorial.ToBattle", Placement::Sized(0, 0), ButtonLook::Accent);
    });
}

}  // namespace

TutorialUi& Tutorial::AddScreen(const SceneUi& scene, const MobileInputControlShooter& touch) {
    Canvas& canvas = ui.Screen("Tutorial Screen", Overlays);
    // The canvas covers the game's own controls and must let touches through to them.
    canvas.receivesPointers = false;
    SceneObject& root = canvas.Object();
    return root.Add<TutorialUi>([&](TutorialUi& screen) {
        // Later parts lie over earlier ones: the markers are lowest and the card is on top.
        screen._markers = AddMarkers(root);
        screen._hints = AddHints(root);
        screen._toast = AddToast(root);
        screen._card = AddCard(root);
        // On the menu's canvas and after it, so that it can lie on the menu.
        screen._skip = AddSkip(*scene.screen.Parent());
        // An empty place in the menu, 88 high, with room for the skip button of 76.
        screen._pauseExitButton = Rectangle::Create("Skip Place", &scene.menu, Placement::Sized(0, 88));
        screen._result = AddResult();

        screen._iconRun = RunIcon();
        // Plain lookup in this function stops at Tutorial::SpriteOf, which takes a Cutout, so the
        // functions for other icons are named in full.
        screen._iconAim = ::SpriteOf(Icon::Aim);
        // Uses the weapon's own sprite. The result is dereferenced at once, so the static data has
        // to contain the grenade before the screen is built.
        screen._iconGrenade = DataBase::StaticData().weaponStorege->GetWeaponItem(WeaponKey::Grenade)->sprite;
        screen._iconSkull = Content::SpriteOf(HudIcon::Skull);
        screen._mobileAttackButton = Rectangle::Of(touch._attackButton->Object());
        // Needs _hints from above, so it cannot move ahead of AddHints.
        screen._hints->_realJoystick = touch._motionJoystick->_joystickIndicator;
    });
}
