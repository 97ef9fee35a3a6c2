// The save journal as one preference, on disk before the call returns.
#pragma once

#include "game/profile/saving/ISaveJournal.h"

class PlayerPrefsSaveJournal : public ISaveJournal {
public:
    static constexpr const char* Key = "save_journal_v1";

    std::optional<SaveJournalEntry> TryRead() override;
    void Write(const SaveJournalEntry& entry) override;
    void Clear() override;
};
