// A save storage in memory.
#pragma once

#include "game/profile/saving/PlayerSaveService.h"

namespace engine::test {

/// Takes saves, and never gets them to a server.
class StuckStorage : public ISaveStorage {
public:
    Task<SaveStorageLoadResult> LoadAsync(CancellationToken) override { co_return SaveStorageLoadResult(); }
    void Open() override {}
    SaveSubmitOutcome Save(std::string document) override {
        saved.push_back(std::move(document));
        return SaveSubmitOutcome::Accepted;
    }
    Task<SaveDeliveryResult> FlushAsync(CancellationToken) override { return _never.Task(); }

    std::vector<std::string> saved;

private:
    CompletionSource<SaveDeliveryResult> _never;
};

}  // namespace engine::test
