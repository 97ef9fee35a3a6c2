/*
 * Lays out debug controls, draws them through ImGui and records them for tests. Panel, Scroll and
 * Column push a Place, run their content and pop it; items ask Next for an area of the innermost
 * Place, so a Panel has to be open around them. Buttons, toggles, options and fields also open a
 * Control, which records them and sets up ImGui until they return. Draw raises the event in which
 * all this happens, ends the ImGui frame and turns the records into lastControls, which GuiHand
 * and DragWithin read.
 */
#include "engine/gui/Gui.h"

#include "engine/core/Finally.h"
#include "engine/frame/FrameLoop.h"
#include "engine/gui/GuiFrame.h"
#include "engine/gui/GuiHand.h"
#include "engine/render/Graphics.h"

#include <imgui.h>
#include <imgui_stdlib.h>

#include <algorithm>
#include <cfloat>
#include <map>
#include <optional>

namespace engine {

namespace {

constexpr float gap = 4;  ///< between two items, in units
constexpr float scrollStep = 60;

/// A container being filled from the top down, and its open row.
struct Place {
    Area area;
    float top;

    std::vector<float> cells;  ///< the widths that are still to be filled, the next one last
    float cellLeft = 0;
    float rowHeight = 0;
};

ImU32 ToImGui(const Color& color) { return color.Packed(); }

}  // namespace

struct Gui::State {
    Event<Gui&> drawing;
    GuiFrame frame;
    // Points at the list inside `frame`, which End refills in place; null until the first Draw, so
    // the overlay adds nothing before that.
    const DrawList* picture = nullptr;
    float scale = 1;
    std::vector<Place> places;
    // The owner has to keep that float at the same address between frames, or the height counts as
    // unknown again.
    std::map<const float*, float> scrollHeights;  ///< keyed by the address of the owner's scroll position
    std::string fieldToFocus;
    bool isControlHeld = false;

    std::vector<GuiControl> controls, lastControls;
    std::optional<std::string> toPress;
    std::optional<std::pair<std::string, std::string>> toType;

    ImVec2 Pixels(const Vector2& units) const { return {units.x * scale, units.y * scale}; }
};

Gui::Gui() : _state(std::make_unique<State>()) {}
Gui::~Gui() = default;

Gui& Gui::Get() {
    static Gui& gui = []() -> Gui& {
        auto& made = *new Gui;
        FrameLoop::Add("Draw", {"Gui", [&made] { made.Draw(); }});
        Graphics::AddOverlay(1000, [&made](std::vector<Graphics::FlatList>& lists) {
            if (made._state->picture) lists.push_back({made._state->picture});
        });
        return made;
    }();
    return gui;
}

Event<Gui&>& Gui::Drawing() { return Get()._state->drawing; }

void Gui::Draw() {
    State& state = *_state;
    state.drawing.RaiseGuarded("Gui", *this);
    state.picture = &state.frame.End();
    // A content that throws skips the pop of its Place; clearing keeps such leftovers out of the
    // next frame.
    state.places.clear();
    // The swap hands the old list's memory to the next frame. Pointers and spans that GuiHand gave
    // out end here.
    state.lastControls.swap(state.controls);
    state.controls.clear();
    state.toPress.reset();
    state.toType.reset();
}

void Gui::SetScale(float pixels) { _state->scale = pixels; }

// Layout

void Gui::Panel(const Area& area, const Content& content) {
    _state->frame.Begin(_state->scale);
    _state->places.push_back({area, area.min.y, {}});
    content();
    _state->places.pop_back();
}

// Draws the content shifted up by the offset and clipped to the view, using the height measured in
// the previous frame. With a view of 300 and content of 500 units, the offset is held to 0..200;
// at 100 the bar is 180 long and starts 60 below the top. `around` must not be used after the
// push_back below, which may move the places.
void Gui::Scroll(float& position, const Content& content) {
    Place& around = _state->places.back();
    Area view{{around.area.min.x, around.top}, around.area.max};
    float& height = _state->scrollHeights[&position];
    ImVec2 low = _state->Pixels(view.min), high = _state->Pixels(view.max);
    if (ImGui::IsMouseHoveringRect(low, high, false)) position -= ImGui::GetIO().MouseWheel * scrollStep;
    auto hold = [&] { position = std::clamp(position, 0.f, std::max(height - view.Height(), 0.f)); };
    // The content's height is only known once it has been drawn, so the first time it stands at the top: too far away,
    // floats leave a control no size, which ImGui doesn't allow.
    const bool isKnown = height > 0;
    // Holding against an unknown height of 0 would throw away an offset the owner had stored.
    if (isKnown) hold();

    ImGui::PushClipRect(low, high, true);
    const Finally unclip(ImGui::PopClipRect);
    float top = view.min.y - (isKnown ? position : 0);
    constexpr float barWidth = 4;
    _state->places.push_back({{{view.min.x, top}, {view.max.x - barWidth * 2, FLT_MAX}}, top, {}});
    content();
    // Includes the gap after the last item. A row with unfilled cells adds nothing, as `top`
    // hasn't moved past it.
    height = _state->places.back().top - top;
    _state->places.pop_back();
    hold();

    if (height <= view.Height()) return;
    float share = view.Height() / height;
    Vector2 barTop{view.max.x - barWidth, view.min.y + position * share};
    Fill(Area::FromSize(barTop, {barWidth, view.Height() * share}), Color::White.WithAlpha(0.35f));
}

// Works out the widths and stores them in reverse, so that Next can take the leftmost from the
// back. In a container 300 wide, {100, 0, 0} leaves 300 - 8 - 100 = 192, so the two zeros become
// 96 each. Fill all cells before the next Row: it would drop the open ones and start at the same
// height.
void Gui::Row(std::vector<float> widths) {
    Place& place = _state->places.back();
    float left = place.area.Width() - gap * float(widths.size() - 1);
    auto sharing = float(std::ranges::count(widths, 0.f));
    for (float width : widths) left -= width;
    for (float& width : widths) {
        if (width == 0) width = std::max(left, 0.f) / sharing;
    }
    std::ranges::reverse(widths);
    place.cells = std::move(widths);
    place.cellLeft = place.area.min.x;
    place.rowHeight = 0;
}

// Stacks its content in a Place of its own, then claims the used height as one item of the outer
// one. Two items of 36 move `top` by 80; less the last gap that is 76, and Next adds the gap
// again. The pop has to come before Next, which works on the innermost Place.
void Gui::Column(const Content& content) {
    const Place& around = _state->places.back();
    float left = around.cells.empty() ? around.area.min.x : around.cellLeft;
    float width = around.cells.empty() ? around.area.Width() : around.cells.back();
    _state->places.push_back({{{left, around.top}, {left + width, around.area.max.y}}, around.top, {}});
    content();
    float height = _state->places.back().top - _state->places.back().area.min.y;
    _state->places.pop_back();
    Next(std::max(height - gap, 0.f));
}

void Gui::Space(float height) { Next(height); }

// Without an open row the item takes the full width and moves `top` on. In a row it takes the next
// cell, and the last one moves `top` by the tallest: cells 36 and 20 high move it by 40.
Area Gui::Next(float height) {
    Place& place = _state->places.back();
    if (place.cells.empty()) {
        Area area = Area::FromSize({place.area.min.x, place.top}, {place.area.Width(), height});
        place.top += height + gap;
        return area;
    }
    Area area = Area::FromSize({place.cellLeft, place.top}, {place.cells.back(), height});
    place.cellLeft += place.cells.back() + gap;
    place.rowHeight = std::max(place.rowHeight, height);
    place.cells.pop_back();
    if (place.cells.empty()) place.top += place.rowHeight + gap;
    return area;
}

// Controls

void Gui::Fill(const Area& area, const Color& color) {
    _state->frame.Begin(_state->scale);
    ImGui::GetWindowDrawList()->AddRectFilled(_state->Pixels(area.min), _state->Pixels(area.max), ToImGui(color));
}

/// The scope of one control, from recording it to finishing it.
struct Gui::Control {
    Control(State& state, const char* kind, const std::string& text, const Area& area, bool isOn = false,
            bool isEnabled = true) {
        // Controls with the same text are told apart by their order.
        auto sameBefore = std::ranges::count(state.controls, text, &GuiControl::text);
        // Recorded before the caller draws, so Field can fill in its value through
        // controls.back().
        state.controls.push_back({kind, text, "", isOn, isEnabled, area});
        // With several equal texts the first one is pressed, the same that GuiHand::Find returns.
        // Labels count as well.
        isPressed = isEnabled && sameBefore == 0 && state.toPress == text;
        ImGui::PushID(static_cast<int>(sameBefore));
        ImGui::PushFont(state.frame.Font(false, false));
        ImGui::SetCursorScreenPos(state.Pixels(area.min));
        ImGui::BeginDisabled(!isEnabled);
    }
    ~Control() {
        ImGui::EndDisabled();
        ImGui::PopFont();
        ImGui::PopID();
    }
    Control(const Control&) = delete;

    bool isPressed = false;  ///< by a test
};

void Gui::Label(const std::string& text, const GuiText& look) {
    // Measured before Next, which uses up the cell whose width decides the wrapping.
    float width =
        _state->places.back().cells.empty() ? _state->places.back().area.Width() : _state->places.back().cells.back();
    Area area = Next(Height(text, look, width));
    _state->controls.push_back({"Label", text, "", false, true, area});
    Vector2 start = area.min;
    if (look.isCentered) start.x += (area.Width() - std::min(Width(text, look), area.Width())) / 2;
    ImGui::GetWindowDrawList()->AddText(_state->frame.Font(look.isBold, look.isItalic), look.size * _state->scale,
                                        _state->Pixels(start), ToImGui(look.color), text.data(),
                                        text.data() + text.size(), look.wraps ? area.Width() * _state->scale : 0);
}

bool Gui::Button(const std::string& text, float height) {
    Area area = Next(height);
    Control control(*_state, "Button", text, area);
    // ImGui comes first in the ||, so the button is also drawn when a test presses it.
    return ImGui::Button(text.c_str(), _state->Pixels(area.Size())) || control.isPressed;
}

bool Gui::Toggle(const std::string& text, bool isOn) {
    Area area = Next(RowHeight);
    Control control(*_state, "Toggle", text, area, isOn);
    ImVec2 at = ImGui::GetCursorScreenPos();
    ImGui::SetCursorScreenPos({at.x, at.y + (area.Height() * _state->scale - ImGui::GetFrameHeight()) / 2});
    bool isNowOn = isOn;
    ImGui::Checkbox(("##" + text).c_str(), &isNowOn);

    // ImGui's own caption does not wrap.
    const float left = area.min.x + ImGui::GetFrameHeight() / _state->scale + gap;
    // At least 1 wide, because InvisibleButton asserts on a size of 0.
    const Vector2 size(std::max(area.max.x - left, 1.f), area.Height());
    const GuiText look;
    const Vector2 start(left, area.min.y + (size.y - Height(text, look, size.x)) / 2);
    ImGui::GetWindowDrawList()->AddText(ImGui::GetFont(), look.size * _state->scale, _state->Pixels(start),
                                        ToImGui(look.color), text.c_str(), nullptr, size.x * _state->scale);
    ImGui::SetCursorScreenPos(_state->Pixels({left, area.min.y}));
    const bool isCaptionPressed = ImGui::InvisibleButton(text.c_str(), _state->Pixels(size));
    // A press by a test or on the caption flips the state the caller passed in; otherwise the
    // checkbox decides.
    return control.isPressed || isCaptionPressed ? !isOn : isNowOn;
}

int Gui::Toolbar(int choice, std::span<const std::string> options, bool isEnabled) {
    Area area = Next(RowHeight);
    float width = area.Width() / float(std::max<size_t>(options.size(), 1));
    int next = choice;
    for (int i = 0; i < static_cast<int>(options.size()); ++i) {
        Area part = Area::FromSize({area.min.x + width * float(i), area.min.y}, {width, area.Height()});
        Control control(*_state, "Option", options[i], part, i == choice, isEnabled);
        const bool isChosen = i == choice;
        // Both colours are pushed for unchosen options too, so that the pop of 2 fits; the chosen
        // one looks pressed even under the pointer.
        for (ImGuiCol state : {ImGuiCol_Button, ImGuiCol_ButtonHovered}) {
            ImGui::PushStyleColor(state, ImGui::GetStyleColorVec4(isChosen ? ImGuiCol_ButtonActive : state));
        }
        if (ImGui::Button(options[i].c_str(), _state->Pixels(part.Size())) || control.isPressed) next = i;
        ImGui::PopStyleColor(2);
    }
    return next;
}

bool Gui::TextField(const std::string& name, std::string& text, int maxCharacters) {
    return Field(name, text, maxCharacters, false);
}

bool Gui::PasswordField(const std::string& name, std::string& text) { return Field(name, text, 256, true); }

bool Gui::Field(const std::string& name, std::string& text, int maxCharacters, bool isPassword) {
    Area area = Next(RowHeight);
    Control control(*_state, "TextField", name, area);
    // The request waits while a control is active or a mouse button is down, and is dropped once
    // granted.
    if (_state->fieldToFocus == name && !ImGui::IsAnyItemActive() && !ImGui::IsAnyMouseDown()) {
        ImGui::SetKeyboardFocusHere();
        _state->fieldToFocus.clear();
    }
    // Cuts by characters, not bytes: after a lead byte it skips the continuation bytes, which
    // start with the bits 10. With a limit of 2, "aéb" keeps 3 of its 4 bytes. The closing zero is
    // no continuation byte, so the inner loop stops there.
    auto cutOff = [](ImGuiInputTextCallbackData* data) {
        const char* end = data->Buf;
        for (int left = *static_cast<int*>(data->UserData); *end && left > 0; --left) {
            do ++end;
            while ((*end & 0xC0) == 0x80);
        }
        auto kept = static_cast<int>(end - data->Buf);
        if (kept < data->BufTextLen) data->DeleteChars(kept, data->BufTextLen - kept);
        return 0;
    };
    // Makes the field as high as its area: at scale 2 that is 72 pixels, and a font of 30 gets 21
    // above and below.
    float padding = (area.Height() * _state->scale - ImGui::GetFontSize()) / 2;
    ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {8 * _state->scale, padding});
    ImGui::SetNextItemWidth(area.Width() * _state->scale);
    std::string before = text;
    const int flags = ImGuiInputTextFlags_CallbackEdit | (isPassword ? ImGuiInputTextFlags_Password : 0);
    ImGui::InputText(("##" + name).c_str(), &text, flags, cutOff, &maxCharacters);
    ImGui::PopStyleVar();
    // Comes after InputText, so that the widget can't overwrite it; comparing with `before`
    // reports this change too.
    if (_state->toType && _state->toType->first == name) text = _state->toType->second;
    _state->controls.back().value = text;
    return text != before;
}

void Gui::Value(const std::string& text) {
    const Area area = Next(RowHeight);
    const GuiText look{.wraps = false};
    ImGui::GetWindowDrawList()->AddRectFilled(_state->Pixels(area.min), _state->Pixels(area.max),
                                              ImGui::GetColorU32(ImGuiCol_FrameBg), ImGui::GetStyle().FrameRounding);
    // Leaves 15 of the 36 units, one line of text. The inner Panel doesn't advance the outer
    // Place; Next has done so above.
    const Vector2 padding(8, (RowHeight - look.size) / 2);
    Panel({area.min + padding, area.max - padding}, [&] { Label(text, look); });
}

void Gui::Focus(const std::string& name) { _state->fieldToFocus = name; }

// Queries

float Gui::Width(const std::string& text, const GuiText& look) const {
    // The fonts exist once a frame has begun, so measuring begins one too.
    _state->frame.Begin(_state->scale);
    ImFont* font = _state->frame.Font(look.isBold, look.isItalic);
    float pixels = font->CalcTextSizeA(look.size * _state->scale, FLT_MAX, 0, text.data(), text.data() + text.size()).x;
    return pixels / _state->scale;
}

float Gui::Height(const std::string& text, const GuiText& look, float width) const {
    _state->frame.Begin(_state->scale);
    ImFont* font = _state->frame.Font(look.isBold, look.isItalic);
    float wrapAt = look.wraps ? width * _state->scale : 0;
    float size = look.size * _state->scale;
    return font->CalcTextSizeA(size, FLT_MAX, wrapAt, text.data(), text.data() + text.size()).y / _state->scale;
}

Vector2 Gui::DragWithin(const Area& area) const {
    _state->frame.Begin(_state->scale);
    const ImGuiIO& io = ImGui::GetIO();
    Vector2 start = Vector2(io.MouseClickedPos[0].x, io.MouseClickedPos[0].y) / _state->scale;
    if (io.MouseClicked[0]) {
        // This frame's controls may not be drawn yet, so the press is tested against the last
        // frame's. The answer is kept until the next press, and a drag that started on a control
        // stays 0 throughout.
        _state->isControlHeld = std::ranges::any_of(_state->lastControls, [&](const GuiControl& control) {
            return control.kind != "Label" && control.area.Contains(start);
        });
        return Vector2(0);
    }
    if (!io.MouseDown[0] || _state->isControlHeld || !area.Contains(start)) return Vector2(0);
    return Vector2(io.MouseDelta.x, io.MouseDelta.y) / _state->scale;
}

// The tests' side

std::span<const GuiControl> GuiHand::Controls() { return Gui::Get()._state->lastControls; }

const GuiControl* GuiHand::Find(std::string_view text) {
    auto controls = Controls();
    auto found = std::ranges::find(controls, text, &GuiControl::text);
    return found == controls.end() ? nullptr : &*found;
}

// Holds one request: a second Press before the next Draw replaces the first.
void GuiHand::Press(std::string text) { Gui::Get()._state->toPress = std::move(text); }
void GuiHand::Type(std::string fieldName, std::string text) {
    Gui::Get()._state->toType.emplace(std::move(fieldName), std::move(text));
}

}  // namespace engine
