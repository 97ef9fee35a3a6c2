/*
 * Supplies the icons and small widgets from which the chat and social windows are put together.
 * Icons are lists of strokes, which SpriteOf passes through IconPen's cache. The other functions
 * take a general widget, such as a value label, a plate or a dialog, and adjust it to its social
 * use.
 */
#include "content/social/SocialParts.h"

#include "content/pictures/IconPen.h"
#include "game/sdk/LocalisedComponents.h"

namespace Content {

using namespace engine;
using IconPen::Arc;

// Each inner list is one stroke, within a square of 100 by 100 whose y axis points up. A closed
// outline repeats its first point at the end.
static std::vector<IconPen::Line> LinesOf(SocialIcon icon) {
    switch (icon) {
        case SocialIcon::Chat:
            return {{{10, 86}, {90, 86}, {90, 34}, {48, 34}, {26, 12}, {26, 34}, {10, 34}, {10, 86}}};
        case SocialIcon::Send: return {{{12, 86}, {92, 50}, {12, 14}, {28, 50}, {12, 86}}};
        case SocialIcon::Friends:
            return {Arc({36, 68}, 17), Arc({36, 10}, 28, -90, 90), Arc({68, 68}, 16, 0, 180),
                    Arc({68, 10}, 26, 20, 90)};
        case SocialIcon::AddFriend:
            return {Arc({36, 68}, 17), Arc({36, 10}, 28, -90, 90), {{66, 56}, {94, 56}}, {{80, 42}, {80, 70}}};
        // Arc angles run clockwise from straight up. The cup's arc from 90 to 270 is thus a lower
        // half, which joins the sides at x 28 and 72 (50 plus or minus 22), and the left handle
        // from 180 to 360 bulges to the left.
        case SocialIcon::Trophy:
            return {{{28, 60}, {28, 90}, {72, 90}, {72, 60}},
                    Arc({50, 60}, 22, 90, 270),
                    Arc({24, 66}, 14, 180, 360),
                    Arc({76, 66}, 14, 0, 180),
                    {{50, 38}, {50, 12}},
                    {{30, 10}, {70, 10}}};
        case SocialIcon::Crown:
            return {{{18, 20}, {8, 74}, {32, 54}, {50, 84}, {68, 54}, {92, 74}, {82, 20}, {18, 20}}};
        case SocialIcon::Pencil: return {{{12, 12}, {18, 38}, {70, 90}, {90, 70}, {38, 18}, {12, 12}}};
        case SocialIcon::Clock: return {Arc({50, 50}, 40), {{50, 74}, {50, 50}, {68, 40}}};
        case SocialIcon::Spinner: return {Arc({50, 50}, 40, 0, 270)};
    }
    // Reached just for a value outside the enumeration, which gets no strokes.
    return {};
}

const SpriteRef& SpriteOf(SocialIcon icon) { return IconPen::Cached(icon, LinesOf); }

Label& AddName(SceneObject& parent, const Placement& place, TextLook look, Anchor alignment) {
    Label& name = AddValue(parent, "Name", place, look, alignment);
    TextStyle style = name.Style();
    // With rich text off, tags in a name appear as typed. A name that is too long stays on one
    // line and ends in an ellipsis.
    style.isRich = style.wraps = false;
    style.overflow = Overflow::Ellipsis;
    name.SetStyle(style);
    // Leaves clicks to the control on which the name lies.
    name.catchesPointers = false;
    return name;
}

Picture& AddDot(SceneObject& parent, const char* name, const Placement& place, const Color& color) {
    // Half the height as the corner radius makes a square place a circle: 24 by 24 gets a radius
    // of 12. A wider place becomes a pill.
    return AddPlate(parent, name, place, color, place.sizeDelta.y / 2);
}

InputField& AddField(SceneObject& parent, const char* name, const char* key, const Placement& place,
                     size_t characterLimit) {
    InputField& field = ui.Input(parent, name, "", place);
    field.characterLimit = characterLimit;
    field.placeholder->Add<Tessaro::LocalisationText>([&](auto& text) { text._key = key; });
    return field;
}

Message AddMessage(const char* name, const char* titleKey, const char* textKey) {
    const Dialog dialog = AddDialog(name, titleKey, textKey);
    // One above the pop-ups, 21, so that a message covers the dialog that caused it but stays
    // below the notices at 30.
    dialog.root.Get<Canvas>()->SetSortingOrder(Style::Popups + 1);
    auto& window = dialog.Add<UI::PopUpConfirmation>([&](UI::PopUpConfirmation& made) {
        made._buttonYes = dialog.AddAnswer("Menu.Ok", ButtonLook::Accent);
        // There is no second answer, so closing the dialog counts as No.
        made._buttonNo = dialog.close;
    });
    return {window, dialog.text};
}

}  // namespace Content
