// What a duel shows of its rounds: both players with their wins, the clock, and who won the last round.
#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/base/terms/MatchRows.h"

#include <span>

class PlayerNetworkShooter;
class WaitingStartRoundWindowTeam;
enum class TimerType;

class MonoRoom1x1UI : public engine::Component {
public:
    /// One player's half of the header.
    struct Side {
        engine::Ref<engine::Label> wins;
        engine::Ref<engine::Label> login;
        engine::Ref<engine::Label> rating;
        engine::Ref<engine::Picture> badge;
        engine::Ref<engine::Label> ping;
        bool isInited = false;  ///< says who the player is
    };

    // Set by the scene
    Side _owner;
    Side _remote;
    engine::Ref<engine::SceneObject> _headerClock;
    engine::Ref<engine::Label> _headerTimerText;  ///< on that clock
    engine::Ref<engine::Label> _bigTimerText;
    engine::Ref<engine::SceneObject> _winBanner;
    engine::Ref<engine::SceneObject> _loseBanner;
    engine::Ref<WaitingStartRoundWindowTeam> _waitingStartWindow;

    /// Throws when the scene has left out what a round needs.
    void ValidateReferences() const;
    void StartWaitRoubnd();
    void StartRound();

    void InitRating(std::span<const NetworkRaitingValues> ratings);
    void ChangeRating(const NetworkRaitingValues& row);

    void SetTimerType(TimerType type);
    void ChangeTimerValue(int32_t seconds);
    void SetTimerColor(const engine::Color& color) { _headerTimerText->color = _bigTimerText->color = color; }

    /// Sets how many seconds a banner stays.
    void InitTime(float deathDelayTime) { _deathDelayTime = deathDelayTime; }
    void TempEnableWin() { StartRoutine(TempEnableObject(_winBanner, _deathDelayTime)); }
    void TempEnableLose() { StartRoutine(TempEnableObject(_loseBanner, _deathDelayTime)); }

private:
    static engine::Routine TempEnableObject(engine::Ref<engine::SceneObject> object, float seconds);
    void Introduce(const Side& side, PlayerNetworkShooter& player);

    float _deathDelayTime = 0;
};
