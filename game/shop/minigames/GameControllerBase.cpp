/*
 * Takes a play through payment, draw, reveal and credit. TryStart finds a way to pay and calls
 * StartPlay, BeginPlay marks the play as running, Draw records the winning position, and
 * ShowReward opens it to a claim. GetReward credits a claim, while Settle credits a play that is
 * cut short; both go through HandOver and EndPlay. The private flags and the drawn index tell
 * these stages apart and keep one play from being credited by both.
 */
#include "game/shop/minigames/GameControllerBase.h"

#include "engine/ui/ParticleGraphic.h"
#include "game/sdk/TessaroInit.h"
#include "game/shop/minigames/MiniGamesHost.h"

#include <set>
#include <typeindex>

using namespace engine;
using Tessaro::TessaroInit;

namespace MiniGames {

namespace {

Tessaro::Minigames& Hub() { return TessaroInit::Instance()->Minigames(); }

/// The games with a start that was earned by an ad, but could not begin when that ended. They outlive the lobby.
std::set<std::type_index>& OwedStarts() {
    // Allocated and never freed, so the set stays usable even while other statics are destroyed at
    // exit.
    static auto& games = *new std::set<std::type_index>;
    return games;
}

// Entries leave the pool as they are picked, and the pool is refilled when empty, so all are used
// before one repeats: A, B, C over five positions without randomness gives A, B, C, A, B. With
// randomSelection the pool is refilled before each pick, so repeats can come at once. The source
// must not be empty.
template <class Entry>
std::vector<Entry> Select(const std::vector<Entry>& source, size_t positions, bool randomOrder, bool randomSelection) {
    std::vector<Entry> chosen, pool;
    while (chosen.size() < positions) {
        if (pool.empty() || randomSelection) pool = source;
        const int index = randomOrder || randomSelection ? Random::Shared().Range(0, int(pool.size())) : 0;
        chosen.push_back(pool[index]);
        pool.erase(pool.begin() + index);
    }
    return chosen;
}

}  // namespace

void GameControllerBase::SetCoinIcon(SpriteRef icon) {
    // Must precede the move below, which gives the icon away.
    _paidStartElement->SetIcon(icon);
    _coinIcon = std::move(icon);
}

void GameControllerBase::LineUp(const RewardSet& set, size_t positions, bool randomOrder, bool randomSelection) {
    _useOneCurrency = false;
    _rewards = Select(set.Rewards(), positions, randomOrder, randomSelection);
    for (Reward& reward : _rewards) reward.ResetCurrentAmount();
}

void GameControllerBase::LineUp(const std::vector<int32_t>& amounts, size_t positions, bool randomOrder,
                                bool randomSelection) {
    _useOneCurrency = true;
    _amounts = Select(amounts, positions, randomOrder, randomSelection);
}

// In one-currency mode each prize is Gold with the coin icon. An index outside the line-up throws.
GameControllerBase::Prize GameControllerBase::PrizeAt(int index) {
    if (_useOneCurrency) return {RewardEnum::Gold, _coinIcon, _amounts.at(index)};
    return {_rewards.at(index).Type, _rewards.at(index).Icons, _rewards.at(index).CurrentAmount()};
}

void GameControllerBase::TryStart() {
    if (_isPlaying) return;
    const int32_t price = _paidStartElement->Price();
    const std::type_index game = typeid(*this);
    // The order of the tests matters: an owed start is used up only if the game has a price and is
    // initialised. An uninitialised game goes on to StartPlay without being charged, so that
    // BeginPlay can log the error.
    if (price <= 0 || !_isInit || OwedStarts().erase(game)) return StartPlay();
    if (Hub().TryBuy(price)) return StartPlay();
    // By the time the ad ends, the game may be gone, disabled or already playing. The start is
    // then noted as owed, and the next TryStart uses it instead of charging.
    auto start = [self = Ref(this), game] {
        if (self && !self->_isPlaying && self->IsActiveAndEnabled()) return self->StartPlay();
        OwedStarts().insert(game);
    };
    _panelLaunchFromAd->Show(start, _coinIcon);
}

bool GameControllerBase::BeginPlay(const char* uninitialisedError) {
    if (!_isInit) Log::Error("{}", uninitialisedError);
    if (!_isInit || _isPlaying) return false;
    _isPlaying = true;
    // Lets a late ad callback tell this play from the one it was shown for.
    ++_playNumber;
    _panelLaunchFromAd->Hide();
    OnStartingGame.Raise();
    return true;
}

// May be called again during a play; the last index replaces the earlier one. Without an index
// nothing is credited.
void GameControllerBase::Draw(std::optional<int> index) {
    _drawnIndex = index;
    if (!index) return OnPrizeDrawn.Raise(RewardEnum::None, 0);
    const Prize prize = PrizeAt(*index);
    OnPrizeDrawn.Raise(prize.type, prize.amount);
}

void GameControllerBase::ShowReward() {
    // Throws if no position has been drawn, so a blank must not get here.
    const Prize prize = PrizeAt(_drawnIndex.value());
    _isRewardShown = true;
    _popupPanel->Show(prize.icon, prize.amount);
}

void GameControllerBase::ClaimRewardAd() {
    if (!_isRewardShown) return;
    // Captures the prize and the play number, as both may have changed when the ad ends. For a
    // prize of 50, the callback hands over 100 if the reward still waits; if it was claimed or
    // settled meanwhile, 50 goes to CreditLate.
    auto claim = [self = Ref(this), play = _playNumber, prize = PrizeAt(*_drawnIndex)] {
        if (self && self->_playNumber == play && self->_isRewardShown) return self->GetReward(2);
        CreditLate(prize.type, prize.amount);  // claimed or settled meanwhile, but not doubled
    };
    TessaroInit::Instance()->AdManager().ShowRewardAd(claim, {}, {}, true);
}

void GameControllerBase::GetReward(int32_t multiplier) {
    if (!_isRewardShown) return;
    if (multiplier < 1) {
        Log::Warning("The reward multiplier has been changed from {0} to {1}, as it cannot be less than {2}",
                     multiplier, 1, 1);
        multiplier = 1;
    }
    // Cleared before anything is credited, so that a second claim returns at the top.
    _isRewardShown = false;
    const int index = *_drawnIndex;
    HandOver(index, multiplier);

    if (const SpriteRef icon = PrizeAt(index).icon) {
        _confetiEffect->Object().Get<ParticleGraphic>()->material->SetMainTexture(icon->image);
    }
    _confetiEffect->Stop();
    _confetiEffect->Play();
    _popupPanel->Hide();
    _isPlaying = false;  // so that a reset in AfterHandOver does not pay again
    AfterHandOver();
    EndPlay();
}

// Reads the amount at the moment of crediting, so it must run before the amounts are rolled again.
void GameControllerBase::HandOver(int index, int32_t multiplier) {
    const int32_t amount = multiplier * PrizeAt(index).amount;
    _useOneCurrency ? Hub().TakeReward(amount) : Hub().TakeReward(_rewards[index].Type, amount);
}

void GameControllerBase::EndPlay() {
    // The state is cleared before the event, so listeners find the play already over.
    _isPlaying = _isRewardShown = false;
    _drawnIndex.reset();
    OnEndinggGame.Raise();
}

// Ending the play clears _isPlaying, so a repeated call credits nothing. A play without a drawn
// prize just ends.
void GameControllerBase::Settle() {
    if (!_isPlaying) return;
    if (_drawnIndex) HandOver(*_drawnIndex, 1);
    _popupPanel->Hide();
    EndPlay();
}

void GameControllerBase::OnDisable() {
    _panelLaunchFromAd->Hide();
    Settle();
}

void LineUpController::DrawSmallest() {
    std::vector<std::pair<RewardEnum, int32_t>> prizes;  // coins sort before gems
    for (int i = 0; i < int(Positions()); ++i) prizes.emplace_back(PrizeAt(i).type, PrizeAt(i).amount);
    // Pairs compare by type first, so 500 coins count as less than 1 gem. Among equals the first
    // position is taken.
    Draw(int(std::ranges::min_element(prizes) - prizes.begin()));
}

void LineUpController::Init(const LineUpSettings& settings) {
    if (settings.IsUseOneCurrency) return Init(settings.Amounts, settings.IsRandomOrder, settings.IsRandomSelection);
    Init(settings.RewardSet, settings.IsRandomOrder, settings.IsRandomSelection);
}

// Build reads the prizes, so they are lined up first. On an empty set _isInit stays as it was, and
// BeginPlay refuses to start a game that was never initialised.
void LineUpController::Init(const RewardSet& set, bool randomOrder, bool randomSelection) {
    if (set._rewards.empty()) return Log::Error("Rewards data have not been assigned");
    LineUp(set, Positions(), randomOrder, randomSelection);
    Build();
    _isInit = true;
}

void LineUpController::Init(const std::vector<int32_t>& amounts, bool randomOrder, bool randomSelection) {
    if (amounts.empty()) return Log::Error("Amounts data have not been assigned");
    LineUp(amounts, Positions(), randomOrder, randomSelection);
    Build();
    _isInit = true;
}

}  // namespace MiniGames
