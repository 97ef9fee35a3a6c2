/*
 * Raises a tapped suggestion with the name last shown, and switches colours and icons to those of
 * a tone.
 */
#include "game/ui/widgets/NicknameWidgets.h"

namespace UI {

void NicknameSuggestionButton::OnCreate() {
    _button->clicked.Subscribe(*this, [this] { Clicked.Raise(_nickname); });
}

void NicknameSuggestionButton::Show(std::string nickname) {
    _nickname = std::move(nickname);
    _label->SetText(_nickname);
    Object().SetActive(true);
}

void NicknameToneView::Show(NicknameTone tone) {
    // Throws for a tone outside the table, before anything on screen has changed.
    const Look& shown = _looks.at(size_t(tone));
    for (const auto& graphic : _tinted) graphic->color = shown.color;
    if (_iconSlot) _iconSlot->SetActive(tone != NicknameTone::Neutral);
    for (const Look& look : _looks) {
        if (look.icon) look.icon->SetActive(&look == &shown);
    }
}

}  // namespace UI
