// An agent in the lobby as content builds it, on a phone.
#include "content/scenes/LobbyScene.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Scenes.h"
#include "game/character/PlayerComponents.h"
#include "game/input/InputListenerInitializer.h"
#include "game/input/layouts/MobileControlsLayoutDefaults.h"
#include "game/profile/DataBase.h"
#include "game/testing/bridge/BridgeHost.h"
#include "tests/game/support/AskBridge.h"
#include "tests/game/support/NewPlayer.h"
#include "tests/support/Frames.h"
#include "tests/support/OwnNetwork.h"
#include "tests/support/TemporaryData.h"

using namespace testing;
using engine::Json;

namespace {

// Runs the bridge against the real lobby scene instead of controls built by hand. The order in the
// constructor matters: the player and the control layouts are ready before the input is
// initialized, and the scene is loaded after that.
struct BridgeLobbyTest : Test {
    BridgeLobbyTest() {
        engine::test::EnterOwnNetwork();
        StartAsNewPlayer();
        DataBase::StaticData().mobileControlsLayouts =
            engine::Assets::Find<MobileControlsLayoutDefaults>("MobileControlsLayoutDefaults");
        engine::SceneObject::Create("Input").Add<InputListenerInitializer>().Init();
        engine::Scenes::Load(Content::OfflineLobbySceneName);
        // The player's character appears some frames after Load. Commands sent earlier would find
        // no one to move, so the host starts last, after 50 more frames for things to settle.
        frames.RunUntil([] { return bool(PlayerLobbyComponents::Instance()); });
        frames.Run(50);
        BridgeHost::Run("test", true);
    }

    Json Ask(const std::string& command, const Json& args = Json::object()) { return AskBridge(frames, command, args); }

    engine::test::TemporaryData data;
    engine::test::Frames frames;
};

TEST_F(BridgeLobbyTest, WalksAndLooksAround) {
    const Json before = Ask("state");
    // Walking is reported before the stick is touched, so it names the way of moving and does not
    // mean that the character is under way.
    EXPECT_EQ(before["character"]["motion"], "Walking") << before;
    EXPECT_GT(Ask("input.move", {{"y", 1}, {"sec", 1}})["distance"], 1);
    // Compares positions from two separate answers, so the distance claimed by input.move is
    // confirmed by the character's own state.
    EXPECT_NE(Ask("state")["character"]["position"], before["character"]["position"]);
    const Json turned = Ask("input.look", {{"yaw", 60}, {"timeout", 20}});
    EXPECT_LE(turned["errorDegrees"], 3) << turned;
    EXPECT_EQ(Ask("input.press", {{"name", "Jump"}})["ok"], true);
}

TEST_F(BridgeLobbyTest, FindsItsWayThroughTheMenu) {
    // The braces make an array of one text, so this also proves that no other window is open.
    EXPECT_EQ(Ask("state")["windows"], Json{"screen MainScreen:Main Screen"});
    Ask("ui.click", {{"path", "Menu"}});
    // The menu may take frames to open, so the test waits for an element inside it before counting
    // windows. The main screen stays open beneath, which makes two.
    EXPECT_EQ(Ask("wait", {{"for", "ui"}, {"path", "Menu.Settings"}})["ok"], true);
    EXPECT_EQ(Ask("state")["windows"].size(), 2u);
    // The open menu hides the controls, and the command says so instead of moving a stick the
    // player could not reach.
    EXPECT_THAT(Ask("input.move")["error"], StartsWith("экранного джойстика нет, управление скрыто; открыто: "));
}

}  // namespace
