/*
 * Reports what a player does for the first time. TryFirstSpawn and TryFirstShot may be called
 * again and again: they check the state of the match and use keys in AnalyticsSave to count once.
 * The plain reports, such as GameStarted or ShopOpened, check nothing, so their callers must see
 * to it that they are first. RAnalytics gets every event, while AppMetrica gets only spawn and
 * shot, the latter delayed if it was fired on the shooting range.
 */
#include "game/analytics/FirstTimeAnalytics.h"

#include "engine/text/Unicode.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/outside/AppMetricaEvents.h"
#include "game/base/terms/GameShoteorStatus.h"
#include "game/input/GameStateController.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/profile/AnalyticsSave.h"

namespace Project::Scripts::Analytics::Facades {

namespace {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;

constexpr const char* FirstSpawnKey = "FIRST_SPAWN";
constexpr const char* FirstShotKey = "FIRST_SHOT";
// AppMetrica counts the first shot in a real match. One on the shooting range is kept for later.
constexpr const char* FirstShotAppMetricaPendingKey = "FIRST_SHOT_APPMETRICA_PENDING";
constexpr const char* FirstShotAppMetricaSentKey = "FIRST_SHOT_APPMETRICA_SENT";

// Currency is reported for finished matches 1 to 3; from match 4 on the player is no newcomer.
constexpr int32_t NewcomerMatches = 3;

// Sends the mode in its wire form and nothing else; there is no check here for an earlier report.
void TrackInMode(Event name, const AnalyticsCategory& category, GameModeType mode) {
    RAnalytics::Track(name, category, {.gameMode = AnalyticsGameModes::ToWire(mode)});
}

// Saves the key, then sends the event to RAnalytics and, if productName is set, to AppMetrica as
// well.
void TrackFirstMatchAction(const char* saveKey, Event name, std::optional<AppMetricaEventName> productName,
                           const AnalyticsCategory& category, GameModeType mode) {
    // If SaveEvent returns false, neither collector hears of the action. It must stay ahead of the
    // sending, as it is the only guard against repeats in this function.
    if (!AnalyticsSave::SaveEvent(saveKey)) return;
    const auto& context = AnalyticsContext::Instance();
    // Read once, so that the duration and the property below carry the same number.
    const int64_t elapsed = context.SessionElapsedMs();
    RAnalytics::Track(name, category,
                      {.durationMs = elapsed,
                       .gameMode = AnalyticsGameModes::ToWire(mode),
                       .properties = {{"elapsed_from_app_start_ms", std::to_string(elapsed)},
                                      {"match_flow_id", context.matchFlowId}}});
    if (productName) AppMetricaEvents::Send(*productName);
}

void TryDeferredFirstShot() {
    // The pending key is tested first, so a player whose first shot was in a real match never gets
    // the sent key. Pending isn't removed here; the sent key is what keeps later shots from
    // reporting again.
    if (AnalyticsSave::HasEvent(FirstShotAppMetricaPendingKey) &&
        AnalyticsSave::SaveEvent(FirstShotAppMetricaSentKey)) {
        AppMetricaEvents::Send(AppMetricaEventName::FirstShot);
    }
}

}  // namespace

void FirstTimeAnalytics::GameStarted() { RAnalytics::Track(Event::FirstGameStart, Category::FirstGameStart); }

void FirstTimeAnalytics::MatchStarted(GameModeType mode) {
    TrackInMode(Event::FirstMatchStart, Category::FirstMatchStart, mode);
}

void FirstTimeAnalytics::Game1x1Started() {
    TrackInMode(Event::FirstMatch1x1, Category::FirstMatchStart, GameModeType::Game1vs1);
}

void FirstTimeAnalytics::DeathmatchStarted() {
    TrackInMode(Event::FirstMatchDeathmatch, Category::FirstMatchStart, GameModeType::Deathmatch);
}

void FirstTimeAnalytics::PolygonStarted() {
    TrackInMode(Event::FirstMatchPolygon, Category::FirstMatchStart, GameModeType::Polygon);
}

void FirstTimeAnalytics::MatchFinished(GameModeType mode) {
    TrackInMode(Event::FirstMatchFinish, Category::FirstMatchFinish, mode);
}

void FirstTimeAnalytics::ShopOpened() { RAnalytics::Track(Event::FirstShopOpen, Category::FirstShopOpen); }
void FirstTimeAnalytics::PurchaseCompleted() { RAnalytics::Track(Event::FirstPurchase, Category::FirstPurchase); }
void FirstTimeAnalytics::RewardSkinReceived() { RAnalytics::Track(Event::FirstRewardSkin, Category::FirstRewardSkin); }

void FirstTimeAnalytics::TryFirstSpawn(GameModeType mode) {
    auto controls = GameStateController::Instance();
    // Needs a running game, free controls, a local shooter and a match flow. If one is lacking,
    // nothing is saved, so a later call can still count the spawn.
    if (GameShoteorStatus::State() != ShooterModeStatus::GameRun || !controls ||
        controls->State() != ControlState::Free || !PlayerNetworkShooter::LocalOwnerNetworkShooter() ||
        !AnalyticsContext::Instance().IsMatchFlow()) {
        return;
    }
    TrackFirstMatchAction(FirstSpawnKey, Event::FirstSpawn, AppMetricaEventName::FirstSpawn, Category::FirstSpawn,
                          mode);
}

// Follows one of two paths. A first shot in a real match goes to both collectors at once. One on
// the range goes to RAnalytics and leaves a pending key; the next shot outside the range then
// finds both FIRST_SHOT and the pending key, and sends the AppMetrica event.
void FirstTimeAnalytics::TryFirstShot() {
    const auto& context = AnalyticsContext::Instance();
    if (!context.IsMatchFlow()) return;
    // An unknown mode becomes None, which isn't the range, so such a shot counts as one in a real
    // match.
    const GameModeType mode = context.matchGameMode.value_or(GameModeType::None);
    const bool isOnRange = mode == GameModeType::Polygon;
    // The first shot was reported before; all that may remain is the AppMetrica event kept from
    // the range, and another shot on the range doesn't release it.
    if (AnalyticsSave::HasEvent(FirstShotKey)) {
        if (!isOnRange) TryDeferredFirstShot();
        return;
    }
    std::optional<AppMetricaEventName> productName = AppMetricaEventName::FirstShot;
    if (isOnRange) {
        // Marked before FIRST_SHOT is saved below. With FIRST_SHOT saved but no pending key, the
        // AppMetrica event would never be sent.
        AnalyticsSave::TryAddEvent(FirstShotAppMetricaPendingKey);
        productName.reset();
    }
    TrackFirstMatchAction(FirstShotKey, Event::FirstShot, productName, Category::FirstShot, mode);
}

// Describes the last finished match rather than the current one, so mode, number and flow id all
// come from the match that earned the currency.
void FirstTimeAnalytics::NewcomerCurrencyGranted(ResourceType currencyType, int32_t amount) {
    const auto& finished = AnalyticsContext::Instance().lastFinishedMatch;
    // Grants of 0 or less, and those without a finished match, are dropped. For match 2 and an
    // amount of 50 the event has the value 50, the amount "50" and the step "match_2_finished".
    if (amount <= 0 || !finished.IsSet() || finished.matchNumber < 1 || finished.matchNumber > NewcomerMatches) return;
    RAnalytics::Track(Event::NewcomerCurrencyGranted, Category::NewcomerCurrency,
                      {.gameMode = finished.modeWire,
                       .value = amount,
                       .properties = {{"currency_type", engine::ToLower(engine::EnumName(currencyType))},
                                      {"amount", std::to_string(amount)},
                                      {"reason", "first_match_finish"},
                                      {"newcomer_step", fmt::format("match_{}_finished", finished.matchNumber)},
                                      {"completed_match_number", std::to_string(finished.matchNumber)},
                                      {"match_flow_id", finished.matchFlowId}}});
}

}  // namespace Project::Scripts::Analytics::Facades
