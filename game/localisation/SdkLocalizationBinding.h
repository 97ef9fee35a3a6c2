// Shows the localised components of its object anew when the language changes.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/localisation/LocalizationSubscription.h"

class SdkLocalizationBinding : public engine::Component {
public:
    void Initialize();
    void RefreshLanguage();

private:
    LocalizationSubscription _languageSubscription;
};
