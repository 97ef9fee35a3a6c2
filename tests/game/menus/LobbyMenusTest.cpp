/*
 * Opens lobby windows on a player's saved progress and checks what they show and change. A locked
 * mode gives a hint instead of a match request. The new player bonus lends weapons for a limited
 * time and afterwards takes back those the player has not come to own.
 */
#include "content/menus/ModeLauncher.h"
#include "content/menus/NewPlayerBonus.h"
#include "game/profile/records/CustomValues.h"
#include "game/weapons/core/loadout/NewPlayerBonusManager.h"
#include "tests/game/support/HudTest.h"

namespace engine::test {
namespace {

class LobbyMenusTest : public HudTest {
protected:
    /// Whether the bonus is announced.
    bool EnterLobby() {
        Ref<UI::Window> window;
        Load([&](SceneObject&) { window = Content::AddNewPlayerBonus(); });
        return window->IsActive();
    }

    PlayerProgress& progress = DataBase::PlayerData().progress;
    WeaponUnlockedStorageData& owned = progress.weaponUnlockedStorage;
};

TEST_F(LobbyMenusTest, ALockedModeShowsItsHintAndAsksForNoMatch) {
    progress.gameModeLock.game1vs1Locked = true;
    Ref<UI::Window> window;
    Load([&](SceneObject&) { window = Content::AddModeLauncher(); });
    window->Open();
    const SceneObject& face = *Widget("Lobby.Duel")->Find("Face");
    Tap("Lobby.Duel");
    Wait(2);
    // The face is scaled away while the hint shows, and is back about four seconds after the tap.
    EXPECT_EQ(face.LocalScale().x, 0);
    Wait(2.2);
    EXPECT_EQ(face.LocalScale().x, 1);
    EXPECT_FALSE(log.Contains("RequestMatch"));

    progress.gameModeLock.TryUnlockAfterDeathmatch();
    // Opened again so that the window takes up the new lock state.
    window->Close();
    window->Open();
    Tap("Lobby.Duel");
    EXPECT_TRUE(log.Contains("RequestMatch"));  // there is no app to ask
}

TEST_F(LobbyMenusTest, LendsWeaponsOnceAndTakesBackWhatWasNotBought) {
    // Without this entry the player counts as one who has never had the bonus.
    progress.simpleStorage.Remove(NewPlayerBonusManager::STORAGE_KEY);
    EXPECT_TRUE(EnterLobby());
    EXPECT_EQ(NewPlayerBonusManager::GrantedWeapons().size(), 7u);
    // Uzi becomes the player's own during the loan, so it must outlast it.
    owned.AddSkin({WeaponKey::Uzi, "Standard"});

    frames.Skip(23 * 3600);
    EXPECT_FALSE(EnterLobby());
    EXPECT_TRUE(owned.HaveWeapon(WeaponKey::M16));

    // 25 hours in all, past the end of the loan, which still held after 23.
    frames.Skip(2 * 3600);
    // The second visit shows that the bonus is not lent anew once it has run out.
    for (int visit = 0; visit < 2; ++visit) {
        EXPECT_FALSE(EnterLobby());
        EXPECT_FALSE(owned.HaveWeapon(WeaponKey::M16));
        EXPECT_FALSE(progress.weaponSelectStorage.HasSkin(WeaponKey::M16));
        EXPECT_TRUE(owned.HaveWeapon(WeaponKey::Uzi));
    }
}

TEST_F(LobbyMenusTest, TurnsTheUnlockOfOlderBuildsIntoSingleGrants) {
    // A loan with an hour still to run, stored next to the blanket unlock below. Entering must
    // keep the lent weapons, such as Scythe, without leaving every standard weapon open.
    const NewPlayerBonusData running{DateTimeUts::Now() + std::chrono::hours(1), true};
    progress.simpleStorage.Set(NewPlayerBonusManager::STORAGE_KEY, running);
    owned.AddStandardWeaponsUnlock(NewPlayerBonusManager::UNLOCK_WEAPONS_KEY);
    EXPECT_FALSE(EnterLobby());
    EXPECT_TRUE(owned.HaveWeapon(WeaponKey::Scythe));
    EXPECT_FALSE(owned.HaveWeapon(WeaponKey::RPG));
}

}  // namespace
}  // namespace engine::test
