/*
 * Redraws the connection window each frame from the status presenter, keeping no problem state of
 * its own. A problem window takes precedence; without one, a status line is shown, but only on the
 * load screen. Both paths fill the same icon, title, body, details and code labels, so each must
 * write or hide all of them, or text from the previous problem would remain. Buttons belong to
 * problem windows only, and their clicks go back to the presenter.
 */
#include "game/app/connection/ConnectionProblemView.h"

#include "engine/math/Rounding.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/app/connection/ConnectionTexts.h"
#include "game/localisation/LocalizationManager.h"
#include "game/sdk/TessaroInit.h"

#include <fmt/ranges.h>

namespace Project::App {

using namespace engine;

namespace {

struct Look {
    Color top, bottom;  ///< of the plates
    Color dim;
};

// The load screen is left undimmed, while a running game is darkened by 35% black.
constexpr Look OverLoading{Color::Rgb(0x3A3B3D), Color::Rgb(0x060608), Color::Clear};
constexpr Look OverGame{Color::Rgb(0x242527), Color::Rgb(0x030305), Color::Black.WithAlpha(0.35f)};

template <class... Tokens>
std::string Text(const std::string& key, const Tokens&... tokens) {
    return LocalizationManager::GetText("Connection." + key, tokens...);
}

/// Whole seconds left; empty below one second.
std::optional<int> Seconds(std::optional<double> left) {
    // Rounded up, so 1.2 reads as 2, while 0.9 gives no number at all.
    return left && *left >= 1 ? std::optional(ToWhole<int>(std::ceil(*left))) : std::nullopt;
}

ConnectionProblemView::WindowIcon IconOf(ProblemKind kind) {
    using enum ConnectionProblemView::WindowIcon;
    switch (kind) {
        case ProblemKind::SessionReplaced:
        case ProblemKind::OpenedElsewhere: return Devices;
        case ProblemKind::SessionInvalid: return Session;
        case ProblemKind::Maintenance: return Maintenance;
        case ProblemKind::NoInternet: return NoInternet;
        // Leaves the switch for the Server icon below, which also covers unknown values.
        case ProblemKind::ServerUnavailable: break;
        case ProblemKind::SomethingWrong: return Error;
        case ProblemKind::SavingStopped: return Saving;
        case ProblemKind::LoadingStalled: return Stalled;
    }
    return Server;
}

ProblemKind KindOf(StatusLineKind status) {
    // Lets a status line reuse the icon and texts of the matching problem. Kinds without a match
    // end up as ServerUnavailable, so EnterRetrying must be handled before calling this.
    if (status == StatusLineKind::Maintenance) return ProblemKind::Maintenance;
    if (status == StatusLineKind::NoInternet) return ProblemKind::NoInternet;
    return ProblemKind::ServerUnavailable;
}

/// An empty label takes no space.
void Write(const Ref<Label>& label, std::string text) {
    label->Object().SetActive(!text.empty());
    label->SetText(std::move(text));
}

}  // namespace

void ConnectionProblemView::Begin() {
    _retryButton->clicked.Subscribe(*this, [this] { _presenter->Retry(); });
    _playHereButton->clicked.Subscribe(*this, [this] { _presenter->PlayHere(); });
    _closeButton->clicked.Subscribe(*this, [this] { _presenter->Close(); });
    _root->SetActive(false);
}

void ConnectionProblemView::OnUpdate() {
    if (!_presenter) {
        // The app layer may appear after this view, so the lookup is repeated until it does.
        if (!ClientApp::App()) return;
        _presenter = ClientApp::App()->status;
    }
    const auto& window = _presenter->Window();
    const bool isOnLoading = _presenter->LoadingVisible();
    // An open window silences the status line, and so does leaving the load screen.
    const StatusLineKind status = window || !isOnLoading ? StatusLineKind::None : _presenter->StatusLine();
    // Stays hidden until the texts are available, even if there is a problem to show.
    const bool isShown = Tessaro::TessaroInit::HasTexts() && (window || status != StatusLineKind::None);
    _root->SetActive(isShown);
    if (!isShown) return;

    ShowLook(isOnLoading);
    if (window) {
        ShowWindow(*window);
    } else {
        ShowStatus(status);
    }
    // A null window hides the whole button row.
    ShowButtons(window ? &*window : nullptr);
}

void ConnectionProblemView::ShowLook(bool isOnLoading) {
    const Look& look = isOnLoading ? OverLoading : OverGame;
    _dim->color = look.dim;
    for (const auto& plate : _plates) {
        plate->color = look.top;
        // The shade is the ratio of the bottom colour to the top one, per channel. The top colour
        // of a look must therefore have no zero channel.
        plate->plate.bottomShade = {look.bottom.r / look.top.r, look.bottom.g / look.top.g, look.bottom.b / look.top.b,
                                    1};
    }
}

void ConnectionProblemView::ShowWindow(const ProblemWindow& window) {
    ShowIcon(IconOf(window.kind));
    _title->SetText(LocalizationManager::GetText(ConnectionTexts::TitleKey(window.kind)));
    Write(_body, BodyOf(window));
    Write(_details, DetailsOf(window.kind, &window));
    // Only these two kinds show their code; for the others the label is cleared.
    const bool hasCode = window.kind == ProblemKind::SomethingWrong || window.kind == ProblemKind::SavingStopped;
    Write(_code, hasCode && !window.code.empty() ? Text("Problem.Code", window.code) : "");
}

void ConnectionProblemView::ShowStatus(StatusLineKind status) {
    Write(_code, "");
    // A retried match entry has no problem kind, so it gets its own icon and texts.
    if (status == StatusLineKind::EnterRetrying) {
        ShowIcon(WindowIcon::Entry);
        // Time left to rejoin means that the player is returning to a match, not entering a new
        // one.
        _title->SetText(Text(_presenter->RejoinLeft() ? "Status.Rejoin.Title" : "Status.EnterRetrying.Title"));
        Write(_body, Text("Status.EnterRetrying"));
        return Write(_details, EntryDetails());
    }
    const ProblemKind kind = KindOf(status);
    ShowIcon(IconOf(kind));
    _title->SetText(LocalizationManager::GetText(ConnectionTexts::TitleKey(kind)));
    // Only the kind is known here, so the body is chosen without a code or startup details.
    Write(_body, BodyOf({.kind = kind}));
    Write(_details, DetailsOf(kind, nullptr));
}

void ConnectionProblemView::ShowButtons(const ProblemWindow* window) {
    const bool canRetry = window && window->showRetry;
    const bool canPlayHere = window && window->showPlayHere;
    const bool canClose = window && window->showClose;
    // The row disappears when none of its buttons is shown, so it leaves no empty container
    // active.
    _buttons->SetActive(canRetry || canPlayHere || canClose);
    _retryButton->Object().SetActive(canRetry);
    _playHereButton->Object().SetActive(canPlayHere);
    _closeButton->Object().SetActive(canClose);
    // Asked again each frame, so the button follows the presenter as retries become possible or
    // not.
    _retryButton->SetInteractable(_presenter->CanRetryNow());
    // The label names the result of the click, which for some windows is the lobby and not another
    // attempt.
    if (canRetry) _retryLabel->SetText(Text(window->retryLeadsToLobby ? "Problem.ToLobby" : "Problem.Retry"));
    if (canPlayHere) {
        const bool isInvalid = window->kind == ProblemKind::SessionInvalid;
        // An invalid session has to be replaced by a new login, so the same button is named
        // differently.
        _playHereLabel->SetText(Text(isInvalid ? "Problem.Login" : "Problem.PlayHere"));
    }
    if (canClose) _closeLabel->SetText(Text("Problem.PlayWithoutSaving"));
}

void ConnectionProblemView::ShowIcon(WindowIcon icon) {
    // The list must follow the order of WindowIcon. An icon missing from its end shows nothing.
    for (size_t i = 0; i < _icons.size(); ++i) _icons[i]->SetActive(i == size_t(icon));
}

std::string ConnectionProblemView::BodyOf(const ProblemWindow& window) const {
    // The usual text of the kind; the cases below replace it only when more is known.
    const std::string usual = ConnectionTexts::BodyKey(window.kind);
    switch (window.kind) {
        case ProblemKind::Maintenance:
            if (window.maintenance) {
                const std::string language = Tessaro::LanguageCode(LocalizationManager::CurrentLanguage());
                // The announced message in the player's language wins. If there is none, the usual
                // text is used.
                if (const auto message = window.maintenance->TextFor(language)) return *message;
            }
            break;
        case ProblemKind::NoInternet:
            // While a rejoin is still possible, the text speaks of the match instead of the
            // connection alone.
            if (_presenter->RejoinLeft()) return Text("Problem.NoInternet.Rejoin");
            break;
        case ProblemKind::SomethingWrong:
            // A startup failure without a retry button needs a text that does not tell the player
            // to press it.
            if (window.isStartup && !window.showRetry) {
                const bool waits = window.code == EnumSnakeName(AnalyticsErrorCode::ConfigEmpty);
                return Text(waits ? "Problem.StartupWaits.Body" : "Problem.StartupFailed.Body");
            }
            break;
        case ProblemKind::LoadingStalled:
            if (window.retryLeadsToLobby) return Text("Problem.LoadingStalled.Body.ToLobby");
            break;
        default: break;
    }
    return LocalizationManager::GetText(usual);
}

std::string ConnectionProblemView::DetailsOf(ProblemKind kind, const ProblemWindow* window) const {
    std::vector<std::string> lines;
    // Lines are added in display order: the restart hint first, the details of the kind next, the
    // end of maintenance last.
    if (window && window->showRestartHint) lines.push_back(Text("Problem.RestartHint.Android"));
    switch (kind) {
        case ProblemKind::ServerUnavailable:
        case ProblemKind::Maintenance:
            // Counts down to the next attempt. In the last second, or with no time known, it says
            // that it is connecting, provided the presenter retries by itself.
            if (const auto seconds = Seconds(_presenter->NextAttemptIn())) {
                lines.push_back(Text("Problem.RetryIn", *seconds));
            } else if (_presenter->RetriesItself()) {
                lines.push_back(Text("Badge.Connecting"));
            }
            break;
        case ProblemKind::NoInternet:
            if (!_presenter->RejoinLeft()) {
                // Rounded and kept at 1 or more, so an interval of 0.3 does not read as "every 0
                // seconds".
                const int interval = std::max(1, RoundToInt(_presenter->NoInternetRetryInterval()));
                lines.push_back(Text("Problem.NoInternet.Checking", interval));
            } else if (const auto seconds = Seconds(_presenter->RejoinLeft())) {
                lines.push_back(Text("Problem.RejoinLeft", *seconds));
            }
            break;
        case ProblemKind::SessionReplaced:
        case ProblemKind::OpenedElsewhere: lines.push_back(Text("Problem.PlayHereHint")); break;
        default: break;
    }
    // Not tied to the Maintenance kind: any window that carries maintenance data gets its end
    // time.
    if (window && window->maintenance) {
        if (const auto until = window->maintenance->LocalUntil("HH:mm")) lines.push_back(Text("Problem.Until", *until));
    }
    // No lines give an empty string, which makes Write hide the label.
    return fmt::format("{}", fmt::join(lines, "\n"));
}

std::string ConnectionProblemView::EntryDetails() const {
    // The time limit matters more than the attempt number, so attempts are shown only when there
    // is no limit.
    if (const auto left = _presenter->RejoinLeft()) {
        const auto seconds = Seconds(left);
        return seconds ? Text("Problem.RejoinLeft", *seconds) : "";
    }
    const int attempt = _presenter->EntryAttempt(), attempts = _presenter->EntryAttempts();
    // Shown only for a number within 1 to the total: attempt 2 of 5 is shown, 0 of 5 and 6 of 5
    // are not.
    return attempt > 0 && attempt <= attempts ? Text("Status.EnterAttempt", attempt, attempts) : "";
}

}  // namespace Project::App
