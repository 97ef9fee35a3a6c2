/*
 * Describes the running game to the agent, section by section, from live objects and global
 * services read at the moment of the request. GameState joins the sections, and nothing is cached
 * between calls. When the source of a section is absent, the section becomes null or shorter and
 * the rest of the answer remains useful. Place boils the situation down to one word that other
 * commands test and report. Windows and BlockingWindows list what is open, the latter as text for
 * the errors of input commands.
 */
#include "game/testing/bridge/commands/BridgeGame.h"

#include "engine/device/DeviceProfile.h"
#include "engine/frame/AppEvents.h"
#include "engine/math/Rounding.h"
#include "engine/net/NetworkManager.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/storage/Preferences.h"
#include "engine/text/ParseNumber.h"
#include "game/ads/AdManager.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/probes/MemoryProbe.h"
#include "game/app/ClientApp.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/character/OwnerController.h"
#include "game/config/GameLaunchConfiguration.h"
#include "game/config/NetworkConfigLoader.h"
#include "game/diagnostics/console/ConsolePanel.h"
#include "game/match/players/PlayerNetworkLobby.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/net/api/Session.h"
#include "game/profile/DataBase.h"
#include "game/profile/TimeShift.h"
#include "game/profile/identity/AuthorizationManager.h"
#include "game/startup/GameInitializer.h"
#include "game/testing/AccountReset.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/BridgeHost.h"
#include "game/testing/bridge/commands/BridgeCombat.h"
#include "game/testing/bridge/commands/BridgeNet.h"
#include "game/testing/bridge/commands/BridgeScreen.h"
#include "game/testing/qa/window/TestWindow.h"
#include "game/ui/ScreenUI.h"
#include "game/ui/Window.h"

#include <fmt/ranges.h>

using engine::DeviceProfile;
using engine::Json;
using engine::NetworkManager;

namespace {

constexpr const char* TutorialScene = "TutorialRoom";
// Windows writes this prefix and BlockingWindows filters by it, so both must go on using the same
// constant.
constexpr std::string_view ScreenPrefix = "screen ";

// The typeid of a reference gives the object's real class, so a window is listed under its derived
// type and not as a plain Window.
std::string Entry(const engine::Component& component) {
    return engine::ShortTypeName(typeid(component)) + ":" + component.Object().name;
}

// The order of the tests matters: the connected state is asked first, and a client that isn't
// connected yet then counts as "connecting".
const char* NetClient() {
    const auto manager = NetworkManager::Instance();
    if (!manager) return "none";
    if (manager->IsConnectedClient()) return "connected";
    return manager->IsClient() ? "connecting" : "off";
}

// The names are fixed strings, independent of how the enumerators are spelled. Any other value
// counts as not reachable.
const char* Internet() {
    switch (DeviceProfile::Current().GetReachability()) {
        case engine::Reachability::MobileData: return "ReachableViaCarrierDataNetwork";
        case engine::Reachability::LocalNetwork: return "ReachableViaLocalAreaNetwork";
        default: return "NotReachable";
    }
}

Json Match() {
    const AnalyticsContext& context = AnalyticsContext::Instance();
    // Without a game mode there is no match, and the whole section is null.
    if (!context.matchGameMode) return {};
    return {{"mode", engine::EnumName(*context.matchGameMode)},
            {"entered", context.matchEntered},
            {"map", context.mapName},
            {"stage", context.matchStage},
            {"status", engine::EnumName(GameShoteorStatus::State())},
            {"timer", GameShoteorStatus::Time()},
            {"players", context.playersCount},
            {"maxPlayers", context.maxPlayers},
            {"me", BridgeCombat::Me()},
            {"others", BridgeCombat::Players()}};
}

Json Net() {
    Json net = BridgeNet::Describe(BridgeNet::Sources::FromClientApp());
    // Both keys are added to the object that BridgeNet returns, so they must not clash with its
    // own.
    net["netClient"] = NetClient();
    net["internet"] = Internet();
    return net;
}

Json MainCamera() {
    const auto camera = engine::Camera::Main();
    return camera ? BridgeScreen::Angles(camera->Object()) : Json();
}

// Describes the local character from its controller. Without one, the section is null.
Json Character() {
    const auto body = engine::Scenes::FindFirst<OwnerController>();
    if (!body) return {};
    return {{"position", BridgeGame::Position(body->Object().Position())},
            {"alive", body->IsAlive()},
            {"motion", engine::EnumName(body->MotionIndicators().State())},
            {"grounded", body->MotionIndicators().IsGrounded()}};
}

Json Player() {
    const auto session = Project::App::ClientApp::Session();
    // A session can exist before its identity is known, so both are tested. The id comes from the
    // analytics context and doesn't depend on the session.
    const bool isKnown = session && session->Identity();
    Json player = {{"id", AnalyticsContext::Instance().userId},
                   {"name", isKnown ? Json(session->Identity()->name) : Json()}};
    // Without loaded data a text replaces the progress fields. Zeros would look like an empty
    // balance.
    if (!DataBase::HasPlayerData()) {
        player["progress"] = "не загружен";
        return player;
    }
    const ResourceData& resources = DataBase::PlayerData().progress.resource;
    player["gems"] = resources.GetAmmount(ResourceType::Gem);
    player["obolin"] = resources.GetAmmount(ResourceType::Obolin);
    player["rating"] = DataBase::PlayerData().progress.playerRating;
    player["rewardAdsSkipped"] = AdManager::IsRewardAdsSkipped();
    return player;
}

/// Sizes in megabytes, by their names without the unit.
Json Memory() {
    constexpr std::string_view suffix = "_bytes";
    Json memory = Json::object();
    for (const auto& [key, value] : MemoryProbe::ReadSnapshot()) {
        const auto bytes = engine::ParseNumber<int64_t>(value);
        // Values that aren't whole numbers and keys that don't end in the suffix are skipped, as
        // they can't be converted to megabytes.
        if (!bytes || !key.ends_with(suffix)) continue;
        // The unit in the key changes along with the value: mono_heap_bytes with 52428800 becomes
        // mono_heap_mb with 50, since a megabyte here is 1048576 bytes.
        memory[key.substr(0, key.size() - suffix.size()) + "_mb"] = engine::RoundToEven(double(*bytes) / (1 << 20), 1);
    }
    return memory;
}

// Keeps the probe's own keys and exact numbers, without the filter that Memory applies. It relies
// on each value being a decimal number, as stoll throws on other text.
Json ExactMemory(const BridgeArgs&) {
    Json memory = Json::object();
    for (const auto& [key, value] : MemoryProbe::ReadSnapshot()) memory[key] = std::stoll(value);
    return memory;
}

Json App() {
    const DeviceProfile& device = DeviceProfile::Current();
    return {{"version", device.appVersion},
            {"platform", device.platform},
            {"layout", device.IsPhone() ? "Mobile" : "PC"},
            {"fps", engine::RoundToEven(BridgeHost::FramesPerSecond(), 1)},
            {"frame", engine::Time::FrameCount()},
            {"uptime", engine::RoundToEven(engine::Time::Real(), 1)},
            {"focused", engine::AppEvents::IsFocused()},
            {"screen", BridgeScreen::Size()},
            {"memory", Memory()}};
}

Json GameState(const BridgeArgs&) {
    return {{"place", BridgeGame::Place()},
            {"scenes", BridgeGame::LoadedScenes()},
            {"windows", BridgeGame::Windows()},
            {"match", Match()},
            {"net", Net()},
            {"character", Character()},
            {"camera", MainCamera()},
            {"player", Player()},
            {"account", BridgeGame::Account()},
            {"launch", BridgeGame::Launch()},
            {"app", App()}};
}

}  // namespace

// The first test that holds decides, so the order is part of the result: a local shooter means
// "match" even if a lobby player or the tutorial scene is there as well. Until initialization is
// done, none of the later sources is asked.
std::string BridgeGame::Place() {
    if (!GameInitializer::IsInitialized()) return "startup";
    if (PlayerNetworkShooter::LocalOwnerNetworkShooter()) return "match";
    // A lobby player that exists but isn't spawned yet doesn't count. The tests below then decide,
    // usually with "connecting" or "transition".
    if (const auto player = PlayerNetworkLobby::LocalOwnerNetworkPlayerLobby(); player && player->IsSpawned()) {
        return "lobby";
    }
    if (engine::Scenes::ByName(TutorialScene)) return "tutorial";
    return BridgeNet::Sources::FromClientApp().IsConnecting() ? "connecting" : "transition";
}

std::vector<std::string> BridgeGame::LoadedScenes() {
    std::vector<std::string> names;
    for (const auto& scene : engine::Scenes::Loaded()) {
        // Scenes that are still loading are left out.
        if (scene->IsLoaded()) names.push_back(scene->name);
    }
    return names;
}

Json BridgeGame::Windows() {
    Json windows = Json::array();
    const auto open = engine::Scenes::FindAll<UI::Window>();
    for (const auto& window : open) {
        // A pop-up is a window too, so it is skipped here and listed by the next loop. Without
        // this test it would appear twice.
        if (window->IsActive() && !window.As<UI::PopUp>()) windows.push_back(Entry(*window));
    }
    for (const auto& popUp : engine::Scenes::FindAll<UI::PopUp>()) windows.push_back(Entry(*popUp));
    for (const auto& screen : engine::Scenes::FindAll<UI::ScreenUI>()) {
        // Screens are marked because they are the normal interface, not something lying on top of
        // it.
        windows.push_back(std::string(ScreenPrefix) + Entry(*screen));
    }
    // The test window and the console aren't found by the searches above. Their entries also name
    // the command that closes them.
    if (TestWindow::IsOpen()) windows.push_back("TestWindow (IMGUI, закрыть: testwindow.close)");
    if (const auto console = ConsolePanel::Find(); console && console->IsOpen()) {
        windows.push_back("ConsolePanel (закрыть: console.show on=0)");
    }
    return windows;
}

// Builds the explanation that input commands add when a control is hidden. It takes the list from
// Windows and drops the screens.
std::string BridgeGame::BlockingWindows() {
    std::vector<std::string> blocking;
    for (const Json& window : Windows()) {
        // Relies on each entry of Windows being a string: get throws on another type.
        if (auto name = window.get<std::string>(); !name.starts_with(ScreenPrefix)) blocking.push_back(std::move(name));
    }
    // With nothing open, the place is the next clue to why the controls are missing.
    if (blocking.empty())
        return fmt::format("окон нет, место: {}; если это лобби или бой - раскладка не мобильная", Place());
    return fmt::format("открыто: {} (закрыть - ui.click по кнопке окна)", fmt::join(blocking, ", "));
}

Json BridgeGame::Account() {
    // The id is masked because the answer leaves the device, and the stored value isn't needed to
    // tell accounts apart at a glance.
    Json account = {{"gameId", AccountReset::Masked(engine::Preferences::GetText(AuthorizationManager::prefsIDKey))},
                    {"nextLaunch", AccountReset::Describe(AccountReset::NextLaunch())},
                    {"canRestore", AccountReset::HasOriginal()},
                    {"blockBackupRestore", AccountReset::BlockBackupRestore()}};
    // This key and timeShift below are present only when they apply, so their absence means that
    // no reset was made in this launch and that the clock isn't shifted.
    if (const std::string& applied = AccountReset::AppliedThisLaunch(); !applied.empty()) {
        account["thisLaunch"] = applied;
    }
    if (const engine::Ticks offset = TimeShift::Offset(); offset.count() != 0) {
        account["timeShift"] = TimeShift::Format(offset);
    }
    return account;
}

// The region at the top is the one this run uses, while nextOnDevice shows the stored choice for
// the next run. The two differ after a switch until the game is restarted.
Json BridgeGame::Launch() {
    // The loader may be absent. Then api and node are null, while the address of the configs is
    // still known, as it needs no instance.
    const auto loader = engine::Scenes::FindFirst<NetworkConfigLoader>();
    return {{"region", GameLaunchConfiguration::IsDevConfigs() ? "Dev" : "Prod"},
            {"country", RegionDetector::DetectedCountryCode()},
            {"configs", NetworkConfigLoader::MainConfigsAddress()},
            {"api", loader ? Json(loader->ApiUrl()) : Json()},
            {"node", loader ? Json(loader->NodeUrl()) : Json()},
            {"nextOnDevice", {{"region", GameLaunchConfiguration::NextIsDevConfigs() ? "Dev" : "Prod"}}}};
}

// The reference turns null once the body is gone, so a caller that keeps it over several frames
// has to test it again.
engine::Ref<engine::SceneObject> BridgeGame::Body() {
    const auto body = engine::Scenes::FindFirst<OwnerController>();
    return body ? &body->Object() : nullptr;
}

// An array in the order x, y, z with two decimals each: 12.3456 becomes 12.35.
Json BridgeGame::Position(const engine::Vector3& position) {
    return {engine::RoundToEven(double(position.x), 2), engine::RoundToEven(double(position.y), 2),
            engine::RoundToEven(double(position.z), 2)};
}

void BridgeGame::Register() {
    BridgeCommands::Add(
        "state",
        "где игрок (place), сцены, окна, матч, связь (net: flow - состояние слоя приложения, node - узел, session, "
        "region - регион сессии от узла (снимок и ответ на region.report), seat, party (в группе регион боя - "
        "party.region), gameServer, problem - окно связи, blocked - связи без сети по net.block), запуск (launch: "
        "папка конфигов, api, node), игрок, FPS и память",
        GameState);
    BridgeCommands::Add("app.memory", "память процесса в байтах; mono_heap_bytes - занятая часть кучи", ExactMemory);
}
