// Covers everything while the player waits: a text, a spinner, and a line that names what is being done.
#pragma once

#include "engine/ui/Label.h"
#include "game/base/inhouse/Rotate.h"
#include "game/loading/LoadStage.h"

#include <deque>

class LoadScreen : public engine::Component {
public:
    // Set by the scene
    engine::Ref<Rotate> _rotateIcon;
    engine::Ref<engine::Label> _mainText;
    engine::Ref<engine::Label> _stageText;  ///< without one, stages are not shown
    std::string _keyStandartMainText = "Loading";

    static constexpr double StageMinDisplaySeconds = 1;
    static constexpr size_t StageQueueLimit = 3;

    // All of these act on the screen that was made last. Only SetStage works without a screen.

    static bool IsInit();

    using Text = std::function<std::string()>;  ///< called again when the language changes
    static Text TextOf(std::string key);

    /// With the standard text.
    static void Show();
    static void Show(const std::string& text);
    static void Show(Text text);
    static void SetMainTxt(Text text);
    static void Hide();

    /// Each stage is shown for a minimum time; only the latest few are queued meanwhile.
    static void SetStage(LoadStage stage);

    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;

private:
    void ShowStage(LoadStage stage);
    void ClearStage();
    void Switch(bool isShown);

    std::deque<LoadStage> _stageQueue;
    LoadStage _lastQueuedStage = LoadStage::None;
    std::optional<double> _stageShownAt;  ///< nullopt: the next can be shown immediately
};
