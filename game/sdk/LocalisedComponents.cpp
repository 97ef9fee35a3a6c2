/*
 * Puts the variant for the current language onto the label, picture or material of the same scene
 * object. Texts wait for the whole SDK start because they need the localisation manager, while
 * images and textures read only the language, at the moment they start. Nothing here listens for a
 * language switch, so Show has to be called again after one.
 */
#include "game/sdk/LocalisedComponents.h"

#include "engine/render/Renderer.h"
#include "engine/tasks/Waits.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/sdk/LocalisationManager.h"
#include "game/sdk/TessaroInit.h"

namespace Tessaro {

void LocalisationText::Show() {
    if (auto label = Object().Get<engine::Label>()) {
        label->SetText(TessaroInit::Instance()->LocalisationManager().GetText(_key));
    }
}

void LocalisationText::OnStart() { ShowWhenReady().Forget(); }

// If the SDK start fails, IsInitialized stays false and this wait never leads to Show. The texts
// exist even then, so Show can be called directly once HasTexts is true.
engine::Task<> LocalisationText::ShowWhenReady() {
    co_await engine::WaitUntil(&TessaroInit::IsInitialized, LifetimeToken());
    Show();
}

void LocalisationImage::Show() {
    // The order is that of InLanguage, not that of the fields in the header. A sprite left unset
    // in the scene falls back to the English one.
    Object().Get<engine::Picture>()->sprite = InLanguage(TessaroInit::Instance()->Language(), _ruSprite, _enSprite,
                                                         _deSprite, _esSprite, _trSprite, _jaSprite);
}

void LocalisationTexture::Show() {
    Object().Get<engine::Renderer>()->OwnMaterial().SetMainTexture(InLanguage(
        TessaroInit::Instance()->Language(), _ruTexture, _enTexture, _deTexture, _esTexture, _trTexture, _jaTexture));
}

}  // namespace Tessaro
