// The save journal in the preferences, on disk before a call returns.
#pragma once

#include "game/profile/saving/ISaveJournal.h"

// Declares the storage of a journal entry and of a save not yet delivered, under two kinds of key:
// one fixed, one ending in the account id.
class PlayerPrefsSaveJournal : public ISaveJournal {
public:
    static constexpr const char* Key = "save_journal_v1";
    // Account "42" gives "unsent_save_v1_42". The hash is no part of the key.
    static std::string UnsentKey(const std::string& accountId) { return "unsent_save_v1_" + accountId; }

    std::optional<SaveJournalEntry> TryRead() override;
    std::optional<UnsentSave> TryReadUnsent(const std::string& accountId, const std::string& hash) override;
    void Write(const SaveJournalEntry& entry, const UnsentSave& save) override;
    void DropEntry() override;
    void DropUnsent(const std::string& accountId, const std::string& hash) override;
    void Clear(const std::string& accountId, const std::string& hash) override;
};
