// How the previous run of the app ended, as the device remembers it.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct PreviousRunExit {
    bool lowMemoryKillReportSupported = false;
    bool found = false;  ///< if false, there is no record and the fields below are unused
    std::string reason;
    int32_t status = 0;      ///< exit code or signal
    int32_t importance = 0;  ///< 100 is the foreground
    int64_t pssBytes = 0;
    int64_t agoMs = 0;

    /// Read once. None where devices keep no such records.
    static const std::optional<PreviousRunExit>& Current();

    bool DiedUnexpectedly() const;
    /// One line for the log.
    std::string Describe() const;
};
