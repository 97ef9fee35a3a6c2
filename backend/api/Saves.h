// The saved progress of each player. The data of a save is stored verbatim.
#pragma once

#include "backend/Database.h"
#include "game/net/contracts/http/SaveBodies.h"

namespace Project::Backend {

class Saves {
public:
    explicit Saves(Database& database);

    /// Refuses when the stored document's schema is outside the range that the app can read.
    Contracts::SaveLoadResponse Load(int64_t player, int64_t oldestSchema, int64_t newestSchema);
    /// Accepts any save id above the stored one, and the stored save itself: an app repeats a save whose answer it
    /// missed.
    void Write(int64_t player, const Contracts::SaveWriteRequest& save);

private:
    bool Holds(int64_t player, const Contracts::SaveWriteRequest& save);

    Database& _database;
};

}  // namespace Project::Backend
