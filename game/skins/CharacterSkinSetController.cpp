/*
 * Counts the users of each skin number; a number is free again once each GetSkinIndex has its
 * ReturnSkin.
 */
#include "game/skins/CharacterSkinSetController.h"

#include "engine/math/Random.h"

#include <vector>

int CharacterSkinSetController::GetSkinIndex() {
    std::vector<int> free;
    for (int index = 0; index < _maxCount; ++index) {
        // With _maxCount 3 and skins 0 and 2 in use, only 1 is free.
        if (!_usedIds.contains(index)) free.push_back(index);
    }
    engine::Random& random = engine::Random::Shared();
    int index = free.empty() ? random.Range(0, _maxCount) : free[random.Range(0, int(free.size()))];
    ++_usedIds[index];
    return index;
}

void CharacterSkinSetController::ReturnSkin(int index) {
    auto use = _usedIds.find(index);
    if (use != _usedIds.end() && --use->second == 0) _usedIds.erase(use);
}
