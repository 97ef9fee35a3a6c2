/*
 * Runs a spin from the draw to the stopping reels. Init must come first, as it hands the symbols
 * to the columns and sets their weights. Spin then decides the result, passes it to Draw and
 * starts the columns, and a routine gives each column its stop symbol in turn. The columns only
 * animate towards that symbol and have no influence on the result.
 */
#include "game/shop/minigames/SlotMachine.h"

#include <numeric>

using namespace engine;

namespace SlotMachineSpace {

// Fills the rows from the bottom, starting one symbol before the current one. With 5 symbols and
// _index 0, the rows show 4, 0, 1 and 2.
void Column::UpdateIcons() {
    int index = GetPreviousIndex(_index);
    for (const Ref<Picture>& row : _rowImages) {
        row->sprite = _sprites[index];
        index = GetNextIndex(index);
    }
}

void Column::StartRotating() {
    // A stop left over from the last spin would end the new one early.
    _stopIndex.reset();
    StopAllRoutines();
    StartRoutine(RotateRoutine());
}

// Only records the target; RotateRoutine checks it after each step. An index past the end is
// refused, which leaves the column turning.
void Column::StopAtIndex(int index) {
    if (index >= int(_sprites.size())) {
        return Log::Error("It is impossible to stop at index {0} because there is no reward with such an index.",
                          index);
    }
    _stopIndex = index;
}

// Moves at least one symbol before it can stop, and keeps turning while _stopIndex is empty. With
// 7 symbols, going from 5 to a stop at 1 takes three steps: 6, 0, 1.
Routine Column::RotateRoutine() {
    Random& random = Random::Shared();
    _rotates = true;
    _audio->clip = _clipSwitch;
    do {
        for (float progress = 0; progress < 1; progress += Time::Delta() / timeInternal) {
            Slide(progress);
            co_yield {};
        }
        // Advancing the icons and jumping back happen without a yield in between, so the picture
        // appears to slide on without a break.
        _index = GetNextIndex(_index);
        UpdateIcons();
        Slide(0);
        _audio->pitch = random.Range(pitchRange.x, pitchRange.y);
        _audio->Play();
    } while (_stopIndex != _index);

    _rotates = false;
    _audio->pitch = 1;
    _audio->clip = _clipsSelected.at(random.Range(0, int(_clipsSelected.size())));
    _audio->Play();
}

// RotateRoutine resets these only when it reaches a stop, so a column that is disabled in mid-turn
// is put back here.
void Column::OnDisable() {
    _rotates = false;
    Slide(0);
}

void RewardElement::SetSprites(const SpriteRef& sprite) {
    for (const Ref<Picture>& icon : _rewardIcons) icon->sprite = sprite;
}

void RewardElement::SetSpriteAwards(SpriteRef sprite) {
    _awardsIcon->sprite = std::move(sprite);
    _awardsIcon->Object().SetActive(true);
}

void GameController::Init(const SlotMachineSettings& settings) {
    SetChanceRatio(settings.ChanceRatio);
    settings.IsUseOneCurrency ? Init(settings.Amounts) : Init(settings.RewardSet, settings.IsRandomOrder);
    // Must follow Init, which sets the symbol count and resets the weights to 1.
    SetItemChanceRate(settings.ItemChanceRate);
}

void GameController::Init(const RewardSet& set, bool randomOrder) {
    if (set._rewards.empty()) {
        Log::Info("Rewards: [], count: 0");
        return Log::Error("Awards data have not been assigned");
    }
    _frontTable->SetActive(false);
    LineUp(set, set._rewards.size(), randomOrder, false);
    std::vector<SpriteRef> symbols;
    for (const MiniGames::Reward& reward : _rewards) symbols.push_back(reward.Icons);
    SetSymbols(symbols);
}

void GameController::Init(const std::vector<int32_t>& amounts) {
    if (amounts.empty()) return Log::Error("Amounts data have not been assigned");
    _frontTable->SetActive(true);
    LineUp(amounts, amounts.size(), false, false);
    std::vector<SpriteRef> symbols;
    for (size_t i = 0; i < _rewardElements.size(); ++i) {
        RewardElement& row = *_rewardElements[i];
        // Surplus rows are hidden. Amounts beyond the last row get no symbol, so they are never
        // drawn.
        if (i >= amounts.size()) {
            row.Hide();
            continue;
        }
        row.SetAmount(amounts[i]);
        // Each row in use needs its own entry in _sprites; at() throws if one is missing.
        row.SetSprites(_sprites.at(i));
        row.SetSpriteAwards(_coinIcon);
        row.Show();
        symbols.push_back(_sprites[i]);
    }
    SetSymbols(symbols);
}

void GameController::SetSymbols(const std::vector<SpriteRef>& symbols) {
    _symbolCount = int(symbols.size());
    for (const Ref<Column>& column : _wheels) {
        column->Init(symbols);
        column->UpdateIcons();
    }
    SetItemChanceRate({});
    _isInit = true;
}

void GameController::SetItemChanceRate(const std::vector<int32_t>& itemChanceRate) {
    _itemChanceRate = itemChanceRate;
    // With 4 symbols, the list 5, 3 becomes 5, 3, 3, 3. A longer list is cut, and an empty one
    // gives each symbol a weight of 1.
    _itemChanceRate.resize(_symbolCount, itemChanceRate.empty() ? 1 : itemChanceRate.back());
}

void GameController::Spin() {
    if (!BeginPlay("It is impossible to spin until the machine is initialized")) return;
    EnabledPullButtons(false);
    const std::optional<int> won = CheckGivingReward() ? std::optional(GetRewardIndex()) : std::nullopt;
    // The new amount is picked before Draw, so that it is settled when the prize is announced.
    // One-currency machines have fixed amounts and skip this.
    if (won && !_useOneCurrency) _rewards[*won].ResetCurrentAmount();
    Draw(won);
    SpinSlots(won);
}

// The draw runs from 0 to 99, so a ratio of 0 never wins and 100 always does.
bool GameController::CheckGivingReward() const { return Random::Shared().Range(0, 100) < _chanceRatio; }

void GameController::SpinSlots(std::optional<int> won) {
    for (const Ref<Column>& column : _wheels) column->StartRotating();
    StartRoutine(StoppingRoulette(won));
}

Routine GameController::StoppingRoulette(std::optional<int> won) {
    co_yield RoutineWait::Seconds(_delayToStop);
    // A win on symbol 2 gives the stops 2, 2, 2.
    const std::array stops = won ? std::array{*won, *won, *won} : LosingStops();
    for (size_t i = 0; i < stops.size(); ++i) {
        _wheels[i]->StopAtIndex(stops[i]);
        co_yield RoutineWait::Seconds(_delayBetweenWheels);
    }
    while (std::ranges::all_of(_wheels, [](const Ref<Column>& column) { return column->Rotates(); })) co_yield {};

    // After a loss the buttons come back here; after a win they stay off until AfterHandOver.
    if (won) {
        ShowReward();
    } else {
        EnabledPullButtons(true);
        EndPlay();
    }
}

// Walks the running sum of the weights until it passes the drawn number. With weights 1, 2, 1 and
// a draw of 2.5, the sums are 1 and 3, so symbol 1 wins. The last symbol is the fallback when no
// sum exceeds the draw, as when all weights are 0.
int GameController::GetRewardIndex() const {
    const float drawn =
        Random::Shared().Range(0.f, std::accumulate(_itemChanceRate.begin(), _itemChanceRate.end(), 0.f));
    float sum = 0;
    for (int i = 0; i < _symbolCount; ++i) {
        sum += float(_itemChanceRate[i]);
        if (sum > drawn) return i;
    }
    return _symbolCount - 1;
}

// Three equal stops would look like a win, so the third is redrawn until it differs. With a single
// symbol that is impossible, and the loop is skipped.
std::array<int, 3> GameController::LosingStops() const {
    const auto draw = [this] { return Random::Shared().Range(0, _symbolCount); };
    std::array stops{draw(), draw(), draw()};
    while (_symbolCount > 1 && stops[0] == stops[1] && stops[1] == stops[2]) stops[2] = draw();
    return stops;
}

void GameController::EnabledPullButtons(bool enabled) {
    _pullButton->SetInteractable(enabled);
    _pullHandle->SetInteractable(enabled);
}

void GameController::ResrtGame() {
    Settle();
    StopAllRoutines();
    // Stopping the routines also ends StoppingRoulette, which can then no longer turn the buttons
    // on.
    EnabledPullButtons(true);
}

void SlotMachine::Hide() {
    MiniGame::Hide();
    _gameController->ResrtGame();
}

}  // namespace SlotMachineSpace
