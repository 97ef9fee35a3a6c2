/*
 * Ties the visible model of a weapon to its skin, its owner and its physics. Init connects it to
 * the weapon, while SetSkin loads a skin in the background; either may finish first, and
 * GiveSkinToWeapon passes the skin on once both are there. The model is shown and hidden with its
 * WeaponOwner. When dropped, the part with the rigidbody leaves the hierarchy, so it must be put
 * back or destroyed on its own.
 */
#include "game/weapons/core/models/WeaponModel.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Rigidbody.h"
#include "game/profile/DataBase.h"
#include "game/skins/WeaponSkinSetter.h"
#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/views/projectiles/ProjectileSkin.h"
#include "game/weapons/views/thirdperson/ChainsawChainMotion.h"

using namespace engine;

void WeaponModel::Init(Weapon& weapon) {
    _weapon = weapon;
    if (weapon.Key() == WeaponKey::Chainsaw) Object().GetOrAdd<ChainsawChainMotion>().Init(*this, weapon);
    if (WeaponProjectileSkin::Supports(weapon.Key())) {
        _projectileSkin = weapon.Object().GetOrAdd<WeaponProjectileSkin>();
        _projectileSkin->Init(weapon);
    }
    // A skin that arrived before the weapon was known went only to the setters, so the weapon gets
    // it now.
    if (_skinData) GiveSkinToWeapon();
    if (auto owner = _weapon.As<WeaponOwner>()) {
        owner->OnSwitchActiveEvent.Subscribe(*this, [this](bool enabled) { OnSwitchActiveHandler(enabled); });
    }
}

void WeaponModel::SetSkin(const IWeaponId& id) {
    _skinLoadCts.Cancel();
    // Each request has its own token, which ends with the next request or with this object.
    _skinLoadCts = CancellationSource::Linked({LifetimeToken()});
    LoadSkin(id, _skinLoadCts.Token()).Forget();
}

Task<> WeaponModel::LoadSkin(IWeaponId id, CancellationToken token) {
    AddrUsageHandle<WeaponSkinData> skin;
    if (auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(KeyOf(id))) {
        skin = co_await item->GetSkinAsync(id);
    }
    // A slow older load may finish after a newer request. Stopping here keeps it from overwriting
    // the newer skin.
    if (token.IsCancelled()) co_return;
    // On failure the model keeps the skin it had.
    if (!skin) {
        Log::Error("Failed to load skin '{}'", ToString(id));
        co_return;
    }
    _skinData = skin;
    for (auto& setter : _skinSetters) setter->SetSkin(*skin);
    GiveSkinToWeapon();
}

void WeaponModel::GiveSkinToWeapon() {
    if (_projectileSkin) _projectileSkin->SetSkin(_skinData);
    if (!_weapon) return;
    _weapon->SetRoomSkinKey(_skinData->key);
    _weapon->SetSkinData(_skinData);
}

void WeaponModel::OnSwitchActiveHandler(bool enabled) {
    Object().SetActive(enabled);
    OnSwitchActiveEvent.Raise(enabled);
    OnSwitchEnableModelEvent.Raise(*this, enabled);
}

void WeaponModel::SetActiveDrop(bool enabled) {
    // Repeating the same state does nothing, so a dropped part is not spun again and a held one is
    // not reset. Without a rigidbody only the flag changes.
    if (std::exchange(_isDroped, enabled) == enabled || !_rigidbody) return;
    SceneObject& part = _rigidbody->Object();
    _rigidbody->SetKinematic(!enabled);
    if (enabled) {
        // Detached, so the part no longer follows the hand and falls on its own.
        part.SetParent(nullptr);
    } else {
        part.SetParent(_container.Get(), false);
        // The part may lie anywhere by now, so its pose and scale are reset to sit in the
        // container as before.
        part.SetLocalPose(Zero, Identity);
        part.SetLocalScale(One);
    }
    // A held weapon moves in every frame, which the simulation need not follow.
    _rigidbody->SetEnabled(enabled);
    if (enabled) _rigidbody->SetAngularVelocity(part.Forward() * 2.f);  // else rifles stand on their magazine
}

void WeaponModel::SwitchColliders(bool enabled) {
    if (!_colliders) {
        _colliders = Object().GetAllInChildren<Collider>(true);
        // The list is made once, at the first call, and leaves out colliders that are disabled
        // then, so switching on later does not enable them. Colliders added afterwards are not
        // included.
        std::erase_if(*_colliders, [](auto& collider) { return !collider->IsEnabled(); });
    }
    for (auto& collider : *_colliders) {
        // The list is kept between calls, and a collider may have been destroyed since.
        if (collider) collider->SetEnabled(enabled);
    }
}

void WeaponModel::Destroy() {
    // No skin may arrive in the time the model has left.
    _skinLoadCts.Cancel();
    // The model lasts to the end of the frame, and must not take its successor's place when the weapon is shown.
    if (auto owner = _weapon.As<WeaponOwner>()) owner->OnSwitchActiveEvent.Unsubscribe(*this);
    Object().Destroy();
    // Destroyed separately, since a dropped part is not a child of this object.
    if (_rigidbody) _rigidbody->Object().Destroy();
}

void WeaponModel::OnDestroy() {
    _skinLoadCts.Cancel();
    // Gives up this model's hold on the skin data.
    _skinData.reset();
    // A dropped part is no longer a child, and would stay on the map after its holder has left.
    if (_rigidbody) _rigidbody->Object().Destroy();
}

bool WeaponModel::OnAnimationEvent(std::string_view name, const AnimationArgument& argument) {
    if (name != "A_PlayAudio") return false;
    // The event must carry a string with the key of the sound; std::get throws for another type.
    PlayAudio(std::get<std::string>(argument));
    return true;
}
