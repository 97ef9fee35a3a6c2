/*
 * Assembles ready-made controls from rectangles, plates and labels, coloured and sized by one
 * theme. Most widgets take the same path: Plate makes a rectangle with a background, Text puts a
 * label into it, and the control's behaviour is added once the parts it refers to exist. Larger
 * widgets reuse smaller ones: Toggle holds two Switch pictures, Dropdown contains a List, and its
 * rows come from Button. The theme is the kit's sole state; it keeps no record of what it built.
 * Button, Toggle and Dropdown hand the finished object to theme.finishControl.
 */
#include "engine/ui/WidgetKit.h"

#include "engine/ui/Mask.h"

namespace engine {

namespace {

constexpr Vector2 referenceScreen{1920, 1080};
constexpr float switchWidth = 76;
constexpr float switchHeight = 40;
constexpr float knobSize = 36;
constexpr float trackHeight = 10;
constexpr float barWidth = 6;
constexpr float rowHeight = 64;
constexpr float listMargin = 8;  // room around the rows for shadows and hover scaling

/// The radius is half the height.
PlateLook Pill(float height) { return {.radius = height / 2}; }

template <class T>
T& Make(std::string name, SceneObject& parent, const Placement& place) {
    return Rectangle::Create(std::move(name), &parent, place).Object().Add<T>();
}

}  // namespace

Canvas& WidgetKit::Screen(std::string name, int sortingOrder, SceneObject* parent) const {
    return Canvas::Create(std::move(name), referenceScreen, sortingOrder, parent);
}

Picture& WidgetKit::Plate(SceneObject& parent, std::string name, const Color& color, const PlateLook& look,
                          const Placement& place) const {
    auto& picture = Make<Picture>(std::move(name), parent, place);
    picture.color = color;
    picture.plate = look;
    return picture;
}

Picture& WidgetKit::Panel(SceneObject& parent, std::string name, const Placement& place) const {
    return Plate(parent, std::move(name), theme.panel.color, theme.panel.look, place);
}

Label& WidgetKit::Text(SceneObject& parent, std::string name, std::string text, const Placement& place, TextLook look,
                       Anchor alignment) const {
    auto& label = Make<Label>(std::move(name), parent, place);
    TextStyle style;
    style.alignment = alignment;
    style.size = theme.textSize;
    label.color = theme.text;
    switch (look) {
        case TextLook::Normal: break;
        case TextLook::Title:
            style.size = theme.titleSize;
            style.face = FontFace::Bold;
            break;
        case TextLook::Heading:
            style.size = theme.headingSize;
            style.face = FontFace::Bold;
            break;
        case TextLook::Scene:
            style.size = theme.headingSize;
            style.face = FontFace::Bold;
            style.outline = 2;
            break;
        case TextLook::Small: style.size = theme.smallSize; break;
        case TextLook::Muted:
            style.size = theme.smallSize;
            label.color = theme.mutedText;
            break;
    }
    // Replaces the whole style, alignment included, so code that adjusts a label later starts from
    // label.Style(), as Button and Input do.
    label.SetStyle(style);
    label.SetText(std::move(text));
    return label;
}

PushButton& WidgetKit::Button(SceneObject& parent, std::string name, std::string text, const Placement& place,
                              ButtonLook look) const {
    // The look is the index, so theme.buttons must keep the order of ButtonLook: Normal, Accent,
    // Danger, Quiet. A new look needs its own entry there.
    const PlateStyle& plate = theme.buttons[static_cast<int>(look)];
    Picture& picture = Plate(parent, std::move(name), plate.color, plate.look, place);
    auto& button = picture.Object().Add<PushButton>([&](PushButton& added) { added.targetGraphic = picture; });
    Label& label =
        Text(picture.Object(), "Text", std::move(text), Placement::Fill({16, 6}), TextLook::Normal, Anchor::Center);
    label.color = plate.text;
    // Translations are longer than one thinks.
    TextStyle style = label.Style();
    style.face = FontFace::Bold;
    // With a textSize of 32 the label may take any size from 16 to 32 to fit.
    style.fitsSize = true;
    style.minSize = theme.textSize * 0.5f;
    style.maxSize = theme.textSize;
    label.SetStyle(style);
    // Called last, so the hook finds the button and its label in place. The pointer is not
    // checked, so a theme must not set it to null.
    theme.finishControl(picture.Object(), look);
    return button;
}

// Draws one fixed state; nothing here moves the knob. Toggle therefore builds one of each and
// gives both to its component.
SceneObject& WidgetKit::Switch(SceneObject& parent, bool isOn) const {
    Picture& track = Plate(parent, isOn ? "On" : "Off", isOn ? theme.accent : theme.track, Pill(switchHeight),
                           Placement::At(Anchor::Right, {0, 0}, {switchWidth, switchHeight}));
    // Leaves (40 - 30) / 2 = 5 units above and below the knob, and the same at the end where it
    // rests. On the right the offset is negative to point inwards.
    float gap = (switchHeight - 30) / 2;
    PlateLook knob = Pill(30);
    knob.shadowBlur = 4;
    knob.shadowOffset = {0, -2};
    Plate(track.Object(), "Knob", theme.knob, knob,
          Placement::At(isOn ? Anchor::Right : Anchor::Left, {isOn ? -gap : gap, 0}, {30, 30}));
    return track.Object();
}

Toggle& WidgetKit::Toggle(SceneObject& parent, std::string name, std::string text, const Placement& place) const {
    Picture& area = Plate(parent, std::move(name), Color::Clear, {}, place);
    SceneObject& object = area.Object();
    // The right margin keeps the text clear of the switch: 76 + 12 = 88 units with the default
    // spacing.
    Label& label = Text(object, "Text", std::move(text), Placement::Fill({0, 0, switchWidth + theme.spacing, 0}));
    SceneObject& on = Switch(object, true);
    SceneObject& off = Switch(object, false);
    theme.finishControl(object, ButtonLook::Normal);
    return object.Add<engine::Toggle>([&](engine::Toggle& toggle) {
        toggle.targetGraphic = label;
        toggle.mark = on;
        toggle.offMark = off;
    });
}

Slider& WidgetKit::Slider(SceneObject& parent, std::string name, float min, float max, const Placement& place) const {
    // The whole height can be pressed; the thin track alone would be hard to hit.
    SceneObject& object = Plate(parent, std::move(name), Color::Clear, {}, place).Object();
    // The inset of 36 / 2 = 18 at both ends lets the knob's centre run along the whole track
    // without the knob leaving the control. The negative margin grows the middle line by 5 both
    // ways, to a height of 10.
    Placement line = Placement::Part({0, 0.5f}, {1, 0.5f}, {knobSize / 2, -trackHeight / 2});
    SceneObject& track = Plate(object, "Track", theme.track, Pill(trackHeight), line).Object();
    Picture& fill = Plate(track, "Fill", theme.accent, Pill(trackHeight), Placement::Fill());
    PlateLook look = Pill(knobSize);
    look.shadowBlur = 6;
    look.shadowOffset = {0, -2};
    Placement middle = Placement::At(Anchor::Center, {0, 0}, {knobSize, knobSize});
    Picture& knob = Plate(track, "Knob", theme.knob, look, middle);
    return object.Add<engine::Slider>([&](engine::Slider& slider) {
        slider.targetGraphic = knob;
        slider.handle = knob.Rect();
        slider.fill = fill.Rect();
        slider.SetBounds(min, max);
    });
}

InputField& WidgetKit::Input(SceneObject& parent, std::string name, std::string placeholder,
                             const Placement& place) const {
    Picture& plate = Plate(parent, std::move(name), theme.field.color, theme.field.look, place);
    // The mask cuts off text that has scrolled out. The label must be a direct child of this view,
    // because InputField::KeepCaretInView takes the label's parent as the visible window.
    SceneObject& view = Rectangle::Create("View", &plate.Object(), Placement::Fill({18, 6})).Object();
    view.Add<Mask>();
    Label& hint = Text(view, "Placeholder", std::move(placeholder), Placement::Fill());
    hint.color = theme.mutedText;
    // Twice 0.62 of the text size, so about 39.7 units high for a size of 32. It spans the view,
    // from whose left edge TextCaret measures.
    Placement line = Placement::Part({0, 0.5f}, {1, 0.5f}, {0, -theme.textSize * 0.62f});
    // Created before the label, so that the selection lies behind the letters.
    SceneObject& caret = Rectangle::Create("Caret", &view, line).Object();
    Label& label = Text(view, "Text", "", Placement::Fill());
    TextStyle style = label.Style();
    style.wraps = style.isRich = false;
    label.SetStyle(style);

    auto& field = plate.Object().Add<InputField>([&](InputField& added) {
        added.targetGraphic = plate;
        added.tints.pressed = added.tints.normal;
        added.label = label;
        added.placeholder = hint.Object();
    });
    caret.Add<TextCaret>([&](TextCaret& added) {
        added.field = field;
        added.color = theme.text;
    });
    return field;
}

Dropdown& WidgetKit::Dropdown(SceneObject& parent, std::string name, std::vector<std::string> options,
                              const Placement& place) const {
    Picture& plate = Plate(parent, std::move(name), theme.field.color, theme.field.look, place);
    Label& label = Text(plate.Object(), "Text", "", Placement::Fill({18, 6, 56, 6}));
    Text(plate.Object(), "Arrow", "▾", Placement::Side(Anchor::Right, 56), TextLook::Normal, Anchor::Center);

    // Drawn above everything else on the canvas, as is the surrounding area that closes it.
    float height = rowHeight * static_cast<float>(std::min<size_t>(options.size(), 6));
    // Hangs 6 units below the plate and is just as wide. Three options give 3 * 64 = 192 units;
    // less 6 at top and bottom that is 180, exactly three buttons of 52 and two gaps of 12. More
    // than six options have to scroll.
    Placement below{{0, 0}, {1, 0}, {0.5f, 1}, {0, -6}, {0, height}};
    SceneObject& list = Rectangle::Create("List", &plate.Object(), below).Object();
    // Dropdown::IsOpen goes by this flag, so the list has to start inactive.
    list.SetActive(false);
    list.Add<Canvas>().SetSortingOrder(100);
    // Reaches 4000 units beyond the list on all sides. It comes before the plate and the items and
    // so lies behind them, which leaves it the presses that miss them.
    auto& around = Make<Picture>("Around", list, Placement::Fill(-4000));
    around.color = Color::Clear;
    PlateLook look = theme.panel.look;
    Plate(list, "Plate", theme.panel.color.WithAlpha(1), look, Placement::Fill());
    ScrollView& view = List(list, "Items", Placement::Fill(theme.spacing / 2));

    auto& dropdown = plate.Object().Add<engine::Dropdown>([&](engine::Dropdown& added) {
        added.targetGraphic = plate;
        added.label = label;
        added.list = list;
        added.content = view.content->Object();
        // The lambda holds a copy of the kit and its theme, since rows are made anew at each
        // opening, perhaps long after this kit is gone.
        added.makeItem = [kit = *this](SceneObject& content, const std::string& text, bool isCurrent) -> PushButton& {
            ButtonLook itemLook = isCurrent ? ButtonLook::Accent : ButtonLook::Quiet;
            return kit.Button(content, "Item", text, Placement::Sized(0, rowHeight - kit.theme.spacing), itemLook);
        };
    });
    around.Object().Add<PushButton>().clicked.Subscribe(dropdown, [&dropdown] { dropdown.Close(); });
    // Comes after the label is set, so that the first option shows at once. The height above had
    // to be worked out before this move.
    dropdown.SetOptions(std::move(options));
    theme.finishControl(plate.Object(), ButtonLook::Normal);
    return dropdown;
}

Picture& WidgetKit::Bar(SceneObject& parent, std::string name, const Color& color, const Placement& place) const {
    PlateLook look = theme.field.look;
    Picture& back = Plate(parent, std::move(name), theme.field.color, look, place);
    // The fill is inset by 3, so its radius is 3 smaller and both outlines curve around the same
    // centre: 8 outside gives 5 inside. A theme with a radius below 3 gets square corners.
    look = {.radius = std::max(look.radius - 3, 0.f), .bottomShade = {0.8f, 0.8f, 0.8f, 1}};
    return Plate(back.Object(), "Fill", color, look, Placement::Fill(3));
}

ScrollView& WidgetKit::List(SceneObject& parent, std::string name, const Placement& place) const {
    // The view itself catches touches between the rows.
    SceneObject& object = Plate(parent, std::move(name), Color::Clear, {}, place).Object();
    // The masked view is 8 units larger than the list on every side, and the content's padding
    // takes the same 8 back. Rows still line up with the list, but their shadows are not cut off.
    Rectangle& view = Rectangle::Create("View", &object, Placement::Fill(-listMargin));
    view.Object().Add<Mask>();
    // Fixed to the top edge with a height of 0, which the ContentFitter replaces with that of the
    // rows.
    Placement top{{0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 0}};
    StackLayout& content = Column(view.Object(), "Content", top);
    // The right side also makes room for the bar: 8 + 6 + 12 = 26 units with the default spacing.
    content.padding = {listMargin, listMargin, listMargin + barWidth + theme.spacing, listMargin};
    // The width comes from the anchors, and Column stretches the rows to it.
    content.Object().Add<ContentFitter>().fitsWidth = false;
    SceneObject& track = Rectangle::Create("Scrollbar", &object, Placement::Side(Anchor::Right, barWidth)).Object();
    Picture& bar = Plate(track, "Bar", theme.track, Pill(barWidth), Placement::Fill());
    bar.catchesPointers = false;
    return object.Add<ScrollView>([&](ScrollView& scroll) {
        scroll.viewport = view;
        scroll.content = content.Rect();
        scroll.verticalBar = bar.Rect();
    });
}

StackLayout& WidgetKit::Row(SceneObject& parent, std::string name, const Placement& place) const {
    return Rectangle::Create(std::move(name), &parent, place).Object().Add<StackLayout>([&](StackLayout& stack) {
        stack.spacing = theme.spacing;
        stack.alignment = Anchor::Left;
    });
}

StackLayout& WidgetKit::Column(SceneObject& parent, std::string name, const Placement& place) const {
    return Rectangle::Create(std::move(name), &parent, place).Object().Add<StackLayout>([&](StackLayout& stack) {
        stack.isVertical = true;
        stack.spacing = theme.spacing;
        stack.width = Sizing::Stretch;
    });
}

}  // namespace engine
