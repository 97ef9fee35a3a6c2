// The base class of tutorial steps, and their context.
#pragma once

#include "game/analytics/collector/AnalyticsProperties.h"
#include "game/tutorial/TutorialSettings.h"
#include "game/tutorial/TutorialTexts.h"
#include "game/tutorial/cards/TutorialUi.h"
#include "game/tutorial/level/TutorialClock.h"
#include "game/tutorial/level/TutorialEnemy.h"
#include "game/tutorial/level/TutorialMap.h"
#include "game/tutorial/level/TutorialPlayer.h"

/// Points into the TutorialSession, which outlives its steps.
struct TutorialContext {
    static constexpr int StepCount = 4;

    const TutorialSettings* Settings = nullptr;
    const TutorialClock* Clock = nullptr;
    TutorialPlayer* Player = nullptr;
    engine::Ref<TutorialUi> Ui;
    engine::Ref<TutorialMapMarkers> Map;
    bool IsMobile = false;
    int StepNumber = 0;  ///< from 1
    TutorialEnemy* Standing = nullptr;
    std::vector<TutorialEnemy*> GrenadeGroup{};
    std::vector<TutorialEnemy*> Runners{};
    std::vector<TutorialEnemy*> AllEnemies{};

    template <class... Tokens>
    static TutorialTexts::Translate Text(std::string_view key, Tokens... tokens) {
        return [key = std::string(key), tokens...] { return TutorialTexts::Get(key, tokens...); };
    }
    TutorialTexts::Translate ByPlatform(std::string_view mobileKey, std::string_view pcKey) const {
        return Text(IsMobile ? mobileKey : pcKey);
    }

    void SetSkipLocked(bool locked) const { Ui->Skip().SetLocked(locked); }
    /// The pause after a completed step. Locks the skip button.
    engine::Task<> DoneDelay(float seconds, const engine::CancellationToken& ct) const {
        SetSkipLocked(true);
        return Clock->Delay(seconds, ct);
    }
    void HideAllEnemies() const {
        for (TutorialEnemy* enemy : AllEnemies) enemy->Hide();
    }
};

struct StepResult {
    std::string SummaryKey;           ///< localisation key of the subtitle in the card's OK state
    AnalyticsProperties Analytics{};  ///< added to the step's event
};

class TutorialStep {
public:
    virtual ~TutorialStep() = default;

    /// For the analytics.
    virtual const char* Id() const = 0;
    /// Call once. Removes its hints and markers however it ends.
    virtual engine::Task<StepResult> RunAsync(TutorialContext c, engine::CancellationToken ct) = 0;

    static float FlatDistance(const engine::Vector3& a, const engine::Vector3& b) {
        return std::hypot(a.x - b.x, a.z - b.z);
    }
    /// The time of this frame, as the tutorial's clock counts it.
    static float StepDelta() { return TutorialClock::IsGamePaused() ? 0 : engine::Time::Delta(); }
};
