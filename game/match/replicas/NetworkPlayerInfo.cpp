#include "game/match/replicas/NetworkPlayerInfo.h"

#include "engine/physics/Physics.h"
#include "engine/render/Occluder.h"
#include "engine/render/cameras/Camera.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/profile/DataBase.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

static bool IsInSight(const Vector3& place) {
    const Ref<Camera> camera = Camera::Main();
    if (!camera) return false;
    const Vector3& eye = camera->Object().Position();
    if (glm::dot(place - eye, camera->Object().Forward()) <= 0) return false;
    return !Occluder::IsBetween(eye, place) &&
           !Physics::Linecast(eye, place, WeaponSpace::Expandings::CombatEnvironmentMask());
}

void NetworkPlayerInfo::Init(GameModePlayer& player) {
    _following.End();
    _gameModePlayer = player;
    if (IsActiveAndEnabled()) Follow();
}

void NetworkPlayerInfo::OnLateUpdate() {
    constexpr float aboveHead = 0.7f;
    _canvas->SetEnabled(IsInSight(Object().Position() - Up * aboveHead));
}

void NetworkPlayerInfo::Follow() {
    if (!_gameModePlayer) return;
    _following = _gameModePlayer->userInfo.Changed().Subscribe(
        [this](auto&, const std::optional<UserInfo>& info) { Show(info); });
    Show(_gameModePlayer->userInfo.Value());
}

void NetworkPlayerInfo::Show(const std::optional<UserInfo>& info) {
    if (!info) return;
    _name->SetText(info->name);
    _name->color = _defoultTextColor;
    _ratingText->SetText(std::to_string(info->rating));
    const auto& badges = DataBase::StaticData().ratingSpriteCollection;
    _ratingImage->sprite = badges ? badges->GetSpriteByRating(info->rating) : nullptr;
    _ratingImage->SetEnabled(_ratingImage->sprite != nullptr);
}
