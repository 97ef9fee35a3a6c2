// Every kill in the room, as a line that stays for a few seconds.
#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/layout/StackLayout.h"
#include "game/world/KillManager.h"

#include <map>

class KillFeedMesage : public engine::Component {
public:
    /// The local player's part in the kill.
    enum class KillType { Default = 0, Kill = 1, Die = 2 };

    struct KillFeedMesageData {
        KillType Type = KillType::Default;
        std::string KillerName;
        std::string DdeadName;
        engine::SpriteRef WeaponSprite;  ///< these two may be null
        engine::SpriteRef TypeSprite;
    };

    // Set by the scene
    float _lifeTime = 5;  ///< seconds before it begins to close
    float _disappearanceTime = 1;
    engine::Ref<engine::Picture> _weapon;
    engine::Ref<engine::Picture> _type;
    engine::Ref<engine::Label> _killerText;
    engine::Ref<engine::Label> _deadText;
    engine::Ref<engine::Picture> _frame;
    engine::Color _frameDefault;
    engine::Color _frameYouKill;
    engine::Color _frameYouDie;

    /// The spacing is that of its parent stack.
    void Init(const KillFeedMesageData& data, float spacing);

    void OnDisable() override { Object().Destroy(); }

private:
    engine::Routine Live(float spacing);
};

class KillFeed : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::StackLayout> _messageContainerLayoutGroup;
    const engine::Template* _killFeedMesageTemplate = nullptr;
    std::map<DamageType, engine::SpriteRef> _damageTypeIcons;

    void Send(const PlayerKilledPlayerInfo& killInfo);
    void Send(const KillFeedMesage::KillFeedMesageData& data);
    engine::SpriteRef GetDamageTypeSprite(DamageType type) const;

    void OnEnable() override;
    void OnDisable() override { _killed.End(); }

private:
    engine::Subscription _killed;
};
