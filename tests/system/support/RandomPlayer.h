// Plays at random whatever the game offers: every mode, weapon and view, with links that are cut now and then.
#pragma once

#include "engine/math/Random.h"
#include "tests/system/support/Player.h"

#include <chrono>
#include <map>
#include <set>

namespace engine::test {

class RandomPlayer {
public:
    using Clock = std::chrono::steady_clock;

    RandomPlayer(Player& player, uint64_t seed) : player(player), _random(seed) {}

    /// Blocks, and ends in the lobby. Throws when the client is gone or stuck.
    void PlayUntil(Clock::time_point end);

    Player& player;
    std::map<std::string, int> rewards;  ///< the sum of what final screens showed, by "Obolin" and "Gem"
    std::map<std::string, int> counts;   ///< how often each thing was done
    std::set<std::string> matchRooms;    ///< the ids of those it has been in
    bool mayHaveMissedResult = false;    ///< its link was cut in a match, and it has seen no result since

private:
    /// A refusal is not an error, since the game moves on between a query and a command.
    bool Try(const std::string& command, const Json& arguments = Json::object());
    bool TryClick(const std::string& path) { return Try("ui.click", {{"path", path}}); }
    bool Chance(double share) { return _random.Unit() < share; }
    template <class List>
    auto Any(const List& list) {
        return list[size_t(_random.Range(0, int(std::size(list))))];
    }
    /// Throws when nothing has changed for too long.
    void Look();
    Json Seen(const char* path) const { return _state.value(Json::json_pointer(path), Json()); }
    double SecondsUnchanged() const { return std::chrono::duration<double>(Clock::now() - _changedAt).count(); }

    void ChooseMode();
    void PlayInRoom();
    bool ReadReward();
    void Fight();
    void Equip();
    void Approach();
    void ChangeView();
    void CutLink();

    Random _random;
    Json _state, _situation;
    bool _isRewardRead = false;
    Clock::time_point _changedAt;
};

}  // namespace engine::test
