/*
 * Takes players from the results of one match into the next. A countdown raises an event at zero,
 * and NextGameTimer::Play passes a request to the app's commands. FinishDeathmatchPartyMode either
 * makes that request at once or waits for the party, and it listens for party changes only while
 * it waits.
 */
#include "game/menus/results/NextMatch.h"

#include "game/app/ClientApp.h"
#include "game/app/flow/AppCommand.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/menus/results/ExitPopUps.h"
#include "game/net/services/PartyService.h"

using namespace Project::Contracts;
using Project::App::ClientApp;

engine::Task<> NextGameTimer::CountDown() {
    ShowTime();
    while (_restartTime > 0) {
        co_await engine::Delay(1, LifetimeToken());
        --_restartTime;
        ShowTime();
    }
    // With the default of 7 the label runs from 7 to 0 and this follows after seven one-second
    // waits. A start at zero or below gets here at once.
    OnStartNextRoom.Raise(_nextRoom);
}

void NextGameTimer::ShowTime() {
    LocalizedTextBinding::SetText(_timerText, [seconds = _restartTime] {
        return fmt::format("{} {}", LocalizationManager::GetText("RestartTimerText"), seconds);
    });
}

void NextGameTimer::Play(GameModeType mode, std::string label) {
    const auto commands = ClientApp::Commands();
    if (commands) commands->Play(GameModes::ToWire(mode), PlaySource::NextTimer, std::move(label));
}

void ToLobbyText::OnEnable() {
    if (const auto party = ClientApp::Party()) _partyChanged = party->Changed.Subscribe([this] { Show(); });
    Show();
}

void ToLobbyText::Show() {
    const bool leavesParty = ClientApp::IsInParty() && !ClientApp::Party()->IsLeader();
    LocalizedTextBinding::SetText(Object().Get<engine::Label>(),
                                  leavesParty ? "Results.LeaveGroup" : "Results.ToLobby");
}

void FinishDeathmatchPartyMode::Run(GameModeType gameModeType) {
    if (std::exchange(_enabled, true)) return;
    _mode = gameModeType;
    if (!ClientApp::IsInParty()) return NextGameTimer::Play(_mode);
    if (ClientApp::Party()->IsLeader()) return NextGameTimer::Play(_mode, "party");

    _windowObjectForEnable->SetActive(true);
    _partyChanged = ClientApp::Party()->Changed.Subscribe([this] { OnPartyChanged(); });
}

void FinishDeathmatchPartyMode::OnPartyChanged() {
    if (ClientApp::IsInParty()) return;
    _windowObjectForEnable->SetActive(false);
    // Ended before the request, so that a later party change cannot ask for a second match.
    _partyChanged.End();
    NextGameTimer::Play(_mode);
}

void FinishDeathmatchPartyMode::Leave() {
    // Must come first: if leaving changes the party, OnPartyChanged would request a match for a
    // player on the way out.
    _partyChanged.End();
    ExitPopUpDeathmatch::LeaveForParty();
}
