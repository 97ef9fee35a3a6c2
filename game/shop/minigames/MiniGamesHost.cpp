#include "game/shop/minigames/MiniGamesHost.h"

#include "game/profile/DataBase.h"
#include "game/sdk/TessaroInit.h"

namespace MiniGames {

namespace {

bool TryPay(int32_t price) {
    PlayerProgress& progress = DataBase::PlayerData().progress;
    if (!progress.resource.TrySpend(ResourceType::Obolin, price)) return false;
    progress.Save();
    return true;
}

void Credit(ResourceType currency, int32_t amount) {
    if (amount == 0) return;
    PlayerProgress& progress = DataBase::PlayerData().progress;
    progress.resource.Add(currency, amount);
    progress.Save();
}

void CreditReward(RewardEnum type, int32_t amount) {
    using enum RewardEnum;
    switch (type) {
        case Gold:
        case Money: return Credit(ResourceType::Obolin, amount);
        case Gem1:
        case Gem2:
        case Gem3:
        case Gem4: return Credit(ResourceType::Gem, amount);
        default: engine::Log::Error("[MiniGames] The profile has no place for {} {}", amount, engine::EnumName(type));
    }
}

}  // namespace

void InstallProfileHooks() {
    Tessaro::Minigames& hub = Tessaro::TessaroInit::Instance()->Minigames();
    hub.SetTryBuy(TryPay);
    hub.SetTakeReward([](int32_t amount) { Credit(ResourceType::Obolin, amount); });
    hub.SetTakeReward(CreditReward);
}

void HostedWindow::Close() {
    if (!_game) return Object().SetActive(false);
    if (_game->_exitButton->IsInteractable()) _game->Hide();
}

}  // namespace MiniGames
