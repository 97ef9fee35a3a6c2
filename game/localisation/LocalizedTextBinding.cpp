/*
 * Ties a label to a function that makes its text, and calls that function again after language
 * changes. Write remembers what it set; if the label holds anything else at the next refresh, the
 * function is dropped and the label stays as it is until it is bound anew.
 */
#include "game/localisation/LocalizedTextBinding.h"

#include "game/sdk/LocalisedComponents.h"

void LocalizedTextBinding::SetText(engine::Ref<engine::Label> text, Translate translate) {
    if (!text) return;
    text->Object().GetOrAdd<LocalizedTextBinding>().Bind(text, std::move(translate));
}

void LocalizedTextBinding::Bind(engine::Ref<engine::Label> text, Translate translate) {
    _languageSubscription = LocalizationSubscription::Subscribe(*this, &LocalizedTextBinding::RefreshLanguage);
    _text = text;
    _translate = std::move(translate);
    Write();
}

void LocalizedTextBinding::Write() {
    _lastValue = _translate ? _translate() : "";
    _text->SetText(_lastValue);
}

// If Write set "Menu" and other code then set "Play", the values differ and this is false.
bool LocalizedTextBinding::IsBound() const { return _translate && _text && _text->Text() == _lastValue; }

void LocalizedTextBinding::RefreshLanguage() {
    if (IsBound()) {
        Write();
    } else {
        _translate = nullptr;
    }
}

void LocalizedTextBinding::OnStart() {
    // The SDK layer's own text component may have overwritten the label meanwhile.
    if (_translate && _text && Object().Get<Tessaro::LocalisationText>()) {
        // RefreshLanguage would take the overwritten text for a takeover and drop the function, so
        // this writes without asking IsBound.
        Write();
    } else {
        RefreshLanguage();
    }
}
