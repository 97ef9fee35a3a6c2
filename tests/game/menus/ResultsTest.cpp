/*
 * Plays the end of a duel between a server and a client that share an in-memory wire, and checks
 * what the results screens pay, save and ask the app to do. The score is raised on the client's
 * room, while the reward travels as values of the player object on the server, so a test decides
 * which comes first. Frames have to run before the client sees what the server set. Commands end
 * up as text in a list because the app refuses them.
 */
#include "content/characters/MatchCharacters.h"
#include "content/menus/ResultScreens.h"
#include "content/scenes/MatchBasics.h"
#include "game/ads/AdManager.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/scenes/MonoRoom1x1.h"
#include "game/menus/results/FinishReward.h"
#include "game/profile/saving/PlayerProgressWriter.h"
#include "game/sdk/ads/MaxSDKService.h"
#include "tests/game/support/HudTest.h"
#include "tests/game/support/StuckStorage.h"
#include "tests/support/Loopback.h"

namespace engine::test {
namespace {

using Project::App::ClientApp;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

// Both managers get this one template, so an object spawned by the server can be built on the
// client too.
const Template shooterTemplate("Shooter", [](SceneObject& root) {
    root.Add<PlayerNetworkShooter>()._ownerCharacter = &Content::MatchOwnCharacter;
});

/// A duel with a scripted server.
class ResultsTest : public HudTest {
protected:
    ResultsTest() {
        PlayerSaveService::Install(std::make_shared<PlayerSaveService>(storage));
        // Without a flow the app refuses every command, and so reports each one.
        ClientApp::InstallAppLayer()->commands->Rejected.SubscribeForever(
            [this](const auto& command, const auto&) { commands.push_back(command.ToString()); });
        // The results are added to the room's own object, which is why a test can get FinishReward
        // from there.
        stage.Load([this] {
            Content::AddMatchBasics();
            Content::AddSceneUi();
            room = SceneObject::Create("Room").Add<MonoRoom1x1>();
            Content::AddDuelResults(room->Object());
            exitQuestion = Content::AddMatchExitQuestion();
        });

        server = SceneObject::Create("Server").Add<NetworkManager>();
        client = SceneObject::Create("Client").Add<MultiplayerManager>();
        // The two ends have to share the wire, the config and the templates before either of them
        // starts.
        for (const auto& manager : {server, client}) {
            manager->transport = std::make_unique<LoopbackTransport>(wire);
            manager->config = server->config;
            manager->config.templates = {&shooterTemplate};
        }
        // The server listens first, and the frames after it let the client connect, because Join
        // spawns the player for the client's id.
        server->StartServer();
        client->StartClient();
        frames.Run(3);
        Join();
    }

    // Also serves for a player who comes back: it makes a new server object with the same user,
    // whose reward values are unset until Pay.
    void Join() {
        onServer = shooterTemplate.Instantiate().Get<PlayerNetworkShooter>();
        onServer->userInfo.Set(UserInfo{"1", "Ada", 100});
        server->Spawn(*onServer, client->LocalClientId());
        onServer->Show(client->LocalClientId());
        frames.Run(5);
    }

    // Brings only the score, under the local player's id. The reward is a separate step, so it can
    // be late.
    void Finish(int16_t won, int16_t lost) {
        room->finishGame.Raise({{MultiplayerManager::GetMyNetworkID(), won, lost}});
    }
    // Sets the whole reward: 25 coins, 1 of the hard currency and 4 rating points lost.
    void Pay() {
        onServer->cashBuffer.Set(25);
        onServer->hardCurrencyBuffer.Set(1);
        onServer->raitingBuffer.Set(-4);
        frames.Run(5);
    }
    // Compares the last save with a document built from the present progress, so it is false if
    // anything in that document changed after the save.
    bool IsProfileSaved() const {
        const std::string profile = PlayerProgressWriter::BuildDocumentJson(DataBase::PlayerData().progress);
        return !storage->saved.empty() && storage->saved.back() == profile;
    }
    static int Cash() { return DataBase::PlayerData().progress.resource.GetAmmount(ResourceType::Obolin); }

    std::shared_ptr<LoopbackWire> wire = std::make_shared<LoopbackWire>();
    std::shared_ptr<StuckStorage> storage = std::make_shared<StuckStorage>();
    Ref<NetworkManager> server, client;
    Ref<MonoRoom1x1> room;
    Ref<UI::Window> exitQuestion;
    Ref<PlayerNetworkShooter> onServer;
    std::vector<std::string> commands;
};

TEST_F(ResultsTest, TheNextMatchWaitsForARewardThatComesLate) {
    Finish(2, 2);
    EXPECT_TRUE(Widget("Results.Draw"));
    // Coins alone are not yet a reward: until the other two values come, nothing is paid, no
    // command is given and there is no way to the lobby.
    onServer->cashBuffer.Set(25);
    Wait(9);
    EXPECT_THAT(commands, IsEmpty());
    EXPECT_FALSE(Widget("Results.ToLobby"));
    EXPECT_EQ(Cash(), 0);

    Pay();
    EXPECT_GE(Cash(), 25);
    // The order counts: the reward is reported before the next match is asked for.
    EXPECT_THAT(commands, ElementsAre(HasSubstr("MatchRewarded"), "Play(Duel, NextTimer, next_timer)"));
    EXPECT_THAT(TextOf("Rating"), AllOf(StartsWith("100 "), HasSubstr("<color=red> -4")));
    EXPECT_TRUE(Widget("Results.ToLobby"));
}

TEST_F(ResultsTest, TheRewardIsMultipliedOnceAndOnlyWhereThereIsAnAd) {
    SceneObject::Create("Max").Add<MaxSDKService>();  // which has no ads
    FinishReward& reward = *room->Object().Get<FinishReward>();
    Finish(3, 1);
    // Asked for before there is a reward to multiply. The total is measured after the payment, and
    // no button is offered as there is no ad.
    reward.ApplyReward(2);
    Pay();
    const int paid = Cash();
    EXPECT_TRUE(IsProfileSaved());
    EXPECT_FALSE(Widget("Double Reward"));

    AdManager::SetRewardAdsSkipped(true);
    frames.Run(1);
    // The tap adds the 25 coins a second time, and the call after it must add nothing, so the
    // total is paid + 25 and not paid + 50.
    Tap("Double Reward");
    reward.ApplyReward(2);
    frames.Run(1);
    EXPECT_EQ(Cash(), paid + 25);
    EXPECT_TRUE(IsProfileSaved());
    EXPECT_FALSE(Widget("Double Reward"));

    // The player's object goes and a new one comes with a full reward of its own, yet the coins
    // must stay as they were.
    onServer->Object().Destroy();
    frames.Run(2);
    Join();
    Finish(3, 1);
    Pay();
    EXPECT_EQ(Cash(), paid + 25) << "whoever comes back to a match has been paid";
    EXPECT_FALSE(Widget("Double Reward"));
}

TEST_F(ResultsTest, AnAdForMoreCoinsPaysThoughTheResultsAreLeft) {
    MaxSdk::Answers().hasAds = true;
    SceneObject::Create("Max").Add<MaxSDKService>();
    Finish(3, 1);
    Pay();
    const int paid = Cash();
    frames.Run(20, 0.1);
    Tap("Double Reward");
    // Replaces the scene that holds the results right after the tap, so the payment can't depend
    // on their objects.
    stage.Load([] {});  // as when the group's leader goes on
    frames.Run(20, 0.1);
    EXPECT_EQ(Cash(), paid + 25);
}

TEST_F(ResultsTest, TheQuestionToLeaveWarnsWhileTheMatchRuns) {
    exitQuestion->Open();
    const auto warnsIn = [&](ShooterModeStatus status) {
        // The window stays open and no frame runs between the change and the reading, so its text
        // has to follow the state at once.
        GameShoteorStatus::SetState(status);
        return exitQuestion->Object().Find("Panel/Body/Text")->Get<Label>()->Text().find("rating") != std::string::npos;
    };
    EXPECT_FALSE(warnsIn(ShooterModeStatus::Voting));
    EXPECT_TRUE(warnsIn(ShooterModeStatus::GameStartPause));
    EXPECT_FALSE(warnsIn(ShooterModeStatus::GameFinish));
    Tap("Confirm Exit");
    EXPECT_THAT(commands, ElementsAre(HasSubstr("LeaveMatch")));
}

}  // namespace
}  // namespace engine::test
