// One slot of the weapon panel. The selected one is larger, and its weapon hops when it is drawn.
#pragma once

#include "engine/math/Curve.h"
#include "engine/ui/Label.h"
#include "engine/ui/events/PointerEvent.h"
#include "game/hud/loadout/ItemCell.h"
#include "game/weapons/core/WeaponsController.h"

class CooldownBar;

class WeaponsPanelCell : public ItemCell, public engine::PointerClickHandler {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _bgImage;
    engine::Ref<engine::Label> _numberText;  ///< optional
    engine::Ref<CooldownBar> _cooldownBar;   ///< of the weapon's ability
    engine::Ref<engine::Canvas> _cellCanvas;
    engine::SpriteRef _selectionSprite;
    engine::Color _selectionColor;
    engine::Curve _itemMovementCurve;  ///< normalised height over normalised time
    float _selectScale = 1.1f;
    int32_t _bouncingHeight = 25;
    float _bouncingTime = 0.2f;
    float _emptyAlpha = 0.3f;  ///< of the weapon's picture, without any ammunition

    void Init(int index, const WeaponsController::WeaponContainer& weaponContainer);
    int Index() const { return _index; }
    const WeaponsController::WeaponContainer& Item() const { return _item; }

    void Select();
    void Unselect();

    engine::Event<int> OnClickEvent;

    /// Null for a weapon without an ability.
    static DisplayCooldown* AbilityCooldown(WeaponOwner* weapon);

    void OnPointerClick(engine::PointerEvent&) override { OnClickEvent.Raise(_index); }
    void OnDisable() override;

private:
    void FollowAmmo();
    engine::Routine Bounce();
    void SetScale(float scale);

    int _index = 0;
    WeaponsController::WeaponContainer _item;
    engine::Vector2 _startSize{0};
    engine::Vector2 _startPos{0};  ///< of the weapon's picture
    engine::SpriteRef _defaultSprite;
    engine::Color _defaultColor;
};
