// What windows have in common: the frame, tabs, questions, and the rows and cards that fill them.
//
//     const WindowFrame frame = AddWindowFrame("Friends", "Social.Friends", {1180, 800});
//     ScrollView& list = ui.List(frame.body, "List", Placement::Fill());
//     return frame.Add<FriendsWindow>([&](FriendsWindow& window) { window._list = list; });
#pragma once

#include "content/ui/MenuParts.h"
#include "game/ui/Window.h"
#include "game/ui/settings/SliderCustom.h"

class SettingsTabs;

namespace Content {

/// A closed window on a canvas of its own: backdrop, panel, title and close button.
struct WindowFrame {
    engine::SceneObject& root;
    engine::SceneObject& panel;
    engine::SceneObject& body;  ///< the panel below the title, inside its margins
    engine::Label& title;
    engine::PushButton& close;  ///< closes the UI::Window on the root, as a click on the backdrop does

    template <class Window, class Configure>
    Window& Add(Configure configure) const {
        return root.Add<Window>(configure);
    }
};
/// A panel of up to 1400 by 1000 fits every screen. Without a key, code sets the title.
WindowFrame AddWindowFrame(const char* name, const char* titleKey, const engine::Vector2& size,
                           int layer = Style::Menus + 1);

/// A small frame with a text, above a row for its buttons.
struct Dialog : WindowFrame {
    engine::Label& text;
    engine::SceneObject& buttons;

    engine::PushButton& AddAnswer(const char* key, engine::ButtonLook look = engine::ButtonLook::Normal) const;
};
/// Without a key, code sets that text.
Dialog AddDialog(const char* name, const char* titleKey, const char* textKey);

/// A row of tabs above scrolling pages, of which one shows.
struct TabStrip {
    SettingsTabs& tabs;
    engine::SceneObject& strip;

    /// The page stacks its children, and grows with them.
    engine::SceneObject& AddPage(const char* key) const;
};
TabStrip AddTabs(engine::SceneObject& body);

/// A faint plate, as wide as the list.
engine::SceneObject& AddListRow(engine::SceneObject& list, const char* name, float height = 88);

/// A scrolling list whose cells stand in columns.
struct CardGrid {
    engine::ScrollView& scroll;
    engine::SceneObject& cells;
};
CardGrid AddCardGrid(engine::SceneObject& parent, const engine::Placement& place, const engine::Vector2& cellSize,
                     int columns);

struct SliderRange {
    float min, max, step;
    SliderCustom::InputFieldType type = SliderCustom::InputFieldType::Int;
};
/// Fills the area with a slider between a minus and a plus, and its value.
SliderCustom& AddStepSlider(engine::SceneObject& area, const SliderRange& range);

struct PlayerRow {
    engine::SceneObject& root;
    engine::Picture& badge;
    engine::Label& name;           ///< shows markup as plain text
    engine::Label& detail;         ///< small, below the name
    engine::SceneObject& actions;  ///< lines its children up at the right end
};
PlayerRow AddPlayerRow(engine::SceneObject& list, float actionsWidth);

struct PriceButton {
    engine::PushButton& button;
    engine::Label& price;  ///< for Resource::ToView
};
PriceButton AddPriceButton(engine::SceneObject& parent, const engine::Placement& place);

/// The label at the foot of a card: large enough to read, and in two lines if need be.
engine::Label& AddCardName(engine::SceneObject& card);

/// Something to choose: its picture above its name.
struct ItemCard {
    engine::PushButton& button;
    engine::Picture& picture;
    engine::Label& name;
    engine::SceneObject& selected;  ///< a frame, hidden at first
    engine::SceneObject& locked;    ///< a padlock, hidden at first
};
ItemCard AddItemCard(engine::SceneObject& parent, const char* name, const engine::Placement& place);

}  // namespace Content
