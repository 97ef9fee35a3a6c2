// Normalises a profile, so that the rest of the game can rely on it: no blanks, no duplicates, selections that are
// owned, layouts within their limits. Grants nothing but standard skins; a second run changes nothing.
#pragma once

struct PlayerProgress;

class PlayerProgressNormalizer {
public:
    static void Normalize(PlayerProgress& progress);
};
