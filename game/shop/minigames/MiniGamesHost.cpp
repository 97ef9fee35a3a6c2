/*
 * Links mini-game payments and prizes to the player's profile. A drawn prize is first saved as
 * unseenPrize; the credit hook later clears that record and adds the amount to the balance, and
 * the end of the play saves the result. Closing a hosted window goes through its game if it has
 * one.
 */
#include "game/shop/minigames/MiniGamesHost.h"

#include "game/profile/DataBase.h"
#include "game/sdk/TessaroInit.h"
#include "game/shop/minigames/GameControllerBase.h"

namespace MiniGames {

namespace {

bool TryPay(int32_t price) { return DataBase::PlayerData().progress.resource.TrySpend(ResourceType::Obolin, price); }

// Several reward types share one balance: Gold and Money both map to Obolin. An empty result means
// that the type cannot be credited.
std::optional<ResourceType> CurrencyOf(RewardEnum type) {
    using enum RewardEnum;
    switch (type) {
        case Gold:
        case Money: return ResourceType::Obolin;
        case Gem1:
        case Gem2:
        case Gem3:
        case Gem4: return ResourceType::Gem;
        default: return {};
    }
}

void CreditReward(RewardEnum type, int32_t amount) {
    PlayerProgress& progress = DataBase::PlayerData().progress;
    const auto currency = CurrencyOf(type);
    if (!currency) {
        return engine::Log::Error("[MiniGames] The profile has no place for {} {}", amount, engine::EnumName(type));
    }
    // Otherwise the profile was loaded anew since the play began, with the prize in its balance.
    if (!progress.unseenPrize) return;
    // The record is cleared together with the credit, so a second call for the same prize adds
    // nothing.
    progress.unseenPrize.reset();
    progress.resource.Add(*currency, amount);
}

void SavePrize(RewardEnum type, int32_t amount) {
    PlayerProgress& progress = DataBase::PlayerData().progress;
    const auto currency = CurrencyOf(type);
    // Gem2 with an amount of 5 is stored as 5 Gem. An amount of 0 or a type without a balance
    // clears any earlier record, and the save still takes place.
    progress.unseenPrize = currency && amount > 0 ? std::optional(Resource{*currency, amount}) : std::nullopt;
    progress.Save();
}

}  // namespace

void InstallProfileHooks() {
    Tessaro::Minigames& hub = Tessaro::TessaroInit::Instance()->Minigames();
    hub.SetTryBuy(TryPay);
    // A reward that comes without a type is credited as Gold, and so as Obolin.
    hub.SetTakeReward([](int32_t amount) { CreditReward(RewardEnum::Gold, amount); });
    hub.SetTakeReward(CreditReward);
}

// Adds the amount without consulting unseenPrize, and saves at once rather than relying on the end
// of a play.
void CreditLate(RewardEnum type, int32_t amount) {
    PlayerProgress& progress = DataBase::PlayerData().progress;
    if (const auto currency = CurrencyOf(type)) progress.resource.Add(*currency, amount);
    progress.Save();
}

void SaveEachPlay(GameControllerBase& game) {
    game.OnPrizeDrawn.Subscribe(game, SavePrize);
    game.OnEndinggGame.Subscribe(game, [] { DataBase::PlayerData().progress.Save(); });
}

void HostedWindow::Close() {
    if (!_game) return Object().SetActive(false);
    // While the exit button is disabled, the request to close is ignored.
    if (_game->_exitButton->IsInteractable()) _game->Hide();
}

}  // namespace MiniGames
