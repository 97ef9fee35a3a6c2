/*
 * Parses a stored document, checks its version against the range this build can migrate, then
 * migrates it and builds a normalised profile from its data. TryRead is the boundary for errors:
 * bad JSON, a version out of range and a failed migration each become an outcome with a null
 * profile. BuildProgress may therefore throw freely.
 */
#include "game/profile/saving/PlayerProgressReader.h"

#include "engine/core/TypeName.h"
#include "game/profile/PlayerProgress.h"
#include "game/profile/PlayerProgressJson.h"
#include "game/profile/PlayerProgressNormalizer.h"
#include "game/profile/saving/SaveDocument.h"

using engine::Json;
using engine::Log;

LoadProgressResult PlayerProgressReader::TryRead(std::string_view documentJson) const {
    Json document;
    try {
        document = engine::ParseJson(documentJson);
        // Text such as [] or 3 parses well but has no members, so it takes the same path as a
        // syntax error.
        if (!document.is_object()) throw engine::JsonSyntaxError("The document is not an object");
    } catch (const engine::JsonSyntaxError& error) {
        Log::Error("[PlayerProgressReader] Stored document is not readable JSON: {}", error.what());
        return {LoadProgressOutcome::MalformedResponse, nullptr};
    }

    // A missing or non-integer version reads as 0 and so ends as SchemaTooOld, since 0 is below 2.
    int32_t version = SaveDocument::ReadSchemaVersion(document);
    if (version < SaveSchema::MinMigratableVersion) {
        Log::Error("[PlayerProgressReader] Stored save is version {}, this build starts at {}.", version,
                   SaveSchema::MinMigratableVersion);
        return {LoadProgressOutcome::SchemaTooOld, nullptr};
    }
    if (version > SaveSchema::CurrentVersion) {
        Log::Error("[PlayerProgressReader] Stored save is version {}, this build reads {}.", version,
                   SaveSchema::CurrentVersion);
        return {LoadProgressOutcome::SchemaTooNew, nullptr};
    }

    try {
        return {LoadProgressOutcome::Ok, BuildProgress(std::move(document))};
    } catch (const std::exception& error) {
        Log::Error("[PlayerProgressReader] Cannot migrate the stored save: {}", engine::Describe(error));
        return {LoadProgressOutcome::MigrationFailed, nullptr};
    }
}

std::shared_ptr<PlayerProgress> PlayerProgressReader::BuildProgress(Json document) const {
    _migrationRunner.Migrate(document, SaveSchema::CurrentVersion);
    const Json* data = SaveDocument::ReadData(document);
    if (!data) throw std::logic_error("Migrated document has no data section.");
    auto progress = PlayerProgressJson::FromJson(*data);
    PlayerProgressNormalizer::Normalize(*progress);
    // The rating stands beside the data, not inside it, so it has to be set after FromJson has
    // made the profile.
    progress->playerRating = SaveDocument::ReadRating(document);
    return progress;
}
