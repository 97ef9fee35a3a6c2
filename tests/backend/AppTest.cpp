// The app's own code against the backend.
#include "game/net/api/SaveDatabaseApi.h"
#include "game/net/api/Session.h"
#include "game/net/api/WebApiTransport.h"
#include "game/net/realtime/AppRealtimeClock.h"
#include "tests/backend/support/BackendTest.h"

namespace Project::Backend {

using namespace Net::Api;

class AppTest : public BackendTest {
protected:
    /// One copy of the app.
    struct App {
        std::shared_ptr<ApiClient> api;
        std::shared_ptr<Session> session;
        std::shared_ptr<SaveDatabaseApi> saves;
    };
    // Each call logs in as the same player, "ann", so two calls make two copies of the app that
    // compete for one session. The installId is what tells them apart.
    App Start(const std::string& installId) {
        App app;
        app.api = std::make_shared<ApiClient>(std::make_unique<WebApiTransport>(10),
                                              [this] { return fmt::format("http://127.0.0.1:{}", backend->Port()); });
        const LoginEnvironment environment{.platform = Contracts::ReleasePlatform::Android,
                                           .appVersion = "1.9.0",
                                           .installId = [installId] { return installId; }};
        app.session =
            std::make_shared<Session>(app.api, environment, std::make_shared<Net::Realtime::AppRealtimeClock>());
        app.saves = std::make_shared<SaveDatabaseApi>(app.api);
        EXPECT_TRUE(Finish(app.session->LoginAsync({"ann"})).IsOk());
        return app;
    }

    template <class T>
    T Finish(engine::Task<T> task) {
        // A task moves on only while frames run, so the result is read after WaitFor has run
        // enough of them.
        EXPECT_TRUE(frames.WaitFor([&] { return task.IsDone(); }));
        return task.Result();
    }
    StorageOutcome Save(App& app, int saveId) {
        // The document is the same for every save; tests vary the id alone.
        return Finish(app.saves->SaveAsync("", saveId, R"({"schemaVersion":4,"data":{"a":1.0}})", {})).outcome;
    }
};

TEST_F(AppTest, LogsInSavesAndComesBack) {
    App app = Start("phone");
    EXPECT_FALSE(Finish(app.saves->LoadAsync("", {})).hasData);
    EXPECT_EQ(Save(app, 1), StorageOutcome::Ok);
    EXPECT_EQ(Save(app, 1), StorageOutcome::StaleSave);
    const StorageLoadResponse loaded = Finish(app.saves->LoadAsync("", {}));
    EXPECT_EQ(loaded.saveId, 1);
    // The backend puts the player's rating between the version and the data. The data itself comes
    // back as it was sent, with 1.0 not shortened to 1.
    EXPECT_EQ(loaded.documentJson, R"({"schemaVersion":4,"rating":0,"data":{"a":1.0}})");

    // An expired token is renewed, and a forgotten login repeated, without a word to the player.
    const std::string player = "players/" + app.session->PlayerIdText();
    Admin(player + "/expire-token");
    EXPECT_EQ(Save(app, 2), StorageOutcome::Ok);
    EXPECT_EQ(Finish(app.session->ChangeNameAsync("Anna")).outcome, NameChangeOutcome::Changed);
    Admin(player + "/end-session");
    // The player's own name counts as free. The call also has to succeed although the session was
    // just ended, which takes a new login on the way.
    EXPECT_EQ(Finish(app.session->CheckNameAsync("Anna")).availability, NameAvailability::Free);
    EXPECT_EQ(app.session->Identity()->name, "Anna");

    // The returned copy isn't needed: its login alone takes the session from the phone. The phone
    // doesn't log in again by itself this time, or the two copies would keep taking the session
    // from each other.
    Start("tablet");
    EXPECT_EQ(Save(app, 3), StorageOutcome::SessionReplaced);
    EXPECT_EQ(app.session->EndReason(), SessionEndReason::Replaced);
}

}  // namespace Project::Backend
