// The journal's files on the device, and their upload: in chunks, from the last confirmed offset, across restarts.
// Write and Flush are safe from any thread. No failure reaches the game.
#pragma once

#include "engine/tasks/Task.h"

#include <filesystem>
#include <fstream>
#include <list>
#include <mutex>

class CloudLogTransport {
public:
    static constexpr size_t MaxRunBytes = 32 << 20;
    static constexpr size_t MaxKeptRuns = 30;
    static constexpr size_t MaxChunkBytes = 200 << 10;

    static CloudLogTransport& Instance();

    void Start(const std::string& device, const std::string& run);
    void Write(std::string_view text, bool flush);
    void Flush();
    void Finish();
    /// Does nothing when that run, "device/run", is not on the device any more.
    void AppendToFinished(const std::string& key, std::string_view text);

    /// Runs until it is cancelled.
    engine::Task<> SendLoop(engine::CancellationToken cancellation);
    /// Skips the current wait, including a failure backoff.
    void SendSoon() { _sendNow = true; }
    /// Once a second.
    void Tick();
    std::string Status() const;

    /// How many bytes of the chunk to send: whole lines, or whole characters if one line fills the chunk.
    static size_t CutPoint(std::string_view chunk, bool wholeRest);

private:
    struct RunFile {
        std::filesystem::path log;
        size_t sent = 0;  ///< bytes that the server has confirmed
        bool isFinished = true;

        std::string Device() const { return log.parent_path().filename(); }
        std::string Run() const { return log.stem(); }
        std::string Key() const { return Device() + "/" + Run(); }
        std::filesystem::path SentPath() const { return std::filesystem::path(log).replace_extension(".sent"); }
        /// 0 for a missing file; nullopt if unknown.
        std::optional<size_t> Length() const;
    };
    using Runs = std::list<RunFile>;
    struct Chunk {
        Runs::iterator run;
        std::string bytes;
    };

    void ScanLeftovers(const std::filesystem::path& root);
    std::optional<Chunk> TryTakeChunk();
    /// False when it has to be tried again later.
    engine::Task<bool> Send(Chunk chunk, engine::CancellationToken cancellation);
    void Confirm(RunFile& run, size_t bytes);
    Runs::iterator Drop(Runs::iterator run);
    void ReportFailure(std::string error);
    void ReportRecovered();

    std::recursive_mutex _lock;  ///< our own warnings re-enter as log lines
    Runs _runs;                  ///< the oldest first
    bool _hasScanned = false;
    std::ofstream _writer;
    size_t _written = 0;

    bool _sendNow = false;
    int _failures = 0;
    std::string _lastError;
    std::string _rejected;
    size_t _sentThisLaunch = 0;
    size_t _unsent = 0;
};
