// Lends weapons to a new player for a while, and takes them back when that time is over.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/base/terms/WeaponId.h"
#include "game/weapons/core/data/NewPlayerBonusData.h"

namespace engine {
class Label;
}
namespace UI {
class Window;
}

class NewPlayerBonusManager : public engine::Component {
public:
    // Keys in the profile's custom data
    static constexpr const char* STORAGE_KEY = "NewPlayerBonus";
    static constexpr const char* GRANTED_WEAPONS_KEY = "NewPlayerBonusGrantedWeapons";
    /// Older builds unlocked all standard weapons under this name.
    static constexpr const char* UNLOCK_WEAPONS_KEY = "NewPlayerBonus";

    // Set by the scene
    engine::Ref<UI::Window> _window;  ///< announces the bonus

    /// What is lent at the moment.
    static std::vector<WeaponId> GrantedWeapons();
    /// The player has the weapon only as long as it is lent.
    static bool IsOnlyLent(WeaponKey weapon);
    /// Shows that text with the time, day, month and year at which the weapons go back.
    static void ShowEnd(engine::Label& label, const char* textKey);

    void OnStart() override;

private:
    void Grant();
    void Revoke();
    void ReplaceLegacyUnlock();
    void Store(const std::vector<WeaponId>& granted);

    NewPlayerBonusData _data;
};
