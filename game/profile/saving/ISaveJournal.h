// Remembers on this device which save is in flight, so that the next start can tell when it was lost.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct SaveJournalEntry {
    std::string accountId;
    int32_t saveId = 0;
    int64_t createdAtUnixMs = 0;
    int32_t bytes = 0;
    std::string appVersion;

    bool operator==(const SaveJournalEntry&) const = default;
};

/// What a load found out about the previous run: it ended before the server confirmed this save.
struct SaveJournalFinding {
    SaveJournalEntry entry;
    bool sameAccount = false;
    int32_t serverSaveId = 0;
    int64_t ageMs = 0;

    int64_t SaveIdLag() const { return int64_t(entry.saveId) - serverSaveId; }
};

class ISaveJournal {
public:
    virtual ~ISaveJournal() = default;
    virtual std::optional<SaveJournalEntry> TryRead() = 0;
    virtual void Write(const SaveJournalEntry& entry) = 0;
    virtual void Clear() = 0;
};
