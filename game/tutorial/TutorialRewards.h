// What finishing or skipping the tutorial gives, once for each profile.
#pragma once

#include "engine/tasks/Task.h"
#include "game/base/terms/WeaponKey.h"

struct TutorialSettings;

class TutorialRewards {
public:
    static constexpr WeaponKey SkinWeapon = WeaponKey::SCAR;

    /// The reward and the completion flag go into the same save. False if the profile already has the flag.
    static bool Grant(const TutorialSettings& settings);
    /// Gives the save that much time to reach the server. One that takes longer stays queued.
    static engine::Task<> FlushAsync(float timeoutSeconds, engine::CancellationToken cancellation);
};
