/*
 * Reports the opening of two lobby windows to analytics, and keeps its own copy of the player's
 * place in the party for the play window. The copy is refreshed on start and on each party change
 * while the component is enabled, and listeners of OnChange hear only of a real difference.
 */
#include "game/menus/lobby/LobbyWindows.h"

#include "game/analytics/LobbyAnalytics.h"
#include "game/app/ClientApp.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/net/services/PartyService.h"

using Project::App::ClientApp;
using Project::Scripts::Analytics::Facades::LobbyAnalytics;

void GameModeLauncherWindow::Open() {
    StandardWindowHotClose::Open();
    LobbyAnalytics::MatchSelectionOpened();
}

void FriendsPartyWindow::Open() {
    StandardWindowHotClose::Open();
    LobbyAnalytics::FriendsPartyOpened();
}

static constexpr auto& Newest = InstanceSlot<SwitcherPartyMode>;

engine::Ref<SwitcherPartyMode> SwitcherPartyMode::Instance() { return Newest(); }

void SwitcherPartyMode::OnCreate() { Newest() = this; }

void SwitcherPartyMode::OnEnable() {
    if (const auto party = ClientApp::Party()) _partyChanged = party->Changed.Subscribe([this] { UpdateParty(); });
}

void SwitcherPartyMode::UpdateParty() {
    // Stands before the early return, because a solo player's first update finds both flags
    // already false.
    _buttonPlay->SetActive(true);
    const bool isInParty = ClientApp::IsInParty();
    const bool isLeader = isInParty && ClientApp::Party()->IsLeader();
    if (isInParty == _isInParty && isLeader == _isLeader) return;

    // Both flags are stored before the event is raised, so that a listener asking IsInParty or
    // IsLeader reads the new state.
    _isInParty = isInParty;
    _isLeader = isLeader;
    if (isInParty && !isLeader) _windowPlayGame->Close();
    OnChange.Raise();
}
