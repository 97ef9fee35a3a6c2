// The base of cells that show a weapon: first its default picture, then the selected skin's.
#pragma once

#include "engine/tasks/Task.h"
#include "engine/ui/Picture.h"

struct WeaponItem;
struct WeaponSkinData;

class ItemCell : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _itemImage;

protected:
    ItemCell() = default;

    /// A skin that is still loading for an earlier weapon is never shown.
    void ShowPicture(std::shared_ptr<WeaponItem> item);
    virtual void OnSkinShown(const WeaponSkinData& /*skin*/) {}

private:
    engine::Task<> LoadSkin(std::shared_ptr<WeaponItem> item, engine::CancellationToken token);
    void SetSprite(engine::SpriteRef sprite);

    engine::CancellationSource _ctaLoadImage;
};
