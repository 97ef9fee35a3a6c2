/*
 * Keeps the card's texts and badge in step with one player's user info. It is subscribed only
 * while enabled, and Follow shows the current value too, so changes missed while disabled still
 * appear.
 */
#include "game/match/replicas/NetworkPlayerInfo.h"

#include "game/character/camera/PlayerCamera.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/profile/DataBase.h"

using namespace engine;

void NetworkPlayerInfo::Init(GameModePlayer& player) {
    _following.End();
    _gameModePlayer = player;
    // A disabled card follows later, from OnEnable.
    if (IsActiveAndEnabled()) Follow();
}

void NetworkPlayerInfo::OnLateUpdate() {
    constexpr float aboveHead = 0.55f;
    // Switches the canvas rather than the object, as a disabled object would get no more updates
    // to bring the card back.
    _canvas->SetEnabled(PlayerCamera::Sees(Object().Position() - Up * aboveHead));
}

void NetworkPlayerInfo::Follow() {
    if (!_gameModePlayer) return;
    _following = _gameModePlayer->userInfo.Changed().Subscribe(
        [this](auto&, const std::optional<UserInfo>& info) { Show(info); });
    Show(_gameModePlayer->userInfo.Value());
}

void NetworkPlayerInfo::Show(const std::optional<UserInfo>& info) {
    // Until the info is known, the card keeps what it shows.
    if (!info) return;
    _name->SetText(info->name);
    _name->color = _defoultTextColor;
    _ratingText->SetText(std::to_string(info->rating));
    const auto& badges = DataBase::StaticData().ratingSpriteCollection;
    _ratingImage->sprite = badges ? badges->GetSpriteByRating(info->rating) : nullptr;
    _ratingImage->SetEnabled(_ratingImage->sprite != nullptr);
}
