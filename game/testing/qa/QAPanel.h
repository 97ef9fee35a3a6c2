// The QA scene's panel, with which a tester tries the services for ads, consent and updates by hand, and its log.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Label;
class PushButton;
class ScrollView;
}  // namespace engine

class QAConsoleUI : public engine::Component {
public:
    // Set by the scene; each may be missing.
    engine::Ref<engine::PushButton> btnShowBannerTop, btnHideBanner, btnShowMREC, btnHideMREC;
    engine::Ref<engine::PushButton> btnShowInterstitial, btnShowRewarded;
    engine::Ref<engine::PushButton> btnResetSaves, btnResetConsent, btnCheckUpdate;
    engine::Ref<engine::Label> stateText;

    void UpdateState();

    void OnCreate() override;
    void OnStart() override;

private:
    engine::Routine KeepStateFresh();
};

/// Shows what is logged while it is enabled, refreshed once a second.
class QALog : public engine::Component {
public:
    // Set by the scene; both may be missing.
    engine::Ref<engine::Label> logText;
    engine::Ref<engine::ScrollView> scroll;
    int maxLines = 500;  ///< then the view starts over

    static void Log(std::string_view message) { engine::Log::Info("{}", message); }

    void OnCreate() override { Log("=== QA Log started ==="); }
    void OnEnable() override;
    void OnDisable() override { _logged = {}; }
    void OnUpdate() override;

private:
    void Append(const engine::LogLine& line);

    engine::Subscription _logged;
    std::string _text;
    int _lines = 0;
    bool _isDirty = false;
    double _nextUiUpdate = 0;
};
