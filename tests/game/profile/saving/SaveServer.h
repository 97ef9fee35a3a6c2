// A fake save server with the real one's numbering rule, and scripted delays and failures.
#pragma once

#include "game/profile/saving/DatabaseSaveStorage.h"
#include "tests/support/Frames.h"

#include <deque>
#include <map>

// Holds one document and its number, and takes a save only if it moves the number forward or
// repeats the last one exactly. Tests change the public fields between calls to script what
// happens.
class SaveServer : public ISaveDatabaseApi {
public:
    int32_t saveId = 0;
    // Empty means that nothing is stored, and a load then reports no data.
    std::string document;

    double seconds = 0.1;                     ///< until the response arrives
    bool isReachable = true;                  ///< otherwise nothing arrives
    bool losesAnswers = false;                ///< a request that arrives is stored regardless
    std::deque<StorageSaveResponse> answers;  ///< returned first, without storing anything
    // Holds each save that arrived, including those that were refused or got a scripted answer.
    std::vector<std::pair<int32_t, std::string>> received;

    engine::Task<StorageLoadResponse> LoadAsync(std::string, engine::CancellationToken) override {
        if (!isReachable) co_return StorageLoadResponse::Failed(StorageOutcome::TransportError);
        // After a load the numbers may be used again with other texts, so the check in SaveAsync
        // starts over.
        _sent.clear();
        co_return StorageLoadResponse{StorageOutcome::Ok, !document.empty(), saveId, document};
    }

    engine::Task<StorageSaveResponse> SaveAsync(std::string, int32_t number, std::string json,
                                                engine::CancellationToken token) override {
        // The first text sent under a number is kept, so a retry must send exactly the same one.
        EXPECT_EQ(_sent.try_emplace(number, json).first->second, json) << "two texts were sent as " << number;
        co_await engine::DelayReal(seconds / 2, token);
        StorageSaveResponse answer{StorageOutcome::TransportError};
        // Decided halfway: the save may be stored here and its answer still be lost on the way
        // back.
        if (isReachable) answer = Receive(number, json);
        bool isLost = losesAnswers;
        co_await engine::DelayReal(seconds / 2, token);
        co_return isLost ? StorageSaveResponse{StorageOutcome::TransportError} : answer;
    }

private:
    StorageSaveResponse Receive(int32_t number, const std::string& json) {
        received.emplace_back(number, json);
        if (!answers.empty()) {
            auto answer = answers.front();
            answers.pop_front();
            return answer;
        }
        // With number 5 stored, 5 with the same text is accepted again, 5 with another text is
        // stale, and 7 is accepted, as gaps are allowed.
        const bool isRepeat = number == saveId && json == document;
        if (number <= saveId && !isRepeat) return {StorageOutcome::StaleSave, 0, saveId};
        saveId = number;
        document = json;
        return {StorageOutcome::Ok, saveId};
    }

    std::map<int32_t, std::string> _sent;  ///< since the last load
};

// Keeps the journal in memory: one entry, but several unsent saves side by side.
class MemoryJournal : public ISaveJournal {
public:
    std::optional<SaveJournalEntry> TryRead() override { return entry; }
    std::optional<UnsentSave> TryReadUnsent(const std::string& account, const std::string& hash) override {
        const auto save = std::ranges::find_if(unsent, Matches(account, hash));
        return save == unsent.end() ? std::nullopt : std::optional(*save);
    }
    void Write(const SaveJournalEntry& next, const UnsentSave& save) override {
        entry = next;
        // Replaces the saves of this account that include the newest hash. The history must not be
        // empty.
        DropUnsent(save.accountId, save.history.front());
        unsent.push_back(save);
    }
    void DropEntry() override { entry.reset(); }
    void DropUnsent(const std::string& account, const std::string& hash) override {
        std::erase_if(unsent, Matches(account, hash));
    }
    void Clear(const std::string& account, const std::string& hash) override {
        entry.reset();
        DropUnsent(account, hash);
    }

    std::optional<SaveJournalEntry> entry;
    std::vector<UnsentSave> unsent;

private:
    static std::function<bool(const UnsentSave&)> Matches(const std::string& account, const std::string& hash) {
        // Refers to the arguments without copying them, so the result must be used before they go
        // away.
        return [&](const UnsentSave& save) { return save.accountId == account && save.Includes(hash); };
    }
};
