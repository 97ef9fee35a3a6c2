// The log of this run as testers get it: the last lines in memory, all of them in a file, and the file of the run
// before beside it. Lines may come from any thread.
#pragma once

#include "engine/core/Log.h"
#include "engine/frame/Time.h"

#include <deque>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <string>
#include <vector>

class ConsoleLog {
public:
    struct Entry {
        int64_t seq = 0;  ///< from 0 in each run
        engine::UtcTime time;
        engine::LogType type = engine::LogType::Log;
        std::string text;
        std::string errorStack;  ///< of errors and exceptions
    };

    static constexpr size_t MaxLogsCount = 1000;
    static constexpr int64_t MaxLogFileBytes = 4 << 20;

    /// Keeps the file of the last run as the previous one, and begins a new one. Without it, only memory is left.
    explicit ConsoleLog(const std::filesystem::path& folder);

    const std::filesystem::path path, previousPath;

    static Entry ToEntry(const engine::LogLine& line);

    /// Errors and lines from other threads are flushed before returning, in case the process is about to die.
    void Add(Entry entry);
    /// Returns whether there is a file.
    bool Flush();

    std::vector<Entry> Entries() const;
    /// -1 before the first line.
    int64_t LastSeq() const;
    /// This run's log and the previous one, each truncated at the start if too long.
    std::string CopyText();

private:
    void Begin();
    void Write(const Entry& entry);
    void WriteOut();
    void CheckFile();

    mutable std::mutex _lock;
    std::deque<Entry> _entries;
    int64_t _nextSeq = 0;
    std::ofstream _file;  ///< closed for good after a failure
    int64_t _fileBytes = 0;
};
