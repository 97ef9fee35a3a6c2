/*
 * Builds the SDK's canvas by hand and checks what it shows: the mini-game tiles, their windows and
 * the buttons that depend on the portal. The fixture starts the SDK for a platform, and Build then
 * wires up the canvas with its popup, tiles and buttons. The tests press those buttons and look at
 * which objects are active. A parameterised suite repeats the start for several pairs of platform
 * and language.
 */
#include "game/sdk/portal/TessaroUIController.h"

#include "engine/scene/Scenes.h"
#include "game/sdk/TessaroInit.h"
#include "tests/game/support/FakeWeb.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;
using namespace Tessaro;

class SdkCanvas : public testing::Test {
protected:
    // The platform is set while the component is being added, since the start depends on it. The
    // constructor returns only when the SDK is ready, so Build can rely on it.
    explicit SdkCanvas(Platform platform = Platform::None) {
        SceneObject::Create("Sdk").Add<TessaroInit>([=](TessaroInit& sdk) { sdk._platform = platform; });
        frames.RunUntil(&TessaroInit::IsInitialized);
    }

    static PushButton& Button(const char* name, SceneObject& parent) {
        return SceneObject::Create(name, &parent).Add<PushButton>();
    }

    // The canvas stays inactive until its fields are set and is then turned on as a whole. A call
    // adds to games and overwrites the other references, so a test that builds twice has to clear
    // games first.
    void Build() {
        SceneObject& root = SceneObject::CreateInactive("Canvas");
        auto& popup = SceneObject::Create("Offer", &root).Add<MinigamesPopupHolder>();
        popup._popupPanel = SceneObject::Create("Panel", &popup.Object());
        popup._button = confirm = Button("Confirm", popup.Object());
        for (const char* name : {"Wheel", "Slots"}) {
            games.push_back(Button(name, root).Object());
            // Both tiles point to the same template, which lives as long as the process.
            games.back()->Add<MinigameButton>()._miniGame = &Window();
        }
        root.Add<TessaroUIController>([&](TessaroUIController& canvas) {
            canvas._tessaroCanvas = root;
            canvas._collectionButton = collection = Button("Collection", root);
            canvas._leaderboardButton = leaderboard = Button("Leaderboard", root);
            canvas._socialButton = Button("Social", root);
            canvas._loginButton = Button("Login", root);
            canvas._chatButton = SceneObject::Create("Chat", &root);
            canvas._minigamesPopupHolder = popup;
        });
        root.SetActive(true);
        frames.Run(1);
    }

    static const Template& Window() {
        static const Template window("Mini-game", [](SceneObject& root) {
            auto& game = root.Add<MiniGames::MiniGame>();
            game._miniGameObj = SceneObject::Create("Board", &root);
            // The board starts hidden, so an active board is the sign of an open game.
            game._miniGameObj->SetActive(false);
            game._exitButton = Button("Exit", root);
        });
        return window;
    }

    const test::TemporaryData data;
    test::Frames frames;
    const test::FakeWeb web;
    Ref<PushButton> confirm, collection, leaderboard;
    std::vector<Ref<SceneObject>> games;
};

TEST_F(SdkCanvas, ShowsTheMiniGamesOnceThePlayerHasAgreed) {
    Build();
    EXPECT_FALSE(games[0]->IsActive());
    TessaroInit::Instance()->App().ShowMinigamesPopup();
    ASSERT_TRUE(confirm->CanBeUsed());
    confirm->Click();
    EXPECT_FALSE(Scenes::FindFirst<MinigamesPopupHolder>()->_popupPanel->IsActive());
    EXPECT_TRUE(games[0]->IsActive() && games[1]->IsActive());
    // "Slots" was created after the popup and "Wheel", yet it is now the first child: the tiles
    // are moved to the front.
    EXPECT_EQ(games[1]->SiblingIndex(), 0);

    // Without this, games[0] would still be the tile of the first canvas and would prove nothing
    // about the second.
    games.clear();
    Build();
    EXPECT_TRUE(games[0]->IsActive()) << "it is remembered";
}

TEST_F(SdkCanvas, TakesTheMiniGamesAlongWhenItsSceneEnds) {
    Build();
    // The window isn't open yet, so inactive objects are searched too.
    const Ref<MiniGames::MiniGame> open = Scenes::FindFirst<MiniGames::MiniGame>(true);
    open->Open();
    Scenes::FindFirst<TessaroUIController>()->Object().Destroy();
    // The destruction takes effect with the next frame.
    frames.Run(1);
    EXPECT_FALSE(Scenes::FindFirst<MiniGames::MiniGame>(true));
}

TEST_F(SdkCanvas, OpensNoMiniGameOverAnother) {
    Build();
    // The tiles work only after the player has agreed; here the button is pressed without showing
    // the popup first.
    confirm->Click();
    for (const auto& tile : games) tile->Get<PushButton>()->Click();
    const auto isOpen = [](const auto& game) { return game->_miniGameObj->IsActive(); };
    EXPECT_EQ(std::ranges::count_if(Scenes::FindAll<MiniGames::MiniGame>(), isOpen), 1);
}

// One case: where the game runs, its language, and the two buttons expected there.
struct Portal {
    Platform platform;
    Language language;
    bool hasCollection;
    bool hasLeaderboard;
};

struct SdkCanvasOnPortals : SdkCanvas, testing::WithParamInterface<Portal> {
    // GetParam is static, so it can be used here although the parameter's base class is
    // constructed after SdkCanvas.
    SdkCanvasOnPortals() : SdkCanvas(GetParam().platform) {}
};

TEST_P(SdkCanvasOnPortals, HasTheButtonsOfThePortal) {
    // Has to come before Build, so that the canvas already finds the language when it wakes.
    TessaroInit::Instance()->SwitchLanguage(GetParam().language);
    Build();
    EXPECT_EQ(collection->Object().IsActive(), GetParam().hasCollection);
    EXPECT_EQ(leaderboard->Object().IsActive(), GetParam().hasLeaderboard);
}

// The collection needs both YANDEX and Russian: changing either one in these cases hides it. The
// leaderboard follows the platform alone, and German on YANDEX keeps it.
INSTANTIATE_TEST_SUITE_P(All, SdkCanvasOnPortals,
                         testing::Values(Portal{Platform::None, Language::English, false, false},
                                         Portal{Platform::CRAZY_GAMES, Language::Russian, false, false},
                                         Portal{Platform::VK, Language::Russian, false, true},
                                         Portal{Platform::YANDEX, Language::Russian, true, true},
                                         Portal{Platform::YANDEX, Language::German, false, true}));

}  // namespace
