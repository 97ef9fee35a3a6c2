// Per-player stats for one match, keyed by backend id. A player who rejoins keeps their stats.
#pragma once

#include <cstdint>
#include <map>
#include <optional>

class MatchScoreSheet {
public:
    struct Entry {
        int64_t PlayerId = 0;
        double RatingDelta = 0;
        int32_t Kills = 0;
        int32_t Deaths = 0;
        int32_t Assists = 0;
        int32_t Score = 0;

        void AddRating(double delta) { RatingDelta += delta; }
        void AddKill() { ++Kills; }
        void AddDeath() { ++Deaths; }
        void AddAssist() { ++Assists; }
    };

    /// The reference stays valid for the sheet's lifetime.
    Entry& Join(int64_t playerId) { return _entries.try_emplace(playerId, Entry{playerId}).first->second; }
    const Entry* TryGet(int64_t playerId) const {
        auto entry = _entries.find(playerId);
        return entry == _entries.end() ? nullptr : &entry->second;
    }
    const std::map<int64_t, Entry>& Entries() const { return _entries; }

    /// Only the first time counts.
    void MarkBattleStarted(int64_t nowMs) {
        if (!_battleStartedAtMs) _battleStartedAtMs = nowMs;
    }
    std::optional<int64_t> BattleStartedAtMs() const { return _battleStartedAtMs; }

private:
    std::map<int64_t, Entry> _entries;
    std::optional<int64_t> _battleStartedAtMs;
};
