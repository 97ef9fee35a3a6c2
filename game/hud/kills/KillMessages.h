// Messages about the local player's own kills and deaths.
#pragma once

#include "engine/ui/Label.h"
#include "game/ui/widgets/Bar.h"
#include "game/ui/widgets/FadePanel.h"
#include "game/ui/widgets/SwitchingPanel.h"
#include "game/world/KillManager.h"

/// Names the player's latest victim. A SwitchingComponent on the same object animates it in.
class KillMessage : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _name;
    engine::Ref<FadePanel> _fadePanel;
    engine::Ref<engine::SceneObject> _startP;
    engine::Ref<engine::SceneObject> _endP;
    float _showingTime = 2;

    void Send(const PlayerKilledPlayerInfo& kill);
    void Show(const std::string& name);

    void OnCreate() override;
    void OnStart() override { _fadePanel->ForceHide(); }
    void OnEnable() override;
    void OnDisable() override { _killed.End(); }

private:
    engine::Routine HideLater();

    engine::Ref<SwitchingComponent> _switching;
    engine::Subscription _killed;
};

/// Who killed the player, with what, and how much health they had left.
class DieMessage : public engine::Component {
public:
    struct KillerMessageData {
        std::string KillerName;
        engine::SpriteRef WeaponSprite;  ///< null shows the skull
        engine::SpriteRef RangSprite;
        float Health = 0;
        bool IsOwnDoing = false;
    };

    // Set by the scene
    engine::Ref<engine::Label> _caption;
    engine::Ref<engine::Picture> _weapon;
    engine::Ref<engine::Picture> _skuul;
    engine::Ref<engine::Picture> _rang;
    engine::Ref<engine::Label> _killerName;
    engine::Ref<Bar> _barHealth;
    engine::Ref<engine::Label> _TextHealth;
    engine::Ref<SwitchingPanel> _switchingPanel;  ///< on another object, which it switches off
    float _showingTime = 2;

    void Send(const PlayerKilledPlayerInfo& kill);
    /// Shows nothing for a killer who is not in the room.
    engine::Task<> ShowAsync(uint64_t killerID, WeaponKey weaponKey);
    void Show(const KillerMessageData& data);

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override { _killed.End(); }

private:
    engine::Routine HideLater();

    engine::Subscription _killed;
};
