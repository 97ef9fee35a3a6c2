// Refreshes its object's localised components when the language changes.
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
