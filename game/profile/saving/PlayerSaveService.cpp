/*
 * Decides at load which profile the game starts with: an unsent save of an earlier run, the stored
 * one, or a new player. ReadOrCreate tries them in that order, and each successful path opens the
 * storage, which is what enables saving. Later saves go through the writer to the same storage,
 * and a failed load leaves it unopened.
 */
#include "game/profile/saving/PlayerSaveService.h"

#include "game/analytics/outside/FirebaseRemoteConfigLoader.h"
#include "game/profile/PlayerProgress.h"
#include "game/profile/saving/PlayerProgressWriter.h"
#include "game/profile/saving/SaveDocument.h"

using engine::Log;

namespace {

std::shared_ptr<PlayerSaveService>& Installed() {
    // The pointer is allocated once and never deleted, so code that runs during static destruction
    // can still reach it.
    static auto& service = *new std::shared_ptr<PlayerSaveService>;
    return service;
}

}  // namespace

std::shared_ptr<PlayerSaveService> PlayerSaveService::Instance() { return Installed(); }
void PlayerSaveService::Install(std::shared_ptr<PlayerSaveService> service) { Installed() = std::move(service); }

PlayerSaveService::PlayerSaveService(std::shared_ptr<ISaveStorage> storage)
    : _storage(std::move(storage)), _reader(ProgressMigrators::CreateRunner()) {
    if (!_storage) throw std::invalid_argument("storage");
}

engine::Task<LoadProgressResult> PlayerSaveService::LoadAsync(engine::CancellationToken token) {
    LoadProgressResult result = ReadOrCreate(co_await _storage->LoadAsync(token));
    _lastLoadOutcome = result.outcome;
    if (!result.IsOk()) {
        Log::Error("[PlayerSaveService] Progress was not loaded: {}. Saving stays disabled.", result.outcome);
    }
    co_return result;
}

LoadProgressResult PlayerSaveService::ReadOrCreate(const SaveStorageLoadResult& stored) {
    if (!stored.IsOk()) return LoadProgressResult::FromStorage(stored.outcome);
    // The unsent save comes before the check for stored data, so a player whose first save never
    // arrived isn't replaced by a new one. If it can't be read, the stored document is used.
    if (auto progress = SendUnsent(stored)) return {LoadProgressOutcome::Ok, progress};
    if (!stored.hasData) return {LoadProgressOutcome::Ok, CreateNewPlayer()};
    LoadProgressResult result = _reader.TryRead(stored.documentJson);
    // A stored save that can't be read leaves the storage closed, so that this build doesn't write
    // over it.
    if (result.IsOk()) _storage->Open();
    return result;
}

/// None when there is nothing to send, or another build wrote it.
std::shared_ptr<PlayerProgress> PlayerSaveService::SendUnsent(const SaveStorageLoadResult& stored) {
    if (stored.unsentJson.empty()) return nullptr;
    const auto progress = _reader.TryRead(stored.unsentJson).progress;
    if (!progress) return nullptr;
    // The writer puts no rating into a document, so the unsent one reads as 0. The rating is taken
    // from the stored document instead.
    if (stored.hasData) progress->playerRating = SaveDocument::ReadRating(engine::ParseJson(stored.documentJson));
    _storage->Open();
    Save(*progress);
    Log::Info("[PlayerSaveService] The server lacks the last save of an earlier run; it is sent again.");
    return progress;
}

std::shared_ptr<PlayerProgress> PlayerSaveService::CreateNewPlayer() {
    auto progress = std::make_shared<PlayerProgress>();
    FirebaseRemoteConfigLoader::ApplyNewPlayerWeapons(*progress);
    progress->newPlayerBuff.multipliers = FirebaseRemoteConfigLoader::NewPlayerDamageMultipliers();
    progress->newPlayerBuff.aimMultipliers = FirebaseRemoteConfigLoader::NewPlayerAimMultipliers();
    progress->gameModeLock.game1vs1Locked = true;
    // Opening comes before the first save, because saving is closed until a load has succeeded.
    _storage->Open();
    Save(*progress);
    Log::Info("[PlayerSaveService] No stored save; created a new progress and queued the initial save.");
    return progress;
}

SaveSubmitOutcome PlayerSaveService::Save(PlayerProgress& progress) {
    return _storage->Save(PlayerProgressWriter::BuildDocumentJson(progress));
}

engine::Task<SaveDeliveryResult> PlayerSaveService::FlushAsync(engine::CancellationToken token) {
    return _storage->FlushAsync(token);
}
