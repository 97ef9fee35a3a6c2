/*
 * Plays one session over HTTP: log in, load the profile, change it, flush it and inspect the last
 * request. The login has to come first, since the storage asks the session for the player's id.
 */
#include "game/profile/DataBase.h"
#include "game/profile/SaveLoadData.h"
#include "game/profile/saving/DatabaseSaveStorage.h"
#include "game/profile/saving/PlayerSaveService.h"
#include "game/profile/saving/SaveDatabaseApi.h"
#include "tests/game/profile/identity/SessionFixture.h"

using namespace testing;

namespace {

struct SaveOverHttpTest : SessionFixture {};

TEST_F(SaveOverHttpTest, AProfileComesFromTheServerAndGoesBackUnderTheNextNumber) {
    // Answers for one path are used in order: the first serves the load, the second the save.
    server.answers["/v1/save"] = {
        {200, R"({"saveId":41,"hasData":true,"rating":1234.9,"document":{"schemaVersion":4,"data":{
            "Resource":{"Resources":{"Gem":5}},"Clan":{"Id":7}}}})"},
        {200, R"({"saveId":42})"}};
    Finish(session->LoginAsync({"id"}));
    auto storage = std::make_shared<DatabaseSaveStorage>(std::make_shared<Api::SaveDatabaseApi>(api),
                                                         [this] { return session->PlayerIdText(); });
    PlayerSaveService::Install(std::make_shared<PlayerSaveService>(storage));

    EXPECT_EQ(Finish(SaveLoadData::LoadProgress()), LoadProgressOutcome::Ok);
    auto& progress = DataBase::PlayerData().progress;
    EXPECT_EQ(progress.playerRating, 1234);
    progress.resource.Add(ResourceType::Gem, 1);
    progress.Save();
    // Waits until the save is delivered, so the last recorded request is the save.
    EXPECT_TRUE(Finish(PlayerSaveService::Instance()->FlushAsync()).isDelivered);

    engine::Json sent = engine::ParseJson(server.requests.back().body);
    // The loaded number was 41, so the next save is 42.
    EXPECT_EQ(sent["saveId"], 42);
    EXPECT_EQ(sent["document"]["schemaVersion"], 4);
    EXPECT_EQ(sent["document"]["data"]["Resource"]["Resources"]["Gem"], 6);
    // Clan is unknown to this build and still has to go back to the server.
    EXPECT_EQ(sent["document"]["data"]["Clan"]["Id"], 7);
}

}  // namespace
