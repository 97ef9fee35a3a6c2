// The game server: hosts the rooms that players meet in.
#include "content/Content.h"
#include "content/DataFiles.h"
#include "content/match/GameNetwork.h"
#include "engine/core/Options.h"
#include "engine/crypto/SecureRandom.h"
#include "engine/device/DeviceProfile.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Signals.h"
#include "engine/net/SocketTransport.h"
#include "engine/storage/Files.h"
#include "game/diagnostics/serverlog/ServerLogBootstrap.h"
#include "game/diagnostics/serverlog/ServerLogState.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/server/BuildStamp.h"
#include "game/match/server/GameServer.h"
#include "game/net/realtime/NetConfigHash.h"

using namespace Project;

static engine::Task<> End(std::shared_ptr<GameServerHosting::GameServer> server) {
    co_await server->Stop();
    engine::FrameLoop::Quit();
}

int main(int argc, char** argv) {
    engine::Options options("halvex-server", "hosts the rooms that players meet in", argc, argv);
    const std::string data = options.Text("data", "DIR", "halvex-data", "where this server's files are kept");
    const std::string backend = options.Text("backend", "URL", "http://127.0.0.1:8080", "the outside servers");
    const std::string keys = options.Text("keys", "FILE", data + "/keys.json", "the keys of the servers");
    const std::string host = options.Text("host", "NAME", "127.0.0.1", "by which players reach this machine");
    const uint16_t port = options.Port("port", "for UDP");
    const uint16_t webPort = options.Port("web-port", "for websockets");
    const int capacity = options.Number("capacity", "N", 1000, "how many players it takes");
    const std::string region = options.Text("region", "NAME", "local", "where it stands");
    if (auto exitCode = options.Finish()) return *exitCode;

    engine::SetDataFolder(data);
    auto& device = engine::DeviceProfile::Current();
    device.isBatchMode = true;
    device.appVersion = Content::Version;
    const auto programs = std::filesystem::canonical("/proc/self/exe").parent_path();
    device.buildId = GameServerHosting::BuildStamp::ReadSha(programs).value_or("");
    engine::FrameLoop::SetTargetFrameRate(30);
    ServerLogging::ServerLogBootstrap::Initialize();
    Content::Register();
    try {
        MultiplayerManager& network = Content::AddGameServerNetwork();
        auto& transport = dynamic_cast<engine::SocketTransport&>(*network.transport);
        transport.settings.udpPort = port;
        transport.settings.webSocketPort = webPort;
        const engine::Json settings = DataFiles::ReadTable("config/PlayerSettings.json");
        GameServerHosting::ServerIdentity identity{
            .instanceId = engine::NewGuidDigits(),
            .runId = engine::NewGuidDigits(),
            .region = region,
            .compatKey = settings.at("COMPAT_KEY"),
            .netConfigHash = Net::Realtime::NetConfigHash::Scene(),
            .apiUrl = backend,
            .playerCapacity = capacity,
            .keys = Contracts::ServerKeys::Load(keys),
        };
        const auto server = GameServerHosting::GameServer::Start(network, host, std::move(identity));
        ServerLogging::ServerLog::SetInstanceIdentity(transport.UdpPort(), host);
        ServerLogging::ServerLogState::Current().isConfigReady = true;
        engine::OnStopSignal([server] { End(server).Forget(); });
        return engine::FrameLoop::Run();
    } catch (const std::exception& error) {
        engine::Log::Exception(error, "halvex-server");
        return 1;
    }
}
