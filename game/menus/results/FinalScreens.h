// The screens at the end of a match.
#pragma once

#include "game/base/terms/MatchRows.h"
#include "game/ui/ScreenUI.h"

class DeathmatchRatingTable;

class FinalScreen1x1 : public UI::ScreenUI {
public:
    enum class FinishType { Win = 0, Lose = 1, Draw = 2 };

    // Set by the scene
    engine::Ref<engine::SceneObject> _winBanner;
    engine::Ref<engine::SceneObject> _loseBanner;
    engine::Ref<engine::SceneObject> _drawBanner;

    void SetFinalType(FinishType type);

    void Open() override;
};

class FinalScreenDeathmatch : public UI::ScreenUI {
public:
    // Set by the scene
    engine::Ref<DeathmatchRatingTable> _ratingTable;

    void SetTableData(const std::vector<NetworkRaitingValues>& rows);

    void Open() override;
};

/// Opens that screen when the parent room has finished.
class DeathmatchFinish : public engine::Component {
public:
    // Set by the scene
    engine::Ref<FinalScreenDeathmatch> _finalScreenDeathmatch;

    void OnStart() override;

private:
    engine::Subscription _finished;
};
