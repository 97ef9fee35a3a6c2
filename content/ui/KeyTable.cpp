/*
 * Fills a settings page with a table of the controls, two entries to a line. Rows pairs the
 * captions with input actions or a mouse button, AddKeyTable deals them out to left and right
 * halves, and AddKeys writes one half. Key names are read from the bindings at the moment the
 * table is built, and the text stays as it was then.
 */
#include "content/ui/KeyTable.h"

#include "content/ui/WindowFrame.h"
#include "game/input/InputListeneerPc.h"
#include "game/input/PlayerInput.h"

#include <fmt/ranges.h>

using namespace engine;

namespace {

// Uses either the actions or the button. If a button is set, the actions are ignored.
struct Row {
    const char* caption;
    std::vector<InputAction*> actions;
    const char* button = nullptr;  ///< of the mouse, whose names are translated
};

// The order here is the order on the page, left before right. The 15 entries fill 8 lines, the
// last of them by half. The pointers lead into the shared PlayerInput.
std::vector<Row> Rows() {
    PlayerInput& keys = InputListeneerPc::PlayerInput();
    return {{"Layout_Control_Move", {&keys.move}},
            {"Keys.Sprint", {&keys.sprint}},
            {"Layout_Control_Jump", {&keys.jump}},
            {"Layout_Control_Crouch", {&keys.crouch}},
            {"Layout_Control_Attack", {}, "Keys.LeftButton"},
            {"Keys.AltAction", {}, "Keys.RightButton"},
            {"Layout_Control_Recharge", {&keys.recharge}},
            {"Keys.Weapons", {&keys.weapon1, &keys.weapon2, &keys.weapon3, &keys.weapon4}},
            {"Hud.ChangeWeapons", {&keys.changeWeapon}},
            {"Keys.Inspect", {&keys.inspect}},
            {"Keys.Use", {&keys.interaction}},
            {"Keys.Table", {&keys.tab}},
            {"Keys.Chat", {&keys.chat}},
            {"Keys.Menu", {&keys.escape}},
            {"Keys.LookAround", {}, "Keys.RightButton"}};
}

// Lists the keyboard's bindings, separated by commas, and skips those of other devices. The path
// WASD stands for four keys and is spelled out. An action with neither gives an empty string.
std::string KeysOf(const InputAction& action) {
    std::vector<std::string> names;
    for (const InputBinding& binding : action.Bindings()) {
        if (binding.path.starts_with("<Keyboard>")) names.push_back(TextOfPath(binding.path));
        if (binding.path == "WASD") {
            names.push_back(
                fmt::format("{} {} {} {}", TextOf(Button::W), TextOf(Button::A), TextOf(Button::S), TextOf(Button::D)));
        }
    }
    return fmt::format("{}", fmt::join(names, ", "));
}

void AddKeys(SceneObject& half, const Row& row) {
    Content::AddText(half, row.caption, Placement::Part({0, 0}, {0.54f, 1}, {28, 0, 8, 0}), TextLook::Small);
    const Placement place = Placement::Part({0.54f, 0}, {1, 1}, {8, 0, 20, 0});
    // Mouse buttons go through AddText, which translates, while key names are shown as they are.
    if (row.button) {
        Content::AddText(half, row.button, place, TextLook::Small).color = Style::Selected;
        return;
    }
    std::string keys;
    // Three spaces part the actions, as commas already part the keys of one action: "A, B" and "C"
    // become "A, B   C". No gap is added while the text is still empty.
    for (const InputAction* action : row.actions) keys += (keys.empty() ? "" : "   ") + KeysOf(*action);
    Label& text = Content::AddValue(half, "Keys", place, TextLook::Small);
    text.color = Style::Selected;
    text.SetText(keys);
}

}  // namespace

void Content::AddKeyTable(SceneObject& page) {
    AddText(page, "Keys.Title", Placement::Sized(0, 56), TextLook::Heading);
    // Null means that the next entry begins a new line. It is reset after the right half.
    SceneObject* line = nullptr;
    for (const Row& row : Rows()) {
        const bool isLeft = !line;
        if (isLeft) line = &AddListRow(page, row.caption, 56);
        const float from = isLeft ? 0 : 0.5f;
        AddKeys(AddArea(*line, row.caption, Placement::Part({from, 0}, {from + 0.5f, 1})), row);
        if (!isLeft) line = nullptr;
    }
}
