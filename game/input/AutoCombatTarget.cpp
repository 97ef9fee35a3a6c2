/*
 * Keeps one list of enabled targets for the whole process, which components join in OnEnable and
 * leave in OnDisable.
 */
#include "game/input/AutoCombatTarget.h"

#include "engine/Engine.h"

using engine::Ref;

static std::vector<Ref<AutoCombatTarget>>& Targets() {
    // Never freed, so the list outlives static destruction at exit.
    static auto& targets = *new std::vector<Ref<AutoCombatTarget>>;
    return targets;
}

const std::vector<Ref<AutoCombatTarget>>& AutoCombatTarget::All() { return Targets(); }

void AutoCombatTarget::AddTarget(AutoCombatTarget& target) {
    if (std::ranges::count(Targets(), Ref(target)) > 0) {
        return engine::Log::Error("Attempted to add a target {} that is already in the list", target.Object().name);
    }
    Targets().push_back(target);
}

void AutoCombatTarget::RemoveTarget(AutoCombatTarget& target) { std::erase(Targets(), Ref(target)); }

void AutoCombatTarget::OnEnable() {
    // Fills the list only once: at the next enable it is no longer empty.
    if (TargetPoints.empty()) TargetPoints.emplace_back(Object());
    AddTarget(*this);
}
