/*
 * Works the tester window as a person would: corner taps, typed passwords, presses on captions,
 * drags and the phone's keyboard. The fixture sets the password digest, loads a scene with a
 * controls holder and only then creates the window. Helpers feed input and step frames, since
 * input takes effect as frames run, and tests then read the window's state, the drawn controls or
 * the game setting that a control changes. Two tests stand apart from the fixture: one for the
 * digest setting alone, one for a window without a loaded game.
 */
#include "game/testing/qa/window/TestWindow.h"

#include "content/style/Style.h"
#include "content/ui/LogConsole.h"
#include "engine/gui/GuiHand.h"
#include "engine/input/Input.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "game/ads/AdManager.h"
#include "game/base/addresses/TesterCodes.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/config/GameLaunchConfiguration.h"
#include "game/diagnostics/cloudlog/CloudLog.h"
#include "game/diagnostics/console/ConsolePanel.h"
#include "game/diagnostics/console/ConsoleViewer.h"
#include "game/diagnostics/tester/TesterMode.h"
#include "game/input/InputListeneer.h"
#include "game/localisation/LocalizationManager.h"
#include "game/net/realtime/NetworkFaults.h"
#include "game/profile/TimeShift.h"
#include "game/testing/AccountReset.h"
#include "game/testing/bridge/BridgeHost.h"
#include "tests/game/support/Stage.h"
#include "tests/support/Finger.h"
#include "tests/support/OwnNetwork.h"

using namespace engine;
using namespace testing;
using Project::Net::Realtime::NetworkFaults;
using Project::Net::Realtime::NetworkLinks;

namespace {

// The last argument overwrites the variable, so a value left by an earlier test in the same
// process does not survive.
void SetDigest(const std::string& digest) { setenv("HALVEX_QA_PASSWORD_SHA256", digest.c_str(), 1); }

struct TestWindowTest : Test {
    explicit TestWindowTest(DeviceKind device = DeviceKind::Pc) : stage(device) {
        SetDigest(TesterCodes::Sha256Hex("sesame"));
        LoadScene();
        TestWindow::Create();
    }

    // Also called in the middle of a test, to replace the scene and its controller while the
    // window stays.
    void LoadScene() {
        stage.Load([] { SceneObject::Create("Controls").Add<LobbyStateController>(); });
    }
    // Screen positions count from the bottom, so this is the lower right corner, 5 pixels in from
    // both edges.
    void TapCorner(int times) {
        for (int i = 0; i < times; ++i) finger.Tap(Vector2(Screen::Width() - 5, 5));
    }
    // Opens without asking for the password; passing true instead leads to the prompt.
    void Open() {
        TestWindow::OpenForAgent({}, false);
        stage.frames.Run(2);
    }
    // The assertion leaves only this helper. After a missing caption the test goes on with its
    // next line.
    void Press(const std::string& text) {
        ASSERT_TRUE(GuiHand::Find(text)) << text;
        GuiHand::Press(text);
        stage.frames.Run(2);
    }
    void Type(const std::string& field, const std::string& text) {
        GuiHand::Type(field, text);
        stage.frames.Run(2);
    }
    // Sends the letters as device text, whereas Type addresses a field by its name. The frames
    // beforehand let the prompt appear.
    void TypeKeys(const char* letters) {
        stage.frames.Run(4);
        DeviceFeed::Push(TextEvent{letters});
        stage.frames.Run(2);
    }
    // Both events arrive before the next frame, so a press and release within one frame has to
    // count.
    void PressEscape() {
        DeviceFeed::Push(ButtonEvent{Button::Escape, true});
        DeviceFeed::Push(ButtonEvent{Button::Escape, false});
        stage.frames.Run(2);
    }
    static bool Shows(std::string_view part) {
        return std::ranges::any_of(GuiHand::Controls(),
                                   [&](auto& control) { return control.text.find(part) != std::string::npos; });
    }
    // The window's areas count y from the top and finger positions count it from the bottom, hence
    // the flip. On a screen 1080 high, an area from 100 to 140 has its centre at 1080 - 120 = 960.
    // The caption must be on screen.
    static Vector2 GuiCenter(const char* text) {
        const Area& area = GuiHand::Find(text)->area;
        return {(area.min.x + area.max.x) / 2, Screen::Height() - (area.min.y + area.max.y) / 2};
    }
    // Needs an existing window, which the constructor provides.
    static WindowState State() { return *TestWindow::StateForAgent(); }

    test::Stage stage;
    // Declared after the stage because it borrows the stage's frames.
    test::Finger finger{stage.frames};
};

struct TestWindowOnPhone : TestWindowTest {
    TestWindowOnPhone() : TestWindowTest(DeviceKind::Phone) {}
};

TEST_F(TestWindowTest, OpensByTenQuickTapsAndThePassword) {
    TapCorner(10);
    stage.frames.Run(5);
    finger.Tap(GuiCenter("Закрыть"));
    stage.frames.Run(1);
    // None of these three runs of nine may open anything: a tap elsewhere ends the first and a
    // pause of 1.1 seconds ends the second. The single tap after the check is then the tenth of
    // the third run.
    TapCorner(9);
    finger.Tap(Vector2(5, 5));
    TapCorner(9);
    stage.frames.Skip(1.1);
    TapCorner(9);
    EXPECT_EQ(State(), WindowState::Closed);
    TapCorner(1);
    EXPECT_EQ(State(), WindowState::Password);
    // Taps beyond the tenth must not disturb the prompt that has just opened.
    TapCorner(2);
    // The letters add up to " sesame " over two events. Spaces around the password are ignored,
    // and the window opens as soon as the text matches, with no confirming key.
    TypeKeys(" sesam");
    EXPECT_EQ(State(), WindowState::Password);
    TypeKeys("e ");
    EXPECT_EQ(State(), WindowState::Open);

    PressEscape();
    EXPECT_EQ(State(), WindowState::Closed);
    // Once the password has been accepted, the gesture leads straight to the open window.
    TapCorner(10);
    EXPECT_EQ(State(), WindowState::Open);
}

TEST_F(TestWindowTest, ALockedCursorContinuesTheGestureButDoesNotStartIt) {
    Input::LockCursor(true);
    stage.frames.Run(1);
    TapCorner(10);
    EXPECT_EQ(State(), WindowState::Closed);
    // The cursor is free for one frame and locked again before the first tap, with no frame
    // between. The gesture therefore starts from a free cursor and goes on under the lock.
    Input::LockCursor(false);
    stage.frames.Run(1);
    Input::LockCursor(true);
    TapCorner(10);
    EXPECT_EQ(State(), WindowState::Password);
}

TEST_F(TestWindowTest, TapsOnAControlMeanThatControl) {
    SceneObject& screen = Style::Widgets().Screen("Controls").Object();
    // The 99 by 99 button covers the point 5 pixels from the corner, so thirty taps, three times
    // the gesture, all belong to the button.
    PushButton& jump = Style::Widgets().Button(screen, "Jump", "", Placement::At(Anchor::BottomRight, {}, {99, 99}));
    TapCorner(30);
    EXPECT_EQ(State(), WindowState::Closed);
    // The same button stretched over the whole screen no longer keeps the gesture from counting.
    jump.Object().Get<Rectangle>()->SetPlace(Placement::Fill());  // as the backdrop that a first tap closes
    TapCorner(10);
    EXPECT_EQ(State(), WindowState::Password);
}

TEST(PasswordPrompt, AcceptsNothingWithoutAWholeDigest) {
    const std::string digest = TesterCodes::Sha256Hex("");
    // The settings are an empty one, a digest cut from 64 characters to 62, and 64 characters that
    // are not hexadecimal. The password tried is the same throughout, so the form of the setting
    // alone decides.
    for (const std::string& setting : {std::string(), digest.substr(0, 62), std::string(64, 'x')}) {
        SetDigest(setting);
        EXPECT_FALSE(PasswordPrompt::IsPasswordValid("")) << setting;
    }
    SetDigest(digest);
    EXPECT_TRUE(PasswordPrompt::IsPasswordValid(""));
}

TEST_F(TestWindowOnPhone, TakesPasswordAndNameFromTheScreenKeyboard) {
    TapCorner(10);
    ASSERT_TRUE(stage.frames.RunUntil([] { return ScreenKeyboard::Shown() != nullptr; }));
    // Dismissing the keyboard leaves the prompt in place, and its button brings the keyboard back.
    PressEscape();
    ScreenKeyboard::Shown()->End(ScreenKeyboard::Status::Cancelled);
    stage.frames.Run(1);
    Press("Ввести пароль");
    // The prompt follows the keyboard's text frame by frame: five letters show as five stars, and
    // the sixth completes the password without Done.
    ScreenKeyboard::Shown()->text = "sesam";
    stage.frames.Run(1);
    EXPECT_TRUE(GuiHand::Find("*****"));
    ScreenKeyboard::Shown()->text = "sesame";
    stage.frames.Run(1);
    EXPECT_EQ(State(), WindowState::Open);
    EXPECT_FALSE(ScreenKeyboard::Shown());

    // The cancelled entry comes first, while the name is still empty; after the accepted one it
    // could not be told from a kept name.
    for (const auto& [end, name] :
         {std::pair{ScreenKeyboard::Status::Cancelled, ""}, {ScreenKeyboard::Status::Done, "anna"}}) {
        Press("Сменить имя устройства");
        ScreenKeyboard::Shown()->text = "anna";
        ScreenKeyboard::Shown()->End(end);
        stage.frames.Run(1);
        EXPECT_EQ(CloudLog::Name(), name);
    }
}

TEST_F(TestWindowTest, HoldsControlsAndWidgetsWhileItShowsEvenInANewScene) {
    // Asks for the front hit only, since what lies behind the blocker does not matter to a
    // pointer.
    const auto blocks = [] {
        std::vector<PointerHit> hits;
        Canvas::RaycastAll({900, 300}, hits);
        return !hits.empty() && hits[0].object->name == "Blocker";
    };
    Open();
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::DontMoveAndRotate);
    // The new scene brings a new controller, which must be put on hold as well without the window
    // being opened again.
    LoadScene();
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::DontMoveAndRotate);
    EXPECT_TRUE(blocks());
    Press("Закрыть");
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::Free);
    EXPECT_FALSE(blocks());
}

TEST_F(TestWindowTest, KeepsMenuKeysFromTheGameIncludingTheEscapeThatClosesIt) {
    int escapes = 0;
    const auto keys = InputListeneer::OnUpdateMainControol().Subscribe(
        [&](const InputMainControol& input) { escapes += input.escape; });
    Open();
    PressEscape();
    EXPECT_EQ(State(), WindowState::Closed);
    EXPECT_EQ(escapes, 0);
    // The second Escape proves that the listener works, so the zero above means the first one was
    // kept from it.
    PressEscape();
    EXPECT_EQ(escapes, 1);
}

TEST_F(TestWindowTest, ForgetsAHalfTypedPasswordWhenItCloses) {
    TapCorner(10);
    // Had these letters stayed, the field would hold "wrongsesame" and the right password would
    // not match.
    TypeKeys("wrong");
    PressEscape();
    TestWindow::OpenForAgent({}, true);
    TypeKeys("sesame");
    EXPECT_EQ(State(), WindowState::Open);
}

TEST_F(TestWindowTest, ZoomsWithinBoundsAndScrollsByDragging) {
    const auto place = [](const char* text) { return GuiHand::Find(text)->area.min; };
    Open();
    // Equal heights mean that the two sections stand side by side, in two columns.
    EXPECT_EQ(place("Валюта").y, place("Режим тестировщика").y);
    const float top = place("Валюта").y;
    finger.Press(Vector2(700, 100));
    // The finger moves up by 80, and the content follows it. Window positions count from the top,
    // so its y falls by 80.
    finger.MoveBy({0, 80});
    finger.Lift();
    EXPECT_EQ(place("Валюта").y, top - 80);

    Press("+");
    Press("+");
    // Equal left edges mean that the sections now stand one below the other.
    EXPECT_EQ(place("Валюта").x, place("Режим тестировщика").x) << "853 units are too few for two columns";
    // More presses than the range allows: the zoom stops at 0.5, and the stored value does too.
    for (int i = 0; i < 5; ++i) Press("-");
    EXPECT_EQ(Preferences::GetFloat(TestWindow::ZoomKey), 0.5f);
}

TEST_F(TestWindowTest, MakesATesterWhoMarksBugs) {
    CloudLog::BeginAtLaunch();
    Open();
    // A name that could climb out of a folder is refused with a message, and the plain one after
    // it is accepted.
    Type(TesterModeSection::NameControlName, "../x");
    Press("Сохранить имя");
    EXPECT_TRUE(Shows("Имя не принято: "));
    Type(TesterModeSection::NameControlName, "anna-1");
    Press("Сохранить имя");
    EXPECT_TRUE(Shows("Имя сохранено: anna-1"));

    Press("Сделать устройство тестовым");
    // The name form belongs to a device that is not yet a tester's and goes away with the change.
    EXPECT_FALSE(Shows("Сохранить имя"));
    Press("Отметить баг");
    EXPECT_EQ(Clipboard::Text(), "anna-1, метка 1");
    EXPECT_TRUE(Shows("«anna-1, метка 1». Скопировано."));
    // The space at the start is part of the caption.
    Press(" Писать журнал игры на dev-сервер");
    EXPECT_FALSE(CloudLog::IsRunning());
    Press(" Окно без пароля");
    EXPECT_FALSE(TesterMode::Get(TesterSetting::PasswordFree));
    Press(" Firebase, AppMetrica, AppsFlyer ничего не получают");
    EXPECT_TRUE(Shows("ничего не получают (до перезапуска)"));

    Press("Закрыть");
    // Closing the window leaves a badge on a tester's screen. After the mode is switched off,
    // nothing at all is drawn.
    EXPECT_TRUE(Shows("ТЕСТ · аналитика как у игрока"));
    Open();
    Press("Снять режим тестировщика с устройства");
    Press("Закрыть");
    EXPECT_THAT(GuiHand::Controls(), IsEmpty());
}

TEST_F(TestWindowTest, EachOtherControlDoesWhatItSays) {
    test::EnterOwnNetwork();
    SceneObject::Create("Console").Add<ConsoleViewer>();
    Content::AddLogConsole();
    // A shift must exist beforehand, since its reset button is shown only while there is one to
    // undo.
    TimeShift::Set(std::chrono::hours(2));
    Preferences::SetText("AccountReset.OriginalId", "former");
    // The reference follows later changes, while the two amounts below are copies from before the
    // presses.
    const ResourceData& owned = DataBase::PlayerData().progress.resource;
    const int32_t gems = owned.GetAmmount(ResourceType::Gem), coins = owned.GetAmmount(ResourceType::Obolin);
    const auto plans = [](AccountReset::Plan plan) { return [plan] { return AccountReset::NextLaunch() == plan; }; };
    const auto blocked = [](NetworkLinks links) { return [links] { return NetworkFaults::Blocked() == links; }; };
    // Rows run in order and build on each other, because each condition must be false before its
    // press. Blocking everything and then pressing the game server switch, for example, leaves
    // HTTP and the node blocked. The log console comes last because opening it closes the window.
    const std::pair<const char*, std::function<bool()>> controls[] = {
        {"Скопировать журнал", [] { return !Clipboard::Text().empty() && Shows("Скопировано"); }},
        {" Нет сети: HTTP (API)", blocked(NetworkLinks::Http)},
        {" Нет сети: узел", blocked(NetworkLinks::Http | NetworkLinks::Node)},
        {" Нет сети: всё (как режим полёта)", blocked(NetworkLinks::All)},
        {" Нет сети: геймсервер", blocked(NetworkLinks::Http | NetworkLinks::Node)},
        {"Dev", [] { return GameLaunchConfiguration::NextIsDevConfigs() && Shows("Изменено."); }},
        {"Прод", [] { return Shows("Совпадает с текущим запуском."); }},
        {"Русский", [] { return LocalizationManager::CurrentLanguage() == Language::Russian; }},
        {"English", [] { return LocalizationManager::CurrentLanguage() == Language::English; }},
        {"Включить мост", [] { return Shows("Работает: 127.0.0.1:7900, включил: тестовое окно"); }},
        {"Выключить мост", [] { return !BridgeHost::IsRunning(); }},
        {" Включать при запуске", BridgeHost::StartOnLaunch},
        {"Следующий запуск - с нового аккаунта", plans(AccountReset::Plan::Fresh)},
        {"Следующий запуск - вернуть прежний аккаунт", plans(AccountReset::Plan::Restore)},
        {"Отменить смену аккаунта", plans(AccountReset::Plan::None)},
        {" Не возвращать аккаунт из резервной копии Android", AccountReset::BlockBackupRestore},
        {"Сбросить сдвиг", [] { return TimeShift::Offset().count() == 0 && !Shows("Сбросить сдвиг"); }},
        {"+1000 кристаллов", [&] { return owned.GetAmmount(ResourceType::Gem) == gems + 1000; }},
        {"+10000 валюты", [&] { return owned.GetAmmount(ResourceType::Obolin) == coins + 10000; }},
        {"Выключить рекламу за награду", AdManager::IsRewardAdsSkipped},
        {"Включить рекламу за награду", [] { return !AdManager::IsRewardAdsSkipped(); }},
        {"Открыть консоль логов", [] { return ConsolePanel::Find()->IsOpen() && !TestWindow::IsOpen(); }},
    };
    Open();
    for (const auto& [text, isDone] : controls) {
        EXPECT_FALSE(isDone()) << text;
        Press(text);
        EXPECT_TRUE(isDone()) << text;
    }
    // The window is closed by now, yet movement stays held, this time on behalf of the console.
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::DontMoveAndRotate) << "the console has the mouse";
}

// Uses no fixture, so neither a scene nor the player's progress is loaded.
TEST(TestWindow, WorksBeforeTheGameHasStarted) {
    test::TemporaryData data;
    test::Frames frames;
    TesterMode::TurnOff();
    // Refused while no window exists; after Create the same request succeeds, even with a negative
    // first argument.
    EXPECT_FALSE(TestWindow::OpenForAgent({}, false));
    TestWindow::Create();
    ASSERT_TRUE(TestWindow::OpenForAgent(-5, false));
    frames.Run(2);
    EXPECT_TRUE(GuiHand::Find("Прогресс ещё не загружен"));
    // The language button is drawn but cannot be used at this stage.
    EXPECT_FALSE(GuiHand::Find("English")->isEnabled);
}

}  // namespace
