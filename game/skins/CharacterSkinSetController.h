// Hands out skins by number so that as few players as possible look the same.
#pragma once

#include <map>

class CharacterSkinSetController {
public:
    explicit CharacterSkinSetController(int maxCount) : _maxCount(maxCount) {}

    /// A random unused skin; any skin if all are in use.
    int GetSkinIndex();
    void ReturnSkin(int index);

private:
    int _maxCount;
    std::map<int, int> _usedIds;  ///< how many use each
};
