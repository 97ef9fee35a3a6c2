// Brings a stored document from version to version until it is one that this build reads.
#pragma once

#include "engine/json/Json.h"

#include <map>
#include <memory>
#include <vector>

class IProgressMigrator {
public:
    virtual ~IProgressMigrator() = default;
    virtual int32_t FromVersion() const = 0;
    virtual int32_t ToVersion() const = 0;
    /// Changes the whole document in place, all but its version.
    virtual void Migrate(engine::Json& document) const = 0;
};

class ProgressMigrationRunner {
public:
    explicit ProgressMigrationRunner(std::vector<std::unique_ptr<IProgressMigrator>> migrators);

    /// Refuses a second migrator for the same version, and one that leads nowhere.
    void Register(std::unique_ptr<IProgressMigrator> migrator);
    /// Throws std::logic_error when there is no migration path to the target.
    void Migrate(engine::Json& document, int32_t target) const;
    /// Throws std::logic_error when the migrators do not lead from one version exactly to the other.
    void Validate(int32_t from, int32_t target) const;

private:
    const IProgressMigrator* Find(int32_t version) const;

    std::map<int32_t, std::unique_ptr<IProgressMigrator>> _migrators;  ///< by the version they start from
};

class ProgressMigrators {
public:
    static std::vector<std::unique_ptr<IProgressMigrator>> CreateAll();
    static ProgressMigrationRunner CreateRunner() { return ProgressMigrationRunner(CreateAll()); }
};
