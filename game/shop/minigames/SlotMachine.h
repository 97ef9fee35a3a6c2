// The slot machine. Win or loss is decided when the spin starts; the columns then stop on matching symbols.
#pragma once

#include "game/shop/minigames/GameControllerBase.h"
#include "game/shop/minigames/GameWindow.h"

namespace SlotMachineSpace {

/// A reel: four rows slide down by one, jump back, and each takes the next symbol.
class Column : public engine::Component {
public:
    // Set by the scene
    std::array<engine::Ref<engine::Picture>, 4> _rowImages;  ///< from the bottom; the second is the current symbol
    engine::Ref<engine::SceneObject> _roller;
    float timeInternal = 0.1f;  ///< seconds per symbol
    engine::Ref<engine::AudioSource> _audio;
    engine::Vector2 pitchRange{1, 1};
    engine::AudioClipPtr _clipSwitch;
    std::vector<engine::AudioClipPtr> _clipsSelected;
    float _startY = -145;
    float _offset = 150;

    void Init(std::vector<engine::SpriteRef> sprites) { _sprites = std::move(sprites); }
    void UpdateIcons();
    bool Rotates() const { return _rotates; }
    void StartRotating();
    /// Stops the next time that symbol comes round.
    void StopAtIndex(int index);

    void OnDisable() override;

private:
    engine::Routine RotateRoutine();
    void Slide(float progress) { _roller->SetLocalPosition({0, _startY - _offset * progress, 0}); }
    int GetNextIndex(int index) const { return (index + 1) % int(_sprites.size()); }
    int GetPreviousIndex(int index) const { return (index > 0 ? index : int(_sprites.size())) - 1; }

    std::vector<engine::SpriteRef> _sprites;
    int _index = 0;
    std::optional<int> _stopIndex;
    bool _rotates = false;
};

/// A row of the pay table.
class RewardElement : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<engine::Picture>> _rewardIcons;
    engine::Ref<engine::Picture> _awardsIcon;
    engine::Ref<engine::Label> _rewardText;

    void SetAmount(int32_t amount) { _rewardText->SetText(std::to_string(amount)); }
    void SetSprites(const engine::SpriteRef& sprite);
    void SetSpriteAwards(engine::SpriteRef sprite);
    void Show() { Object().SetActive(true); }
    void Hide() { Object().SetActive(false); }
};

class GameController : public MiniGames::GameControllerBase {
public:
    // Set by the scene
    float _delayBetweenWheels = 1;
    float _delayToStop = 2;
    std::array<engine::Ref<Column>, 3> _wheels;
    engine::Ref<MiniGames::CustomButton> _pullButton, _pullHandle;
    engine::Ref<engine::SceneObject> _frontTable;  ///< the pay table, for a machine that pays one currency
    std::vector<engine::Ref<RewardElement>> _rewardElements;
    std::vector<engine::SpriteRef> _sprites;  ///< the symbol of each of those rows

    void Init(const SlotMachineSettings& settings);
    /// The rewards' icons are the symbols.
    void Init(const RewardSet& set, bool randomOrder);
    void Init(const std::vector<int32_t>& amounts);
    void SetChanceRatio(int32_t value) { _chanceRatio = std::clamp(value, 0, 100); }
    /// Call after Init. Symbols beyond the end of the list get its last weight.
    void SetItemChanceRate(const std::vector<int32_t>& itemChanceRate);

    void TrySpin() { TryStart(); }
    void Spin();
    bool CheckGivingReward() const;
    void ResrtGame();

private:
    void StartPlay() override { Spin(); }
    void AfterHandOver() override { EnabledPullButtons(true); }

    void SetSymbols(const std::vector<engine::SpriteRef>& symbols);
    void EnabledPullButtons(bool enabled);
    void SpinSlots(std::optional<int> won);
    engine::Routine StoppingRoulette(std::optional<int> won);
    int GetRewardIndex() const;
    std::array<int, 3> LosingStops() const;

    int32_t _chanceRatio = 50;
    int _symbolCount = 0;
    std::vector<int32_t> _itemChanceRate;
};

class SlotMachine : public MiniGames::GameWindow<GameController, SlotMachineSettings> {
public:
    void Hide() override;
};

}  // namespace SlotMachineSpace
