/*
 * Keeps the journal in the preferences: the last entry under one key, and a list of unsent saves
 * under a key for each account. Both are read through Read, while changes to a list go through
 * ReplaceUnsent, which rewrites it whole. That function does not call Preferences::Save itself, so
 * its callers do so once all their changes are made.
 */
#include "game/profile/saving/PlayerPrefsSaveJournal.h"

#include "engine/json/Records.h"
#include "engine/storage/Preferences.h"

using engine::Preferences;

namespace {

// The stored form of SaveJournalEntry, where createdAt holds createdAtUnixMs. The member names
// become part of the stored text, so renaming one affects entries that are already stored.
struct Record {
    std::string accountId;
    int32_t saveId = 0;
    int64_t createdAt = 0;
    int32_t bytes = 0;
    std::string appVersion;
};
BOOST_DESCRIBE_STRUCT(Record, (), (accountId, saveId, createdAt, bytes, appVersion))

constexpr engine::JsonDialect dialect{.members = engine::Naming::PascalCase};

/// Records are stored one after the other, as the items of a list. What can't be read is dropped.
template <class T>
std::vector<T> Read(const std::string& key) {
    try {
        // The stored text has no outer brackets, so a single record reads as a list of one, and an
        // empty text as an empty list.
        return engine::ReadRecord<std::vector<T>>("[" + Preferences::GetText(key) + "]", dialect);
    } catch (const engine::JsonError& error) {
        engine::Log::Warning("[PlayerPrefsSaveJournal] Unreadable journal entry dropped: {}", error.what());
        // The list is parsed as a whole, so one bad record costs all those under the key. Deleting
        // it keeps later reads from failing on the same text.
        Preferences::Delete(key);
        Preferences::Save();
        return {};
    }
}

/// Puts the save in the place of the one that it follows, or only takes that one away.
void ReplaceUnsent(const std::string& accountId, const std::string& hash, const UnsentSave* next) {
    constexpr size_t most = 4;  // those that another device has overtaken are never sent
    const std::string key = PlayerPrefsSaveJournal::UnsentKey(accountId);
    auto saves = Read<UnsentSave>(key);
    // A match anywhere in the history counts: hash b removes a save with the history a, b, c, but
    // not one with a, d.
    std::erase_if(saves, [&](const UnsentSave& save) { return save.Includes(hash); });
    if (next) saves.push_back(*next);
    // New saves go to the end, so the first is the one written longest ago. With four stored,
    // adding a fifth drops it.
    if (saves.size() > most) saves.erase(saves.begin());
    const std::string list = engine::WriteRecord(saves, dialect);
    // Cuts off the outer brackets that Read puts back: [{...},{...}] is stored as {...},{...}.
    saves.empty() ? Preferences::Delete(key) : Preferences::SetText(key, list.substr(1, list.size() - 2));
}

}  // namespace

std::optional<SaveJournalEntry> PlayerPrefsSaveJournal::TryRead() {
    const auto records = Read<Record>(Key);
    if (records.empty() || records[0].accountId.empty()) return std::nullopt;
    const auto& [accountId, saveId, createdAt, bytes, appVersion] = records[0];
    return SaveJournalEntry{accountId, saveId, createdAt, bytes, appVersion};
}

std::optional<UnsentSave> PlayerPrefsSaveJournal::TryReadUnsent(const std::string& accountId, const std::string& hash) {
    for (const UnsentSave& save : Read<UnsentSave>(UnsentKey(accountId))) {
        if (save.Includes(hash)) return save;
    }
    return std::nullopt;
}

void PlayerPrefsSaveJournal::Write(const SaveJournalEntry& entry, const UnsentSave& save) {
    Record record{entry.accountId, entry.saveId, entry.createdAtUnixMs, entry.bytes, entry.appVersion};
    Preferences::SetText(Key, engine::WriteRecord(record, dialect));
    // The history must not be empty. Its first hash is the one shared by successive saves on the
    // same base, so a save with the history a, b, c replaces the one with a, b.
    ReplaceUnsent(save.accountId, save.history.front(), &save);
    Preferences::Save();
}

void PlayerPrefsSaveJournal::DropEntry() {
    Preferences::Delete(Key);
    Preferences::Save();
}

void PlayerPrefsSaveJournal::DropUnsent(const std::string& accountId, const std::string& hash) {
    ReplaceUnsent(accountId, hash, nullptr);
    Preferences::Save();
}

void PlayerPrefsSaveJournal::Clear(const std::string& accountId, const std::string& hash) {
    Preferences::Delete(Key);
    // The Preferences::Save in DropUnsent covers the deletion above as well.
    DropUnsent(accountId, hash);
}
