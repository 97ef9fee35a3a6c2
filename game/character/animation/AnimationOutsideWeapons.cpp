/*
 * Passes weapon actions to the animator as triggers and flags, and swaps the clips behind them
 * when the weapon changes.
 */
#include "game/character/animation/AnimationOutsideWeapons.h"

#include "engine/core/Log.h"

#include <algorithm>

using engine::ClipOverride;

// The number becomes part of the trigger's name: 2 sets "Attack2".
void AnimationOutsideWeapons::Attack(int attackId) { _animator->SetTrigger(fmt::format("Attack{}", attackId)); }
void AnimationOutsideWeapons::SetAttackHold(bool isHold) { _animator->SetBool("AttackHold", isHold); }
void AnimationOutsideWeapons::Recharge() { _animator->SetTrigger("Reload"); }
void AnimationOutsideWeapons::SetUseGun(bool enabled) { _animator->SetBool("UseGun", enabled); }
void AnimationOutsideWeapons::ChangeWeapon() { _animator->SetTrigger("ChangeWeapon"); }

void AnimationOutsideWeapons::SetWeaponAnimationSet(const std::vector<WeaponOutsideAnimation>& set) {
    std::vector<ClipOverride> clips = _animator->Overrides();
    // The list still holds the previous weapon's replacements.
    for (ClipOverride& clip : clips) clip.replacement = nullptr;
    for (const auto& [key, replacement] : set) {
        const std::string name = fmt::format("Weapon_{}", key);
        // Matches the original clip's name, not its replacement's, so the lookup works after any
        // number of weapon changes.
        auto clip = std::ranges::find(clips, name, [](const ClipOverride& clip) { return clip.original->name; });
        // An unknown key is logged and skipped; the rest of the set still applies.
        if (clip == clips.end()) {
            engine::Log::Error("The clip with the name {} is not processed!", key);
        } else {
            clip->replacement = replacement;
        }
    }
    _animator->SetOverrides(std::move(clips));
    // Triggered after the overrides are in place, so that the change plays with the new weapon's
    // clips.
    ChangeWeapon();
}
