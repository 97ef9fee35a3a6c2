// The storage interface behind the save service, and the outcomes of loading and saving.
#pragma once

#include "engine/tasks/Task.h"
#include "engine/text/EnumNames.h"

#include <cstdint>
#include <memory>
#include <string>

struct PlayerProgress;

/// What storage and server answer.
enum class StorageOutcome {
    Ok,
    StaleSave,  ///< the server holds a save with the same number or a later one
    SchemaTooNew,
    SchemaTooOld,
    ValidationError,
    PayloadTooLarge,
    UserNotFound,       ///< no account to save to, or another one than was loaded
    TransportError,     ///< no answer, or a temporary failure
    MalformedResponse,  ///< an answer that cannot be read
    SessionReplaced,    ///< by another device
    UpdateRequired,
    SessionChanged,  ///< while the request was in flight
    SessionInvalid,
};
BOOST_DESCRIBE_ENUM(StorageOutcome, Ok, StaleSave, SchemaTooNew, SchemaTooOld, ValidationError, PayloadTooLarge,
                    UserNotFound, TransportError, MalformedResponse, SessionReplaced, UpdateRequired, SessionChanged,
                    SessionInvalid)

/// The server may have stored the save or not.
constexpr bool IsUnknownResult(StorageOutcome outcome) {
    using enum StorageOutcome;
    return outcome == TransportError || outcome == MalformedResponse || outcome == SessionChanged;
}

/// The load outcome reported to the game.
enum class LoadProgressOutcome {
    Ok,
    SchemaTooNew,
    SchemaTooOld,
    ValidationError,
    PayloadTooLarge,
    UserNotFound,
    StaleSave,
    TransportError,
    MalformedResponse,
    MigrationFailed,
    SessionReplaced,
    UpdateRequired,
    SessionInvalid,
};
BOOST_DESCRIBE_ENUM(LoadProgressOutcome, Ok, SchemaTooNew, SchemaTooOld, ValidationError, PayloadTooLarge, UserNotFound,
                    StaleSave, TransportError, MalformedResponse, MigrationFailed, SessionReplaced, UpdateRequired,
                    SessionInvalid)

struct LoadProgressResult {
    LoadProgressOutcome outcome = LoadProgressOutcome::Ok;
    std::shared_ptr<PlayerProgress> progress;  ///< only when Ok

    bool IsOk() const { return outcome == LoadProgressOutcome::Ok; }
    static LoadProgressResult FromStorage(StorageOutcome outcome) { return {Map(outcome), nullptr}; }
    static LoadProgressOutcome Map(StorageOutcome outcome);
};

struct SaveStorageLoadResult {
    StorageOutcome outcome = StorageOutcome::Ok;
    bool hasData = false;  ///< otherwise the account has never saved
    std::string documentJson;
    std::string unsentJson = {};  ///< a newer save, which an earlier run could not deliver

    bool IsOk() const { return outcome == StorageOutcome::Ok; }
    static SaveStorageLoadResult Failed(StorageOutcome outcome) { return {outcome, false, {}}; }
};

/// The outcome of a save request.
enum class SaveSubmitOutcome { Accepted, NotLoaded, SavingStopped, InvalidSnapshot };
BOOST_DESCRIBE_ENUM(SaveSubmitOutcome, Accepted, NotLoaded, SavingStopped, InvalidSnapshot)

struct SaveDeliveryResult {
    bool isDelivered = false;
    StorageOutcome lastOutcome = StorageOutcome::Ok;
};

class ISaveStorage {
public:
    virtual ~ISaveStorage() = default;
    virtual engine::Task<SaveStorageLoadResult> LoadAsync(engine::CancellationToken token) = 0;
    /// Saves are accepted from now on, until the next load.
    virtual void Open() = 0;
    /// Never waits for the server.
    virtual SaveSubmitOutcome Save(std::string documentJson) = 0;
    /// Completes when no save is in flight.
    virtual engine::Task<SaveDeliveryResult> FlushAsync(engine::CancellationToken token) = 0;
};
