#include "game/menus/results/ExitPopUps.h"

#include "game/app/ClientApp.h"
#include "game/app/flow/AppCommand.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/localisation/LocalizedTextBinding.h"

using Project::App::ClientApp;

void ExitPopUpDeathmatch::OnStart() {
    _exitPopUp->OnYes.Subscribe(*this, [] { ClientApp::IsInParty() ? LeaveForParty() : LeaveToLobby("button"); });
}

void ExitPopUpDeathmatch::LeaveToLobby(const std::string& exitSource) {
    if (const auto commands = ClientApp::Commands()) commands->LeaveMatch(exitSource);
}

void ExitPopUpText::OnCreate() {
    GameShoteorStatus::OnChangeState().Subscribe(*this, [this](ShooterModeStatus status) { Show(status); });
}

void ExitPopUpText::OnEnable() { Show(GameShoteorStatus::State()); }

void ExitPopUpText::Show(ShooterModeStatus status) {
    using enum ShooterModeStatus;
    const bool isFree = status == None || status == Voting || status == GameFinish;
    const std::string& solo = isFree ? _textKeySolo : _textKeySoloPenalty;
    const std::string& party = isFree ? _textKeyParty : _textKeyPartyPenalty;
    LocalizedTextBinding::SetText(_descriptionText, ClientApp::IsInParty() ? party : solo);
}
