// The game client.
#include "engine/core/Log.h"
#include "engine/core/Options.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Signals.h"
#include "engine/storage/Files.h"

int main(int argc, char** argv) {
    engine::Options options("halvex", "the game", argc, argv);
    const std::string data = options.Text("data", "DIR", "halvex-data", "where this player's files are kept");
    const bool isHeadless = options.Flag("headless", "runs without a window");
    if (auto exitCode = options.Finish()) return *exitCode;

    engine::SetDataFolder(data);
    engine::QuitOnSignals();
    engine::Log::Info("halvex runs {}", isHeadless ? "without a window" : "in a window");
    return engine::FrameLoop::Run();
}
