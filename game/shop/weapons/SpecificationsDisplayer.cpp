/*
 * Shows the stat rows that Collect returns for a weapon. Display remembers the key, so that
 * RefreshLanguage can fill the rows again after a language change or when the component is
 * enabled. Rows are created as needed and reused, and surplus ones are hidden.
 */
#include "game/shop/weapons/SpecificationsDisplayer.h"

#include "game/profile/DataBase.h"
#include "game/shop/weapons/ShopWeaponSpecifications.h"
#include "game/weapons/core/WeaponStorege.h"

using namespace engine;

void SpecificationsItem::Set(const SpecificationsItemData& data) {
    _name->SetText(data.name);
    _value->SetText(data.value);
    Rectangle& row = Rectangle::Of(Object());
    // Measured once, before the row is first stretched; otherwise a row could not shrink again
    // after a long name.
    if (_minimumHeight == 0) _minimumHeight = row.Height();
    // The font size decides how the name wraps, so it must be settled before the heights are
    // measured.
    FitName();
    const auto heightOf = [](const Label& label) { return label.PreferredSize(label.Rect().Width()).y; };
    row.SetHeight(std::max({_minimumHeight, heightOf(*_name), heightOf(*_value)}));
    Layout::MarkChanged(Object());
}

/// Picks the largest font size that needs no more lines than the minimum size.
void SpecificationsItem::FitName() {
    const auto linesAt = [this](float size) {
        _name->SetFontSize(size);
        return _name->LineCount();
    };
    float low = _name->Style().minSize, high = _name->Style().maxSize;
    const int fewest = linesAt(low);
    if (linesAt(high) <= fewest) return;
    // Low always keeps the fewest lines and high never does. A range of 10 to 20 takes eight
    // halvings to get within 0.05.
    while (high - low > 0.05f) {
        const float middle = (low + high) / 2;
        (linesAt(middle) > fewest ? high : low) = middle;
    }
    // The last size tried may have been too large.
    _name->SetFontSize(low);
}

void SpecificationsDisplayer::OnCreate() {
    _languageSubscription = LocalizationSubscription::Subscribe(*this, &SpecificationsDisplayer::RefreshLanguage);
}

void SpecificationsDisplayer::RefreshLanguage() {
    if (_weaponKey != WeaponKey::None) Display(_weaponKey);
}

void SpecificationsDisplayer::Display(WeaponKey key) {
    _weaponKey = key;
    const auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(key);
    WeaponSpecificationsData rows;
    if (item && item->weaponData) rows = Shop::ShopWeaponSpecifications::Collect(key, *item->weaponData);
    while (_items.size() < rows.size()) {
        _items.push_back(_specificationsItemPrefab->Instantiate(_itemsContainer.Get()).Get<SpecificationsItem>());
    }
    for (size_t i = 0; i < _items.size(); ++i) {
        _items[i]->Object().SetActive(i < rows.size());
        if (i < rows.size()) _items[i]->Set(rows[i]);
    }
}
