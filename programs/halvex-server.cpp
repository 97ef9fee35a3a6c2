// The game server: hosts the rooms that players meet in.
#include "content/Content.h"
#include "content/match/GameNetwork.h"
#include "content/weapons/WeaponCatalogue.h"
#include "engine/core/Options.h"
#include "engine/crypto/SecureRandom.h"
#include "engine/device/DeviceProfile.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Signals.h"
#include "engine/http/Url.h"
#include "engine/net/transport/SocketTransport.h"
#include "engine/server/ListenAddress.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Waits.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/diagnostics/serverlog/ServerLogBootstrap.h"
#include "game/diagnostics/serverlog/ServerLogState.h"
#include "game/match/modes/GameSettings.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/WeaponLimits.h"
#include "game/match/server/BuildStamp.h"
#include "game/match/server/GameServer.h"
#include "game/match/server/ServerConfig.h"
#include "game/net/realtime/NetConfigHash.h"

using namespace Project;
using namespace Project::GameServerHosting;

// Takes the pointer by value, so the server lives in the coroutine until Stop has finished. Quit
// comes last, or the loop could end with the stop half done.
static engine::Task<> End(std::shared_ptr<GameServer> server) {
    co_await server->Stop();
    engine::FrameLoop::Quit();
}

/// The folder named in this server's own settings, or else the backend's.
static std::string ConfigFolder() {
    if (!std::filesystem::exists(ServerConfig::GameServerConfigPath())) return URIAddresses::MainConfigsProdactionUSA();
    const std::string named = ServerConfig::LoadServerMainConfigsAddress(ServerConfig::LoadGameServerConfig());
    return named.empty() ? URIAddresses::MainConfigsProdactionUSA() : named;
}

/// Players get the name together with the ports. Without a name, they need a proxy that leads to the websocket.
static void RequireName(const std::string& host, const std::string& webUrl) {
    const auto proxy = engine::Url::Parse(webUrl);
    const bool hasProxy = proxy && (proxy->scheme == "ws" || proxy->scheme == "wss");
    // An unusable web URL is a warning and no error, because players can still come by UDP if the
    // host has a name.
    if (!webUrl.empty() && !hasProxy) {
        engine::Log::Warning("Only UDP leads players here: --web-url takes an address like wss://{}/match, not {}",
                             host.empty() ? "play.example.org" : host, webUrl);
    }
    // A name followed by :7770 has one colon and is refused, while ::1 has two and passes.
    const bool hasPort = std::ranges::count(host, ':') == 1;  // an IPv6 address has more
    // An empty host passes if a proxy leads to the websocket. A given host passes if it has
    // neither port nor slash, whatever the web URL is.
    if (host.empty() ? hasProxy : !hasPort && host.find('/') == host.npos) return;
    throw std::runtime_error(fmt::format(
        "Players can't reach '{}': --host takes only a name or an address, such as play.example.org", host));
}

/// Players of a backend on another machine would look for this server on their own.
static void RequireReachableBeside(const std::string& backend, const std::string& host) {
    const auto isLoopback = [](const std::string& name) {
        return name == "localhost" || name == "::1" || name.starts_with("127.");
    };
    const auto url = engine::Url::Parse(backend);
    if (!url || isLoopback(url->host) || !isLoopback(host)) return;
    throw std::runtime_error(
        fmt::format("Players of {} can't reach a game server at {}: give --listen the address of "
                    "this machine, one of those that `hostname -I` lists",
                    backend, host));
}

/// New ones would be refused: the backend knows only its own.
static Contracts::ServerKeys HostKeys(const std::string& file) {
    if (std::filesystem::exists(file)) return Contracts::ServerKeys::Load(file);
    throw std::runtime_error(fmt::format(
        "There is no {}: copy backend/keys.json from the data folder of the host, and name it with --keys", file));
}

/// A broken file keeps new players out, but not those who are playing already.
static void ApplyWeaponBalance(const std::string& remoteBalance) {
    try {
        WeaponLimits::Apply(WeaponCatalogue::Items(), remoteBalance);
    } catch (const std::exception& error) {
        engine::Log::Exception(error, "WeaponBalance.json");
        WeaponLimits::Apply(WeaponCatalogue::Items(), "");
    }
}

/// The rules are loaded before the modes are reported to the node.
static engine::Task<> Serve(engine::Ref<MultiplayerManager> network, std::string host, ServerIdentity identity) {
    // The coroutine still reads its host and identity after it was suspended, which is why both
    // are parameters by value and not references into main.
    const std::string folder = ConfigFolder();
    engine::Log::Info("asks {} for its configuration", folder);
    const auto config = co_await ServerConfig::Download(folder);
    ServerLogging::ServerLogState::Current().isConfigReady = true;
    // Without a configuration no server is started, and the loop quits with an exit code kept for
    // this case.
    if (!config) co_return engine::FrameLoop::Quit(ServerConfig::ConfigLoadFailureExitCode);
    engine::Log::Info("plays by {}", engine::ToText(engine::ParseJson(config->gameSettings)));
    GameSettings::Apply(config->gameSettings);
    ApplyWeaponBalance(config->weaponBalance);
    // main can't fill this in, as it arrives with the downloaded configuration. It has to be set
    // before identity is moved into Start.
    identity.compatKey = config->compatKey;
    const auto& transport = dynamic_cast<engine::SocketTransport&>(*network->transport);
    // A server keeps its ports for up to 5 s after it was told to end, and this one may be taking its place.
    const double deadline = engine::Time::Real() + 5;
    // Ports that become free after 2 s end the wait at 2 s. After 5 s Start is tried even so, and
    // an exception from it is handled below.
    co_await engine::WaitUntil([&] { return !transport.ArePortsTaken() || engine::Time::Real() >= deadline; });
    // main doesn't await Serve, so its catch can't be relied on for failures after a suspension.
    // They are logged here, and the loop is told to quit with code 1.
    try {
        const auto server = GameServer::Start(*network, host, std::move(identity));
        ServerLogging::ServerLog::SetInstanceIdentity(transport.UdpPort(), host);
        // The handler's copy of the pointer keeps the server alive after Serve has ended, and a
        // stop signal starts the orderly end.
        engine::OnStopSignal([server] { End(server).Forget(); });
    } catch (const std::exception& error) {
        engine::Log::Error("{}", error.what());
        engine::FrameLoop::Quit(1);
    }
}

int main(int argc, char** argv) {
    engine::Options options("halvex-server", "hosts the rooms that players meet in", argc, argv);
    const std::string data = options.Text("data", "DIR", "halvex-data", "where this server's files are kept");
    const std::string backend = options.Url("backend", "http://127.0.0.1:8080", "the outside servers");
    const std::string keys = options.Text("keys", "FILE", data + "/keys.json", "the keys that the backend has made");
    const std::string address = options.Text("listen", "ADDRESS", "127.0.0.1", "where it listens");
    const std::string host = options.Text("host", "NAME", address, "by which players reach this machine");
    const std::string webUrl = options.Text("web-url", "URL", "", "by which they reach its websocket, behind a proxy");
    const uint16_t port = options.Port("port", "for UDP");
    const uint16_t webPort = options.Port("web-port", "for websockets");
    const int capacity = options.Number("capacity", "N", 1000, "how many players it takes");
    const std::string region = options.Text("region", "NAME", "local", "where it stands");
    if (auto exitCode = options.Finish()) return *exitCode;

    engine::Log::SetTimestamps(true);
    try {
        engine::SetDataFolder(data);
        engine::QuitOnSignals();
        // Has to precede Serve, because ConfigFolder falls back on these hosts.
        URIAddresses::Hosts() = ServiceHosts::At(backend);
        auto& device = engine::DeviceProfile::Current();
        device.platform = "Linux";
        device.isBatchMode = true;
        device.appVersion = Content::Version;
        // The build stamp is looked up beside the program itself, wherever it was started from: on
        // Linux, /proc/self/exe links to the running executable. A missing stamp leaves the build
        // ID empty.
        const auto programs = std::filesystem::canonical("/proc/self/exe").parent_path();
        device.buildId = BuildStamp::ReadSha(programs).value_or("");
        engine::FrameLoop::SetTargetFrameRate(30);
        ServerLogging::ServerLogBootstrap::Initialize();
        Content::Register();
        // These checks throw before the network is added, so wrong options end the program with
        // code 1 and no room is opened.
        engine::RequireReachable(host);
        RequireName(host, webUrl);
        // With a web URL the players come through the proxy, so a loopback host is accepted beside
        // a distant backend.
        if (webUrl.empty()) RequireReachableBeside(backend, host);
        MultiplayerManager& network = Content::AddGameServerNetwork();
        auto& transport = dynamic_cast<engine::SocketTransport&>(*network.transport);
        // Set before Serve, which waits for the ports of this transport and then starts the server
        // on it.
        transport.settings.listenAddress = address;
        transport.settings.udpPort = port;
        transport.settings.webSocketPort = webPort;
        // Both IDs are new at each start, and compatKey is left for Serve. HostKeys throws here if
        // the file is missing, before anything is served.
        ServerIdentity identity{
            .instanceId = engine::NewGuidDigits(),
            .runId = engine::NewGuidDigits(),
            .region = region,
            .netConfigHash = Net::Realtime::NetConfigHash::Scene(),
            .webUrl = webUrl,
            .apiUrl = backend,
            .playerCapacity = capacity,
            .keys = HostKeys(keys),
        };
        // Not awaited, as main has to go on to the loop, which drives the waits inside Serve.
        Serve(network, host, std::move(identity)).Forget();
        return engine::FrameLoop::Run();
    } catch (const std::exception& error) {
        engine::Log::Error("{}", error.what());
        return 1;
    }
}
