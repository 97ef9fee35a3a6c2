/*
 * Tracks what the load screen shows and watches for stalls. Show, SetStep and Progress restart the
 * stall clock, and Tick checks it against the policy's timeout unless a known problem explains the
 * wait. A stall goes to the status presenter, which opens the window and calls back here when the
 * player retries. The state is kept even without a view.
 */
#include "game/app/connection/LoadingScreenPresenter.h"

#include "engine/math/Rounding.h"
#include "game/app/NoAppAnalytics.h"
#include "game/app/connection/ConnectionTexts.h"

namespace Project::App {

using namespace engine;

LoadingScreenPresenter::LoadingScreenPresenter(ConnectionStatusPresenter::PolicySource policy,
                                               std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
                                               std::shared_ptr<ConnectionStatusPresenter> status,
                                               std::shared_ptr<IAppAnalytics> analytics)
    : _policy(policy ? std::move(policy) : &ConnectionPolicy::Default),
      _clock(std::move(clock)),
      _status(std::move(status)) {
    SetAnalytics(std::move(analytics));
    if (!_clock) throw std::invalid_argument("clock");
    if (!_status) throw std::invalid_argument("status");
}

void LoadingScreenPresenter::AttachView(std::unique_ptr<ILoadingScreenView> view) {
    _view = std::move(view);
    // A view attached late is brought up to date with the current stage and step.
    if (!_isVisible || !_view) return;
    _view->Show(_stage);
    if (_step != LoadStage::None) _view->SetStage(_step);
}

void LoadingScreenPresenter::SetAnalytics(std::shared_ptr<IAppAnalytics> analytics) {
    _analytics = analytics ? std::move(analytics) : NoAppAnalytics::Instance();
}

void LoadingScreenPresenter::Show(SplashStage stage, LoadStage step) {
    // Showing the same stage again keeps _shownAt, so the reported waiting time covers the whole
    // stage.
    if (!_isVisible || _stage != stage) {
        _stage = stage;
        _isVisible = true;
        _shownAt = _clock->Now();
        if (_view) _view->Show(stage);
    }
    _status->SetLoadingVisible(true);
    Progress();
    if (step != LoadStage::None) SetStep(step);
}

void LoadingScreenPresenter::SetStep(LoadStage step) {
    if (std::exchange(_step, step) != step && _view) _view->SetStage(step);
    Progress();
}

void LoadingScreenPresenter::Progress() {
    _progressAt = _clock->Now();
    if (std::exchange(_isStalled, false)) _status->ClearStall();
}

void LoadingScreenPresenter::Hide() {
    _isForRoomScene = false;
    if (_isVisible) {
        _isVisible = false;
        _step = LoadStage::None;
        _status->SetLoadingVisible(false);
        if (std::exchange(_isStalled, false)) _status->ClearStall();
        _statusShown.clear();
        if (_view) _view->SetStatus("");
    }
    if (_view) _view->Hide();
}

void LoadingScreenPresenter::OnRoomSceneLoading() {
    // Somebody else opened the screen, so _isForRoomScene stays false and OnRoomSceneLoaded will
    // not hide it.
    if (_isVisible) return SetStep(LoadStage::RoomScene);
    _isForRoomScene = true;
    Show(SplashStage::MapLoad, LoadStage::RoomScene);
}

void LoadingScreenPresenter::OnRoomSceneStep(LoadStage step) {
    if (_isVisible) SetStep(step);
}

void LoadingScreenPresenter::OnRoomSceneLoaded() {
    if (_isForRoomScene) return Hide();
    if (_isVisible) Progress();
}

void LoadingScreenPresenter::OnRoomSceneFailed() {
    Log::Error("[LoadingScreenPresenter] room scene failed to load");
    RoomSceneFailed.Raise();
}

void LoadingScreenPresenter::Tick() {
    if (!_isVisible) return;
    const std::string text = ConnectionTexts::StatusLine(_status->StatusLine(), _status->NextAttemptIn());
    // Without a view _statusShown is left alone, so the text is still sent once a view is
    // attached.
    if (_view && std::exchange(_statusShown, text) != text) _view->SetStatus(text);
    if (IsWaitExplained()) {
        // The stall clock starts afresh when the explanation ends: with a timeout of 20, a problem
        // that ends at 50 allows a stall from about 70.
        _progressAt = _clock->Now();
    } else if (!_isStalled && _clock->Now() - _progressAt >= _policy().loadingStallTimeout) {
        ReportStall();
    }
}

bool LoadingScreenPresenter::IsWaitExplained() const {
    if (Blocked && Blocked()) return true;
    // The stall's own window does not explain the wait; a window of another kind does.
    if (const auto& window = _status->Window()) return window->kind != ProblemKind::LoadingStalled;
    return _status->StatusLine() != StatusLineKind::None;
}

void LoadingScreenPresenter::ReportStall() {
    // Keeps Tick from reporting the same stall again.
    _isStalled = true;
    const auto waitedMs = ToWhole<int64_t>((_clock->Now() - _shownAt) * 1000);
    Log::Warning("[LoadingScreenPresenter] no progress for {:.0f} s at {}/{}, waited {} ms",
                 _policy().loadingStallTimeout, _stage, _step, waitedMs);
    _analytics->ConnectionScreenStuck(waitedMs, _stage);
    // Captures this, so the presenter must outlive the stall slot. Retry has already cleared that
    // slot when this runs, so ClearStall is not needed, and the timeout starts over.
    const auto retry = [this] {
        _isStalled = false;
        _progressAt = _clock->Now();
        StallRetry.Raise();
    };
    _status->ShowStall(retry, RetryLeadsToLobby && RetryLeadsToLobby());
    Stalled.Raise();
}

}  // namespace Project::App
