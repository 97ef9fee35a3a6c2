// The server's save database, as the save storage calls it. Refusals and failures come back as outcomes; only a
// cancelled call throws.
#pragma once

#include "game/profile/saving/ISaveStorage.h"

#include <optional>

struct StorageLoadResponse {
    StorageOutcome outcome = StorageOutcome::Ok;
    bool hasData = false;
    int32_t saveId = 0;  ///< the number of the stored save
    std::string documentJson;

    static StorageLoadResponse Failed(StorageOutcome outcome) { return {outcome, false, 0, {}}; }
};

struct StorageSaveResponse {
    StorageOutcome outcome = StorageOutcome::Ok;
    int32_t saveId = 0;                     ///< now stored; 0 when the server did not say
    std::optional<int32_t> storedSaveId{};  ///< with StaleSave: what the server holds
};

class ISaveDatabaseApi {
public:
    virtual ~ISaveDatabaseApi() = default;
    virtual engine::Task<StorageLoadResponse> LoadAsync(std::string gameId, engine::CancellationToken token) = 0;
    /// The number is that of the new save. The server takes any above the one it holds.
    virtual engine::Task<StorageSaveResponse> SaveAsync(std::string gameId, int32_t saveId, std::string documentJson,
                                                        engine::CancellationToken token) = 0;
};
