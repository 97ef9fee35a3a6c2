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

}  // namespace

std::optional<SaveJournalEntry> PlayerPrefsSaveJournal::TryRead() {
    std::string text = Preferences::GetText(Key);
    if (engine::IsBlank(text)) return std::nullopt;
    try {
        auto record = engine::ReadRecord<Record>(text, dialect);
        if (record.accountId.empty()) return std::nullopt;
        return SaveJournalEntry{record.accountId, record.saveId, record.createdAt, record.bytes, record.appVersion};
    } catch (const engine::JsonError& error) {
        engine::Log::Warning("[PlayerPrefsSaveJournal] Unreadable journal entry dropped: {}", error.what());
        Clear();
        return std::nullopt;
    }
}

void PlayerPrefsSaveJournal::Write(const SaveJournalEntry& entry) {
    Record record{entry.accountId, entry.saveId, entry.createdAtUnixMs, entry.bytes, entry.appVersion};
    Preferences::SetText(Key, engine::WriteRecord(record, dialect));
    Preferences::Save();
}

void PlayerPrefsSaveJournal::Clear() {
    if (!Preferences::Has(Key)) return;
    Preferences::Delete(Key);
    Preferences::Save();
}
