/*
 * Shows or hides the buttons of the SDK canvas by platform and language, and reveals the mini-game
 * buttons once the player has agreed to them. The agreement is kept in the preferences and
 * mirrored in _isConfirmMinigames, which OnCreate reads. OnStart collects the mini-game buttons
 * and applies the flag; a later confirmation from the popup stores the agreement and switches the
 * same buttons on.
 */
#include "game/sdk/portal/TessaroUIController.h"

#include "engine/storage/Preferences.h"
#include "game/sdk/TessaroInit.h"

using engine::Preferences;

namespace Tessaro {

namespace {

constexpr const char* ConfirmedKey = "saveConfirmMinigames";

}  // namespace

void TessaroUIController::OnCreate() { _isConfirmMinigames = Preferences::GetInt(ConfirmedKey) != 0; }

void TessaroUIController::OnEnable() {
    _minigamesPopupHolder->OnConfirmMinigames.Subscribe(*this, [this] { MinigamesPopupHolderOnOnConfirmMinigames(); });
}

void TessaroUIController::OnDisable() {
    if (_minigamesPopupHolder) _minigamesPopupHolder->OnConfirmMinigames.Unsubscribe(*this);
}

void TessaroUIController::OnStart() {
    ShowPortalButtons();
    _minigameButtons = _tessaroCanvas->GetAllInChildren<MinigameButton>(true);
    SwitchAllMinigameButtons(_isConfirmMinigames);
}

void TessaroUIController::ShowPortalButtons() {
    const auto sdk = TessaroInit::Instance();
    // Without a TessaroInit the platform is None, which matches no test below, so both buttons
    // that depend on it stay hidden.
    const Platform platform = sdk ? sdk->Platform() : Platform::None;
    const bool hasCollection = sdk && (sdk->Language() == Language::Russian || sdk->Language() == Language::English);
    _collectionButton->Object().SetActive(hasCollection && platform == Platform::YANDEX);
    _leaderboardButton->Object().SetActive(platform == Platform::YANDEX || platform == Platform::OK ||
                                           platform == Platform::VK);
    _socialButton->Object().SetActive(false);
    _loginButton->Object().SetActive(false);
    _chatButton->SetActive(false);
}

// A confirmation that arrives before OnStart finds no buttons yet, but the flag makes OnStart
// switch them on.
void TessaroUIController::MinigamesPopupHolderOnOnConfirmMinigames() {
    _isConfirmMinigames = true;
    Preferences::SetInt(ConfirmedKey, 1);
    SwitchAllMinigameButtons(true);
}

/// They end up in front of their siblings, the last one first.
void TessaroUIController::SwitchAllMinigameButtons(bool isEnable) {
    for (const auto& button : _minigameButtons) {
        button->Object().SetSiblingIndex(0);
        button->Object().SetActive(isEnable);
    }
}

}  // namespace Tessaro
