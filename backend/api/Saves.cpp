/*
 * Keeps one row for each player, whose save id and schema never go down, so a late or outdated
 * save can't replace a newer one. Write first checks the new save by itself and only then compares
 * it with the stored one.
 */
#include "backend/api/Saves.h"

#include "game/net/contracts/Refusal.h"

namespace Project::Backend {

using namespace Contracts;

static constexpr size_t mostSaveBytes = 64 << 10;  ///< a player's takes 3 KiB, and 20 with all there is

Saves::Saves(Database& database) : _database(database) {
    _database.Run(R"(CREATE TABLE IF NOT EXISTS saves (
        player INTEGER PRIMARY KEY,
        saveId INTEGER NOT NULL,
        schemaVersion INTEGER NOT NULL,
        data TEXT NOT NULL))");
}

SaveLoadResponse Saves::Load(int64_t player, int64_t oldestSchema, int64_t newestSchema) {
    auto rows = _database.Run("SELECT saveId, schemaVersion, data FROM saves WHERE player = ?", player);
    // A player without a save gets the default response and not a refusal.
    if (!rows.Next()) return {};
    const StoredVersionDetails stored{int32_t(rows.Integer(1))};
    // Both limits are inclusive. With a range of 3 to 5, a stored 6 is too new and a stored 2 too
    // old.
    if (stored.storedVersion > newestSchema) throw Refusal::With(ErrorCodes::SchemaTooNew, stored);
    if (stored.storedVersion < oldestSchema) throw Refusal::With(ErrorCodes::SchemaTooOld, stored);
    return {.saveId = rows.Integer(0),
            .hasData = true,
            .document = SaveDocument{stored.storedVersion, engine::RawJson{rows.Text(2)}}};
}

void Saves::Write(int64_t player, const SaveWriteRequest& save) {
    const SaveDocument& document = save.document;
    // Apps count saves with 32 bits: a greater number would keep the player from ever loading again.
    if (save.saveId < 1 || save.saveId > std::numeric_limits<int32_t>::max()) {
        throw Refusal(ErrorCodes::BadRequest, "saveId");
    }
    if (document.schemaVersion < 1) throw Refusal(ErrorCodes::BadRequest, "schemaVersion");
    if (!document.data || !document.data->IsObject()) throw Refusal(ErrorCodes::BadRequest, "data");
    // Counts the bytes of the JSON text, of which 65,536 are still accepted.
    if (document.data->text.size() > mostSaveBytes) throw Refusal(ErrorCodes::PayloadTooLarge);

    auto stored = _database.Run("SELECT saveId, schemaVersion FROM saves WHERE player = ?", player);
    if (stored.Next()) {
        // Compared before the ids: over a stored schema 4, a save with schema 3 is refused however
        // high its id is.
        if (stored.Integer(1) > document.schemaVersion) {
            throw Refusal::With(ErrorCodes::SchemaTooNew, StoredVersionDetails{int32_t(stored.Integer(1))});
        }
        // With 12 stored, 13 is written, 12 passes only if it is the same save, and 11 is stale.
        if (stored.Integer(0) >= save.saveId) {
            if (Holds(player, save)) return;
            throw Refusal::With(ErrorCodes::StaleSave, StaleSaveDetails{stored.Integer(0)});
        }
    }
    _database.Run("REPLACE INTO saves (player, saveId, schemaVersion, data) VALUES (?, ?, ?, ?)", player, save.saveId,
                  document.schemaVersion, document.data->text);
}

// Compares the text as it was sent, so equal data with other spacing is a different save. The data
// must be present, which Write has checked.
bool Saves::Holds(int64_t player, const SaveWriteRequest& save) {
    return _database
        .Run("SELECT 1 FROM saves WHERE player = ? AND saveId = ? AND schemaVersion = ? AND data = ?", player,
             save.saveId, save.document.schemaVersion, save.document.data->text)
        .Next();
}

}  // namespace Project::Backend
