/*
 * Sends snapshots of the profile to the server one at a time, numbered in rising order, and
 * mirrors the unsent one in a journal. A successful LoadAsync sets the starting number, Open then
 * permits saving, and Save queues a document and starts the worker if none runs. The worker moves
 * _pending to _inFlight, sends it and lets Apply decide whether to go on, hold the snapshot or
 * stop. At most one snapshot waits, as a newer one replaces it. _generation marks the work of an
 * earlier load or stop as outdated.
 */
#include "game/profile/saving/DatabaseSaveStorage.h"

#include "engine/core/TypeName.h"
#include "engine/crypto/Hash.h"
#include "engine/tasks/Waits.h"
#include "engine/text/Hex.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"
#include "game/profile/saving/SaveDocument.h"

using engine::Log;
using enum StorageOutcome;

namespace {

constexpr const char* Name = "DatabaseSaveStorage";
// Counted over one run of the worker, so a save can be sent three times before it is held.
constexpr int MaxResendsAfterRelogin = 2;

/// The server would refuse the same document after the next start too.
bool RefusesDocument(StorageOutcome outcome) {
    return outcome == StaleSave || outcome == SchemaTooOld || outcome == ValidationError || outcome == PayloadTooLarge;
}

/// Recognises a save when the server returns it.
std::string HashOf(std::string_view documentJson) {
    // In hex digits, which keeps the first 8 bytes of the digest.
    constexpr size_t length = 16;
    return engine::ToHex(engine::Sha256(SaveDocument::DataText(documentJson))).substr(0, length);
}

}  // namespace

DatabaseSaveStorage::DatabaseSaveStorage(std::shared_ptr<ISaveDatabaseApi> api,
                                         std::function<std::string()> accountIdProvider,
                                         std::shared_ptr<ISaveJournal> journal, std::function<int64_t()> utcNowMs,
                                         std::string appVersion)
    : _api(std::move(api)),
      _accountIdProvider(std::move(accountIdProvider)),
      _journal(std::move(journal)),
      _utcNowMs(std::move(utcNowMs)),
      _appVersion(std::move(appVersion)) {
    // The api and the account provider are required. The journal may be null, which turns
    // journalling off, and a missing clock is replaced by the system's.
    if (!_api) throw std::invalid_argument("api");
    if (!_accountIdProvider) throw std::invalid_argument("accountIdProvider");
    if (!_utcNowMs) _utcNowMs = [] { return engine::UnixMilliseconds(engine::Time::Utc()); };
}

engine::Task<SaveStorageLoadResult> DatabaseSaveStorage::LoadAsync(engine::CancellationToken token) {
    std::string accountId = _accountIdProvider();
    if (engine::IsBlank(accountId)) {
        Log::Error("[DatabaseSaveStorage] Cannot load: there is no logged in account.");
        co_return SaveStorageLoadResult::Failed(UserNotFound);
    }
    StorageLoadResponse response = co_await _api->LoadAsync(accountId, token);
    // A failed load returns before Reset, so the state of the previous load is kept.
    if (response.outcome != Ok) co_return SaveStorageLoadResult::Failed(response.outcome);
    // Must come before ReadJournal, which compares against the account and the hash set here.
    Reset(accountId, response);
    std::string unsentJson = ReadJournal(response.saveId);
    co_return SaveStorageLoadResult{Ok, response.hasData, std::move(response.documentJson), std::move(unsentJson)};
}

void DatabaseSaveStorage::Reset(const std::string& accountId, const StorageLoadResponse& loaded) {
    _loadedAccountId = accountId;
    // Hashes of documents, oldest first. It starts with the server's document, and Save appends to
    // it.
    _history = {HashOf(loaded.documentJson)};
    _confirmedSaveId = _assignedSaveId = std::max(0, loaded.saveId);
    _hurriedSaveId = 0;
    _isReady = _isStopped = false;
    _lastOutcome = Ok;
    // Before CancelSend, because cancelling may resume the worker at once, and it must already see
    // the new generation.
    DropSnapshots();
    CancelSend();
}

void DatabaseSaveStorage::DropSnapshots() {
    // A worker waiting for an answer compares this number afterwards and ignores the answer if it
    // has changed.
    ++_generation;
    _pending.reset();
    _inFlight.reset();
}

void DatabaseSaveStorage::CancelSend() {
    // The worker may end within the call, and clears its send then.
    if (auto sending = _sending) sending->Cancel();
}

void DatabaseSaveStorage::Open() {
    if (_loadedAccountId.empty()) {
        Log::Error("[DatabaseSaveStorage] Cannot open saving: nothing has been loaded.");
        return;
    }
    _isReady = true;
}

SaveSubmitOutcome DatabaseSaveStorage::Save(std::string documentJson) {
    if (engine::IsBlank(documentJson)) return SaveSubmitOutcome::InvalidSnapshot;
    if (!_isReady) {
        Log::Warning("[DatabaseSaveStorage] Save refused: progress has not been loaded yet.");
        return SaveSubmitOutcome::NotLoaded;
    }
    if (_isStopped) {
        Log::Warning("[{}] Save refused: saving is stopped ({}).", Name, _lastOutcome);
        return SaveSubmitOutcome::SavingStopped;
    }
    // The server may have confirmed a higher number than was assigned here: with 10 assigned and
    // 12 confirmed, the next save is 13.
    int32_t lastSaveId = std::max(_assignedSaveId, _confirmedSaveId);
    // There is no higher number to give, and adding 1 would overflow.
    if (lastSaveId == std::numeric_limits<int32_t>::max()) {
        StopSaving(StaleSave);
        return SaveSubmitOutcome::SavingStopped;
    }
    _assignedSaveId = lastSaveId + 1;
    // Replaces a snapshot that still waits: if 5 is being sent and 6 waits, saving 7 means that 6
    // is not sent.
    _pending = Snapshot{std::move(documentJson), _assignedSaveId};
    // Appended before the journal is written, so the history stored there ends with the hash of
    // this very document.
    _history.push_back(HashOf(_pending->json));
    WriteJournal(*_pending);
    if (!_sending) {
        // Nothing is being sent, so a snapshot held from an earlier attempt gives way to this
        // newer one.
        _inFlight.reset();
    } else if (!_isRepeating) {  // or quick saves would postpone each other forever
        CancelSend();
    }
    if (!_isWorkerRunning) RunWorker().Forget();
    return SaveSubmitOutcome::Accepted;
}

engine::Task<> DatabaseSaveStorage::RunWorker() {
    _isWorkerRunning = true;
    int resends = 0;
    while (TakeNext()) {
        // Remembered before the wait, as a load, a stop or a close may happen during it.
        int32_t generation = _generation;
        std::optional<StorageSaveResponse> response;
        try {
            auto accountId = AccountToSaveTo();
            if (!accountId) break;
            _sending.emplace();
            response = co_await _api->SaveAsync(*accountId, _inFlight->saveId, _inFlight->json, _sending->Token());
        } catch (const engine::OperationCanceled&) {
            // Superseded by a newer save, which is not a failure: the start and the end of every match save several
            // times in a row.
        } catch (const std::exception& error) {
            if (generation == _generation) Log::Error("[{}] Save worker failed: {}", Name, engine::Describe(error));
        }
        _sending.reset();
        _isRepeating = false;
        // _inFlight may be empty or belong to newer work by now, and Apply would read it.
        if (generation != _generation) continue;
        // Without a response, after a cancelled or failed send, the worker ends and the snapshots
        // stay in memory.
        if (!response || !Apply(*response, resends)) break;
    }
    _isWorkerRunning = _isRepeating = false;
}

bool DatabaseSaveStorage::TakeNext() {
    if (_isStopped) return false;
    // A snapshot still in _inFlight goes first, which is how a held or resent save is repeated
    // under its own number.
    if (!_inFlight) _inFlight = std::exchange(_pending, std::nullopt);
    return _inFlight.has_value();
}

/// None when there is none, which also stops saving.
std::optional<std::string> DatabaseSaveStorage::AccountToSaveTo() {
    std::string accountId = _accountIdProvider();
    if (engine::IsBlank(accountId)) {
        Log::Error("[DatabaseSaveStorage] Cannot save: there is no logged in account.");
    } else if (accountId != _loadedAccountId) {
        Log::Error("[DatabaseSaveStorage] Cannot save: progress of account {} was loaded, the login is now {}.",
                   _loadedAccountId, accountId);
    } else {
        return accountId;
    }
    StopSaving(UserNotFound);
    return std::nullopt;
}

/// Whether the worker continues.
bool DatabaseSaveStorage::Apply(const StorageSaveResponse& response, int& resends) {
    _lastOutcome = response.outcome;
    int32_t saveId = _inFlight->saveId;
    if (response.outcome == Ok) {
        Confirm(response.saveId);
        return true;
    }
    // Tried before the general refusal: a stale number can be cured by a higher one, and the
    // worker then sends again.
    if (response.outcome == StaleSave && response.storedSaveId && AdoptServerSaveId(*response.storedSaveId)) {
        return true;
    }
    // Another try of the same save would be refused as well.
    if (!IsUnknownResult(response.outcome)) {
        StopSaving(response.outcome);
        return false;
    }
    // _inFlight is left in place, so returning true sends the same snapshot again. After two such
    // resends the save is held.
    if (response.outcome == SessionChanged && resends < MaxResendsAfterRelogin) {
        ++resends;
        Log::Info("[{}] Save {} is sent again after a new login.", Name, saveId);
        return true;
    }
    Log::Warning(
        "[{}] Save {} left undelivered ({}); it will be repeated with the next save or by the held save retry.", Name,
        saveId, response.outcome);
    SnapshotHeld.RaiseGuarded(Name, saveId);
    return false;
}

void DatabaseSaveStorage::Confirm(int32_t storedSaveId) {
    int32_t saveId = _inFlight->saveId;
    // A response without a positive number counts as confirming the number that was sent. The
    // maximum keeps the value from falling.
    _confirmedSaveId = std::max(_confirmedSaveId, storedSaveId > 0 ? storedSaveId : saveId);
    _inFlight.reset();
    // With a newer snapshot waiting, the journal must keep it, so neither the history nor the
    // journal is cleared.
    if (!_pending) {
        _history = {_history.back()};
        ClearJournal();
    }
    // Raised last, when _inFlight is already empty, so a handler that saves again finds settled
    // state.
    SaveConfirmed.RaiseGuarded(Name, saveId);
}

/// The server has a later save than we knew of, so the newest document is resent with a higher number. False if no
/// higher number is left.
bool DatabaseSaveStorage::AdoptServerSaveId(int32_t storedSaveId) {
    // A number that was sent is never used for another text, whatever the server says.
    int32_t last = std::max(storedSaveId, _inFlight->saveId);
    if (storedSaveId < 0 || last == std::numeric_limits<int32_t>::max()) return false;
    // The waiting snapshot is newer, so it takes the place of the refused one.
    if (_pending) _inFlight = std::exchange(_pending, std::nullopt);
    _confirmedSaveId = storedSaveId;
    // If the server reports 9 while 5 was sent, the document goes out as 10; if it reports 3, as
    // 6.
    _inFlight->saveId = _assignedSaveId = last + 1;
    WriteJournal(*_inFlight);
    return true;
}

void DatabaseSaveStorage::StopSaving(StorageOutcome outcome) {
    _lastOutcome = outcome;
    _isStopped = true;
    _inFlight.reset();
    _pending.reset();
    if (outcome == SessionReplaced) DropJournalEntry();
    // The refused document is taken out of the journal, or the next load could offer it again. The
    // last hash names the newest document.
    if (RefusesDocument(outcome) && !_history.empty()) {
        ChangeJournal([this](ISaveJournal& journal) { journal.DropUnsent(_loadedAccountId, _history.back()); });
    }
    Log::Error("[{}] Saving stopped after {}; nothing more will be written until the next successful load.", Name,
               outcome);
    SavingStopped.RaiseGuarded(Name, outcome);
}

engine::Task<SaveDeliveryResult> DatabaseSaveStorage::FlushAsync(engine::CancellationToken token) {
    // Repeating a held save starts the worker again, so the wait is repeated as well.
    do {
        co_await engine::WaitUntil([this] { return !_isWorkerRunning; }, token);
    } while (RetryForNewer());
    // Delivered means that saving is not stopped and nothing is left unsaved, not merely that the
    // worker has ended.
    co_return SaveDeliveryResult{!_isStopped && !HasUnsavedData(), _lastOutcome};
}

bool DatabaseSaveStorage::RetryHeld() {
    if (!HasHeldSnapshot()) return false;
    Log::Info("[{}] Repeating held save {}.", Name, (_inFlight ? _inFlight : _pending)->saveId);
    // Keeps Save from cancelling this attempt; a newer document waits in _pending until it ends.
    _isRepeating = true;
    RunWorker().Forget();
    return true;
}

bool DatabaseSaveStorage::RetryForNewer() {
    // One hurried attempt for each waiting number, so FlushAsync does not loop while the server
    // stays unreachable.
    if (!_pending || _pending->saveId == _hurriedSaveId || !HasHeldSnapshot()) return false;
    _hurriedSaveId = _pending->saveId;
    return RetryHeld();
}

bool DatabaseSaveStorage::CanReopenAfter(StorageOutcome outcome) {
    return outcome == SchemaTooOld || outcome == ValidationError || outcome == PayloadTooLarge ||
           outcome == UserNotFound;
}

// Sends nothing by itself: StopSaving dropped the snapshots, so the next Save brings a new
// document. StaleSave and SessionReplaced are not reopened here and need a load.
bool DatabaseSaveStorage::ReopenAfterRefusal() {
    if (!_isStopped || !_isReady || !CanReopenAfter(_lastOutcome)) return false;
    Log::Warning("[{}] Saving is reopened by the player after {}.", Name, _lastOutcome);
    _isStopped = false;
    return true;
}

void DatabaseSaveStorage::Stop(StorageOutcome outcome) {
    // Already stopped, so the later reason is recorded without raising SavingStopped a second
    // time.
    if (_isStopped) {
        _lastOutcome = outcome;
        if (outcome == SessionReplaced) DropJournalEntry();
        return;
    }
    // Raised before the send is cancelled, so the worker discards whatever answer still arrives.
    ++_generation;
    StopSaving(outcome);
    CancelSend();
}

void DatabaseSaveStorage::CloseUntilLoaded() {
    if (!_isReady && !HasUnsavedData() && !_sending) return;
    if (HasUnsavedData()) {
        Log::Warning(
            "[DatabaseSaveStorage] Explicit login: the unsent snapshot of the previous login stays in the journal "
            "only.");
    }
    // Save refuses from here on, until a load and Open have followed.
    _isReady = false;
    DropSnapshots();
    CancelSend();
}

/// The save of an earlier run that is still to be sent; empty when there is none, or the server has a newer one.
std::string DatabaseSaveStorage::ReadJournal(int32_t serverSaveId) {
    _lastJournalFinding.reset();
    if (!_journal) return {};
    try {
        if (auto entry = _journal->TryRead()) {
            // The age is kept at 0 or above, in case the clock was set back since the entry was
            // written.
            _lastJournalFinding = SaveJournalFinding{*entry, entry->accountId == _loadedAccountId, serverSaveId,
                                                     std::max<int64_t>(0, _utcNowMs() - entry->createdAtUnixMs)};
        }
        const std::string stored = _history.front();
        auto unsent = _journal->TryReadUnsent(_loadedAccountId, stored);
        // A history that ends in the server's hash means that the server already has this
        // document, so it falls through to Clear.
        if (unsent && unsent->history.back() != stored) {
            // Adopts the history of the unsent document, so later saves continue it rather than
            // start from the server's hash.
            _history = std::move(unsent->history);
            return std::move(unsent->document);  // stays in the journal until it is saved anew
        }
        if (!unsent && _lastJournalFinding && _lastJournalFinding->sameAccount) {
            Log::Warning(
                "[DatabaseSaveStorage] Unsent save {} is left out: the server's save {} was made without it, most "
                "likely on another device.",
                _lastJournalFinding->entry.saveId, serverSaveId);
        }
        _journal->Clear(_loadedAccountId, stored);
    } catch (const std::exception& error) {
        Log::Warning("[DatabaseSaveStorage] Save journal was not read: {}", error.what());
    }
    return {};
}

void DatabaseSaveStorage::WriteJournal(const Snapshot& snapshot) {
    ChangeJournal([&](ISaveJournal& journal) {
        // The entry names the account logged in now, the unsent document the one whose progress
        // was loaded.
        journal.Write({_accountIdProvider(), snapshot.saveId, _utcNowMs(), int32_t(snapshot.json.size()), _appVersion},
                      {_loadedAccountId, snapshot.json, _history});
    });
}

void DatabaseSaveStorage::ClearJournal() {
    ChangeJournal([this](ISaveJournal& journal) { journal.Clear(_loadedAccountId, _history.back()); });
}

/// The unsent save stays: the other device may have nothing newer.
void DatabaseSaveStorage::DropJournalEntry() {
    ChangeJournal([](ISaveJournal& journal) { journal.DropEntry(); });
}

void DatabaseSaveStorage::ChangeJournal(const std::function<void(ISaveJournal&)>& change) {
    if (!_journal) return;
    // A journal that fails costs a warning, while the save to the server goes on.
    try {
        change(*_journal);
    } catch (const std::exception& error) {
        Log::Warning("[DatabaseSaveStorage] Save journal was not written: {}", error.what());
    }
}
