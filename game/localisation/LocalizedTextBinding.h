// Keeps a label in the player's language. Once other code sets the label's text, the binding leaves it alone.
#pragma once

#include "engine/ui/Label.h"
#include "game/localisation/LocalizationSubscription.h"

class LocalizedTextBinding : public engine::Component {
public:
    using Translate = std::function<std::string()>;

    /// Sets the function's result as the text, now and after every language change. Does nothing for a null label.
    static void SetText(engine::Ref<engine::Label> text, Translate translate);
    template <class... Tokens>
    static void SetText(engine::Ref<engine::Label> text, std::string key, const Tokens&... tokens) {
        SetText(text, [key = std::move(key), tokens = std::vector<std::string>{fmt::format("{}", tokens)...}] {
            return LocalizationManager::GetText(key, tokens);
        });
    }

    bool IsBound() const;
    void RefreshLanguage();

    void OnStart() override;

private:
    void Bind(engine::Ref<engine::Label> text, Translate translate);
    void Write();

    engine::Ref<engine::Label> _text;
    Translate _translate;
    std::string _lastValue;
    LocalizationSubscription _languageSubscription;
};
