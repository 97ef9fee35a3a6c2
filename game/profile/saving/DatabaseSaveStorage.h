// Sends the player's saves to the server: numbered, one at a time, and only the newest of those queued. A save with an
// unknown outcome is held and resent; a permanent refusal stops saving until the next load.
#pragma once

#include "engine/core/Event.h"
#include "game/profile/saving/HeldSaveRetrier.h"
#include "game/profile/saving/ISaveDatabaseApi.h"
#include "game/profile/saving/ISaveJournal.h"

#include <functional>

class DatabaseSaveStorage : public ISaveStorage,
                            public IHeldSaveTarget,
                            public std::enable_shared_from_this<DatabaseSaveStorage> {
public:
    /// The account is queried on every load and save: the text of the player's id, empty before the login.
    DatabaseSaveStorage(std::shared_ptr<ISaveDatabaseApi> api, std::function<std::string()> accountIdProvider,
                        std::shared_ptr<ISaveJournal> journal = nullptr, std::function<int64_t()> utcNowMs = nullptr,
                        std::string appVersion = {});

    engine::Task<SaveStorageLoadResult> LoadAsync(engine::CancellationToken token) override;
    void Open() override;
    SaveSubmitOutcome Save(std::string documentJson) override;
    engine::Task<SaveDeliveryResult> FlushAsync(engine::CancellationToken token) override;

    bool HasHeldSnapshot() const override { return !_isStopped && !_isWorkerRunning && HasUnsavedData(); }
    bool RetryHeld() override;
    bool RetryForNewer() override;

    /// For a player retry after a refusal that may have been fixed. The caller then saves again.
    bool ReopenAfterRefusal();
    static bool CanReopenAfter(StorageOutcome outcome);
    void Stop(StorageOutcome outcome);
    /// For a new login: what it has to save is known only after a load.
    void CloseUntilLoaded();

    bool IsAcceptingSaves() const { return _isReady && !_isStopped; }
    bool IsStopped() const { return _isStopped; }
    bool HasUnsavedData() const { return _pending || _inFlight; }
    StorageOutcome LastOutcome() const { return _lastOutcome; }
    const std::optional<SaveJournalFinding>& LastJournalFinding() const { return _lastJournalFinding; }

    engine::Event<StorageOutcome> SavingStopped;
    engine::Event<int32_t> SnapshotHeld;  ///< with the save's number, as is the next
    engine::Event<int32_t> SaveConfirmed;

private:
    struct Snapshot {
        std::string json;
        int32_t saveId;
    };

    void Reset(const std::string& accountId, const StorageLoadResponse& loaded);
    void DropSnapshots();
    void CancelSend();

    engine::Task<> RunWorker();
    bool TakeNext();
    std::optional<std::string> AccountToSaveTo();
    bool Apply(const StorageSaveResponse& response, int& resends);
    void Confirm(int32_t storedSaveId);
    bool AdoptServerSaveId(int32_t storedSaveId);
    void StopSaving(StorageOutcome outcome);

    std::string ReadJournal(int32_t serverSaveId);
    void WriteJournal(const Snapshot& snapshot);
    void ChangeJournal(const std::function<void(ISaveJournal&)>& change);
    void ClearJournal();
    void DropJournalEntry();

    std::shared_ptr<ISaveDatabaseApi> _api;
    std::function<std::string()> _accountIdProvider;
    std::shared_ptr<ISaveJournal> _journal;
    std::function<int64_t()> _utcNowMs;
    std::string _appVersion;

    std::string _loadedAccountId;
    std::optional<Snapshot> _pending;   ///< the newest that was not sent yet
    std::optional<Snapshot> _inFlight;  ///< being sent, or held after a send that failed
    std::optional<engine::CancellationSource> _sending;
    std::vector<std::string> _history;  ///< hashes of what the server has confirmed last, and of all saves since
    int32_t _confirmedSaveId = 0;
    int32_t _assignedSaveId = 0;
    int32_t _hurriedSaveId = 0;  ///< the pending save for which a held one was last sent again
    int32_t _generation = 0;     ///< responses from an earlier generation are ignored
    bool _isReady = false;
    bool _isStopped = false;
    bool _isWorkerRunning = false;
    bool _isRepeating = false;  ///< what is being sent was held before
    StorageOutcome _lastOutcome = StorageOutcome::Ok;
    std::optional<SaveJournalFinding> _lastJournalFinding;
};
