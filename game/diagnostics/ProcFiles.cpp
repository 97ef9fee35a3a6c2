/*
 * Reads memory and thread figures by parsing text from /proc and by asking the allocator.
 */
#include "game/diagnostics/ProcFiles.h"

#include "engine/storage/Files.h"
#include "engine/text/Unicode.h"

#include <malloc.h>

#include <sstream>

ProcFigures::ProcFigures(const char* path) : _text(engine::ReadFile(path).value_or("")) {}

// The key is compared as a prefix, so it needs its colon: "Mem" would find MemTotal first in
// /proc/meminfo.
std::optional<int64_t> ProcFigures::Kilobytes(std::string_view key) const {
    std::istringstream lines(_text);
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with(key)) continue;
        std::istringstream words(line);
        std::string word;
        int64_t number = 0;
        return words >> word >> number ? std::optional(number) : std::nullopt;
    }
    return std::nullopt;
}

int64_t HeapBytes() {
    const auto heap = mallinfo2();
    return int64_t(heap.uordblks + heap.hblkhd);
}

std::optional<ThreadUse> ThreadUse::Read(std::string_view threadName) {
    std::error_code none;
    for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task", none)) {
        // Linux keeps at most 15 characters of a thread's name, so a longer threadName never
        // matches.
        if (engine::Trim(engine::ReadFile(thread.path() / "comm").value_or("")) != threadName) continue;
        const std::string line = engine::ReadFile(thread.path() / "stat").value_or("");
        // The name before it may contain anything, even spaces and brackets.
        std::istringstream fields(line.substr(line.rfind(')') + 1));
        ThreadUse use{};
        std::string skipped;
        int64_t userTicks = 0, systemTicks = 0;
        fields >> use.state;
        // State is field 3 of stat; skipping fields 4 to 13 leads to user and system time, 14 and
        // 15.
        for (int i = 0; i < 10; ++i) fields >> skipped;
        if (!(fields >> userTicks >> systemTicks)) return std::nullopt;
        // A tick is 10 ms at the usual 100 per second: 150 + 50 ticks give 2000 ms.
        use.cpuMs = (userTicks + systemTicks) * 10;
        return use;
    }
    return std::nullopt;
}
