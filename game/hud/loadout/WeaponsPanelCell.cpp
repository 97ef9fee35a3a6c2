/*
 * Ties one slot of the panel to a weapon container and switches its look between selected and
 * unselected. Init records the size, picture position, sprite and colour the scene gave the cell;
 * selecting changes them and unselecting puts them back, so Init has to come first. The
 * ammunition's update event dims the picture separately from the selection.
 */
#include "game/hud/loadout/WeaponsPanelCell.h"

#include "game/hud/vitals/CooldownBar.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/kinds/melee/Ability.h"
#include "game/weapons/kinds/melee/Melee.h"

using namespace engine;

// Casting a null weapon gives null as well, so an empty container ends up with no cooldown.
DisplayCooldown* WeaponsPanelCell::AbilityCooldown(WeaponOwner* weapon) {
    auto* able = dynamic_cast<WeaponSpace::IHaveAbility*>(weapon);
    return able ? able->Ability().DisplayCooldown() : nullptr;
}

void WeaponsPanelCell::Init(int index, const WeaponsController::WeaponContainer& weaponContainer) {
    _index = index;
    _item = weaponContainer;
    if (_numberText) _numberText->SetText(std::to_string(index + 1));
    ShowPicture(DataBase::StaticData().weaponStorege->GetWeaponItem(_item.id.weaponKey));

    _startSize = Rectangle::Of(Object()).Size();
    _startPos = _itemImage->Rect().AnchoredPosition();
    _defaultSprite = _bgImage->sprite;
    _defaultColor = _bgImage->color;
    // Odd cells have their background mirrored vertically: index 0 stays upright, index 1 is
    // flipped.
    _bgImage->Object().SetLocalScale({1, index % 2 ? -1 : 1, 1});
    _cooldownBar->SetDisplayCooldown(AbilityCooldown(_item.weapon.Get()));
    FollowAmmo();
}

void WeaponsPanelCell::FollowAmmo() {
    // A saw's fuel comes back by itself, which shows only once the saw is drawn again.
    const auto loaded = _item.weapon.As<IHaveAmmo>();
    if (!loaded || _item.weapon.As<WeaponSpace::Melee>()) return;
    const auto show = [this](const Ammo& ammo) {
        // The reserve counts too: 0 loaded with 5 in reserve stays opaque, and 0 with 0 drops to
        // _emptyAlpha.
        _itemImage->color.a = ammo.Value() + ammo.Reserve() > 0 ? 1 : _emptyAlpha;
    };
    loaded->Ammo().OnUpdate.Subscribe(*this, show);
    show(loaded->Ammo());
}

void WeaponsPanelCell::Select() {
    // A hop still running from an earlier selection would go on moving the picture beside the new
    // one.
    StopAllRoutines();
    _bgImage->sprite = _selectionSprite;
    _bgImage->color = _selectionColor;
    _cellCanvas->SetSortingOrder(2);
    SetScale(_selectScale);
    if (Object().IsActiveInHierarchy()) StartRoutine(Bounce());
}

void WeaponsPanelCell::Unselect() {
    StopAllRoutines();
    _bgImage->sprite = _defaultSprite;
    _bgImage->color = _defaultColor;
    _cellCanvas->SetSortingOrder(1);
    SetScale(1);
    _itemImage->Rect().SetAnchoredPosition(_startPos);
}

void WeaponsPanelCell::SetScale(float scale) {
    Rectangle::Of(Object()).SetSize(_startSize * scale);
    _itemImage->Object().SetLocalScale(Vector3(scale));
}

Routine WeaponsPanelCell::Bounce() {
    // At 0.05 s a frame and a _bouncingTime of 0.2, t grows by 0.25, so the hop takes four frames.
    for (float t = 0; t < 1; t += Time::Delta() / _bouncingTime) {
        const float height = float(_bouncingHeight) * _itemMovementCurve.Evaluate(t);
        _itemImage->Rect().SetAnchoredPosition(_startPos + Vector2(0, height));
        co_yield {};
    }
    // The loop ends without evaluating the curve at 1, so the resting position is set outright.
    _itemImage->Rect().SetAnchoredPosition(_startPos);
}

// A hop cut short by the disabling would leave the picture off its place.
void WeaponsPanelCell::OnDisable() {
    if (_itemImage) _itemImage->Rect().SetAnchoredPosition(_startPos);
}
