/*
 * Edits a line of text from typed characters, keys, the pointer and the screen keyboard, and draws
 * its caret and selection. The text is held as UTF-16 in _text, which _caret and _anchor index,
 * and as UTF-8 in _shown for the outside. Set and Replace alter it; both end in Changed, which
 * refreshes the label, the placeholder and the screen keyboard before it raises the event. Typing
 * and keys are subscribed to in Activate and released in Deactivate. TextCaret reads the field's
 * private state to find out what to draw.
 */
#include "engine/ui/controls/InputField.h"

#include "engine/frame/Time.h"
#include "engine/text/Unicode.h"
#include "engine/ui/FlatShapes.h"
#include "engine/window/Window.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr double blinkTime = 0.55;

bool IsLowSurrogate(char16_t unit) { return (unit & 0xFC00) == 0xDC00; }
bool IsWord(char16_t unit) { return IsLetter(unit) || IsDecimalDigit(unit) || IsLowSurrogate(unit); }
bool IsShiftHeld() { return Input::IsHeld(Button::LeftShift) || Input::IsHeld(Button::RightShift); }
bool IsCtrl(Button key) { return key == Button::LeftCtrl || key == Button::RightCtrl; }
bool IsCtrlHeld() { return Input::IsHeld(Button::LeftCtrl) || Input::IsHeld(Button::RightCtrl); }

}  // namespace

void InputField::Set(std::string_view text, bool notify) {
    const std::string allowed = WithoutControls(text);
    std::u16string next = ToUtf16(characterLimit > 0 ? CutUtf16(allowed, characterLimit) : allowed);
    if (next == _text) return;
    _text = std::move(next);
    _caret = std::min(_caret, _text.size());
    _anchor = std::min(_anchor, _text.size());
    Changed(notify);
}

void InputField::Changed(bool notify) {
    _shown = ToUtf8(_text);
    if (label) label->SetText(_shown);
    if (placeholder) placeholder->SetActive(_text.empty());
    // Written back so that FollowScreenKeyboard does not take this edit for one made on the
    // keyboard.
    if (_screenKeyboard) _screenKeyboard->text = _shown;
    KeepCaretInView();
    if (notify) changed.Raise(_shown);
}

void InputField::SetSelection(size_t anchor, size_t caret) {
    _anchor = std::min(anchor, _text.size());
    _caret = std::min(caret, _text.size());
    _caretTime = Time::Real();
    KeepCaretInView();
}

// Focus

void InputField::Activate() {
    if (!CanBeUsed()) return;
    // Selecting may lead back here through OnSelect, so _isFocused is tested afterwards, not
    // before.
    if (Ref<EventSystem> events = EventSystem::Current()) events->Select(Object());
    if (_isFocused) return;
    _isFocused = true;
    _before = _shown;
    _typing = Input::TextTyped().Subscribe([this](const std::string& text) {
        // Keyboards without Latin letters send their letter with each shortcut, too. But when Ctrl itself goes down,
        // input methods hand over the word that is being written.
        if (!IsCtrlHeld() || IsCtrl(_lastKey)) Type(text);
    });
    _keys = Input::ButtonChanged().Subscribe([this](Button key, ButtonChange change) {
        if (change == ButtonChange::Up) return;
        // Read by the typing handler above: with Ctrl held, text is taken only if Ctrl was the
        // last key to go down.
        _lastKey = key;
        PressKey(key);
    });
    if (opensScreenKeyboard) _screenKeyboard = ScreenKeyboard::Open(_shown);
    SetSelection(selectsAllOnFocus ? 0 : _text.size(), _text.size());
}

void InputField::Deactivate() {
    if (!_isFocused) return;
    // Cleared first, so that a call coming back in from a listener ends at the check above.
    _isFocused = false;
    _typing.End();
    _keys.End();
    if (auto keyboard = std::exchange(_screenKeyboard, nullptr)) keyboard->Close();
    SetCaret(_caret);
    endedEdit.Raise(_shown);
}

void InputField::OnSelect() {
    Activate();
    selected.Raise(_shown);
}

void InputField::OnDeselect() { Deactivate(); }

void InputField::OnDisable() {
    Selectable::OnDisable();
    Deactivate();
}

void InputField::OnLateUpdate() {
    if (_screenKeyboard) FollowScreenKeyboard();
    if (Rect().Width() == _shownWidth) return;
    _shownWidth = Rect().Width();
    KeepCaretInView();
}

void InputField::FollowScreenKeyboard() {
    // Set may raise changed, and a listener that calls Deactivate empties _screenKeyboard. This
    // copy keeps the keyboard alive until its status is read.
    std::shared_ptr<ScreenKeyboard> keyboard = _screenKeyboard;
    if (keyboard->text != _shown) {
        Set(keyboard->text, true);
        SetCaret(_text.size());
    }
    switch (keyboard->GetStatus()) {
        case ScreenKeyboard::Status::Visible: return;
        case ScreenKeyboard::Status::Done: return PressKey(Button::Enter);
        case ScreenKeyboard::Status::Cancelled: return PressKey(Button::Escape);
        case ScreenKeyboard::Status::LostFocus: return Deactivate();
    }
}

// Keys

void InputField::Type(const std::string& text) { Replace(WithoutControls(text)); }

void InputField::Replace(std::string_view text) {
    size_t from = std::min(_anchor, _caret), length = std::max(_anchor, _caret) - from;
    // What fits is the limit less the text that stays. With a limit of 10 and 8 units of text, 3
    // of them selected, 5 stay and 5 may come in. The inner min stops the unsigned subtraction
    // from wrapping when the text is already longer than the limit.
    if (characterLimit > 0) text = CutUtf16(text, characterLimit - std::min(characterLimit, _text.size() - length));
    if (text.empty() && length == 0) return;
    const std::u16string units = ToUtf16(text);
    _text.replace(from, length, units);
    // Set before Changed, because that scrolls to the caret.
    _anchor = _caret = from + units.size();
    _caretTime = Time::Real();
    Changed(true);
}

size_t InputField::Step(size_t from, int direction, bool byWord) const {
    auto isInside = [&](size_t at) { return direction > 0 ? at < _text.size() : at > 0; };
    auto next = [&](size_t at) { return _text[direction > 0 ? at : at - 1]; };
    if (!isInside(from)) return from;
    if (byWord) {
        while (isInside(from) && !IsWord(next(from))) from += direction;
        while (isInside(from) && IsWord(next(from))) from += direction;
        return from;
    }
    from += direction;
    // A low surrogate belongs to the unit before it, so a step that lands on one goes on. With a
    // pair at 1 and 2, going right from 1 gives 3 and going left from 3 gives 1.
    if (from < _text.size() && IsLowSurrogate(_text[from])) from += direction;
    return from;
}

void InputField::MoveCaret(size_t position) { SetSelection(IsShiftHeld() ? _anchor : position, position); }

void InputField::PressKey(Button key) {
    bool isSelecting = _anchor != _caret, byWord = IsCtrlHeld();
    switch (key) {
        case Button::LeftArrow:
        case Button::RightArrow: {
            int direction = key == Button::RightArrow ? 1 : -1;
            if (!isSelecting || IsShiftHeld()) return MoveCaret(Step(_caret, direction, byWord));
            // Without Shift an arrow drops the selection at its end on that side: with 2 to 5
            // selected, left goes to 2 and right to 5.
            return SetCaret(direction > 0 ? std::max(_anchor, _caret) : std::min(_anchor, _caret));
        }
        case Button::Home: return MoveCaret(0);
        case Button::End: return MoveCaret(_text.size());
        case Button::Backspace:
        case Button::Delete:
            // Selects the step to be removed, so Replace serves both cases. At the end of the text
            // there is no step to take, and Replace does nothing.
            if (!isSelecting) _anchor = Step(_caret, key == Button::Delete ? 1 : -1, byWord);
            return Replace({});
        case Button::Enter: {
            // A copy, because a listener may clear the field while the event is still being
            // raised.
            std::string text = _shown;
            submitted.Raise(text);
            return Deactivate();
        }
        case Button::Escape:
            // Comes before Deactivate, so that endedEdit reports the restored text.
            if (restoresOnEscape) Set(_before, true);
            return Deactivate();
        default:
            if (byWord) PressShortcut(key);
    }
}

void InputField::PressShortcut(Button key) {
    const std::string letter = TextOf(key);
    if (letter == "A") SetSelection(0, _text.size());
    if (letter == "V") Type(Clipboard::Text());
    if (letter != "C" && letter != "X") return;
    std::u16string selection = Selection();
    if (selection.empty()) return;
    Clipboard::SetText(ToUtf8(selection));
    if (letter == "X") Replace({});
}

std::u16string InputField::Selection() const {
    size_t from = std::min(_anchor, _caret);
    return _text.substr(from, std::max(_anchor, _caret) - from);
}

// Positions

float InputField::CaretX(size_t position) const {
    if (!label) return 0;
    // The layout counts characters, not UTF-16 units.
    size_t character = 0;
    // A surrogate pair counts once, by its first half. In a letter, a pair and another letter,
    // position 3 comes after 2 characters. The position must not exceed the length of the text.
    for (size_t i = 0; i < position; ++i) character += !IsLowSurrogate(_text[i]);
    const auto& places = label->Lines().places;
    if (places.empty() || character == 0) return 0;
    // The caret stands at the end of the character before it. The min covers a layout with fewer
    // places than the text has characters.
    const TextLayout::Place& last = places[std::min(character, places.size()) - 1];
    return last.pen.x + last.advance;
}

size_t InputField::PositionAt(const PointerEvent& event) const {
    if (!label) return 0;
    std::optional<Vector2> point = label->Rect().ScreenToLocal(event.position, event.PressCamera().Get());
    if (!point) return _caret;
    float x = point->x - label->Rect().Local().min.x;
    size_t best = 0;
    // Tries each position in single steps and keeps the nearest; a tie goes to the later one.
    for (size_t at = 0;; at = Step(at, 1, false)) {
        if (std::abs(CaretX(at) - x) <= std::abs(CaretX(best) - x)) best = at;
        if (at == _text.size()) return best;
    }
}

void InputField::KeepCaretInView() {
    if (!label || !label->Object().Parent()) return;
    Ref<Rectangle> view = label->Object().Parent()->Get<Rectangle>();
    if (!view) return;
    Vector2 position = label->Rect().AnchoredPosition();
    float caret = CaretX(_caret), end = CaretX(_text.size()), room = view->Width() - 2;
    if (room <= 0) return;
    // Moves the text just far enough to show the caret. With a room of 100, the caret at 250 and
    // the label at 0, the range is -250 to -150, so the label goes to -150 and the caret appears
    // at 100.
    position.x = std::clamp(position.x, std::min(-caret, 0.f), std::max(room - caret, -caret));
    // Then closes any gap on the right while text is hidden on the left. If deleting leaves 120
    // units of text, the label comes back to 100 - 120 = -20.
    position.x = std::clamp(position.x, std::min(room - end, 0.f), 0.f);
    label->Rect().SetAnchoredPosition(position);
}

// A touch may only be scrolling the list that contains the field, so it counts on release.
bool InputField::WaitsForClick(const PointerEvent& event) const { return event.pointerId >= 0 && !_isFocused; }

void InputField::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    if (!WaitsForClick(event)) Focus(event);
}

void InputField::OnPointerClick(PointerEvent& event) {
    // No longer true after a press that focused the field, so one click is not handled twice.
    if (WaitsForClick(event)) Focus(event);
}

void InputField::Focus(const PointerEvent& event) {
    if (event.button != PointerButton::Left || !CanBeUsed()) return;
    bool wasFocused = _isFocused;
    Activate();
    // The click that brings the focus keeps the full selection made by Activate; the next one
    // places the caret.
    if (!wasFocused && selectsAllOnFocus) return;
    MoveCaret(PositionAt(event));
    if (event.clickCount > 1) SetSelection(0, _text.size());
}

void InputField::OnPossibleDrag(PointerEvent& event) {
    // The field handles drags itself, so the search starts at its parent to reach the list around
    // it.
    if (WaitsForClick(event)) event.dragTarget = FindHandler<DragHandler>(Object().Parent());
}

void InputField::OnDrag(PointerEvent& event) {
    if (_isFocused) SetSelection(_anchor, PositionAt(event));
}

// The caret

bool TextCaret::TakeChanges() {
    bool isOn = field && field->_isFocused;
    // Shown for the first 0.55 seconds after a move, then hidden for as long: on at 0.3, off at
    // 0.8, on again at 1.2.
    bool isVisible = isOn && std::fmod(Time::Real() - field->_caretTime, blinkTime * 2) < blinkTime;
    // Scrolling shifts the label but not the caret's own rectangle, so the offset is added here.
    float start = isOn && field->label ? field->label->Rect().AnchoredPosition().x : 0;
    float from = isOn ? start + field->CaretX(field->_anchor) : 0;
    float to = isOn ? start + field->CaretX(field->_caret) : 0;
    bool changed = isVisible != _isVisible || from != _from || to != _to;
    _isVisible = isVisible;
    _from = from;
    _to = to;
    return changed;
}

void TextCaret::Build(DrawList& mesh, const PixelGrid& grid) {
    Area area = Rect().Local();
    MeshWriter writer(mesh);
    auto add = [&](float left, float right, const Color& barColor) {
        Area bar{{area.min.x + left, area.min.y}, {area.min.x + right, area.max.y}};
        writer.Quad(grid.Snap(bar), {}, barColor.Packed());
    };
    if (_from != _to) add(std::min(_from, _to), std::max(_from, _to), selectionColor);
    // Added after the selection, so it is drawn on top, and at least one pixel wide however small
    // the canvas is scaled.
    if (_isVisible) add(_to, _to + std::max(width, grid.pixel), Tint());
}

}  // namespace engine
