/*
 * Turns each announced kill into a line in a stack, which stays for its lifetime, shrinks away and
 * destroys itself. While enabled, the feed listens to KillManager; one Send resolves ids into
 * names, sprites and the local player's part, and the other clones the template, fills the clone
 * and rebuilds the stack. From then on the line runs alone in its Live routine, and the feed keeps
 * no reference to it.
 */
#include "game/hud/kills/KillFeed.h"

#include "engine/ui/CanvasGroup.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"

using namespace engine;

static void ShowIcon(Picture& picture, SpriteRef sprite) {
    // The null test comes before the move, which may leave the parameter empty.
    picture.Object().SetActive(sprite != nullptr);
    picture.sprite = std::move(sprite);
}

void KillFeedMesage::Init(const KillFeedMesageData& data, float spacing) {
    _killerText->SetText(data.KillerName);
    _deadText->SetText(data.DdeadName);
    ShowIcon(*_weapon, data.WeaponSprite);
    ShowIcon(*_type, data.TypeSprite);
    _frame->color = _frameDefault;
    if (data.Type == KillType::Kill) _frame->color = _frameYouKill;
    if (data.Type == KillType::Die) _frame->color = _frameYouDie;
    StartRoutine(Live(spacing));
}

Routine KillFeedMesage::Live(float spacing) {
    co_yield RoutineWait::Seconds(_lifeTime);
    Rectangle& line = Rectangle::Of(Object());
    CanvasGroup& group = Object().GetOrAdd<CanvasGroup>();
    const float height = line.Height();
    // With a height of 40 and a spacing of 10, the line is 15 high at half time and near -10 at
    // the end, which cancels the gap beside it. The alpha is multiplied again on each frame, so
    // the line fades faster than it closes.
    for (float t = 0; t < 1; t += Time::Delta() / _disappearanceTime) {
        line.SetHeight(Lerp(height, -spacing, t));  // so that the gap closes as well
        group.alpha *= 1 - t;
        co_yield {};
    }
    Object().Destroy();
}

void KillFeed::OnEnable() {
    _killed = KillManager::OnPlayerKilledPlayer().Subscribe([this](const PlayerKilledPlayerInfo& kill) { Send(kill); });
}

void KillFeed::Send(const PlayerKilledPlayerInfo& killInfo) {
    using enum KillFeedMesage::KillType;
    const ClientId me = MultiplayerManager::GetMyNetworkID();
    KillFeedMesage::KillFeedMesageData data;
    if (killInfo.killerId == me) data.Type = Kill;
    // Checked last, so that killing oneself counts as a death; the killer's name then stays empty.
    if (killInfo.deadId == me) data.Type = Die;
    if (killInfo.killerId != killInfo.deadId)
        data.KillerName = MultiplayerManager::GetNameByNetworkID(killInfo.killerId);
    data.DdeadName = MultiplayerManager::GetNameByNetworkID(killInfo.deadId);
    data.TypeSprite = GetDamageTypeSprite(killInfo.damageType);
    if (killInfo.weaponKey != WeaponKey::None) {
        const auto weapon = DataBase::StaticData().weaponStorege->GetWeaponItem(killInfo.weaponKey);
        if (weapon) data.WeaponSprite = weapon->killFeedSprite;
    }
    Send(data);
}

void KillFeed::Send(const KillFeedMesage::KillFeedMesageData& data) {
    SceneObject& stack = _messageContainerLayoutGroup->Object();
    _killFeedMesageTemplate->Instantiate(&stack).Get<KillFeedMesage>()->Init(data,
                                                                             _messageContainerLayoutGroup->spacing);
    Layout::RebuildNow(stack);
}

SpriteRef KillFeed::GetDamageTypeSprite(DamageType type) const {
    if (const auto icon = _damageTypeIcons.find(type); icon != _damageTypeIcons.end()) return icon->second;
    // Default may go without an icon; the null then hides the picture.
    if (type != DamageType::Default) Log::Warning("The damage icon is not assigned to Type {}", EnumName(type));
    return nullptr;
}
