#include "game/profile/saving/PlayerPrefsSaveJournal.h"

#include "engine/json/Records.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Unicode.h"

using engine::Preferences;

namespace {

struct Record {
    std::string accountId;
    int32_t saveId = 0;
    int64_t createdAt = 0;
    int32_t bytes = 0;
    std::string appVersion;
};
BOOST_DESCRIBE_STRUCT(Record, (), (accountId, saveId, createdAt, bytes, appVersion))

constexpr engine::JsonDialect dialect{.members = engine::Naming::PascalCase};

/// None also for what can't be read, which is dropped.
template <class T>
std::optional<T> Read(const std::string& key) {
    const std::string text = Preferences::GetText(key);
    if (engine::IsBlank(text)) return std::nullopt;
    try {
        return engine::ReadRecord<T>(text, dialect);
    } catch (const engine::JsonError& error) {
        engine::Log::Warning("[PlayerPrefsSaveJournal] Unreadable journal entry dropped: {}", error.what());
        Preferences::Delete(key);
        Preferences::Save();
        return std::nullopt;
    }
}

}  // namespace

std::optional<SaveJournalEntry> PlayerPrefsSaveJournal::TryRead() {
    const auto record = Read<Record>(Key);
    if (!record || record->accountId.empty()) return std::nullopt;
    return SaveJournalEntry{record->accountId, record->saveId, record->createdAt, record->bytes, record->appVersion};
}

std::optional<UnsentSave> PlayerPrefsSaveJournal::TryReadUnsent(const std::string& accountId) {
    return Read<UnsentSave>(UnsentKey(accountId));
}

void PlayerPrefsSaveJournal::Write(const SaveJournalEntry& entry, const UnsentSave& save) {
    Record record{entry.accountId, entry.saveId, entry.createdAtUnixMs, entry.bytes, entry.appVersion};
    Preferences::SetText(Key, engine::WriteRecord(record, dialect));
    Preferences::SetText(UnsentKey(save.accountId), engine::WriteRecord(save, dialect));
    Preferences::Save();
}

void PlayerPrefsSaveJournal::DropEntry() {
    Preferences::Delete(Key);
    Preferences::Save();
}

void PlayerPrefsSaveJournal::DropUnsent(const std::string& accountId) {
    Preferences::Delete(UnsentKey(accountId));
    Preferences::Save();
}

void PlayerPrefsSaveJournal::Clear(const std::string& accountId) {
    Preferences::Delete(Key);
    DropUnsent(accountId);
}
