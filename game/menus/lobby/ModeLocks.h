// Locks that block a mode and show why. Both go on the object of the mode's ChangeRoomButton.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/events/PointerEvent.h"
#include "game/app/connection/AppNotice.h"
#include "game/base/terms/GameModeType.h"

namespace Project::Net::Services {
class PartyService;
}

/// A mode that the profile has not unlocked. A CanvasGroup is on the same object.
class GameModeLockButton : public engine::Component, public engine::PointerClickHandler {
public:
    using Objects = std::vector<engine::Ref<engine::SceneObject>>;

    // Set by the scene
    Objects _lockedContent;  ///< makes way for the hint
    engine::Ref<engine::SceneObject> _hint;
    engine::Ref<engine::SceneObject> _lockSign;  ///< shown while the mode is locked; optional
    float _hintSeconds = 2.5f;
    float _hideSeconds = 0.1f;
    float _springFrequency = 18;  ///< radians per second
    float _springDamping = 7;     ///< per second

    void OnEnable() override;
    void OnDisable() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    bool IsLocked() const;
    engine::Routine ShowHint();
    engine::Routine Shrink(Objects objects);
    engine::Routine Spring(Objects objects);

    engine::RoutineId _hintRoutine = 0;
};

/// A mode that the rules of a party don't let this player start.
class LockButonIfInParty : public engine::Component, public engine::PointerClickHandler {
public:
    // Set by the scene. Both may be missing.
    engine::Ref<engine::Label> _reason;          ///< why the button is dark
    engine::Ref<engine::SceneObject> _unlocked;  ///< shown in its place otherwise

    /// nullopt if the player may start it.
    static std::optional<Project::App::AppNotice> RefusalFor(GameModeType mode,
                                                             const Project::Net::Services::PartyService* party);

    void SwitcInteractable(const std::optional<Project::App::AppNotice>& refusal);

    void OnEnable() override;
    void OnDisable() override { _partyChanged.End(); }
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    std::optional<Project::App::AppNotice> Refusal() const;

    engine::Subscription _partyChanged;
};
