/*
 * Makes the SDK layer's localised components on one object show themselves again when the language
 * changes. Initialize subscribes in any case, but refreshes at once only if the SDK layer is
 * ready.
 */
#include "game/localisation/SdkLocalizationBinding.h"

#include "game/localisation/LocalizedTextBinding.h"
#include "game/sdk/LocalisedComponents.h"
#include "game/sdk/TessaroInit.h"
#include "game/sdk/portal/TessaroUIController.h"

void SdkLocalizationBinding::Initialize() {
    _languageSubscription = LocalizationSubscription::Subscribe(*this, &SdkLocalizationBinding::RefreshLanguage);
    if (Tessaro::TessaroInit::IsInitialized()) RefreshLanguage();
}

void SdkLocalizationBinding::RefreshLanguage() {
    const engine::SceneObject& object = Object();
    const auto binding = object.Get<LocalizedTextBinding>();
    // A binding that still controls the label keeps its text, which Show would overwrite. One that
    // has let go of the label does not count.
    const bool isTaken = binding && binding->IsBound();
    if (auto text = object.Get<Tessaro::LocalisationText>(); text && !isTaken) text->Show();
    if (auto image = object.Get<Tessaro::LocalisationImage>()) image->Show();
    if (auto texture = object.Get<Tessaro::LocalisationTexture>()) texture->Show();
    if (auto controller = object.Get<Tessaro::TessaroUIController>()) controller->ShowPortalButtons();
}
