/*
 * Outcomes are matched by enumerator name, so one that LoadProgressOutcome lacks becomes
 * MalformedResponse unless it is mapped here first.
 */
#include "game/profile/saving/ISaveStorage.h"

LoadProgressOutcome LoadProgressResult::Map(StorageOutcome outcome) {
    if (outcome == StorageOutcome::SessionChanged) return LoadProgressOutcome::TransportError;
    return engine::ParseEnum<LoadProgressOutcome>(engine::EnumName(outcome))
        .value_or(LoadProgressOutcome::MalformedResponse);
}
