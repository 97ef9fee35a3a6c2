/*
 * Shows the collection button only on YANDEX in Russian or English, and hides the social button
 * everywhere; TessaroInit must exist before the call.
 */
#include "game/ads/sdk/TessaroUIController.h"

#include "game/ads/sdk/TessaroInit.h"

namespace Tessaro {

void TessaroUIController::ShowPortalButtons() {
    const TessaroInit& sdk = *TessaroInit::Instance();
    const bool hasCollection = sdk.Language() == Language::Russian || sdk.Language() == Language::English;
    _collectionButton->Object().SetActive(hasCollection && sdk.Platform() == Platform::YANDEX);
    _socialButton->Object().SetActive(false);
}

}  // namespace Tessaro
