// All that the tutorial shows over the game.
#pragma once

#include "engine/input/Button.h"
#include "game/tutorial/cards/StepCard.h"
#include "game/tutorial/cards/TutorialHints.h"
#include "game/tutorial/cards/TutorialMarkers.h"
#include "game/tutorial/cards/TutorialWindows.h"

// Gives the tutorial one access point to its widgets: the scene fills the references, Init
// prepares them, and OnLateUpdate keeps them running.
class TutorialUi : public engine::Component {
public:
    // TutorialSkip::Init writes Button::K on its badge by itself, so the two must change together.
    static constexpr engine::Button SkipKey = engine::Button::K;

    // Set by the scene
    engine::Ref<StepCard> _card;
    engine::Ref<TutorialToast> _toast;
    engine::Ref<TutorialHints> _hints;
    engine::Ref<TutorialMarkers> _markers;
    engine::Ref<TutorialSkip> _skip;
    engine::Ref<TutorialResult> _result;
    engine::SpriteRef _iconRun, _iconAim, _iconGrenade, _iconSkull;
    engine::Ref<engine::Rectangle> _mobileAttackButton;
    engine::Ref<engine::Rectangle> _pauseExitButton;  ///< the place for the skip button in the pause menu

    void Init(const TutorialContent& content, const TutorialSettings& settings, bool isMobile,
              const engine::CancellationToken& life);
    /// These get health tags.
    void TrackEnemies(std::vector<TutorialEnemy*> enemies) { _enemies = std::move(enemies); }
    // Leaves the step card, the skip button and the result window as they are.
    void HideGameplayUi();

    // The accessors that return a widget dereference without a check, so the scene must have set
    // the references.
    StepCard& Card() const { return *_card; }
    TutorialToast& Toast() const { return *_toast; }
    TutorialHints& Hints() const { return *_hints; }
    TutorialMarkers& Markers() const { return *_markers; }
    TutorialSkip& Skip() const { return *_skip; }
    TutorialResult& Result() const { return *_result; }
    const engine::Ref<engine::Rectangle>& MobileAttackButton() const { return _mobileAttackButton; }
    const engine::SpriteRef& IconRun() const { return _iconRun; }
    const engine::SpriteRef& IconAim() const { return _iconAim; }
    const engine::SpriteRef& IconGrenade() const { return _iconGrenade; }
    const engine::SpriteRef& IconSkull() const { return _iconSkull; }

    void OnLateUpdate() override;

private:
    // Set at the end of Init; until then OnLateUpdate does nothing.
    bool _ready = false;
    bool _isMobile = false;
    // Not owned. The markers read them in every frame, so replace the list before an enemy is
    // destroyed.
    std::vector<TutorialEnemy*> _enemies;
};
