/*
 * Checks that the player card and the balance panel follow the profile. Both read the shared
 * DataBase, so the badges and the player data are put there before the widgets are added. After
 * that the test changes the data and looks at the texts, mostly without running a frame in
 * between.
 */
#include "engine/ui/WidgetKit.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/menus/lobby/PlayerInfo.h"
#include "game/profile/DataBase.h"
#include "game/profile/identity/AuthorizationManager.h"
#include "game/ui/widgets/ResourcePanel.h"
#include "tests/support/Frames.h"

using namespace engine;

TEST(PlayerCard, ShowsNameBadgeAndBalance) {
    test::Frames frames;
    const test::LogRecorder log;
    auto badges = std::make_shared<RatingSpriteCollection>();
    badges->spriteDictionary = {{7, std::make_shared<Sprite>()}};
    // Ratings from 0 to 100 get badge 7, so the 200 set further down matches no range.
    badges->InitCollections({{0, 100, 7}});
    DataBase::SetStaticData({.ratingSpriteCollection = badges});
    DataBase::SetPlayerData(std::make_unique<PlayerData>());
    PlayerProgress& progress = DataBase::PlayerData().progress;

    const WidgetKit kit{Theme{}};
    SceneObject& screen = kit.Screen("Screen").Object();
    auto& card = screen.Add<PlayerInfo>([&](PlayerInfo& info) {
        info._textNick = kit.Text(screen, "Name", "?", Placement::Fill());
        info._ratingImage = kit.Panel(screen, "Badge", Placement::Fill());
        info._changeNameButton = kit.Button(screen, "Change", "", Placement::Fill()).Object();
    });
    EXPECT_EQ(card._textNick->Text(), "") << "nobody has signed in";
    // The index is a place in the list, not a badge number: entry 0 is the one with number 7.
    EXPECT_EQ(card._ratingImage->sprite, badges->spriteDictionary[0].sprite);
    progress.playerRating = 200;  // has no badge
    frames.Run(3);
    // A lookup in each frame would have logged the missing badge during these three frames.
    EXPECT_FALSE(log.Contains("NotFoundSprite")) << "looked up in each frame";
    EXPECT_TRUE(card._changeNameButton->IsActive());
    progress.nicknameChangeCount = 0;
    // Applying the name refreshes the card at once. With no name changes left to count, the button
    // goes away too.
    AuthorizationManager::Instance().ApplySavedName("Viper");
    EXPECT_EQ(card._textNick->Text(), "Viper");
    EXPECT_FALSE(card._changeNameButton->IsActive());

    auto& balance = screen.Add<ResourcePanel>([&](ResourcePanel& panel) {
        panel._type = ResourceType::Gem;
        panel._textAmmount = kit.Text(screen, "Gems", "?", Placement::Fill());
    });
    EXPECT_EQ(balance._textAmmount->Text(), "0");
    progress.resource.Add(ResourceType::Gem, 30);
    EXPECT_EQ(balance._textAmmount->Text(), "30");
}
