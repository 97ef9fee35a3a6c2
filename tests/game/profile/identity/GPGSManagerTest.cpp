/*
 * Signs in to Google Play Games with prepared answers and checks the player id or the reason for a
 * failure. SignIn puts a manager into the scene, asks it for the id and runs frames until the
 * result is there.
 */
#include "game/profile/identity/GPGSManager.h"

#include "engine/sdk/PlayGames.h"
#include "tests/support/Frames.h"

namespace {

using namespace engine;
using enum GooglePlayerIdFailureReason;

struct PlayGamesSignIn : testing::Test {
    GooglePlayerIdResult SignIn() {
        SceneObject::Create("Play Games").Add<GPGSManager>();
        auto result = GPGSManager::Instance()->GetPlayerIdAsync(5);
        // The 6 lies above the manager's own limit of 5, so it is the manager that reports a
        // timeout and not this loop that gives up.
        EXPECT_TRUE(frames.RunUntil([&] { return result.IsDone(); }, 6));
        return result.Result();
    }

    test::Frames frames;
    test::LogRecorder log;
    PlayGamesAnswers& answers = PlayGames::Answers();
};

TEST_F(PlayGamesSignIn, AsksThePlayerWhenTheSilentWayFailed) {
    answers.silentSignIn = SignInStatus::Canceled;
    const auto refused = SignIn();
    EXPECT_EQ(refused.failureReason, AuthenticationFailed);
    EXPECT_EQ(refused.detail, "Canceled");

    answers.manualSignIn = SignInStatus::Success;
    answers.userId = "g1234567890";
    // A refusal is not final: the player can still sign in by hand on the same manager.
    GPGSManager::Instance()->ManualAuthenticate();
    frames.Run(10);
    EXPECT_EQ(GPGSManager::Instance()->PlayerId(), "g1234567890");
    EXPECT_FALSE(log.Contains("g1234567890")) << "it signs the player in";
}

TEST_F(PlayGamesSignIn, IsNotWaitedForForEver) {
    answers.neverAnswers = true;
    EXPECT_EQ(SignIn().failureReason, Timeout);
    EXPECT_TRUE(log.Contains("[GPGS] Authentication did not finish in 5 seconds."));
}

}  // namespace
