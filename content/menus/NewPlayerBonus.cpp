/*
 * Builds a window that shows the weapons granted to a new player, and hands it to the bonus
 * manager. The cards are not made with the window but each time it opens, so they follow the
 * manager's current list.
 */
#include "content/menus/NewPlayerBonus.h"

#include "content/ui/WindowFrame.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/profile/DataBase.h"
#include "game/ui/StandardWindows.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/loadout/NewPlayerBonusManager.h"

using namespace engine;
using namespace Content;

static void ShowGranted(SceneObject& cards) {
    // Cards from an earlier opening have to go, or each weapon would be shown again beside them.
    for (SceneObject* old : cards.Children()) old->Destroy();
    for (const WeaponId& weapon : NewPlayerBonusManager::GrantedWeapons()) {
        const auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(weapon.weaponKey);
        // A granted key without an item in the weapon store gets no card, and the rest still
        // appear.
        if (!item) continue;
        SceneObject& card = AddPlate(cards, "Weapon", Placement::Sized(0, 0), Color::White.WithAlpha(0.14f)).Object();
        AddSign(card, item->sprite, Placement::Fill({12, 60, 12, 8}));
        LocalizedTextBinding::SetText(AddCardName(card), EnumName(item->key));
    }
}

UI::Window& Content::AddNewPlayerBonus() {
    const WindowFrame frame = AddWindowFrame("New Player Bonus", "Lobby.Bonus", {1160, 780});
    Label& about = AddValue(frame.body, "About", Placement::Side(Anchor::Top, 84), TextLook::Normal, Anchor::TopLeft);
    // The grid keeps 112 clear for the text, which is 84 high, and 100 for the button, which is
    // 88.
    SceneObject& cards = AddCardGrid(frame.body, Placement::Fill({0, 112, -12, 100}), {248, 168}, 4).cells;

    auto& window = frame.Add<UI::StandardWindowHotClose>([](auto& made) { made._state = ControlState::DontRotate; });
    // This runs long after the function has returned. That works because about and cards are
    // references to scene objects; a local such as frame must not be used inside.
    window.OnOpen.Subscribe(cards, [&] {
        NewPlayerBonusManager::ShowEnd(about, "Lobby.Bonus.About");
        ShowGranted(cards);
    });
    AddButton(frame.body, "Menu.Continue", Placement::At(Anchor::Bottom, {0, 0}, {400, 88}), ButtonLook::Accent)
        .clicked.Subscribe(window, [&window] { window.Close(); });
    SceneObject::Create("Bonus").Add<NewPlayerBonusManager>([&](auto& manager) { manager._window = window; });
    return window;
}
