// Shows the room objects of one profile: another player's weapon, with that player's stats and skin.
#pragma once

#include "game/match/objects/RoomWeaponObjectState.h"
#include "game/weapons/core/WeaponItem.h"

class RoomWeaponObjectFactory {
public:
    /// Throws when the weapon is unknown or the profile's stats are not valid.
    static std::unique_ptr<RoomWeaponObjectFactory> Create(const RoomWeaponProfile& profile,
                                                           engine::SceneObject& container);
    /// Destroys everything it shows.
    virtual ~RoomWeaponObjectFactory() = default;

    /// Before anything is shown. Throws when the skin cannot be loaded.
    engine::Task<> LoadSkin(std::string key);

    /// Shows the object, or brings it up to date.
    void Spawn(const RoomWeaponObjectState& state);
    virtual void Remove(const RoomWeaponObjectState& state) = 0;

    virtual bool HasLiveObjects() const = 0;
    /// Real time of the last Spawn.
    double LastUsedTime() const { return _lastUsedTime; }

protected:
    explicit RoomWeaponObjectFactory(std::shared_ptr<WeaponItem> item);

    virtual void Show(const RoomWeaponObjectState& state) = 0;
    void ApplySkin(engine::SceneObject& target) const;

    const std::shared_ptr<WeaponItem> _item;  ///< a copy with the owner's stats
    AddrUsageHandle<WeaponSkinData> _skin;

private:
    double _lastUsedTime;
};
