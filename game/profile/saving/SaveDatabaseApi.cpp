/*
 * Exchanges saves with the server through the API client and turns its answers into storage
 * outcomes. A load checks the save id and rebuilds the document's text from the answer; a write
 * parses that text into a request and reports which id is now stored. Failures of both go through
 * MapFailure. The last request id changes with each answer, but the fields about the last load
 * change only once an answer is Ok and its save id is in range.
 */
#include "game/profile/saving/SaveDatabaseApi.h"

#include "game/net/contracts/http/ApiPaths.h"

namespace Project::Net::Api {

using namespace engine;
using namespace Contracts;

namespace {

// Writes give up after this many attempts, while a load is asked for with unlimited ones.
constexpr int SaveAttempts = 4;
// Ids are compared as 64-bit numbers against this bound before they are narrowed to int32_t.
constexpr int64_t MaxSaveId = std::numeric_limits<int32_t>::max();

/// The document as the profile reads it. The data is kept verbatim.
std::string BuildDocument(const SaveLoadResponse& answer) {
    constexpr std::numeric_limits<int32_t> range;
    // Clamped before the cast, because converting a double outside the range of int32_t is
    // undefined. A rating of 1234.9 becomes 1234, and 3e9 becomes 2147483647.
    double rating = std::clamp<double>(answer.rating, range.min(), range.max());
    // The data has to stay the last member, since SaveDocument::DataText takes everything from
    // there to the end.
    return fmt::format(R"({{"schemaVersion":{},"rating":{},"data":{}}})", answer.document->schemaVersion,
                       int32_t(rating), answer.document->data->text);
}

// Data that is null, an array or a plain value counts as missing.
bool HasData(const std::optional<SaveDocument>& document) {
    return document && document->data && document->data->IsObject();
}

}  // namespace

// The 4 and 2 in the query are literals equal to SaveSchema::CurrentVersion and
// MinMigratableVersion, so a new schema version has to be entered here as well.
Task<StorageLoadResponse> SaveDatabaseApi::LoadAsync(std::string, CancellationToken token) {
    // The versions of the document that this game can read.
    static const std::string path =
        ApiPaths::WithQuery(ApiEndpoints::LoadSave.path, {{"schema", "4"}, {"minSchema", "2"}});
    auto answer = co_await _api->SendAsync<SaveLoadResponse>({.endpoint = ApiEndpoints::LoadSave,
                                                              .path = path,
                                                              .maxAttempts = ApiCall::UnlimitedAttempts,
                                                              .retryAfterRelogin = false},
                                                             token);
    _lastRequestId = answer.requestId;
    if (!answer.IsOk()) {
        StorageOutcome outcome = MapFailure(answer);
        Log::Warning("[SaveDatabaseApi] Load refused: {} -> {}", answer.ToString(), outcome);
        co_return StorageLoadResponse::Failed(outcome);
    }
    const SaveLoadResponse& save = answer.value;
    if (save.saveId < 0 || save.saveId > MaxSaveId) {
        Log::Error("[SaveDatabaseApi] Load returned saveId {} out of range.", save.saveId);
        co_return StorageLoadResponse::Failed(StorageOutcome::MalformedResponse);
    }
    _lastLoadRequestId = answer.requestId;
    _lastLoadedRating = save.rating;
    // Cleared first, so that an answer without data doesn't keep the version of an earlier load.
    _lastLoadedSchemaVersion.reset();
    // A player without a save is no failure; the save id is still handed on.
    if (!save.hasData) co_return StorageLoadResponse{.saveId = int32_t(save.saveId)};
    // Recorded before the document is checked, so the version is known even when the data turns
    // out to be missing.
    if (save.document) _lastLoadedSchemaVersion = save.document->schemaVersion;
    if (!HasData(save.document)) {
        Log::Error("[SaveDatabaseApi] Load reported data but sent no document object (request {}).", answer.requestId);
        co_return StorageLoadResponse::Failed(StorageOutcome::MalformedResponse);
    }
    co_return StorageLoadResponse{StorageOutcome::Ok, true, int32_t(save.saveId), BuildDocument(save)};
}

Task<StorageSaveResponse> SaveDatabaseApi::SaveAsync(std::string, int32_t saveId, std::string documentJson,
                                                     CancellationToken token) {
    SaveWriteRequest request{.saveId = saveId};
    // The document is checked before anything is sent, so text that can't be parsed or has no data
    // object costs no request.
    try {
        request.document = ContractJson::Deserialize<SaveDocument>(documentJson);
    } catch (const JsonError& error) {
        Log::Error("[SaveDatabaseApi] Save {} has an unreadable document: {}", saveId, error.what());
        co_return StorageSaveResponse{StorageOutcome::ValidationError};
    }
    if (!HasData(request.document)) {
        Log::Error("[SaveDatabaseApi] Save {} has no data object.", saveId);
        co_return StorageSaveResponse{StorageOutcome::ValidationError};
    }
    auto answer = co_await _api->SendAsync<SaveWriteResponse>({.endpoint = ApiEndpoints::WriteSave,
                                                               .body = ContractJson::Serialize(request),
                                                               .maxAttempts = SaveAttempts,
                                                               .retryAfterRelogin = false},
                                                              token);
    _lastRequestId = answer.requestId;
    if (answer.IsOk()) {
        int64_t stored = answer.value.saveId;
        // The server's id is taken only from 1 to MaxSaveId; otherwise the submitted one stands.
        // If save 7 is answered with 0, the result is 7.
        co_return StorageSaveResponse{StorageOutcome::Ok, stored > 0 && stored <= MaxSaveId ? int32_t(stored) : saveId};
    }
    StorageSaveResponse response{MapFailure(answer)};
    Log::Warning("[SaveDatabaseApi] Save {} refused: {} -> {}", saveId, answer.ToString(), response.outcome);
    // Only a stale save carries the id that the server holds. Here 0 is accepted, unlike in the
    // answer to a successful write, and an id out of range leaves storedSaveId unset.
    if (response.outcome == StorageOutcome::StaleSave) {
        auto stored = ApiErrors::Details<StaleSaveDetails>(answer.error).storedSaveId;
        if (stored && *stored >= 0 && *stored <= MaxSaveId) response.storedSaveId = int32_t(*stored);
    }
    co_return response;
}

// Looks at the kind of failure first, then at the error code, and last at the class of the code.
// The first three kinds are decided without looking at the code.
StorageOutcome SaveDatabaseApi::MapFailure(const ApiOutcome& answer) {
    switch (answer.failure) {
        case ApiFailure::NoResponse: return StorageOutcome::TransportError;
        case ApiFailure::Malformed: return StorageOutcome::MalformedResponse;
        case ApiFailure::SessionChanged: return StorageOutcome::SessionChanged;
        case ApiFailure::None:
        case ApiFailure::Refused: break;
    }
    static const std::map<std::string_view, StorageOutcome> outcomes{
        {ErrorCodes::StaleSave, StorageOutcome::StaleSave},
        {ErrorCodes::SchemaTooNew, StorageOutcome::SchemaTooNew},
        {ErrorCodes::SchemaTooOld, StorageOutcome::SchemaTooOld},
        {ErrorCodes::PayloadTooLarge, StorageOutcome::PayloadTooLarge},
        {ErrorCodes::ReloginRequired, StorageOutcome::UserNotFound},
        {ErrorCodes::TokenExpired, StorageOutcome::TransportError},
        {ErrorCodes::SessionReplaced, StorageOutcome::SessionReplaced},
        {ErrorCodes::UpdateRequired, StorageOutcome::UpdateRequired},
        {ErrorCodes::TokenInvalid, StorageOutcome::SessionInvalid},
        {ErrorCodes::TokenMissing, StorageOutcome::SessionInvalid},
    };
    // A listed code wins over its class. An unlisted one becomes a transport error if it is
    // temporary, and a validation error otherwise.
    if (auto known = outcomes.find(answer.code); known != outcomes.end()) return known->second;
    return ErrorCatalog::ClassOf(answer.code) == ErrorClass::Temporary ? StorageOutcome::TransportError
                                                                       : StorageOutcome::ValidationError;
}

}  // namespace Project::Net::Api
