// Version 2 kept the profile as loosely formed fragments, one for each feature; version 3 knows its records.
#pragma once

#include "game/profile/saving/ProgressMigrationRunner.h"

class SaveV2ToV3Migrator : public IProgressMigrator {
public:
    int32_t FromVersion() const override { return 2; }
    int32_t ToVersion() const override { return 3; }
    void Migrate(engine::Json& document) const override;
};
