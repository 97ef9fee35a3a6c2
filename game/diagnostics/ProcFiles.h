// Stats of this process and its machine, most of them from Linux's /proc. Thread-safe.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// A file with lines such as "VmRSS:  1234 kB".
class ProcFigures {
public:
    explicit ProcFigures(const char* path);
    /// nullopt if no line has the key, or the first such line has no number.
    std::optional<int64_t> Kilobytes(std::string_view key) const;

private:
    std::string _text;
};

/// The live heap, with the large blocks that the allocator counts apart.
int64_t HeapBytes();

struct ThreadUse {
    char state;  ///< "R" runs, "S" and "D" wait
    int64_t cpuMs;

    /// Of the first thread of this process with that name.
    static std::optional<ThreadUse> Read(std::string_view threadName);
};
