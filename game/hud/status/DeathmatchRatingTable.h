// The players of a Deathmatch by their score: a window during the match, and a part of the final screen.
#pragma once

#include "engine/tasks/Task.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/PushButton.h"
#include "game/base/terms/MatchRows.h"
#include "game/ui/Window.h"

class PlayerNetworkShooter;

class DeathmatchRatingLine : public engine::Component {
public:
    struct RatingLineContent {
        bool isOwner = false;
        engine::SpriteRef backgroundSprite = {};
        engine::SpriteRef avatarSprite = {};
        std::string name = {};
        int32_t score = 0, kills = 0, dies = 0, assist = 0;
        engine::Ref<PlayerNetworkShooter> player = {};  ///< whose name and ping the line follows; may be none
    };

    // Set by the scene
    engine::Ref<engine::Label> _placeText;
    engine::Ref<engine::Picture> _lineBackgroundImages;
    engine::Ref<engine::Picture> _avatarImages;
    engine::Ref<engine::Picture> _avatarBackgroundImages;
    engine::Ref<engine::Label> _playerNameTextes;
    engine::Ref<engine::Label> _scoreTextes;
    engine::Ref<engine::Label> _killsTextes;
    engine::Ref<engine::Label> _diesTextes;
    engine::Ref<engine::Label> _assistsTextes;
    engine::Ref<engine::Label> _pingTextes;  ///< optional

    void Init(engine::Color defoultColor, engine::Color playerColor, engine::SpriteRef emptyAvatarSprite,
              engine::SpriteRef emptyBackgroundSprite);
    void Set(const RatingLineContent& content);
    void FillAsEmpty();

private:
    void Follow(PlayerNetworkShooter& player);

    engine::Color _defoultColor;
    engine::Color _playerColor;
    engine::SpriteRef _emptyAvatarSprite;
    engine::SpriteRef _emptyBackgroundSprite;
    engine::Subscription _nameChanged;
    engine::Subscription _pingChanged;
};

class DeathmatchRatingTable : public UI::Window {
public:
    // Set by the scene
    engine::Ref<engine::Label> _finshYourResultText;
    std::vector<engine::Ref<DeathmatchRatingLine>> _deathmatchRatingLines;  ///< from the top
    engine::SpriteRef _emptyAvatarSprite;
    engine::SpriteRef _emptyBackgroundSprite;
    engine::Color _ownerLineColor;
    engine::Color _lineColorBlack;
    engine::Color _lineColorWhite;

    /// Before anything is shown.
    void Init();
    /// Shows the rows in the next frame, or once the local player is there.
    void UpdateRating(std::vector<NetworkRaitingValues> rows) { Update(std::move(rows)).Forget(); }
    /// Shows the top rows that fit. The local player takes the last line when not among them.
    void Show(std::vector<DeathmatchRatingLine::RatingLineContent> players);

    ControlState State() const override { return ControlState::Free; }
    /// Whoever dies can read on.
    bool CloseOnScreenChange() const override { return false; }

private:
    engine::Task<> Update(std::vector<NetworkRaitingValues> rows);
};

/// Keeps the table of a running match up to date from the parent room. It shows while the tab key is held.
class DeathmatchRating : public engine::Component {
public:
    // Set by the scene
    engine::Ref<DeathmatchRatingTable> _ratingTable;
    engine::Ref<engine::PushButton> _buttonSwitchTable;

    void SetActive(bool enabled) {
        if (enabled != _ratingTable->IsActive()) _ratingTable->SetActive(enabled);
    }
    void Switch() { SetActive(!_ratingTable->IsActive()); }

    void OnStart() override;

private:
    std::vector<engine::Subscription> _untilFinish;
};
