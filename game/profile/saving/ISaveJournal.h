// Keeps on this device what the server has not confirmed, so that the next start can send it.
#pragma once

#include <boost/describe/class.hpp>

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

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

struct UnsentSave {
    std::string accountId;  ///< whose progress it is
    std::string document;
    /// Hashes of the saves that led to it, ending with its own. Only if the server's save is one of them is it older.
    std::vector<std::string> history;

    bool Includes(const std::string& hash) const { return std::ranges::count(history, hash) > 0; }
    bool operator==(const UnsentSave&) const = default;
};
BOOST_DESCRIBE_STRUCT(UnsentSave, (), (accountId, document, history))

/// Has one entry, for the last save of all, but an unsent save for each account. Accounts on different servers may have
/// the same id, so an unsent save is also known by the hash of any save in its history.
class ISaveJournal {
public:
    virtual ~ISaveJournal() = default;
    virtual std::optional<SaveJournalEntry> TryRead() = 0;
    virtual std::optional<UnsentSave> TryReadUnsent(const std::string& accountId, const std::string& hash) = 0;
    virtual void Write(const SaveJournalEntry& entry, const UnsentSave& save) = 0;
    virtual void DropEntry() = 0;
    virtual void DropUnsent(const std::string& accountId, const std::string& hash) = 0;
    /// Both, whichever account the entry is of.
    virtual void Clear(const std::string& accountId, const std::string& hash) = 0;
};
