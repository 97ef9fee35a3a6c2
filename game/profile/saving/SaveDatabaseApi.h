// Loads and writes the player's save over HTTP.
#pragma once

#include "game/net/api/ApiClient.h"
#include "game/profile/saving/ISaveDatabaseApi.h"

namespace Project::Net::Api {

class SaveDatabaseApi final : public ISaveDatabaseApi, public std::enable_shared_from_this<SaveDatabaseApi> {
public:
    explicit SaveDatabaseApi(std::shared_ptr<ApiClient> api) : _api(std::move(api)) {}

    /// The session's token names the player; the game id stays here.
    engine::Task<StorageLoadResponse> LoadAsync(std::string gameId, engine::CancellationToken token) override;
    engine::Task<StorageSaveResponse> SaveAsync(std::string gameId, int32_t saveId, std::string documentJson,
                                                engine::CancellationToken token) override;

    static StorageOutcome MapFailure(const ApiOutcome& answer);

    const std::string& LastRequestId() const { return _lastRequestId; }

    // Of the last load that succeeded.
    const std::string& LastLoadRequestId() const { return _lastLoadRequestId; }
    std::optional<double> LastLoadedRating() const { return _lastLoadedRating; }
    std::optional<int32_t> LastLoadedSchemaVersion() const { return _lastLoadedSchemaVersion; }  ///< none without data

private:
    std::shared_ptr<ApiClient> _api;
    std::string _lastRequestId;
    std::string _lastLoadRequestId;
    std::optional<double> _lastLoadedRating;
    std::optional<int32_t> _lastLoadedSchemaVersion;
};

}  // namespace Project::Net::Api
