/*
 * Shows the state of a duel's rounds: wins, names, ratings and pings of both sides, the clock and
 * the result banners. The countdown window opens for the wait before a round and closes when the
 * round starts. Rating rows set the wins each time they come, while a player's identity is filled
 * in once, as soon as his network object is found, and his name and ping are then followed by
 * subscription.
 */
#include "game/hud/status/MonoRoom1x1UI.h"

#include "engine/scene/Scenes.h"
#include "game/base/inhouse/StringExtensions.h"
#include "game/hud/waiting/WaitingStartRoundWindowTeam.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/match/modes/NetworkRoomShooter.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/profile/DataBase.h"

using namespace engine;

// The window is tested for null before it is asked about its own references. The banners, the
// header clock object and the two sides are not part of the check.
void MonoRoom1x1UI::ValidateReferences() const {
    if (_waitingStartWindow && _waitingStartWindow->HasRequiredReferences() && _headerTimerText && _bigTimerText)
        return;
    throw std::logic_error(
        fmt::format("[MonoRoom1x1UI] ValidateReferences: Required round UI references are missing in {}.",
                    Object().GetScene().name));
}

void MonoRoom1x1UI::StartWaitRoubnd() {
    ValidateReferences();
    // The countdown takes the place of a banner that has outstayed its time on a slow device.
    _winBanner->SetActive(false);
    _loseBanner->SetActive(false);
    if (!_waitingStartWindow->IsActive()) _waitingStartWindow->Open();
}

void MonoRoom1x1UI::StartRound() {
    ValidateReferences();
    // Either the window or its object being active is enough to close it.
    if (_waitingStartWindow->IsActive() || _waitingStartWindow->Object().IsActive()) _waitingStartWindow->Close();
}

void MonoRoom1x1UI::InitRating(std::span<const NetworkRaitingValues> ratings) {
    for (const NetworkRaitingValues& row : ratings) ChangeRating(row);
}

void MonoRoom1x1UI::ChangeRating(const NetworkRaitingValues& row) {
    // Whatever isn't the local player's row goes to the remote side, which holds because a duel
    // has two players.
    Side& side = row.NetworkID == MultiplayerManager::GetMyNetworkID() ? _owner : _remote;
    side.wins->SetText(std::to_string(row.Win));

    // A player whose row came first is introduced with the next one.
    const auto player = MultiplayerManager::TryGetPlayerShooter(row.NetworkID);
    // The flag is touched only once a player is found, so a failed lookup is tried again with the
    // next row. After that it keeps Introduce from subscribing twice.
    if (player && !std::exchange(side.isInited, true)) Introduce(side, *player);
}

void MonoRoom1x1UI::Introduce(const Side& side, PlayerNetworkShooter& player) {
    // Without user info yet, the name stays empty until a change brings one.
    const UserInfo user = player.userInfo.Value().value_or(UserInfo{});
    side.login->SetText(user.name);
    side.rating->SetText(std::to_string(user.rating));
    side.badge->sprite = DataBase::StaticData().ratingSpriteCollection->GetSpriteByRating(user.rating);
    // The handlers keep a reference to the side, so it has to be one of this component's members
    // and not a local copy.
    player.userInfo.Changed().Subscribe(*this, [&side](const auto&, const std::optional<UserInfo>& renamed) {
        if (renamed) side.login->SetText(renamed->name);
    });

    const auto showPing = [&side](int16_t, int16_t ping) {
        LocalizedTextBinding::SetText(
            side.ping, [ping] { return fmt::format("{}: {}", LocalizationManager::GetText("Ping"), ping); });
    };
    player.Ping.Changed().Subscribe(*this, showPing);
    showPing(0, player.Ping.Value());
}

void MonoRoom1x1UI::SetTimerType(TimerType type) {
    // None leaves both clocks as they are; an unknown type is logged and changes nothing either.
    // For the other two, exactly one clock is left on.
    if (type == TimerType::None) return;
    if (type != TimerType::BigClock && type != TimerType::HeaderClock) {
        return Log::Error("Мы не обработали такой режим таймера");
    }
    _bigTimerText->Object().SetActive(type == TimerType::BigClock);
    _headerClock->SetActive(type == TimerType::HeaderClock);
}

void MonoRoom1x1UI::ChangeTimerValue(int32_t seconds) {
    const std::string time = Quorvane::StringExtensions::ToMinSecFormat(seconds);
    // Both labels get the time, the hidden one too, so a change of clock never shows an old value.
    _headerTimerText->SetText(time);
    _bigTimerText->SetText(time);
}

// The object is taken by value, so the routine has its own reference across the wait.
Routine MonoRoom1x1UI::TempEnableObject(Ref<SceneObject> object, float seconds) {
    object->SetActive(true);
    co_yield RoutineWait::Seconds(seconds);
    object->SetActive(false);
}
