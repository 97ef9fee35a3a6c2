/*
 * Lets the agent switch rewards without ads on or off, and show an ad and wait for its end. The
 * switch needs the player's data, so a value that comes earlier waits in PendingSkipReward until
 * ApplyPending finds the data loaded. Show starts the ad with callbacks that write to a shared
 * Outcome, and polls that until the ad has finished or the time is up.
 */
#include "game/testing/bridge/commands/BridgeAds.h"

#include "engine/math/Rounding.h"
#include "engine/tasks/Waits.h"
#include "engine/text/Unicode.h"
#include "game/ads/AdManager.h"
#include "game/profile/DataBase.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/qa/window/TestWindow.h"

#include <algorithm>

using engine::Json;

namespace {

constexpr float DefaultAdTimeoutSeconds = 90;
constexpr float MaxAdTimeoutSeconds = 600;
constexpr double PollSeconds = 0.2;

// Empty means that nothing waits to be applied, which differs from a waiting false.
std::optional<bool>& PendingSkipReward() {
    static std::optional<bool> pending;
    return pending;
}

// Without skipReward nothing is changed and, once the data is loaded, the current setting is
// reported. Before that, the latest given value replaces an earlier one.
Json SetAds(const BridgeArgs& args) {
    std::optional<bool> skipped;
    if (args.Has("skipReward")) skipped = args.Bool("skipReward");
    if (DataBase::HasPlayerData()) {
        if (skipped) TestWindow::SetRewardAdsSkipped(*skipped);
        return {{"rewardAdsSkipped", AdManager::IsRewardAdsSkipped()}};
    }
    if (skipped) PendingSkipReward() = skipped;
    return {{"pending", true}, {"hint", "прогресс игрока ещё не загружен: настройка применится сама после загрузки"}};
}

// Limits the wait to between 1 and 600 seconds: timeout=0 waits 1 second and timeout=1000 waits
// 600.
float AdTimeout(const BridgeArgs& args) {
    return std::clamp(args.Float("timeout", DefaultAdTimeoutSeconds), 1.f, MaxAdTimeoutSeconds);
}

/// An ad's outcome. It may end after its command has.
struct Outcome {
    bool rewarded = false;
    bool finished = false;
};

// Takes the arguments by value because the coroutine reads them again after it has been suspended,
// when a caller's object might be gone.
engine::Task<Json> Show(BridgeArgs args) {
    const std::string type = engine::ToLower(engine::Trim(args.RequireStr("type")));
    const std::string placement = args.Str("placement", "agent_bridge");
    if (engine::IsBlank(placement)) throw BridgeException("placement: нужно непустое имя");
    if (!DataBase::HasPlayerData()) throw BridgeException("прогресс игрока ещё не загружен", 409);

    Json answer = {{"type", type}, {"placement", placement}};
    const double start = engine::Time::Real();
    // The callbacks hold the pointer too, so one that comes after the timeout still writes to live
    // memory.
    auto outcome = std::make_shared<Outcome>();
    const auto finish = [outcome] { outcome->finished = true; };
    const bool isReward = type == "reward";
    if (isReward) {
        AdManager::ShowRewardAd(placement, [outcome] { outcome->rewarded = true; }, finish);
    } else if (type == "interstitial") {
        // Asked before the ad is requested, and only reported: the request is made whatever the
        // answer is.
        answer["canShow"] = AdManager::CanShowInterstitial();
        AdManager::ShowAd(placement, finish);
    } else {
        throw BridgeException("type: допустимо interstitial, reward");
    }

    // Running out of time is no error. The answer then says finished: false, and the ad may still
    // be on the screen.
    while (!outcome->finished && engine::Time::Real() - start < AdTimeout(args)) {
        co_await engine::DelayReal(PollSeconds);
    }
    answer["finished"] = outcome->finished;
    if (isReward) answer["rewarded"] = outcome->rewarded;
    answer["seconds"] = engine::RoundToEven(engine::Time::Real() - start, 1);
    co_return answer;
}

}  // namespace

void BridgeAds::ApplyPending() {
    if (!PendingSkipReward() || !DataBase::HasPlayerData()) return;
    // Emptied as it is read, so the value is applied once. As this runs before the frame's
    // commands, an older waiting value can't override a newer ads.set.
    const bool skipped = *std::exchange(PendingSkipReward(), std::nullopt);
    TestWindow::SetRewardAdsSkipped(skipped);
    engine::Log::Info("[AgentBridge] ads.set применён после загрузки прогресса: skipReward={}", skipped ? 1 : 0);
}

void BridgeAds::Register() {
    BridgeCommands::Add("ads.set",
                        "[skipReward=0|1] - награда без показа, как тестовое окно. До загрузки прогресса - pending: "
                        "применится сам. На Android звать сразу после запуска",
                        SetAds);
    BridgeCommands::AddAsync(
        "ads.show",
        "type=interstitial|reward [placement=agent_bridge] [timeout=90] - показать рекламу и дождаться закрытия", Show,
        AdTimeout);
}
