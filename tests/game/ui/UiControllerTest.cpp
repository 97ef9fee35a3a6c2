/*
 * Checks how windows, screens and the main menu share the controls and the back key through one
 * UiController. The Shell fixture creates the controls, then a controller with its main screen and
 * sliding menu, and runs a frame before the test begins. Windows and screens are made inactive and
 * take part once opened; what is open decides the state of the controls, and closing gives them
 * back. The tests follow that state, the focus events and the activity of the objects.
 */
#include "game/ui/UiController.h"

#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/input/InputListeneer.h"
#include "game/ui/MainScreen.h"
#include "game/ui/StandardWindows.h"
#include "tests/support/Frames.h"

namespace {

using namespace engine;
using namespace UI;
using enum ControlState;

// The handler interface is what lets the back key close this screen in the test of that key.
class Shop : public ScreenUI, public ICloseButtonHandler {};

// Stays open when another screen comes up, as the counterpart to the plain windows, which close.
class Map : public StandardWindow {
    bool CloseOnScreenChange() const override { return false; }
};

/// Throws before it has announced that it closes.
class Broken : public StandardWindow {
    void Close() override { throw std::runtime_error("no hinges"); }
};

class Shell : public testing::Test {
protected:
    Shell() {
        controls = SceneObject::Create("Controls").Add<LobbyStateController>();
        ui = MakeController();
        frames.Run(1);
    }

    // The object starts inactive, so a window counts as closed until Open is called. The callback
    // fills in the fields while the component is being added.
    template <class T, class Configure>
    T& Make(Configure configure) {
        return SceneObject::CreateInactive(ShortTypeName<T>()).template Add<T>(configure);
    }
    template <class T>
    T& Make() {
        return Make<T>([](T&) {});
    }

    // Builds from the inside out: panel, slide, scroll view, menu, main screen, controller. The
    // slide has to be set before PanelOf is used, which reaches the panel through it.
    UiController& MakeController() {
        auto& menu = Make<MainMenuWindow>([](MainMenuWindow& window) {
            SceneObject& object = window.Object();
            object.Add<SwitchingComponent>([](SwitchingComponent& switching) { switching._switchTime = 0.1f; });
            window._slide = object.Add<SwitchingPanel>([&](SwitchingPanel& slide) {
                slide._panel = Rectangle::Create("Panel", &object).Object();
                slide._hidePoint = SceneObject::Create("Out", &object);
                slide._showPoint = SceneObject::Create("In", &object);
                // The depth of 5 is there to be ignored: the menu test expects the panel at 300,
                // 0, 0.
                slide._showPoint->SetPosition({300, 0, 5});
            });
            auto& content = Rectangle::Create("Content", &PanelOf(window));
            window._scrollRect = PanelOf(window).Add<ScrollView>([&](ScrollView& view) { view.content = content; });
        });
        auto& screen = Make<MainScreen>([&](MainScreen& main) { main._mainMenuWindow = menu; });
        return SceneObject::Create("Ui").Add<UiController>([&](UiController& made) { made._mainScreen = screen; });
    }
    static SceneObject& PanelOf(MainMenuWindow& window) { return *window._slide->_panel; }

    void PressBack() {
        // The input is a state that lasts until it is replaced, so it is cleared after one frame;
        // otherwise the next frame would see the key down again.
        InputListeneer::SetInputMainControol({.escape = true});
        frames.Run(1);
        InputListeneer::SetInputMainControol({});
    }

    test::Frames frames;
    test::LogRecorder log;
    Ref<GameStateController> controls;
    Ref<UiController> ui;
};

TEST_F(Shell, OpenWindowsHoldTheControls) {
    std::vector<bool> focus;
    ui->OnUpdateFocus.Subscribe(*ui, [&](bool now) { focus.push_back(now); });
    auto& free = Make<StandardWindow>();
    auto& held = Make<StandardWindow>([](StandardWindow& window) { window._state = DontMove; });
    auto& popUp = Make<PopUpInfo>([](PopUpInfo& made) { made._buttonOk = made.Object().Add<PushButton>(); });
    free.Open();
    EXPECT_TRUE(free.Object().IsActive());
    EXPECT_EQ(controls->State(), Free);
    held.Open();
    // Opening a window twice must count once. One Close or one Destroy is then enough to let go of
    // the controls.
    held.Open();
    popUp.Open();
    // The strictest open window wins: the pop-up's DontMoveAndRotate over DontMove over Free. As
    // they go, the state falls back step by step.
    EXPECT_EQ(controls->State(), DontMoveAndRotate);
    popUp._buttonOk->Click();
    EXPECT_EQ(controls->State(), DontMove);
    // The window is destroyed without being closed, and a frame later its hold on the controls
    // must be gone as well.
    held.Object().Destroy();
    frames.Run(1);
    EXPECT_EQ(controls->State(), Free);
    EXPECT_TRUE(ui->HasOpenWindows());
    free.Close();
    EXPECT_FALSE(ui->HasOpenWindows());
    // Three openings and three endings give six events. The second Open of the same window adds
    // none, and focus is lost when the last window closes.
    EXPECT_EQ(focus, (std::vector{true, true, true, true, true, false}));
}

TEST_F(Shell, AnotherScreenClosesWhatBelongsToTheFirst) {
    std::vector<ControlState> states;
    controls->OnUpdateCurrentStateEvent.Subscribe(*ui, [&](ControlState now) { states.push_back(now); });
    auto& map = Make<Map>();
    auto& broken = Make<Broken>();
    auto& settings = Make<StandardWindow>();
    auto& shop = Make<Shop>();
    auto& profile = Make<ScreenUI>();
    auto& sign = SceneObject::Create("Sign").Add<ScreenSpaceUI>();
    // The counter belongs to the shop and shows with it. The sign names no screen and shows on the
    // main one.
    auto& counter = SceneObject::Create("Counter").Add<ScreenSpaceUI>([&](auto& space) { space._screen = shop; });
    frames.Run(1);
    EXPECT_FALSE(counter.Object().IsActive());
    // The window that throws is opened before the settings, so these show that one failure does
    // not keep the rest from closing.
    for (Window* window : std::initializer_list<Window*>{&map, &broken, &settings}) window->Open();

    shop.Open();
    EXPECT_TRUE(map.IsActive());
    EXPECT_FALSE(settings.IsActive());
    EXPECT_TRUE(log.Contains("no hinges"));
    EXPECT_TRUE(shop.Object().IsActive() && counter.Object().IsActive());
    EXPECT_FALSE(ui->IsOnMainScreen() || sign.Object().IsActive());
    profile.Open();
    // No Free may appear in the list, which would give the player the controls for a moment
    // between the two screens.
    EXPECT_EQ(states, (std::vector(3, DontMoveAndRotate))) << "one screen takes over the controls from the other";
    profile.Close();
    EXPECT_TRUE(ui->IsOnMainScreen() && sign.Object().IsActive());
    // Closing the second screen leads to the main one, not back to the shop.
    EXPECT_FALSE(profile.Object().IsActive() || shop.Object().IsActive());
    EXPECT_EQ(controls->State(), Free);
}

TEST_F(Shell, TheBackKeyClosesOneThingAfterTheOther) {
    const MainMenuWindow& menu = *ui->MainScreen()->_mainMenuWindow;
    auto& shop = Make<Shop>();
    auto& settings = Make<StandardWindowHotClose>();
    auto& question = Make<PopUpConfirmation>([](PopUpConfirmation& made) {
        made._buttonYes = made.Object().Add<PushButton>();
        made._buttonNo = made.Object().Add<PushButton>();
    });
    auto& ordinary = Make<StandardWindow>();
    int answers = 0;
    question.OnResponse.Subscribe(question, [&](bool) { ++answers; });
    // The order matters: the ordinary window is opened last, yet the first press passes over it
    // and closes the question beneath.
    shop.Open();
    settings.Open();
    question.Open();
    ordinary.Open();
    PressBack();
    EXPECT_TRUE(!question.IsActive() && settings.IsActive() && ordinary.IsActive());
    // Closing with the back key is neither yes nor no, so no response is sent.
    EXPECT_EQ(answers, 0);
    PressBack();
    EXPECT_TRUE(!settings.IsActive() && !ui->IsOnMainScreen());
    PressBack();
    EXPECT_TRUE(ui->IsOnMainScreen() && !menu.IsActive());
    // With the main screen showing and the menu closed, the same key opens the menu.
    PressBack();
    EXPECT_TRUE(menu.IsActive());
    auto& connection = *Project::App::ClientApp::InstallAppLayer()->status;
    connection.ShowStall({}, false);
    PressBack();
    EXPECT_TRUE(menu.IsActive()) << "a problem with the connection covers it";
    connection.ClearStall();
    PressBack();
    EXPECT_FALSE(menu.IsActive());
}

TEST_F(Shell, TheMenuSlidesInAndOut) {
    auto& menu = *ui->MainScreen()->_mainMenuWindow;
    const SceneObject& panel = *menu._slide->_panel;
    menu.Open();
    frames.Run(10);
    EXPECT_TRUE(Same(panel.Position(), {300, 0, 0}));
    menu.Close();
    EXPECT_EQ(controls->State(), Free) << "the player need not wait for the animation";
    // Two frames into the slide the menu is still active. Opening it again must cancel the pending
    // switch-off, so it is still there ten frames later.
    frames.Run(2);
    EXPECT_TRUE(menu.Object().IsActive());
    menu.Open();
    frames.Run(10);
    EXPECT_TRUE(menu.Object().IsActive());
    menu.Close();
    frames.Run(10);
    EXPECT_FALSE(menu.Object().IsActive());
}

TEST_F(Shell, TheNewestControllerReplacesTheOther) {
    auto& settings = Make<StandardWindow>([](StandardWindow& window) { window._state = DontMove; });
    settings.Open();
    // Creating a second controller closes the windows of the first and frees the controls at once.
    // The old object goes a frame later, when this reference turns empty.
    const Ref<UiController> former = ui;
    MakeController();
    EXPECT_FALSE(settings.IsActive());
    EXPECT_EQ(controls->State(), Free);
    EXPECT_TRUE(UiController::Instance()->IsOnMainScreen());
    frames.Run(1);
    EXPECT_FALSE(former);
}

}  // namespace
