/*
 * Builds the window for arranging touch controls, hidden, as a tree of scene objects.
 * AddLayoutEditor makes the canvas and adds the stage, the top bar, the dialog and the toast in
 * that order, and since later parts lie over earlier ones, the order decides what covers what.
 * Each builder creates its parts, then adds a component whose fields it points at them; how the
 * window behaves is up to those components. The views of controls and the rows of presets are
 * templates, handed over by pointer instead of being built here.
 */
#include "content/controls/LayoutEditor.h"

#include "content/pictures/IconPen.h"
#include "content/ui/WindowFrame.h"
#include "game/menus/controls/LayoutEditorStage.h"
#include "game/menus/controls/MobileControlsLayoutEditorWindow.h"
#include "game/ui/settings/SliderCustom.h"

using namespace engine;
using namespace Content;

namespace {

// Strokes on a field of about 100 by 100, with y pointing up: the bin's lid runs at 76, its handle
// above it at 90 and its floor at 12. A stroke that ends where it began, as the pencil's, is a
// closed outline.
struct Signs {
    SpriteRef bin =
        IconPen::Draw({{{16, 76}, {84, 76}}, {{26, 76}, {31, 12}, {69, 12}, {74, 76}}, {{40, 90}, {60, 90}}});
    SpriteRef pencil = IconPen::Draw({{{14, 14}, {20, 38}, {68, 86}, {86, 68}, {38, 20}, {14, 14}}});
    SpriteRef caret = IconPen::Draw({IconPen::ArrowHead({50, 34}, {0, -1}, 30)});
    SpriteRef resize =
        IconPen::Draw({{{22, 22}, {78, 78}}, {{46, 80}, {80, 80}, {80, 46}}, {{54, 20}, {20, 20}, {20, 54}}});
    SpriteRef unseen = IconPen::Draw({IconPen::Arc({50, 50}, 36), {{24, 24}, {76, 76}}});
};

// Draws the signs at the first call and keeps them for good: the object is never deleted, so
// references to it stay valid even while the program shuts down.
const Signs& Sign() {
    static const auto& signs = *new Signs;
    return signs;
}

SceneObject& AddFrame(SceneObject& parent, const char* name, const Placement& place, float radius, const Color& color) {
    return AddPlate(parent, name, place, Color::Clear, {.radius = radius, .frameWidth = 4, .frameColor = color})
        .Object();
}

/// Its position counts from the stage's lower left corner.
Placement OnStage(const Vector2& size) { return {.anchorMin = {0, 0}, .anchorMax = {0, 0}, .sizeDelta = size}; }

// Makes a card as high as its contents. The width stays as placed, which is why the cards given to
// this have a real width and a height of 0. The rows are stretched to that width, so their own
// width may be 0 too. The stack is returned for callers that want another spacing.
StackLayout& StackIn(SceneObject& card, float padding) {
    card.Add<ContentFitter>().fitsWidth = false;
    return card.Add<StackLayout>([&](StackLayout& stack) {
        stack.isVertical = true;
        stack.width = Sizing::Stretch;
        stack.spacing = 8;
        stack.padding = padding;
    });
}

// The stage

const Template controlView("Control", [](SceneObject& root) {
    Rectangle::Of(root).SetPlace(OnStage({150, 150}));
    root.Add<LayoutEditorControlView>([&](LayoutEditorControlView& view) {
        // The icon is a child of the face, so the group on the face covers both. The outline,
        // badge, selection, label and handle hang on the root instead, and stay as they are when
        // the face is faded.
        view._hole = AddPlate(root, "Face", Placement::Fill(), Color::White,
                              {.radius = Style::Round, .frameWidth = 4, .frameColor = Color::White.WithAlpha(0.8f)});
        view._hole->catchesPointers = true;
        view._faceGroup = view._hole->Object().Add<CanvasGroup>();
        // Takes the middle 60 percent of the face each way, 90 of the 150 units here, and so grows
        // with the control.
        view._icon = AddSign(view._hole->Object(), SpriteRef(), Placement::Part({0.2f, 0.2f}, {0.8f, 0.8f}));
        view._hiddenOutline = AddFrame(root, "Hidden", Placement::Fill(), Style::Round, Style::Muted);
        view._hiddenBadge = AddSign(root, Sign().unseen, Placement::At(Anchor::TopLeft, {-8, 8}, {40, 40})).Object();
        view._selection = AddFrame(root, "Selection", Placement::Fill(-8), 18, Style::Selected);
        view._labelText = AddValue(root, "Label", Placement::Sized(170, 32), TextLook::Small, Anchor::Center);
        view._labelText->catchesPointers = false;
        // With its own corner 36 units beyond the control's, the 60 units wide handle overlaps the
        // face by only 24 at the corner, which leaves the rest of the face free to be pressed.
        Picture& handle = AddPlate(root, "Handle", Placement::At(Anchor::TopRight, {36, 36}, {60, 60}), Style::Selected,
                                   {.radius = Style::Round});
        handle.catchesPointers = true;
        handle.pointerMargins = -10;
        AddSign(handle.Object(), Sign().resize, Placement::Fill(13)).color = Style::SelectedText;
        view._handle = handle.Object().Add<LayoutEditorResizeHandle>();
    });
});

LayoutEditorInspector& AddInspector(SceneObject& stage) {
    SceneObject& card = ui.Panel(stage, "Inspector", OnStage({500, 0})).Object();
    card.SetActive(false);
    StackIn(card, 24);
    AddText(card, "Layout_Inspector_Size", Placement::Sized(0, 40), TextLook::Muted);
    return card.Add<LayoutEditorInspector>([&](LayoutEditorInspector& inspector) {
        SceneObject& size = AddArea(card, "Size", Placement::Sized(0, 72));
        inspector._size = AddStepSlider(size, {50, 200, LayoutEditorInspector::Step});
        inspector._hidden = AddToggle(card, "Layout_Inspector_Hidden", Placement::Sized(0, 72));
        inspector._hold = AddToggle(card, "Layout_Inspector_Hold", Placement::Sized(0, 72));
        inspector._holdRow = inspector._hold->Object();
    });
}

LayoutEditorAutoCombatPanel& AddAutoCombatPanel(SceneObject& stage) {
    SceneObject& card = ui.Panel(stage, "Auto Combat", Placement::At(Anchor::Center, {0, 60}, {660, 0})).Object();
    StackIn(card, 24).spacing = 0;
    const auto addHint = [&]() -> Label& {
        return AddValue(card, "Hint", Placement::Sized(0, 64), TextLook::Muted, Anchor::TopLeft);
    };
    return card.Add<LayoutEditorAutoCombatPanel>([&](LayoutEditorAutoCombatPanel& panel) {
        panel._autoShooting = AddToggle(card, "Layout_AutoShooting", Placement::Sized(0, 64));
        panel._autoShootingHint = addHint();
        panel._autoAim = AddToggle(card, "Layout_AutoAim", Placement::Sized(0, 64));
        panel._autoAimHint = addHint();
    });
}

// The line is 3 units thick and spans the stage in the direction given, which has to be {0, 1} or
// {1, 0}. For {0, 1} the anchors stretch it over the full height and (1 - along) * 3 gives {3, 0},
// so 3 units of width and nothing beyond the height.
Rectangle& AddGuide(SceneObject& stage, const Vector2& along) {
    const Placement place{.anchorMin = {0, 0}, .anchorMax = along, .sizeDelta = (1.f - along) * 3.f};
    Picture& guide = AddPlate(stage, "Guide", place, Style::Selected.WithAlpha(0.7f), 0);
    guide.Object().SetActive(false);
    return guide.Rect();
}

void AddStage(SceneObject& canvas, MobileControlsLayoutEditorWindow& window) {
    Picture& ground =
        AddPlate(canvas, "Stage", Placement::Fill(), Color::Rgb(0x3A4A6B), {.bottomShade = {0.45f, 0.45f, 0.55f, 1}});
    ground.catchesPointers = true;
    SceneObject& object = ground.Object();
    // Made before the controls' area, so that the controls are drawn over this panel, and before
    // the inspector, which needs its object below.
    LayoutEditorAutoCombatPanel& autoCombat = AddAutoCombatPanel(object);
    window._autoCombatPanel = autoCombat;
    window._stage = object.Add<LayoutEditorStage>([&](LayoutEditorStage& stage) {
        const Placement belowPanel = Placement::At(Anchor::Center, {0, -160}, {480, 100});
        stage._hint = AddText(object, "Layout_Hint", belowPanel, TextLook::Small, Anchor::Center).Object();
        stage._verticalGuide = AddGuide(object, {0, 1});
        stage._horizontalGuide = AddGuide(object, {1, 0});
        stage._controlsParent = AddArea(object, "Controls");
        stage._inspector = AddInspector(object);
        stage._inspector->_covered = autoCombat.Object();
        // Only the address is passed, so the template has to outlive the stage, as this constant
        // does.
        stage._controlTemplate = &controlView;
        constexpr Color hole = Color::Black.WithAlpha(0.4f);
        stage._controls = {{ControlId::Move, {}, hole, SpriteOf(Icon::Move), "Layout_Control_Move"},
                           {ControlId::Attack, {}, hole, SpriteOf(Icon::Attack), "Layout_Control_Attack"},
                           {ControlId::AltAction, {}, hole, SpriteOf(Icon::Aim), "Layout_Control_AltAction"},
                           {ControlId::Jump, {}, hole, SpriteOf(Icon::Jump), "Layout_Control_Jump"},
                           {ControlId::Crouch, {}, hole, SpriteOf(Icon::Crouch), "Layout_Control_Crouch"},
                           {ControlId::Recharge, {}, hole, SpriteOf(Icon::Reload), "Layout_Control_Recharge"}};
    });
}

// The top bar

const Template presetItem("Preset", [](SceneObject& root) {
    Rectangle::Of(root).SetPlace(Placement::Sized(0, 100));
    root.Add<LayoutEditorPresetItem>([&](LayoutEditorPresetItem& item) {
        item._button = ui.Button(root, "Pick", "", Placement::Fill(), ButtonLook::Quiet);
        SceneObject& row = item._button->Object();
        // Counts from the row's right edge to that of the sign. The numbers have to fit together:
        // 30 + 18 and 12 + 36 both put the middle of the lock and of the rename button at 48, so
        // they share one place, while the signs for aim and shooting begin at 100 and 148.
        const auto fromRight = [](float x, float size) { return Placement::At(Anchor::Right, {-x, 0}, Vector2(size)); };
        Picture& mark = AddSign(row, Icon::Check, Placement::At(Anchor::Left, {16, 0}, {36, 36}));
        mark.color = Style::Good;
        item._activeMark = mark.Object();
        // Keeps clear of the mark, which ends at 16 + 36 = 52 from the left, and of the outermost
        // sign, which ends at 148 + 36 = 184 from the right.
        StackLayout& texts = ui.Column(row, "Texts", Placement::Fill({68, 0, 200, 0}));
        texts.spacing = 0;
        texts.alignment = Anchor::Left;
        item._name = AddValue(texts.Object(), "Name", Placement::Sized(0, 40));
        ShowPlain(*item._name);
        item._hint = AddValue(texts.Object(), "Hint", Placement::Sized(0, 48), TextLook::Muted);
        item._autoShootingIcon = AddSign(row, Icon::Attack, fromRight(148, 36));
        item._autoAimIcon = AddSign(row, Icon::Aim, fromRight(100, 36));
        item._lock = AddSign(row, Icon::Lock, fromRight(30, 36)).Object();
        item._selectedFrame = AddFrame(row, "Viewed", Placement::Fill(), 14, Style::Selected);
        item._renameButton = AddIconButton(row, "Rename", Sign().pencil, fromRight(12, 72));
    });
});

// The component sits on the button, but the dropdown is a child of the bar, so it isn't confined
// to the button's area and starts 132 units below the bar's top. The bar is added after the stage,
// which puts the open list over the controls.
LayoutEditorPresetList& AddPresetList(SceneObject& bar) {
    PushButton& button =
        ui.Button(bar, "Presets", "", Placement::At(Anchor::Left, {36, 0}, {520, 88}), ButtonLook::Quiet);
    SceneObject& line = button.Object();
    Picture& dropdown = ui.Panel(bar, "Dropdown", Placement::At(Anchor::TopLeft, {36, -132}, {860, 0}));
    dropdown.color = Style::Panel;
    dropdown.Object().SetActive(false);
    StackIn(dropdown.Object(), 14);
    return line.Add<LayoutEditorPresetList>([&](LayoutEditorPresetList& list) {
        list._toggleButton = button;
        list._currentName = AddValue(line, "Name", Placement::Fill({28, 6, 160, 6}));
        ShowPlain(*list._currentName);
        list._dirtyDot = AddPlate(line, "Unsaved", Placement::At(Anchor::Right, {-128, 0}, {20, 20}), Style::Warning,
                                  {.radius = Style::Round})
                             .Object();
        list._currentLock = AddSign(line, Icon::Lock, Placement::At(Anchor::Right, {-76, 0}, {36, 36})).Object();
        // Written out in full for its pivot in the middle: turned over, the caret stays where it
        // is instead of swinging round its right edge.
        list._caret = AddSign(line, Sign().caret, {{1, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}, {-42, 0}, {40, 40}}).Object();
        list._dropdown = dropdown.Object();
        list._itemTemplate = &presetItem;
    });
}

void AddTopBar(SceneObject& canvas, MobileControlsLayoutEditorWindow& window) {
    Picture& plate = ui.Panel(canvas, "Top Bar", Placement::Side(Anchor::Top, LayoutEditorStage::TopBarHeight - 20));
    plate.plate.radius = plate.plate.frameWidth = 0;
    SceneObject& bar = plate.Object();
    window._addButton = AddIconButton(bar, "Add", Icon::Plus, Placement::At(Anchor::Left, {572, 0}, {88, 88}));
    window._deleteButton = AddIconButton(bar, "Remove", Sign().bin, Placement::At(Anchor::Left, {676, 0}, {88, 88}));
    window._closeButton = AddIconButton(bar, "Close", Icon::Close, Placement::At(Anchor::Right, {-36, 0}, {88, 88}));
    SceneObject& place = AddArea(bar, "Action", Placement::At(Anchor::Right, {-148, 0}, {320, 84}));
    // The three parts below all fill this one place, so the slot must show no more than one of
    // them at a time.
    window._actionSlot = place.Add<LayoutEditorActionSlot>([&](LayoutEditorActionSlot& slot) {
        slot._saveButton = AddButton(place, "Save", Placement::Fill(), ButtonLook::Accent);
        slot._selectButton = AddButton(place, "Layout_Select", Placement::Fill());
        slot._selectedTag = AddFrame(place, "In Use", Placement::Fill(), Style::Round, Style::Good);
        AddText(*slot._selectedTag, "Layout_Selected", Placement::Fill({24, 6}), TextLook::Normal, Anchor::Center)
            .color = Style::Good;
    });
    // Comes last, so that the dropdown lies over the other buttons of the bar.
    window._presetList = AddPresetList(bar);
}

// Over everything

LayoutEditorDialog& AddQuestion(SceneObject& canvas) {
    // Covers the whole canvas and holds the component, so switching this object shows or hides the
    // shade and the card together, and while it is active the window beneath can't be pressed.
    Picture& shade = AddBlocker(canvas, "Dialog", Color::Black.WithAlpha(0.55f));
    shade.Object().SetActive(false);
    // In the upper half, where the keyboard does not cover it.
    SceneObject& card = ui.Panel(shade.Object(), "Card", Placement::At(Anchor::Top, {0, -150}, {900, 0})).Object();
    StackIn(card, 44).spacing = 14;
    return shade.Object().Add<LayoutEditorDialog>([&](LayoutEditorDialog& dialog) {
        dialog._panel = card;
        dialog._kicker = AddValue(card, "Kicker", Placement::Sized(0, 32), TextLook::Muted);
        dialog._title = AddValue(card, "Title", Placement::Sized(0, 56), TextLook::Heading);
        dialog._text = AddValue(card, "Text", Placement::Sized(0, 90));
        ShowPlain(*dialog._text);
        dialog._input = ui.Input(card, "Name", "", Placement::Sized(0, 84));
        // The row divides its width between the answers, hence their sizes of 0.
        SceneObject& answers = AddEvenRow(card, "Answers", Placement::Sized(0, 88), 24);
        dialog._leftButton = ui.Button(answers, "Left", "", Placement::Sized(0, 0), ButtonLook::Quiet);
        dialog._rightButton = ui.Button(answers, "Right", "", Placement::Sized(0, 0), ButtonLook::Quiet);
        dialog._leftText = LabelOf(*dialog._leftButton);
        dialog._rightText = LabelOf(*dialog._rightButton);
        dialog._rightImage = dialog._rightButton->Object().Get<Picture>();
        dialog._green = Color::Rgb(0x2F9E4A);
        dialog._red = Style::Bad;
    });
}

LayoutEditorToast& AddMessage(SceneObject& canvas) {
    // The radius of 48 is half the height of 96, which makes both ends half circles. The group on
    // the plate covers the text as well, so both can fade as one.
    SceneObject& plate =
        AddPlate(canvas, "Toast", Placement::At(Anchor::Bottom, {0, 40}, {860, 96}), Style::Panel, 48).Object();
    plate.SetActive(false);
    return plate.Add<LayoutEditorToast>([&](LayoutEditorToast& toast) {
        toast._group = plate.Add<CanvasGroup>();
        toast._text = AddValue(plate, "Text", Placement::Fill({36, 8}), TextLook::Normal, Anchor::Center);
        toast._text->catchesPointers = false;
        ShowPlain(*toast._text);
    });
}

}  // namespace

UI::Window& Content::AddLayoutEditor() {
    // It stays open when the player dies, above the button that the dead have for the scores.
    SceneObject& canvas = ui.Screen("Layout Editor", Style::Menus + 3).Object();
    // Before the parts are added, so that the window is never seen half built.
    canvas.SetActive(false);
    return canvas.Add<MobileControlsLayoutEditorWindow>([&](MobileControlsLayoutEditorWindow& window) {
        AddStage(canvas, window);
        AddTopBar(canvas, window);
        window._dialog = AddQuestion(canvas);
        window._toast = AddMessage(canvas);
        window._attackIcon = SpriteOf(Icon::Attack);
        window._grenadeIcon = SpriteOf(Icon::Grenade);
    });
}
