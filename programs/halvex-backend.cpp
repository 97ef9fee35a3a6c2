// The stand-in for the outside servers.
#include "backend/Backend.h"
#include "backend/api/Admin.h"
#include "content/Content.h"
#include "content/DataFiles.h"
#include "content/config/HostRules.h"
#include "engine/core/Log.h"
#include "engine/core/Options.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Signals.h"
#include "engine/http/Url.h"
#include "engine/server/ListenAddress.h"
#include "engine/storage/Files.h"
#include "game/social/chat/ChatFilter.h"

// Throws unless the text parses as a URL with the scheme http or https, so a bare host name or a
// ws URL ends the start with this message.
static void RequireHttp(const std::string& url) {
    const auto parsed = engine::Url::Parse(url);
    if (parsed && (parsed->scheme == "http" || parsed->scheme == "https")) return;
    throw std::runtime_error(fmt::format("Players can't reach {}: name an address like http://192.168.1.20:7770", url));
}

int main(int argc, char** argv) {
    using namespace Project;
    engine::Options options("halvex-backend", "the outside servers of the game on this machine", argc, argv);
    const std::string data = options.Text("data", "DIR", "halvex-data", "where accounts and saves are kept");
    // The default follows --data: with /srv/a it is /srv/a/keys.json.
    const std::string keys =
        options.Text("keys", "FILE", data + "/keys.json", "the keys of the servers; made when missing");
    const std::string address = options.Text("listen", "ADDRESS", "127.0.0.1", "where it listens");
    const uint16_t port = options.Port("port", "to listen on");
    const std::string url = options.Text("url", "URL", "", "by which players reach it, where that is another address");
    const std::string config =
        options.Text("config", "DIR", "", "its files take the place of the built-in configuration's");
    const std::string exportTo =
        options.Text("export-config", "DIR", "", "writes the built-in files that DIR lacks, and ends");
    options.Note(Backend::adminHelp);
    if (auto exitCode = options.Finish()) return *exitCode;

    engine::Log::SetTimestamps(true);
    engine::QuitOnSignals();
    // At 250 frames a second that wait is about 4 ms at most.
    engine::FrameLoop::SetTargetFrameRate(250);  // a request waits for the next frame
    try {
        Content::Register();
        // An export ends before the data folder is claimed, so it can be done beside a running
        // backend.
        if (!exportTo.empty()) {
            HostRules::Export(exportTo);
            return 0;
        }
        // Without --url players use the listening address, so that one has to be reachable. With
        // it the listening address may be private, and the URL is checked instead.
        url.empty() ? engine::RequireReachable(address) : RequireHttp(url);
        engine::SetDataFolder(data);
        // The claim comes before the keys are loaded and the database path is handed over, so two
        // backends don't share one folder.
        if (!engine::ClaimDataFolder()) {
            throw std::runtime_error(fmt::format(
                "Another halvex-backend keeps its files in {}: end it, or name another folder with --data", data));
        }
        // A local of main, so the backend lives as long as the loop below runs and is destroyed
        // after it.
        const Backend::Backend backend({
            .address = address,
            .url = url,
            .port = port,
            .storage = engine::DataFolder() / "backend.sqlite",
            .keys = Contracts::ServerKeys::Load(keys),
            .documents = config.empty() ? DataFiles::In("config") : HostRules::Load(config),
            .isBadWord = ChatFilter::ContainsBadWord,
        });
        engine::Log::Info("listening on http://{}:{}", address, backend.Port());
        engine::Log::Info("players are sent to {}", backend.Url());
        return engine::FrameLoop::Run();
    } catch (const std::exception& error) {
        // Failed checks and a failed start end here with exit code 1; wrong options have returned
        // earlier with their own.
        engine::Log::Error("{}", error.what());
        return 1;
    }
}
