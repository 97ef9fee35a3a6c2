// A line of text that the player writes. Positions and limits count UTF-16 units. What it shows is always current.
#pragma once

#include "engine/input/Input.h"
#include "engine/input/ScreenKeyboard.h"
#include "engine/ui/Label.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/events/EventSystem.h"

#include <string>

namespace engine {

class InputField final : public Selectable,
                         public SelectHandler,
                         public PointerClickHandler,
                         public PossibleDragHandler,
                         public DragHandler {
public:
    // Set by the scene
    Ref<Label> label;              ///< in a masked rectangle, aligned to its left
    Ref<SceneObject> placeholder;  ///< shown while there is no text
    size_t characterLimit = 0;     ///< 0 means no limit
    bool selectsAllOnFocus = true;
    bool restoresOnEscape = true;
    bool opensScreenKeyboard = true;

    Event<const std::string&> changed;
    Event<const std::string&> submitted;
    Event<const std::string&> endedEdit;
    Event<const std::string&> selected;

    const std::string& Text() const { return _shown; }
    void SetText(std::string_view text) { Set(text, true); }
    void SetTextWithoutNotify(std::string_view text) { Set(text, false); }

    bool IsFocused() const { return _isFocused; }
    /// Selects it and takes the keyboard focus.
    void Activate();
    /// Ends the edit and releases the keyboard focus. The field may stay the selected object.
    void Deactivate();

    size_t Caret() const { return _caret; }
    /// The other end of the selection; the same as the caret when nothing is selected.
    size_t SelectionAnchor() const { return _anchor; }
    void SetCaret(size_t position) { SetSelection(position, position); }
    void SetSelection(size_t anchor, size_t caret);

    void OnDisable() override;
    void OnLateUpdate() override;
    void OnSelect() override;
    void OnDeselect() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnPossibleDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

private:
    friend class TextCaret;

    void Set(std::string_view text, bool notify);
    void Changed(bool notify);
    void Type(const std::string& text);
    void PressKey(Button key);
    void PressShortcut(Button key);
    void Replace(std::string_view text);
    void MoveCaret(size_t position);
    size_t Step(size_t from, int direction, bool byWord) const;
    void FollowScreenKeyboard();
    void KeepCaretInView();
    bool WaitsForClick(const PointerEvent& event) const;
    void Focus(const PointerEvent& event);
    float CaretX(size_t position) const;
    size_t PositionAt(const PointerEvent& event) const;
    std::u16string Selection() const;

    std::u16string _text;
    std::string _shown;
    std::string _before;  ///< the text when the edit began
    size_t _caret = 0;
    size_t _anchor = 0;
    float _shownWidth = 0;
    double _caretTime = 0;  ///< when the caret last moved; blinking restarts then
    bool _isFocused = false;
    Button _lastKey = Button::None;
    std::shared_ptr<ScreenKeyboard> _screenKeyboard;
    Subscription _typing;
    Subscription _keys;
};

/// Shows the caret and the selection. Sits behind the label, in the same rectangle.
class TextCaret final : public Graphic {
public:
    // Set by the scene
    Ref<InputField> field;
    Color selectionColor = Color::Rgb(0x4A90D9, 0.6f);
    float width = 2;

    TextCaret() { catchesPointers = false; }

protected:
    void Build(DrawList& mesh, const PixelGrid& grid) override;
    bool TakeChanges() override;

private:
    bool _isVisible = false;
    float _from = 0;
    float _to = 0;
};

}  // namespace engine
