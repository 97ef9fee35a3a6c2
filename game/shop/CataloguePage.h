// Base classes of the weapon and character pages: a page that waits for its catalogue to load, and a list card.
#pragma once

#include "engine/tasks/Task.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/PushButton.h"

namespace Shop {

class CataloguePage : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _loadedSpace;
    engine::Ref<engine::SceneObject> _loadingSpace;

    void SetActive(bool enabled) { enabled ? Show() : Hide(); }
    virtual void Show();
    void Hide();

protected:
    virtual bool IsCatalogueLoaded() const = 0;
    /// Called on every Show, once the catalogue has loaded. The page's object may still be inactive.
    virtual void Fill() = 0;

private:
    engine::Task<> Showing(engine::CancellationToken token);

    engine::CancellationSource _ctsShowing;
};

/// A framed picture above a name panel. Both can be highlighted, in a different colour while the item is locked.
class CatalogueCard : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _button;
    engine::Ref<engine::Picture> _image;
    engine::Ref<engine::SceneObject> _lockIcon;
    engine::MaterialRef _saturationMaterial;
    engine::Ref<engine::Picture> _frame;
    engine::SpriteRef _frameSelectOffSprite, _frameSelectOnSprite;
    engine::Ref<engine::Label> _textName;
    engine::Ref<engine::Picture> _namePanel;
    engine::SpriteRef _nameSelectOffSprite, _nameSelectOnSprite;

    void SetLock(bool locked);
    /// Highlights the frame.
    void SetFocuse(bool focused);
    /// Highlights the name panel.
    void SetSelect(bool selected);

protected:
    void Init(engine::SpriteRef picture, const std::string& nameKey);

private:
    void UpdateSprites();

    engine::SpriteRef _frameUnselectSprite, _nameUnselectSprite;
    bool _isLocked = false;
    bool _isFocused = false;
    bool _isSelected = false;
};

/// Cancels the source, replaces it with one linked to the owner's lifetime, and returns the new token.
engine::CancellationToken Restart(engine::CancellationSource& source, const engine::Component& owner);

template <class T>
void DestroyAll(std::vector<engine::Ref<T>>& components) {
    for (const engine::Ref<T>& component : components) component->Object().Destroy();
    components.clear();
}

}  // namespace Shop
