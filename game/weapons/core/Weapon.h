// What the local player's weapons and the replayed weapons of other players have in common.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/base/inhouse/AddrUsageHandle.h"
#include "game/base/terms/WeaponKey.h"
#include "game/weapons/core/data/WeaponData.h"

namespace engine {
class AudioSource;
}
class WeaponAudio;
struct WeaponSkinData;

class Weapon : public engine::Component {
public:
    /// A pair of numbers replicated to other players, such as whether a barrel spins.
    struct OutputWeaponInfo {
        WeaponKey weaponKey = WeaponKey::None;
        int key = 0;
        int value = 0;
    };

    /// Once, before anything else.
    virtual void Init(WeaponKey key, std::shared_ptr<WeaponData> data);
    virtual void SetSkinData(AddrUsageHandle<WeaponSkinData> /*skin*/) {}
    virtual void Show();
    virtual void Hide() { _isShown = false; }

    WeaponKey Key() const { return _outputInfo.weaponKey; }
    WeaponData& Data() const { return *_weaponData; }
    const std::shared_ptr<WeaponData>& SharedData() const { return _weaponData; }
    /// Throws when the record is of another kind.
    template <class Record>
    Record& DataAs() const {
        return dynamic_cast<Record&>(Data());
    }
    /// A block of settings that the weapon cannot do without; throws when it is missing.
    template <class Block>
    const Block& Setting() const {
        if (auto* block = Data().settings.GetSetting<Block>()) return *block;
        ThrowMissingSetting(engine::ShortTypeName<Block>());
    }

    const std::string& RoomSkinKey() const { return _roomSkinKey; }
    void SetRoomSkinKey(std::string key) { _roomSkinKey = std::move(key); }

    /// Where attacks start: the muzzle of the current model, or else the weapon's own object.
    engine::SceneObject& AttackOriginPoint() const { return _attackOriginPoint ? *_attackOriginPoint : Object(); }
    void SetAttackPoint(engine::Ref<engine::SceneObject> point) { _attackOriginPoint = point; }

    void SetWeaponAudio(engine::Ref<WeaponAudio> audio) { _weaponAudio = audio; }
    void PlaySpecialAudio(const std::string& soundKey);

    /// On every Show, and on each change while the weapon is shown.
    engine::Event<const OutputWeaponInfo&> OnChangeInfo;

protected:
    void ChangeOutputInfo(int key, int value);
    /// Plays one of the weapon's sounds on the given source, replacing what was playing. Returns the clip's length, or
    /// 0 if there is none.
    float ChangeAudio(engine::Ref<engine::AudioSource> source, std::string_view soundKey, bool loop) const;

    engine::Ref<WeaponAudio> _weaponAudio;

private:
    [[noreturn]] void ThrowMissingSetting(std::string_view block) const;

    std::shared_ptr<WeaponData> _weaponData;
    std::string _roomSkinKey = "Standard";
    engine::Ref<engine::SceneObject> _attackOriginPoint;
    OutputWeaponInfo _outputInfo;
    bool _isShown = false;
};
