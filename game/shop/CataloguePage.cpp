/*
 * Runs the wait for a page's catalogue and draws the states of a list card. Show starts Showing,
 * which swaps the loading space for the loaded one and calls Fill; Hide or a further Show cancels
 * a wait in progress. Cards keep their flags apart, and each setter redraws through UpdateSprites.
 */
#include "game/shop/CataloguePage.h"

#include "game/localisation/LocalizedTextBinding.h"

namespace Shop {

using namespace engine;

CancellationToken Restart(CancellationSource& source, const Component& owner) {
    // Cancelled before it is replaced; otherwise the earlier task would run on beside the new one.
    source.Cancel();
    source = CancellationSource::Linked({owner.LifetimeToken()});
    return source.Token();
}

void CataloguePage::Show() {
    Showing(Restart(_ctsShowing, *this)).Forget();
    Object().SetActive(true);
}

void CataloguePage::Hide() {
    _ctsShowing.Cancel();
    Object().SetActive(false);
}

Task<> CataloguePage::Showing(CancellationToken token) {
    if (!IsCatalogueLoaded()) {
        _loadedSpace->SetActive(false);
        _loadingSpace->SetActive(true);
        co_await WaitUntil([this] { return IsCatalogueLoaded(); }, token);
    }
    _loadedSpace->SetActive(true);
    _loadingSpace->SetActive(false);
    Fill();
}

// Takes the sprites set by the scene as the plain look, so it must run before the first
// UpdateSprites.
void CatalogueCard::Init(SpriteRef picture, const std::string& nameKey) {
    _frameUnselectSprite = _frame->sprite;
    _nameUnselectSprite = _namePanel->sprite;
    _image->sprite = std::move(picture);
    LocalizedTextBinding::SetText(_textName, nameKey);
}

void CatalogueCard::SetLock(bool locked) {
    _isLocked = locked;
    _lockIcon->SetActive(locked);
    _image->material = locked ? _saturationMaterial : nullptr;
    UpdateSprites();
}

void CatalogueCard::SetFocuse(bool focused) {
    _isFocused = focused;
    UpdateSprites();
}

void CatalogueCard::SetSelect(bool selected) {
    _isSelected = selected;
    UpdateSprites();
}

// A card that is locked and focused but not selected gets _frameSelectOffSprite and the plain name
// panel.
void CatalogueCard::UpdateSprites() {
    _frame->sprite = !_isFocused ? _frameUnselectSprite : _isLocked ? _frameSelectOffSprite : _frameSelectOnSprite;
    _namePanel->sprite = !_isSelected ? _nameUnselectSprite : _isLocked ? _nameSelectOffSprite : _nameSelectOnSprite;
}

}  // namespace Shop
