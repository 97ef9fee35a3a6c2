// Keeps a label in the player's language. Once somebody else writes on the label, the binding leaves it alone.
#pragma once

#include "engine/ui/Label.h"
#include "game/localisation/LocalizationSubscription.h"

class LocalizedTextBinding : public engine::Component {
public:
    using Translate = std::function<std::string()>;

    /// Writes what the function gives, now and after every change of the language. Nothing happens without a label.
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
