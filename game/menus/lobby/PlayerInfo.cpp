/*
 * Fills the card from the session and the profile each time it is enabled, and follows changes of
 * the name until it is disabled. The badge is not followed, so a rating that changes meanwhile
 * shows at the next enabling.
 */
#include "game/menus/lobby/PlayerInfo.h"

#include "game/app/ClientApp.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/profile/DataBase.h"
#include "game/profile/identity/AuthorizationManager.h"

void PlayerInfo::OnEnable() {
    _nameChanged =
        AuthorizationManager::Instance().OnNameChanged.Subscribe([this](const std::string& name) { UpdateName(name); });
    const auto session = Project::App::ClientApp::Session();
    // Without a session or an identity the name stays empty until a change brings one.
    UpdateName(session && session->Identity() ? session->Identity()->name : "");
    _ratingImage->sprite =
        DataBase::StaticData().ratingSpriteCollection->GetSpriteByRating(DataBase::PlayerData().progress.playerRating);
}

void PlayerInfo::UpdateName(const std::string& name) {
    _textNick->SetText(name);
    if (!_changeNameButton) return;
    _changeNameButton->SetActive(DataBase::PlayerData().progress.nicknameChangeCount >= 1);
}
