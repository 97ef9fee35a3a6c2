// Turns a stored document of any version that this build knows into a normalised profile.
#pragma once

#include "game/profile/saving/ISaveStorage.h"
#include "game/profile/saving/ProgressMigrationRunner.h"

class PlayerProgressReader {
public:
    explicit PlayerProgressReader(ProgressMigrationRunner migrationRunner)
        : _migrationRunner(std::move(migrationRunner)) {}

    /// Failures are logged.
    LoadProgressResult TryRead(std::string_view documentJson) const;

private:
    std::shared_ptr<PlayerProgress> BuildProgress(engine::Json document) const;

    ProgressMigrationRunner _migrationRunner;
};
