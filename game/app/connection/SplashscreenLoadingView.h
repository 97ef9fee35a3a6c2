// Shows the load screen of the first scene.
#pragma once

#include "game/app/connection/LoadingScreenPresenter.h"
#include "game/loading/LoadScreen.h"

namespace Project::App {

class SplashscreenLoadingView final : public ILoadingScreenView {
public:
    void Show(SplashStage stage) override { Splashscreen::ShowView(stage); }
    void SetStage(LoadStage step) override { LoadScreen::SetStage(step); }
    void SetStatus(const std::string&) override {}  // the ConnectionProblemView shows more of it
    void Hide() override { Splashscreen::HideView(); }
};

}  // namespace Project::App
