/*
 * Signs a player in against a fake server and checks which id is sent, how an experiment finds its
 * group and how the id of an installation is made. SignIn starts the manager and runs frames until
 * the login has ended. An experiment in Testing mode waits for that sign-in and then takes the
 * group that belongs to player 7, whom the fixture's server answers with. The experiment's state
 * is static, so each one begins with ABTestService::Init, which also ends the waiters of the one
 * before.
 */
#include "game/profile/identity/AuthorizationManager.h"

#include "engine/storage/Preferences.h"
#include "game/profile/identity/ABTestService.h"
#include "game/profile/identity/InstanceId.h"
#include "tests/game/profile/identity/SessionFixture.h"

using namespace testing;
using engine::Preferences;
using TestMode = ABTestService::TestMode;

namespace {

struct AuthorizationManagerTest : SessionFixture {
    // Inited is false right after the call even when an earlier sign-in succeeded, so a new
    // attempt first clears the old result.
    void SignIn() {
        auto init = manager.Init();
        EXPECT_FALSE(manager.Inited());
        frames.RunUntil([&] { return init.IsDone(); });
        init.Result();
    }
    // The index runs over all requests of the server, so this holds only while a test sends
    // nothing but logins.
    std::string SentId(size_t login) const {
        return engine::ParseJson(server.requests.at(login).body)["platformUserId"];
    }

    AuthorizationManager& manager = AuthorizationManager::Instance();
};

TEST_F(AuthorizationManagerTest, MakesAnIdOnceAndKeepsIt) {
    EXPECT_FALSE(AuthorizationManager::HasStoredPlayerId());
    AnswerLogin(true);
    SignIn();
    EXPECT_TRUE(manager.Inited());
    EXPECT_TRUE(manager.AccountCreated());
    // The second sign-in finds the id stored by the first and sends it again, while AccountCreated
    // follows the newest answer.
    AnswerLogin(false);
    SignIn();
    EXPECT_FALSE(manager.AccountCreated());
    EXPECT_THAT(SentId(0), MatchesRegex("gameID_[A-Za-z0-9]{8}[0-9]{3}"));
    EXPECT_EQ(SentId(1), SentId(0));
    EXPECT_THAT(data.Preferences(), HasSubstr(SentId(0)));
    EXPECT_TRUE(log.Contains("Login: link=no, source="));
    // The id is sent and stored but must not be written to the log.
    EXPECT_FALSE(log.Contains(SentId(0)));
}

TEST_F(AuthorizationManagerTest, TakesTheStoredIdOfTheShopWhenItHasNone) {
    // An id made of blanks counts as none, so the shop's id is sent. It is not copied: the blank
    // entry stays as it was.
    Preferences::SetText("gameID", "  ");
    Preferences::SetText("googlePlayPlayerID", "g1");
    SignIn();
    EXPECT_EQ(SentId(0), "g1");
    EXPECT_EQ(Preferences::GetText("gameID"), "  ");
}

TEST_F(AuthorizationManagerTest, TellsOfALoginThatFailed) {
    server.answers["/v1/auth/login"] = {Api::Refusal("validation_failed")};
    SignIn();
    // Init ends even when the server refuses, so callers have to look at Inited and LastLogin.
    EXPECT_FALSE(manager.Inited());
    EXPECT_EQ(manager.LastLogin().outcome, Api::LoginOutcome::Refused);
    EXPECT_TRUE(log.Contains("[AuthorizationManager] Login failed: Refused validation_failed (request "));
}

// This test uses no fixture, so nothing has been installed, and Init has to end without a frame
// being run. GoogleTest does not let TEST and TEST_F share a suite, hence the different name.
TEST(AuthorizationManager, NeedsTheClientsServices) {
    engine::test::LogRecorder log;
    AuthorizationManager::Instance().Init().Result();
    EXPECT_TRUE(log.Contains("[AuthorizationManager] Init: client services are not installed."));
}

TEST_F(AuthorizationManagerTest, AnExperimentWaitsForTheSignInAndThenKeepsItsGroup) {
    // Before Init there is no experiment to wait for, so the wait is over at once.
    EXPECT_TRUE(ABTestService::WaitVariant().IsDone());
    ABTestService::Init();
    ABTestService::Initialization(TestMode::Testing, 0).Forget();
    auto wait = ABTestService::WaitVariant();
    frames.Run(5);
    EXPECT_FALSE(wait.IsDone());
    EXPECT_TRUE(ABTestService::IsActive());
    SignIn();
    // The experiment notices the sign-in in a frame, so one more has to run before its waiters are
    // done.
    frames.Run(1);
    EXPECT_TRUE(wait.IsDone());
    EXPECT_TRUE(ABTestService::VariantResolved());
    EXPECT_EQ(ABTestService::Variant(), ABTestService::GetVariant("7"));
}

TEST_F(AuthorizationManagerTest, AnExperimentEndsItsWaitersHoweverItEnds) {
    struct Case {
        TestMode mode;
        int accepted;
        bool resolved;
        int variant;
    };
    // Accepted takes the given group if there is one, so 1 is resolved and 2 is not. Disabled
    // ignores the number, and 3 is no known mode. No frame runs before the checks, so these modes
    // have to end their waiters inside the call.
    for (auto [mode, accepted, resolved, variant] :
         {Case{TestMode::Accepted, 1, true, 1}, Case{TestMode::Disabled, 1, false, 0},
          Case{TestMode::Accepted, 2, false, 0}, Case{TestMode(3), 0, false, 0}}) {
        ABTestService::Init();
        auto wait = ABTestService::WaitVariant();
        EXPECT_FALSE(wait.IsDone());
        ABTestService::Initialization(mode, accepted).Forget();
        EXPECT_TRUE(wait.IsDone());
        EXPECT_EQ(ABTestService::VariantResolved(), resolved);
        EXPECT_EQ(ABTestService::Variant(), variant);
    }
    // A new start overtakes one that still waits for the sign-in.
    ABTestService::Init();
    ABTestService::Initialization(TestMode::Testing, 0).Forget();
    auto overtaken = ABTestService::WaitVariant();
    ABTestService::Init();
    EXPECT_TRUE(overtaken.IsDone());
    // The overtaken experiment gets its sign-in only now. It must not resolve the new start, which
    // has not been given a mode yet and so keeps its waiters.
    SignIn();
    frames.Run(2);
    EXPECT_FALSE(ABTestService::VariantResolved());
    auto wait = ABTestService::WaitVariant();
    EXPECT_FALSE(wait.IsDone());
    ABTestService::Dispose();
    EXPECT_TRUE(wait.IsDone());
    EXPECT_TRUE(ABTestService::WaitVariant().IsDone());
}

TEST(ABTestService, HashesWholeUnits) {
    // The code of "2" is 50, which is even and gives 1; that of "1" is 49, which is odd and gives
    // 0. The third name is the single unit 0x0448, which is even, whereas its UTF-8 bytes are 0xD1
    // and 0x88.
    EXPECT_EQ(ABTestService::GetVariant("2"), 1);
    EXPECT_EQ(ABTestService::GetVariant("1"), 0);
    EXPECT_EQ(ABTestService::GetVariant("ш"), 1);  // even as one unit, but an odd and an even byte
    EXPECT_THROW(ABTestService::GetVariant(" "), std::invalid_argument);
}

TEST(InstanceId, IsMadeOnce) {
    engine::test::TemporaryData data;
    EXPECT_FALSE(InstanceId::ExistedBeforeLaunch());
    std::string id = InstanceId::GetInstanceId();
    EXPECT_THAT(id, MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}"));
    EXPECT_EQ(InstanceId::GetInstanceId(), id);
    EXPECT_TRUE(InstanceId::WasCreatedThisLaunch());
    // The id is in the preferences by now, but it was made in this launch, so a look at the stored
    // value alone would give the wrong answer.
    EXPECT_FALSE(InstanceId::ExistedBeforeLaunch());
    EXPECT_THAT(data.Preferences(), HasSubstr(id));
}

TEST(InstanceId, MayBeOlderThanThisLaunch) {
    engine::test::TemporaryData data;
    Preferences::SetText("InstanceId", "old");
    // A stored id is used as it is, even when it does not have the form of a new one.
    EXPECT_EQ(InstanceId::GetInstanceId(), "old");
    EXPECT_TRUE(InstanceId::ExistedBeforeLaunch());
}

}  // namespace
