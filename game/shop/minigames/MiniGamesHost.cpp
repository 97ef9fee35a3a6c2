#include "game/shop/minigames/MiniGamesHost.h"

#include "game/profile/DataBase.h"
#include "game/sdk/TessaroInit.h"
#include "game/shop/minigames/GameControllerBase.h"

namespace MiniGames {

namespace {

bool TryPay(int32_t price) { return DataBase::PlayerData().progress.resource.TrySpend(ResourceType::Obolin, price); }

void Credit(ResourceType currency, int32_t amount) {
    if (amount != 0) DataBase::PlayerData().progress.resource.Add(currency, amount);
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

void SaveAfterEachPlay(GameControllerBase& game) {
    game.OnEndinggGame.Subscribe(game, [] { DataBase::PlayerData().progress.Save(); });
}

void HostedWindow::Close() {
    if (!_game) return Object().SetActive(false);
    if (_game->_exitButton->IsInteractable()) _game->Hide();
}

}  // namespace MiniGames
