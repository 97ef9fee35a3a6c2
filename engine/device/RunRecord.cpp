/*
 * Keeps a small file whose text says how a run ended and whose modification time says when. Begin
 * must read the previous run's file before it writes "killed" over it; after that a frame system
 * and two event listeners keep the time and the text current.
 */
#include "engine/device/RunRecord.h"

#include "engine/core/Log.h"
#include "engine/frame/AppEvents.h"
#include "engine/frame/FrameLoop.h"
#include "engine/storage/Files.h"

#include <fcntl.h>
#include <sys/stat.h>

namespace engine {

namespace {

constexpr double touchInterval = 5;

std::optional<RunEnd>& PreviousEnd() {
    static auto& previous = *new std::optional<RunEnd>;
    return previous;
}

std::filesystem::path Path() { return DataFolder() / "last_run"; }

void Write(std::string_view state) {
    try {
        WriteFile(Path(), state);
    } catch (const std::exception& error) {
        Log::Exception(error, "RunRecord");
    }
}

void Touch() {
    // Counted from the first call, so the first touch comes five seconds after it.
    static double touchedAt = Time::Real();
    if (Time::Real() < touchedAt + touchInterval) return;
    touchedAt = Time::Real();
    // Null times mean now for both access and modification; the text stays as it is.
    utimensat(AT_FDCWD, Path().c_str(), nullptr, 0);
}

std::optional<RunEnd> Read() {
    auto state = ReadFile(Path());
    struct stat file{};
    // A missing file, as in a first run, gives no end at all rather than a disorderly one.
    if (!state || stat(Path().c_str(), &file) != 0) return {};
    return RunEnd{
        .wasOrderly = *state == "ended",
        .wasInBackground = *state == "killed in background",
        .time = UtcTime(std::chrono::seconds(file.st_mtim.tv_sec) + Ticks(file.st_mtim.tv_nsec / 100)),
    };
}

}  // namespace

void RunRecord::Begin() {
    PreviousEnd() = Read();
    Write("killed");
    FrameLoop::Add("Clocks", {"RunRecord", Touch});
    AppEvents::Paused().SubscribeForever([](bool paused) { Write(paused ? "killed in background" : "killed"); });
    AppEvents::Quitting().SubscribeForever([] { Write("ended"); });
}

const std::optional<RunEnd>& RunRecord::Previous() { return PreviousEnd(); }

}  // namespace engine
