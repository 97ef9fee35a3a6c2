/*
 * Keeps the match clock current through time events, and the ping by polling the local player at
 * an interval.
 */
#include "game/hud/status/StatusTexts.h"

#include "game/base/inhouse/StringExtensions.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetwork.h"

using namespace engine;

void GameTime::OnEnable() {
    _timeChanged = GameShoteorStatus::OnChangeTime().Subscribe([this](int32_t time) { Show(time); });
    // The event covers only later changes, so the present time is shown at once.
    Show(GameShoteorStatus::Time());
}

void GameTime::Show(int32_t time) {
    // The limit itself is already red: with _alertTime at 15, 16 is white and 15 red.
    _timerText->color = time > _alertTime ? Color::White : Color{1, 0, 0, 1};
    _timerText->SetText(Quorvane::StringExtensions::ToMinSecFormat(time));
}

void PingText::OnUpdate() {
    const auto network = MultiplayerManager::Instance();
    const auto player = PlayerNetwork::LocalOwnerNetwork();
    if (!network || !network->IsClient() || !player) return;

    // Counts only while there is a client with a local player.
    _updateTimer += Time::Delta();
    if (_updateTimer < _updateTextInterval) return;
    _updateTimer = 0;
    _text->SetText(fmt::format("Ping: {}", player->Ping.Value()));
}
