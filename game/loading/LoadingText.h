// A text with animated dots after it.
#pragma once

#include "engine/ui/Label.h"
#include "game/localisation/LocalizationSubscription.h"

class LoadingText : public engine::Component {
public:
    // Set by the scene
    std::string _keyLocalisation;
    engine::Ref<engine::Label> _tmpText;  ///< the one on the same object when none is set

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { _running.Cancel(); }

private:
    engine::Task<> Run(engine::CancellationToken cancellation);
    void Refresh();

    size_t _dots = 0;
    engine::CancellationSource _running;
    LocalizationSubscription _languageSubscription;
};
