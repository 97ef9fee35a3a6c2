// The game's own HTTP client, from login to save, with the backend at the other end of real sockets.
#include "engine/device/DeviceProfile.h"
#include "game/net/api/PlayersApi.h"
#include "game/net/api/Session.h"
#include "game/net/api/WebApiTransport.h"
#include "game/net/realtime/AppRealtimeClock.h"
#include "game/net/realtime/ConnectivityProbe.h"
#include "game/profile/saving/DatabaseSaveStorage.h"
#include "game/profile/saving/SaveDatabaseApi.h"
#include "tests/backend/support/BackendTest.h"

namespace Project::Backend {

using namespace Net::Api;
using namespace Net::Realtime;

class ClientTest : public BackendTest {
protected:
    // The order of the members matters, since they are initialised from top to bottom: the session
    // needs api, and saves needs both.
    struct Client {
        explicit Client(std::function<std::string()> url)
            : api(std::make_shared<ApiClient>(std::make_unique<WebApiTransport>(10), std::move(url))) {}

        std::shared_ptr<ApiClient> api;
        std::shared_ptr<Session> session = std::make_shared<Session>(
            api, LoginEnvironment{Contracts::ReleasePlatform::Android, "1.9.0"}, std::make_shared<AppRealtimeClock>());
        // The player's id is asked for when it is needed, because a Client is built before its
        // login. The function holds its own pointer to the session, which keeps the session alive
        // as long as the storage.
        std::shared_ptr<DatabaseSaveStorage> saves = std::make_shared<DatabaseSaveStorage>(
            std::make_shared<SaveDatabaseApi>(api), [session = session] { return session->PlayerIdText(); });
    };

    std::string Url() const { return fmt::format("http://127.0.0.1:{}", backend->Port()); }
    template <class T>
    T Finish(engine::Task<T> task) {
        // Requests are completed by running frames, so the test drives them here and doesn't block
        // on the task.
        EXPECT_TRUE(frames.WaitFor([&] { return task.IsDone(); }));
        return task.Result();
    }
    // The id comes from the client's session, so the client must have logged in before.
    void Command(const std::string& what, const Client& client) {
        EXPECT_EQ(Admin(fmt::format("players/{}/{}", client.session->PlayerIdText(), what)).status, 200);
    }
};

TEST_F(ClientTest, KeepsWhatThePlayerSaves) {
    Client first([this] { return Url(); });
    EXPECT_TRUE(Finish(first.session->LoginAsync({"ann"})).created);
    EXPECT_FALSE(Finish(first.saves->LoadAsync({})).hasData);
    first.saves->Open();
    for (const char* coins : {"1", "2"}) {
        first.saves->Save(fmt::format(R"({{"schemaVersion":4,"data":{{"coins":{}}}}})", coins));
        // Each save is flushed before the next, so both reach the backend and the second has to
        // replace the first there.
        EXPECT_TRUE(Finish(first.saves->FlushAsync({})).isDelivered);
    }
    EXPECT_EQ(Finish(first.session->ChangeNameAsync("Annie")).outcome, NameChangeOutcome::Changed);

    // A second copy for the same player sees what the first one left: the account is not created
    // again, and name and save are there. Its login also takes the session over.
    Client second([this] { return Url(); });
    EXPECT_FALSE(Finish(second.session->LoginAsync({"ann"})).created);
    EXPECT_EQ(second.session->Identity()->name, "Annie");
    const StorageLoadResponse loaded = Finish(SaveDatabaseApi(second.api).LoadAsync("", {}));
    EXPECT_EQ(loaded.documentJson, R"({"schemaVersion":4,"rating":0,"data":{"coins":2}})");
    // Both calls send the id that is already stored. The document as it was loaded passes as a
    // repeat, although it now contains a rating that the first client never sent. Other data under
    // the same id is stale.
    const auto saveAgain = [&](const std::string& document) {
        return Finish(SaveDatabaseApi(second.api).SaveAsync("", loaded.saveId, document, {})).outcome;
    };
    EXPECT_EQ(saveAgain(loaded.documentJson), StorageOutcome::Ok);
    EXPECT_EQ(saveAgain(R"({"schemaVersion":4,"data":{}})"), StorageOutcome::StaleSave);

    // The first client learns of the takeover only now, with its next request. The save is not
    // delivered, and its session records why it ended.
    first.saves->Save(R"({"schemaVersion":4,"data":{}})");
    EXPECT_EQ(Finish(first.saves->FlushAsync({})).lastOutcome, StorageOutcome::SessionReplaced);
    EXPECT_EQ(first.session->EndReason(), SessionEndReason::Replaced);
}

// The two ways to lose a token are told apart by the epoch. An expired token is exchanged for a
// new one within the same login, so the epoch stays at 1. An ended session needs a whole new
// login, which raises it to 2. In both cases the call that ran into it still succeeds.
TEST_F(ClientTest, GoesOnWithoutThePlayerWhenItsTokenNoLongerHolds) {
    Client client([this] { return Url(); });
    Finish(client.session->LoginAsync({"ann"}));
    // A copy, to compare with after the renewal.
    const std::string token = client.session->Token();
    const PlayersApi players(client.api);

    Command("expire-token", client);
    EXPECT_TRUE(Finish(players.LeaderboardAsync()).IsOk());
    EXPECT_NE(client.session->Token(), token);
    EXPECT_EQ(client.session->Epoch(), 1);

    Command("end-session", client);
    EXPECT_EQ(Finish(client.session->CheckNameAsync("Anna")).availability, NameAvailability::Free);
    EXPECT_EQ(client.session->Epoch(), 2);
}

TEST_F(ClientTest, LearnsOfMaintenance) {
    engine::DeviceProfile::Current().reachability = engine::Reachability::LocalNetwork;
    auto probe = std::make_shared<ConnectivityProbe>(
        std::make_shared<DeviceConnectivityChecks>(), [this] { return Url(); }, App::ConnectionPolicy::Default(),
        std::make_shared<AppRealtimeClock>());
    // The first check shows the normal state, so that the second one's maintenance can come only
    // from the admin command.
    EXPECT_EQ(Finish(probe->CheckHealthAsync({}))->ToString(), "Online (ok, None)");
    Admin("maintenance", {{"enabled", true}, {"message", {{"en", "Back soon"}}}});
    // The message exists in English only, so a request for German falls back to it.
    EXPECT_EQ(Finish(probe->CheckHealthAsync({}))->maintenance->TextFor("de"), "Back soon");
}

}  // namespace Project::Backend
