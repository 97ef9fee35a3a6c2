/*
 * Turns the price table's "MiniGames" rows into settings assets, one for each row. The row's name
 * picks the settings type and also ends the asset's path below the settings folder. The settings
 * are filled in at once and the asset's factory only copies them, so an unknown name or a
 * malformed reward throws during Register and not when a game asks for its settings.
 */
#include "content/minigames/MiniGameRules.h"

#include "content/TableRows.h"
#include "content/pictures/Currencies.h"
#include "content/shop/Prices.h"
#include "engine/assets/Assets.h"
#include "game/shop/minigames/MiniGamesSettings.h"

using namespace engine;

namespace {

/// The possible amounts; exactly one of the two lists is filled.
struct RewardCell {
    std::vector<int32_t> obolin, gem;
};
BOOST_DESCRIBE_STRUCT(RewardCell, (), (obolin, gem))

struct Row {
    int32_t price = 0;
    std::vector<int32_t> amounts;
    std::vector<RewardCell> rewards;
    int32_t chance = 0;
    std::vector<int32_t> weights;
};
BOOST_DESCRIBE_STRUCT(Row, (), (price, amounts, rewards, chance, weights))

MiniGames::Reward RewardOf(const RewardCell& cell) {
    using enum MiniGames::RewardEnum;
    // Two empty lists and two filled ones both make the sides equal, so a cell without a reward is
    // refused as well as one with two.
    if (cell.obolin.empty() == cell.gem.empty()) throw std::runtime_error("a reward is either Obolin or Gem");
    if (cell.gem.empty()) return {Gold, SpriteOf(ResourceType::Obolin), cell.obolin};
    return {Gem1, SpriteOf(ResourceType::Gem), cell.gem};
}

template <class Settings>
void RegisterGame(const std::string& name, const Row& row) {
    Settings settings;
    settings.PaidStartPrice = row.price;
    settings.CurrencyIcon = SpriteOf(ResourceType::Obolin);
    // A row that lists no rewards leaves RewardSet empty, and the amounts are then all it can pay
    // from.
    settings.IsUseOneCurrency = row.rewards.empty();
    settings.Amounts = row.amounts;
    for (const RewardCell& cell : row.rewards) settings.RewardSet._rewards.push_back(RewardOf(cell));
    // Decided at compile time, so the other settings types need not have these two fields. Their
    // rows may hold a chance and weights, but nothing passes them on.
    if constexpr (std::is_same_v<Settings, SlotMachineSettings>) {
        settings.ChanceRatio = row.chance;
        settings.ItemChanceRate = row.weights;
    }
    // The factory holds its own copy, because the local settings are gone once this function
    // returns.
    Assets::Register<Settings>(fmt::format("{}/{}", MiniGamesSettings::Folder, name), {},
                               [settings] { return std::make_shared<Settings>(settings); });
}

}  // namespace

void MiniGameRules::Register() {
    DataFiles::ReadRows<Row>(Prices::Table, "MiniGames", [](const std::string& name, const Row& row) {
        if (name == "SlotMachine") return RegisterGame<SlotMachineSettings>(name, row);
        if (name == "LuckyWheel") return RegisterGame<LuckyWheelSettings>(name, row);
        if (name == "HitReward") return RegisterGame<HitRewardSettings>(name, row);
        if (name == "CoinDrop") return RegisterGame<CoinDropSettings>(name, row);
        throw std::runtime_error("there is no such game");
    });
}
