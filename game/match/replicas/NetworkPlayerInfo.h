// The card above a player's head: name and rating, as the room knows them.
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/match/players/GameModePlayer.h"

class NetworkPlayerInfo : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _name;
    engine::Ref<engine::Label> _ratingText;
    engine::Ref<engine::Picture> _ratingImage;
    engine::Ref<engine::Canvas> _canvas;
    engine::Color _defoultTextColor = engine::Color::White;

    /// Follows this player from now on, and no other.
    void Init(GameModePlayer& player);
    void SetActive(bool enabled) { Object().SetActive(enabled); }

    void OnEnable() override { Follow(); }
    /// Shows it while the head below is in sight: all of it or nothing, where a wall would cut letters off.
    void OnLateUpdate() override;
    void OnDisable() override { _following.End(); }

private:
    void Follow();
    void Show(const std::optional<UserInfo>& info);

    engine::Ref<GameModePlayer> _gameModePlayer;
    engine::Subscription _following;
};
