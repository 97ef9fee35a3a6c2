// The only entry point for loading and saving the player's profile.
#pragma once

#include "game/profile/saving/PlayerProgressReader.h"

class PlayerSaveService : public std::enable_shared_from_this<PlayerSaveService> {
public:
    /// Null until one is installed.
    static std::shared_ptr<PlayerSaveService> Instance();
    static void Install(std::shared_ptr<PlayerSaveService> service);

    explicit PlayerSaveService(std::shared_ptr<ISaveStorage> storage);

    /// Makes a new player where nothing is stored. Saving is open only after a load that succeeded.
    engine::Task<LoadProgressResult> LoadAsync(engine::CancellationToken token = {});
    SaveSubmitOutcome Save(PlayerProgress& progress);
    /// Completes when no save is in flight.
    engine::Task<SaveDeliveryResult> FlushAsync(engine::CancellationToken token = {});

    LoadProgressOutcome LastLoadOutcome() const { return _lastLoadOutcome; }

private:
    LoadProgressResult ReadOrCreate(const SaveStorageLoadResult& stored);
    std::shared_ptr<PlayerProgress> SendUnsent(const SaveStorageLoadResult& stored);
    std::shared_ptr<PlayerProgress> CreateNewPlayer();

    std::shared_ptr<ISaveStorage> _storage;
    PlayerProgressReader _reader;
    LoadProgressOutcome _lastLoadOutcome = LoadProgressOutcome::Ok;
};
