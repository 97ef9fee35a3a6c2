/*
 * Raises a document to a target schema version one migrator at a time, finding each by the version
 * it starts from. Registration keeps the rules the walk relies on: one migrator for each starting
 * version, each leading upwards. With the set created here, version 2 goes to 3 and then 4, while
 * version 4 is left as it is.
 */
#include "game/profile/saving/ProgressMigrationRunner.h"

#include "engine/core/TypeName.h"
#include "game/profile/saving/SaveDocument.h"
#include "game/profile/saving/SaveV2ToV3Migrator.h"

namespace {

// On a reference to a polymorphic type, typeid gives the class of the actual object, so messages
// name the concrete migrator.
std::string NameOf(const IProgressMigrator& migrator) { return engine::ShortTypeName(typeid(migrator)); }

/// Version 4 changes no data; it only marks that older builds can't read all of it.
class SaveV3ToV4Migrator : public IProgressMigrator {
public:
    int32_t FromVersion() const override { return 3; }
    int32_t ToVersion() const override { return 4; }
    // Nothing to do even for the version number, which the runner writes after each step.
    void Migrate(engine::Json&) const override {}
};

}  // namespace

ProgressMigrationRunner::ProgressMigrationRunner(std::vector<std::unique_ptr<IProgressMigrator>> migrators) {
    for (auto& migrator : migrators) Register(std::move(migrator));
}

void ProgressMigrationRunner::Register(std::unique_ptr<IProgressMigrator> migrator) {
    int32_t from = migrator->FromVersion(), to = migrator->ToVersion();
    // The loops in Migrate and Validate end only because each step raises the version; a step from
    // 3 to 3 would repeat forever.
    if (to <= from) {
        throw std::logic_error(
            fmt::format("Migrator {} does not move forward: {} -> {}.", NameOf(*migrator), from, to));
    }
    // Checked before the assignment below, which would silently replace the earlier migrator.
    if (auto* other = Find(from)) {
        throw std::logic_error(
            fmt::format("Two migrators claim version {}: {} and {}.", from, NameOf(*other), NameOf(*migrator)));
    }
    _migrators[from] = std::move(migrator);
}

void ProgressMigrationRunner::Migrate(engine::Json& document, int32_t target) const {
    int32_t version = SaveDocument::ReadSchemaVersion(document);
    if (version < 1) throw std::logic_error("Stored document carries no schema version.");
    if (target < version) {
        throw std::logic_error(
            fmt::format("Stored save version {} is newer than the target {}; this must be refused before migrating.",
                        version, target));
    }
    while (version < target) {
        const IProgressMigrator* migrator = Find(version);
        if (!migrator) throw std::logic_error(fmt::format("No migrator registered for save version {}.", version));
        // The document changes in place, so an exception in a later step leaves it at the version
        // of the last finished step, or partly changed beyond that.
        migrator->Migrate(document);
        version = migrator->ToVersion();
        SaveDocument::WriteSchemaVersion(document, version);
    }
}

void ProgressMigrationRunner::Validate(int32_t from, int32_t target) const {
    for (int32_t version = from; version < target;) {
        const IProgressMigrator* migrator = Find(version);
        if (!migrator) throw std::logic_error(fmt::format("Migration chain has a gap at version {}.", version));
        version = migrator->ToVersion();
        // With a target of 4, a step from 3 to 5 would end the loop too, so the overshoot needs
        // its own check.
        if (version > target) {
            throw std::logic_error(
                fmt::format("Migrator {} overshoots the target: {} > {}.", NameOf(*migrator), version, target));
        }
    }
}

const IProgressMigrator* ProgressMigrationRunner::Find(int32_t version) const {
    auto place = _migrators.find(version);
    return place == _migrators.end() ? nullptr : place->second.get();
}

std::vector<std::unique_ptr<IProgressMigrator>> ProgressMigrators::CreateAll() {
    std::vector<std::unique_ptr<IProgressMigrator>> all;
    // The order doesn't matter, as the runner sorts by starting version. The migrators are pushed
    // one by one because an initializer list can't hand over a unique_ptr.
    all.push_back(std::make_unique<SaveV2ToV3Migrator>());
    all.push_back(std::make_unique<SaveV3ToV4Migrator>());
    return all;
}
