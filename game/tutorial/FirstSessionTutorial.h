// The offline tutorial that new players get before their first match: who gets it, and how it is loaded and run.
#pragma once

#include "engine/assets/AssetHandle.h"
#include "engine/frame/Stopwatch.h"
#include "game/analytics/TutorialAnalytics.h"
#include "game/base/terms/TutorialExit.h"

struct PlayerProgress;
struct TutorialContent;
struct TutorialSettings;

enum class TutorialLaunchMode {
    Auto = 0,  ///< for new players, while the remote switch is on
    Always = 1,
    Never = 2,
};
BOOST_DESCRIBE_ENUM(TutorialLaunchMode, Auto, Always, Never)

/// The tutorial decision and content load, which run in parallel with the rest of startup.
struct TutorialPreparation {
    std::shared_ptr<const TutorialSettings> Settings;
    /// True when the tutorial is to be played, and the load has begun.
    engine::Task<bool> Started = engine::Task<bool>::FromResult(false);
    engine::AssetHandle<TutorialContent> Handle;
    engine::Stopwatch LoadClock;
    std::optional<int64_t> loadedAfterMs;

    int64_t LoadMs() const { return loadedAfterMs.value_or(LoadClock.ElapsedMs()); }
};

struct TutorialRun {
    std::shared_ptr<const TutorialSettings> Settings;
    std::shared_ptr<const TutorialContent> Content;
    TutorialAnalytics Analytics;
};

class FirstSessionTutorial {
public:
    /// The key in the profile's list of completed tutorials.
    static constexpr const char* ProgressKey = "FirstSessionTutorial";
    static constexpr const char* FirstMatchEvent = "FIRST_START_MATCH";

    /// Call once the profile is loaded. Null for mode Never, or without settings.
    static std::shared_ptr<TutorialPreparation> Prepare(std::shared_ptr<const TutorialSettings> settings,
                                                        TutorialLaunchMode mode,
                                                        const engine::CancellationToken& cancellation);
    /// Replaces the open scenes by the tutorial's. A tutorial that fails leads to the lobby.
    static engine::Task<TutorialExit> RunAsync(std::shared_ptr<TutorialPreparation> preparation,
                                               engine::CancellationToken cancellation);

    /// Has neither finished the tutorial nor started a match.
    static bool IsNewByData(const PlayerProgress& progress);
};
