/*
 * Plays the choice of weapons and the weapon panel with taps and keys, and checks what the game
 * gets from them. SetterStartWeaponSet opens the selector and holds the player's controls, the
 * player picks a weapon slot by slot, and closing the window hands the whole list to
 * OnSelectWeaponsEvent and frees the controls. The fixture keeps the latest list in chosen, so an
 * empty one after a clear means that nothing was handed over. The panel tests share the base class
 * but load just the panel.
 */
#include "content/hud/LoadoutWindow.h"
#include "content/hud/WeaponPanel.h"
#include "game/hud/MenuKeys.h"
#include "game/hud/loadout/ChangeWeaponButton.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/hud/loadout/WeaponInfoPanel.h"
#include "game/hud/loadout/WeaponSelectorWindow.h"
#include "game/profile/SaveLoadData.h"
#include "game/weapons/core/loadout/SetterStartWeaponSet.h"
#include "game/weapons/core/loadout/WeaponSelector.h"
#include "tests/game/support/HudTest.h"

namespace engine::test {
namespace {

using testing::ElementsAre;
using enum WeaponKey;

class LoadoutTest : public HudTest {
protected:
    LoadoutTest() {
        Load([this](SceneObject&) {
            selector = Content::AddLoadoutWindow();
            // The setter sits on the selector's own object, so both come and go with the same
            // scene.
            setter = selector->Object().Add<SetterStartWeaponSet>();
        });
        WeaponSelector::OnSelectWeaponsEvent().SubscribeForever([this](const auto& weapons) { chosen = weapons; });
    }

    bool IsOpen() const { return selector->_windowSelector->IsActive(); }

    Ref<WeaponSelector> selector;
    Ref<SetterStartWeaponSet> setter;
    std::vector<WeaponId> chosen;
};

TEST_F(LoadoutTest, HoldsThePlayerUntilTheChoiceIsConfirmed) {
    // Neither value is touched by a tap on it later: Molotov must come through from the settings,
    // and the Uzi must bring its selected skin.
    DataBase::PlayerData().settings.loadout.utility = Molotov;
    DataBase::PlayerData().progress.weaponSelectStorage.SetSelectSkin({Uzi, "Gold"});
    setter->ShowWeaponSelector();
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::DontMoveAndRotate);

    // Asking again, pressing Escape and tapping the corner must all fail to get the player out of
    // the first choice.
    selector->StartSelectingWeapons(true);  // as the button between two rounds does
    PressEscape();
    Finger(frames).Tap(Vector2(5, 5));
    ASSERT_TRUE(IsOpen());

    // Taken before the tap, because the next slot's weapons replace this button.
    const Vector2 place = Finger::CenterOf(*Widget("M16"));
    Tap("M16");
    Finger(frames).Tap(place);  // the window has moved on to the second slot, for which a double tap chooses nothing
    for (const char* weapon : {"Uzi", "Scythe"}) Tap(weapon);  // the second is where "M16" was
    // The pick is saved at once, but the game hears of it after the confirmation.
    EXPECT_EQ(SaveLoadData::LoadSettings().loadout.secondary, Uzi);
    EXPECT_TRUE(chosen.empty());

    Tap("Hud.Loadout.Confirm");
    // One weapon for each slot, in slot order. Molotov was never tapped, and Gold comes from the
    // skin selected above.
    EXPECT_THAT(chosen, ElementsAre(WeaponId{M16, "Standard"}, WeaponId{Uzi, "Gold"}, WeaponId{Scythe, "Standard"},
                                    WeaponId{Molotov, "Standard"}));
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::Free);

    chosen.clear();
    setter->ShowWeaponSelector();
    // With nothing tapped this time, the earlier picks still fill all four slots.
    Press({.tab = {}, .chat = true});  // Enter
    EXPECT_EQ(chosen.size(), 4u);
    EXPECT_FALSE(IsOpen());
}

TEST_F(LoadoutTest, OpensAndClosesByItsKey) {
    setter->ShowWeaponSelector();
    Press({.tab = {}, .changeWeapon = true});
    EXPECT_TRUE(IsOpen()) << "the first choice takes a confirmation";
    Tap("Hud.Loadout.Confirm");

    // Created inactive, so that both components are in place before the object comes to life.
    SceneObject& button = SceneObject::CreateInactive("Change Weapons");
    button.Add<PushButton>();
    button.Add<ChangeWeaponButton>();
    button.SetActive(true);
    // After the first choice the key works as a toggle. Opening hands over nothing, closing hands
    // over the weapons as they stand.
    for (bool opens : {true, false, true, false}) {
        chosen.clear();
        Press({.tab = {}, .changeWeapon = true});
        EXPECT_EQ(IsOpen(), opens);
        EXPECT_EQ(chosen.empty(), opens) << "the weapons are handed over";
    }

    Press({.tab = {}, .changeWeapon = true});
    // While the player types, Escape belongs to the chat and must not reach the window.
    MenuKeys::SetTyping(true);
    PressEscape();
    EXPECT_TRUE(IsOpen()) << "it is below the chat";
}

TEST_F(LoadoutTest, LeavesThePlayerFreeWhenASlotHasNothingOnOffer) {
    setter->_type = WeaponSetType::Customizable;
    // Three weapons for four slots: nothing is left for the utility slot. Opening the window would
    // hold the player at a choice that cannot be completed, so the setter logs the problem and
    // does not take the controls.
    setter->_customizeSet = DataBase::StaticData().weaponStorege->GetWeaponSet({SCAR, P226, Knife});
    setter->ShowWeaponSelector();
    EXPECT_TRUE(log.Contains("Weapon set is incomplete"));
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::Free);
}

TEST_F(LoadoutTest, LendsAWeaponForASlotInWhichThePlayerOwnsNone) {
    // The player owns a main weapon and a melee weapon. For the two other slots the first weapon
    // in the storage is lent with its standard skin.
    DataBase::PlayerData().progress.weaponUnlockedStorage.weaponSkins = {{M16, {"Standard"}}, {Scythe, {"Standard"}}};
    setter->_type = WeaponSetType::Save;
    setter->ShowWeaponSelector();
    Tap("Hud.Loadout.Confirm");
    const WeaponSet& all = DataBase::StaticData().weaponStorege->Weapons();
    EXPECT_THAT(chosen, ElementsAre(WeaponId{M16, "Standard"}, WeaponId{all.secondary.front()->key, "Standard"},
                                    WeaponId{Scythe, "Standard"}, WeaponId{all.utility.front()->key, "Standard"}));
}

TEST_F(LoadoutTest, TakesNothingBackFromTheControllerOfALaterScene) {
    setter->ShowWeaponSelector();
    // Without its handlers the completion cannot end the hold, so the setter is destroyed while
    // the player is still held.
    selector->_windowSelector->OnWeaponsSelectionCompleted.Clear();
    auto& later = SceneObject::Create("Later Controls").Add<ShooterStateController>();
    // One DontMove and two DontRotate read together as DontMoveAndRotate. The setter took its hold
    // in another controller, so its end must leave these alone.
    for (int i = 0; i < 3; ++i) later.EnableState(i == 0 ? ControlState::DontMove : ControlState::DontRotate);
    setter->Destroy();
    frames.Run(1);
    EXPECT_EQ(later.State(), ControlState::DontMoveAndRotate);
}

using WeaponPanelTest = HudTest;

TEST_F(WeaponPanelTest, SwitchesByWheelKeysAndTaps) {
    Load([](SceneObject& screen) { Content::AddWeaponPanel(screen); });
    std::vector<int> slots;
    SwitchWeaponsPanel::OnSwitchWeapon().SubscribeForever([&](int slot) { slots.push_back(slot); });
    SwitchWeaponsPanel& panel = *SwitchWeaponsPanel::Instance();
    panel.SetNewWeapons({{{SCAR, "Standard"}, {}}, {{P226, "Standard"}, {}}, {{Knife, "Standard"}, {}}});

    // Sends one input record. The member pointer names the key to press, and null presses none.
    const auto input = [&](float scroll, bool InputWeapons::* key = nullptr) {
        InputWeapons record;
        record.scroll = scroll;
        if (key) record.*key = true;
        panel.UpdateInput(record);
    };
    input(1);
    input(-1);
    input(0, &InputWeapons::weapon1);  // is selected already
    input(0, &InputWeapons::weapon4);  // does not exist
    input(0, &InputWeapons::weapon3);
    Tap("Weapon 2");
    // Setting the weapons reports slot 0. Scrolling by 1 goes backwards and wraps round to 2,
    // scrolling by -1 returns to 0, the first and fourth keys report nothing, the third gives 2
    // and the tap gives 1.
    EXPECT_THAT(slots, ElementsAre(0, 2, 0, 2, 1));
    // The selected slot is drawn wider than the others.
    EXPECT_GT(Widget("Weapon 2")->Get<Rectangle>()->Width(), Widget("Weapon 3")->Get<Rectangle>()->Width());
}

TEST_F(WeaponPanelTest, CountsAmmunition) {
    Ref<WeaponInfoPanel> info;
    Load([&](SceneObject& screen) { info = Content::AddWeaponPanel(screen)._infoPanel; });
    // Puts text and colour into one string for comparison. A colour other than white counts as
    // red.
    const auto shown = [](const Label& label) { return label.Text() + (label.color == Color::White ? "" : " red"); };
    const struct {
        int magazine, reserve;
        bool isInfinite;
        const char* expected;
    } cases[] = {
        {30, 90, false, "30 / 90"},
        {0, 5, false, "0 red / 5"},
        {7, 21, true, "7 / <sprite name=Infinity>"},
        {1, 0, true, "<sprite name=Infinity> / <sprite name=Infinity> red"},
    };
    for (const auto& one : cases) {
        Ammo ammo;
        ammo.Set(one.magazine, one.reserve);
        ammo.SetActiveInfinite(one.isInfinite);
        info->UpdateWarheads(ammo);
        EXPECT_EQ(shown(*info->_main) + " / " + shown(*info->_reserve), one.expected);
    }
}

}  // namespace
}  // namespace engine::test
