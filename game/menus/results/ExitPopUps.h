// The confirmation for leaving a match.
#pragma once

#include "engine/ui/Label.h"
#include "game/base/terms/ShooterModeStatus.h"
#include "game/ui/StandardWindows.h"

/// Leaves on a yes.
class ExitPopUpDeathmatch : public engine::Component {
public:
    // Set by the scene
    engine::Ref<UI::PopUpConfirmation> _exitPopUp;

    /// The source identifies the caller for analytics.
    static void LeaveToLobby(const std::string& exitSource);
    static void LeaveForParty() { LeaveToLobby("party"); }

    void OnStart() override;
};

/// Shows what leaving costs: reward and rating until the match is settled, and the party. Stands in the question's
/// window, so that each opening reads anew whether there is a party.
class ExitPopUpText : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _descriptionText;
    std::string _textKeySolo = "ConfirmExitSolo";
    std::string _textKeySoloPenalty = "ConfirmExitSoloPenalty";
    std::string _textKeyParty = "ConfirmExitParty";
    std::string _textKeyPartyPenalty = "ConfirmExitPartyPenalty";

    void OnCreate() override;
    void OnEnable() override;

private:
    void Show(ShooterModeStatus status);
};
