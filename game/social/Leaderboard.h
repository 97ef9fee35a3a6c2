// The best players and the player's own place among them, at most about a minute old.
#pragma once

#include "engine/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "game/net/contracts/http/PlayerBodies.h"

namespace Quorvane::Leaderboard {

struct LeaderboardLineData {
    std::string number, name, rating, user_id;
};

struct LeaderboardData {
    std::vector<LeaderboardLineData> LineData;
};

/// Reloads the board periodically once started. All managers share one cache.
class LeaderboardManager : public engine::Component {
public:
    static constexpr size_t Lines = 8;
    static constexpr double MinRequestIntervalSeconds = 60;
    static constexpr double RetryAfterFailureSeconds = 15;

    const std::optional<LeaderboardData>& Data() const { return _data; }
    bool Inited() const { return _data.has_value(); }
    /// The player's own line takes the last place when it is not among the best.
    static std::vector<LeaderboardLineData> Compose(const Project::Contracts::LeaderboardResponse& response);
    static LeaderboardLineData Line(const Project::Contracts::LeaderboardEntry& entry);

    engine::Event<const LeaderboardData&> OnUpdateData;

    void OnStart() override { RefreshAsync().Forget(); }

private:
    engine::Task<> RefreshAsync();
    /// Loads into the cache; returns whether it succeeded.
    engine::Task<bool> Load();

    std::optional<LeaderboardData> _data;
};

class LeaderboardLineUI : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _numberText, _nameText, _ratingText;
    engine::Ref<engine::Picture> _ratingImage, _backgroundImage;
    engine::Color _ownerBackgroundColor, _remotebackgroundColor;

    void Init(const LeaderboardLineData& line);
    /// Shows an empty line.
    void InitDefoult();
};

class LeaderboardUI : public engine::Component {
public:
    // Set by the scene
    engine::Ref<LeaderboardManager> _manager;
    std::vector<engine::Ref<LeaderboardLineUI>> _linesUI;

    void UpdateData(const LeaderboardData& board);

    void OnStart() override;
};

}  // namespace Quorvane::Leaderboard
