// What web portals show beside the game: their leaderboard, other games of ours, and promotion. Android shows none of
// it.
#pragma once

#include <cstdint>

namespace Tessaro {

class LeaderboardManager {
public:
    enum class TypeRecordData { Add = 0, Set = 1 };

    void Init() {}
    void Subscribe() {}
    void Unsubscribe() {}
    void ShowLeaderboard() {}
    void NewScore(float /*score*/, TypeRecordData /*typeRecordData*/) {}
};

class CollectionPanel {
public:
    void Subscribe() {}
    void Unsubscribe() {}
    void Show() {}
};

class PromoGame {
public:
    void Init() {}
    void ShowPromoGame() {}
};

}  // namespace Tessaro
