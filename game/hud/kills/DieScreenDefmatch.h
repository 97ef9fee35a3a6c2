// What a player sees while dead in a Deathmatch: the wait for the respawn, and the chance to change weapons.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"
#include "game/base/inhouse/Timer.h"
#include "game/input/InputRecords.h"
#include "game/ui/ScreenUI.h"

class MonoRoomDeathmatch;

class DieScreenDefmatch : public UI::ScreenUI {
public:
    // Set by the scene
    engine::Ref<engine::Label> _textTimer;
    engine::Ref<engine::PushButton> _buttonRespawn;
    engine::Ref<engine::PushButton> _buttonChangeWeapon;
    float _respawnTime = 3;  ///< in seconds

    /// Closing the loadout asks for the respawn.
    void ChangeWeapon();
    /// Does nothing while the wait lasts.
    void RespawnAd();
    void Respawn();

    engine::Event<> OnRespawn;

    void Open() override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

private:
    void SetInput(const InputMainControol& keys);
    void UpdateUi();
    void OnWeaponsSelectionConfirmed();

    Timer _timerRespawn;
    std::optional<double> _autoSelectAt;  ///< in unscaled time
    engine::Subscription _selecting;      ///< while the loadout that this screen opened is open
    engine::Subscription _keys;
};

/// Opens that screen at each death, and forwards its request to the parent room.
class DeathmathRevival : public engine::Component {
public:
    // Set by the scene
    engine::Ref<DieScreenDefmatch> _dieScreen;

    void Revival();

    void OnStart() override { StartRoutine(Connect()); }

private:
    engine::Routine Connect();

    engine::Ref<MonoRoomDeathmatch> _monoRoomDeathmatch;
};
