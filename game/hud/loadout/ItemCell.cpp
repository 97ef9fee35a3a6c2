/*
 * Shows a weapon's default sprite at once and swaps in the current skin's when it has loaded.
 */
#include "game/hud/loadout/ItemCell.h"

#include "game/weapons/core/WeaponItem.h"

using namespace engine;

void ItemCell::ShowPicture(std::shared_ptr<WeaponItem> item) {
    _ctaLoadImage.Cancel();
    // Linked to the cell's lifetime, so a late skin is dropped both after a newer call and after
    // the cell is gone.
    _ctaLoadImage = CancellationSource::Linked({LifetimeToken()});
    SetSprite(item ? item->sprite : nullptr);
    if (item) LoadSkin(std::move(item), _ctaLoadImage.Token()).Forget();
}

Task<> ItemCell::LoadSkin(std::shared_ptr<WeaponItem> item, CancellationToken token) {
    const auto skin = co_await item->GetCurrentSkinAsync();
    if (!skin || token.IsCancelled()) co_return;
    SetSprite(skin->sprite);
    OnSkinShown(*skin);
}

void ItemCell::SetSprite(SpriteRef sprite) {
    _itemImage->Object().SetActive(sprite != nullptr);
    _itemImage->sprite = std::move(sprite);
}
