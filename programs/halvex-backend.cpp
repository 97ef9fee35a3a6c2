// The stand-in for the outside servers.
#include "backend/Admin.h"
#include "backend/Backend.h"
#include "content/Content.h"
#include "content/DataFiles.h"
#include "engine/core/Log.h"
#include "engine/core/Options.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Signals.h"
#include "engine/storage/Files.h"
#include "game/social/chat/ChatFilter.h"

int main(int argc, char** argv) {
    using namespace Project;
    engine::Options options("halvex-backend", "the outside servers of the game on this machine", argc, argv);
    const std::string data = options.Text("data", "DIR", "halvex-data", "where accounts and saves are kept");
    const std::string keys =
        options.Text("keys", "FILE", data + "/keys.json", "the keys of the servers; made when missing");
    const uint16_t port = options.Port("port", "where to listen");
    options.Note(Backend::adminHelp);
    if (auto exitCode = options.Finish()) return *exitCode;

    engine::SetDataFolder(data);
    engine::QuitOnSignals();
    engine::FrameLoop::SetTargetFrameRate(250);  // a request waits for the next frame
    Content::Register();
    try {
        const Backend::Backend backend({
            .port = port,
            .storage = engine::DataFolder() / "backend.sqlite",
            .keys = Contracts::ServerKeys::Load(keys),
            .documents = DataFiles::In("config"),
            .isBadWord = ChatFilter::ContainsBadWord,
        });
        engine::Log::Info("listening on http://127.0.0.1:{}", backend.Port());
        return engine::FrameLoop::Run();
    } catch (const std::exception& error) {
        engine::Log::Exception(error, "halvex-backend");
        return 1;
    }
}
