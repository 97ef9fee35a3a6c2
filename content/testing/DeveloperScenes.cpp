/*
 * Builds developer scenes in code and keeps the table that names them. The bench scenes begin with
 * AddBench, which lays out a camera, a column of buttons, a status label and a log; they then
 * attach tool components to the scene and tie the buttons to them. BuildBody and BuildFreeCamera
 * instead place something to steer in a small world. Names and Register both read the table All,
 * so a name that is listed has a scene behind it.
 */
#include "content/testing/DeveloperScenes.h"

#include "content/DataFiles.h"
#include "content/characters/MatchCharacters.h"
#include "content/hud/MatchHud.h"
#include "content/maps/Range.h"
#include "content/match/GameNetwork.h"
#include "content/places/Dummies.h"
#include "content/places/Sky.h"
#include "content/scenes/LobbyPlace.h"
#include "content/scenes/LobbyScene.h"
#include "content/scenes/MainCamera.h"
#include "content/scenes/MatchBasics.h"
#include "content/testing/GadgetYard.h"
#include "content/testing/SdkTools.h"
#include "content/testing/WidgetGallery.h"
#include "content/ui/Toast.h"
#include "content/ui/TouchControls.h"
#include "engine/assets/Assets.h"
#include "engine/json/Records.h"
#include "engine/net/transport/SocketTransport.h"
#include "engine/render/FlatRenderers.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "game/ads/AgeGate.h"
#include "game/character/OwnerShooterController.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/sdk/console/TextSwitcher.h"
#include "game/startup/update/AppUpdateService.h"
#include "game/testing/qa/NicknameRulesTest.h"
#include "game/testing/qa/PlayerProgressDefaultsTest.h"
#include "game/testing/qa/QAPanel.h"
#include "game/testing/tools/AppTools.h"
#include "game/testing/tools/FreeCameraController.h"
#include "game/testing/tools/KeyTools.h"
#include "game/testing/tools/NotificationCTRL.h"
#include "game/testing/tools/PlayerTools.h"
#include "game/testing/tools/TempQuorvaneStart.h"
#include "game/testing/tools/TestRatingCalc.h"
#include "game/ui/widgets/HitBlink.h"
#include "game/world/training/Mannequin.h"

using namespace engine;

namespace {

/// A column of buttons beside a status and the log.
struct Bench {
    // The members refer to objects of the scene and own nothing. A Bench lives only while its
    // scene is being built, so a callback has to capture the tool it works on and not the bench.
    SceneObject& root;
    SceneObject& buttons;
    Label& status;
    SceneObject& log;

    // The text serves as both the object's name and the caption.
    PushButton& Add(const char* text) const { return ui.Button(buttons, text, text, Placement::Sized(0, 68)); }

    // The button calls the operation on the tool. Since std::invoke makes the call, the operation
    // may be a pointer to a member function or a lambda that takes the tool. The tool is captured
    // by reference, so it must be an object that stays in the scene, never a local one.
    template <class Tool, class Operation>
    void Add(const char* text, Tool& tool, Operation operation) const {
        Add(text).clicked.Subscribe(tool, [&tool, operation] { std::invoke(operation, tool); });
    }
};

// Margins run left, bottom, right, top. From the top, the title ends at 24 + 80 = 104, the status
// runs from 120 to 120 + 130 = 250, and the log begins at 264. A change to one height has to be
// carried into the margins below it.
Bench AddBench(const char* title, const char* status = "") {
    // Where the right part begins. The list starts at 40 and is 560 - 70 = 490 wide, so it ends at
    // 530 and leaves a gap of 30 before the status and the log.
    constexpr float split = 560;
    Content::AddMainCamera();
    SceneObject& root = ui.Screen(title, Style::Menus).Object();
    ui.Panel(root, "Background", Placement::Fill(-20)).color = Color::Rgb(0x141A26);
    ui.Text(root, "Title", title, Placement::Side(Anchor::Top, 80, {160, 0, 40, 24}), TextLook::Title);
    ScrollView& buttons = ui.List(root, "Buttons", Placement::Side(Anchor::Left, split - 70, {40, 32, 0, 120}));
    Label& state = ui.Text(root, "Status", status, Placement::Side(Anchor::Top, 130, {split, 0, 40, 120}),
                           TextLook::Normal, Anchor::TopLeft);

    SceneObject& log = ui.Panel(root, "Log", Placement::Fill({split, 32, 40, 264})).Object();
    ScrollView& view = ui.List(log, "View", Placement::Fill(20));
    // The content takes its height from the text inside, so that a log longer than the view can be
    // scrolled.
    view.content->Object().Get<StackLayout>()->height = Sizing::Content;
    root.Add<QALog>([&](QALog& made) {
        made.scroll = view;
        made.logText =
            ui.Text(view.content->Object(), "Lines", "", Placement::Sized(0, 0), TextLook::Small, Anchor::TopLeft);
    });
    return {root, buttons.content->Object(), state, log};
}

// Only shows the text. The keys are read by the components of each scene, so a hint must be
// changed together with them.
void AddKeyHint(const char* text) {
    ui.Text(ui.Screen("Keys", Style::Hud).Object(), "Hint", text, Placement::Side(Anchor::Top, 48, {160, 0, 160, 36}),
            TextLook::Scene, Anchor::Center);
}

// Fills the root of one copy of the popup template made in BuildQa. Each field of the popup is one
// age bracket: over16 means 16 and 17 only, because from 18 on there is a button of its own.
void BuildAgeGatePopup(SceneObject& root) {
    SceneObject& screen = ui.Screen("Screen", Style::Popups, &root).Object();
    // Four answers of 68 take 272 of the height of 340, which leaves 68 for the gaps between them.
    // A fifth answer would need a taller column.
    SceneObject& answers = ui.Column(screen, "Answers", Placement::Sized(420, 340)).Object();
    const auto add = [&](const char* text) -> PushButton& {
        return ui.Button(answers, text, text, Placement::Sized(0, 68));
    };
    root.Add<AgeGatePopup>([&](AgeGatePopup& popup) {
        popup.under13 = add("Under 13");
        popup.between13and15 = add("13 to 15");
        popup.over16 = add("16 or 17");
        popup.over18 = add("18 or older");
    });
}

void BuildQa() {
    const Bench bench = AddBench("QA");
    // The panel receives the buttons themselves and nothing is subscribed here, so what a press
    // does is decided in QAConsoleUI.
    bench.root.Add<QAConsoleUI>([&](QAConsoleUI& panel) {
        panel.btnShowBannerTop = bench.Add("Show banner");
        panel.btnHideBanner = bench.Add("Hide banner");
        panel.btnShowMREC = bench.Add("Show MREC");
        panel.btnHideMREC = bench.Add("Hide MREC");
        panel.btnShowInterstitial = bench.Add("Show interstitial");
        panel.btnShowRewarded = bench.Add("Show rewarded");
        panel.btnResetSaves = bench.Add("Reset age group");
        panel.btnResetConsent = bench.Add("Reset consent");
        panel.btnCheckUpdate = bench.Add("Check for update");
        panel.stateText = bench.status;
    });
    SceneObject::Create("Age Gate").Add<AgeGateService>([](AgeGateService& gate) {
        gate.requireAgeGate = true;
        // The template holds only the build function; the popup's objects come into being when the
        // template is instantiated.
        gate.popup = std::make_shared<Template>("Age Gate Popup", BuildAgeGatePopup);
    });
    SceneObject::Create("App Update").Add<AppUpdateService>();
    Content::SdkTools::AddConsole();
}

// Reads three rating configurations from one settings table, each under a key of its own, and lets
// three buttons play a result between the same two ratings.
void AddRatingBench(const Bench& bench) {
    const Json settings = DataFiles::ReadTable("config/GameSettings.json");
    const auto read = [&](const char* name) { return RecordFromJson<JObjectRatingConfig>(settings.at(name), {}); };
    auto& rating = bench.root.Add<TestRatingCalc>([&](TestRatingCalc& made) {
        made._deathmatchConfig = read("RatingCalculatorDeathmatch");
        made._1vs1Config = read("RatingCalculator1x1");
        made._victory1vs1Config = read("RatingCalculatorV1x1");
        // A starts 400 below B, so "A wins" plays the upset and "B wins" the expected result.
        made._ratingA = 1000;
        made._ratingB = 1400;
        made._updateField = true;
    });
    bench.Add("Rating: A wins", rating, &TestRatingCalc::WinA);
    bench.Add("Rating: B wins", rating, &TestRatingCalc::WinB);
    bench.Add("Rating: draw", rating, &TestRatingCalc::Draw);
}

void BuildChecks() {
    const Bench bench =
        AddBench("Checks", "L, K: a million of each currency\nT: hide the log\nLeft Ctrl: a notification");
    SceneObject& root = bench.root;
    bench.Add("Check profiles", root.Add<PlayerProgressDefaultsTest>(), &PlayerProgressDefaultsTest::RunAll);
    bench.Add("Check nicknames", root.Add<NicknameRulesTest>(), &NicknameRulesTest::RunAll);
    AddRatingBench(bench);

    auto& login = root.Add<TempTestLogin>();
    // Each edit hands the text to the login component, and the button below acts on that same
    // component, so saving does not have to look up the input field.
    ui.Input(bench.buttons, "Login", "Login", Placement::Sized(0, 68))
        .changed.Subscribe(login, [&login](const std::string& text) { login.SetLogin(text); });
    bench.Add("Save login", login, &TempTestLogin::SaveLogin);
    auto& reload = root.Add<TestReload>();
    reload._buildIndex = root.GetScene().buildIndex;  // the first scene can start the game only once
    bench.Add("Reload the scene", reload, &TestReload::Reload);
    SceneObject::Create("Restarter").Add<TestUIButtonsInvoker>([&](TestUIButtonsInvoker& restarter) {
        restarter._firstTestButton = bench.Add("Restart softly");
        restarter._secondTestButton = bench.Add("Restart hard");
    });

    root.Add<TEST>();
    root.Add<FromTabToTKey>([&](FromTabToTKey& key) {
        key._activateObject = bench.log;
        // Starts as true because the log is visible when the scene opens; the flag and the
        // object's state have to agree from the start.
        key._isActive = true;
    });
    root.Add<NotificationCTRL>();
    Content::AddToast();
}

// A bench for running a server or a client by hand: each button calls one operation of the
// launcher, which works on the network's own transport.
void BuildNetwork() {
    using Launcher = TempQuorvaneStart;
    const Bench bench = AddBench("Network");
    NetworkManager& network = Content::AddGameNetwork();
    // Gives every client the same finished answer, an empty optional, without looking at its id or
    // at the bytes it sent.
    network.approve = [](ClientId, Bytes) { return Task<std::optional<std::string>>::FromResult(std::nullopt); };
    auto& launcher = bench.root.Add<Launcher>([&](Launcher& made) {
        // The cast is unchecked, so it relies on AddGameNetwork making a SocketTransport. The
        // network goes on owning the transport, and the launcher only borrows the pointer.
        made._transport = static_cast<SocketTransport*>(network.transport.get());
        made._statusText = bench.status;
        // This text is a child of the status label and fills the same rectangle, so the two
        // overlap whenever both have something to show.
        made._splashscreen =
            ui.Text(bench.status.Object(), "Idle", "Nothing runs", Placement::Fill(), TextLook::Muted).Object();
    });
    bench.Add("Read the address", launcher, &Launcher::ChangeTransport);
    bench.Add("Start server", launcher, &Launcher::StartServer);
    bench.Add("Start client", launcher, &Launcher::StartClient);
    // This operation needs a client id, so a lambda fixes it at 1 instead of passing a plain
    // member pointer.
    bench.Add("Drop client 1", launcher, [](Launcher& server) { server.StopClientFromServer(1); });
    bench.Add("Stop client", launcher, &Launcher::StopClient);
    bench.Add("Shooter mode", launcher, &Launcher::SetShooterMode);
    bench.Add("Lobby mode", launcher, &Launcher::SetLobbyMode);
}

/// The player's match body on the range, without a room.
void BuildBody() {
    Content::AddGameNetwork();  // idle, but damage zones need one
    Content::AddShooterHud();
    AddKeyHint("V: knock back   Click: the dummy blinks");
    const SceneObject& spawn = Content::AddRange();
    SceneObject& body = Content::MatchOwnCharacter.Instantiate(spawn.Position(), spawn.Rotation());
    const auto shooter = body.Get<OwnerShooterController>();
    // The respawner sits on the body whose death it listens to, so the two share one object.
    auto& respawner = body.Add<TestSpace::TestRespawner>();
    shooter->OnDieEvent.Subscribe(respawner, [&respawner] { respawner.OnDie(); });

    SceneObject& tools = SceneObject::Create("Tools");
    tools.Add<TestPlayerInit>([&](TestPlayerInit& init) {
        init._ownerShooterControllerInstance = shooter;
        // 6 up and 8 backwards along z, which makes a speed of 10 in all.
        init.Velocity = {0, 6, -8};
    });
    Content::AddMatchBasics();  // the touch controls start after the body, and find it alive
    // The place is given in the spawn's own axes, 2 along x and 5 along z, so the dummy keeps its
    // distance from the player wherever the range puts the spawn.
    const Ref<HitBlink> blink = Content::AddDummy(tools, spawn.PointToWorld({2, 0, 5}), 180)._hitBlink;
    // The lambda keeps its own copy of the Ref, since the local variable is gone once the scene is
    // built.
    tools.Add<HitBlinkTest>()._onClickEvent.Subscribe(*blink, [blink] { blink->Play(); });

    SceneObject& probe = SceneObject::Create("Ray Probe");
    // Aims the probe at the dummy. From (-3, 3) to (2, 5) on the ground is 5 along x and 2 along
    // z, an angle of about 68 degrees from z. If either of the two is moved, the angle has to be
    // worked out again. The spawn's rotation comes first in the product, so the angle counts from
    // where the spawn looks.
    probe.SetPose(spawn.PointToWorld({-3, 1.2f, 3}), spawn.Rotation() * Euler(0, 68, 0));
    auto& line = probe.Add<LineRenderer>([](LineRenderer& made) { made.startWidth = made.endWidth = 0.02f; });
    probe.Add<RayCasterTest>()._line = line;
}

void BuildFreeCamera() {
    Content::AddSky();
    Content::BuildLobbyPlace(SceneObject::Create("Place"));
    SceneObject& eye = SceneObject::Create("Free Camera");
    // This camera is made by hand and not by AddMainCamera, so it has to carry the main tag
    // itself.
    eye.tag = Camera::MainTag;
    eye.Add<Camera>();
    // Starts 4 above the lobby's spawn and looks 12 degrees down.
    eye.SetPose(Content::LobbySpawn + 4.f * Up, Euler(12, 0, 0));
    eye.Add<FreeCameraController>();
    eye.Add<DisableAllUi>();
    Content::AddLobbyTouchControls();
    // SdkTools::Register puts the template under this path and has to run before this scene is
    // built, because the result of the search is used at once.
    Assets::Find<const Template>(Tessaro::TextSwitcher::ResourcePath)->Instantiate();
    AddKeyHint("E, Q: up, down   Wheel: speed   T, R: texts   L: no interface");
}

// A new scene needs only a row here. The order of the rows is also the order in which Names lists
// them.
constexpr std::pair<const char*, Scenes::Build> All[] = {{"QA", BuildQa},
                                                         {"Checks", BuildChecks},
                                                         {"Network", BuildNetwork},
                                                         {"Body", BuildBody},
                                                         {"FreeCamera", BuildFreeCamera},
                                                         {"Widgets", Content::DeveloperScenes::BuildWidgetGallery},
                                                         {"Gadgets", Content::DeveloperScenes::BuildGadgetYard}};

}  // namespace

// Reads the table and not the registry, so it works whether or not Register has run.
std::vector<std::string> Content::DeveloperScenes::Names() {
    std::vector<std::string> names;
    for (const auto& [name, build] : All) names.emplace_back(name);
    return names;
}

// Hands over the build functions without calling them; a scene is built only when it is started.
void Content::DeveloperScenes::Register() {
    for (const auto& [name, build] : All) Scenes::Register(name, build);
}
