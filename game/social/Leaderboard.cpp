/*
 * Loads the leaderboard, turns it into lines of text and shows them in rows. Each manager loops in
 * RefreshAsync: it reuses the shared cache or calls Load, then raises OnUpdateData, from which
 * LeaderboardUI fills its rows.
 */
#include "game/social/Leaderboard.h"

#include "game/app/ClientApp.h"
#include "game/net/api/PlayersApi.h"
#include "game/net/api/Session.h"
#include "game/social/SocialUi.h"

#include <charconv>

namespace Quorvane::Leaderboard {

using namespace engine;
using namespace Project::Contracts;
using Project::App::ClientApp;

namespace {

struct Cache {
    LeaderboardData board;
    // Minus infinity makes SecondsLeft negative, so the first refresh always loads.
    double loadedAt = -std::numeric_limits<double>::infinity();

    double SecondsLeft() const { return loadedAt + LeaderboardManager::MinRequestIntervalSeconds - Time::Real(); }
};

Cache& Cached() {
    static auto& cache = *new Cache;
    return cache;
}

}  // namespace

LeaderboardLineData LeaderboardManager::Line(const LeaderboardEntry& entry) {
    // Clamped because converting a double outside the range of int64_t is undefined. The fraction
    // is cut off: 1500.9 becomes "1500".
    return {std::to_string(entry.rank), entry.name, std::to_string(int64_t(std::clamp(entry.rating, -9e18, 9e18))),
            std::to_string(entry.playerId)};
}

std::vector<LeaderboardLineData> LeaderboardManager::Compose(const LeaderboardResponse& response) {
    std::vector<LeaderboardEntry> entries = response.top;
    entries.resize(std::min(entries.size(), Lines));
    // With 10 top entries and the player not among the first 8, the list is cut to 7 and the
    // player becomes the eighth line. With 3 entries nothing is cut and the player comes fourth.
    if (response.me && !std::ranges::count(entries, response.me->playerId, &LeaderboardEntry::playerId)) {
        entries.resize(std::min(entries.size(), Lines - 1));
        entries.push_back(*response.me);
    }
    std::vector<LeaderboardLineData> lines;
    std::ranges::transform(entries, std::back_inserter(lines), Line);
    return lines;
}

Task<bool> LeaderboardManager::Load() {
    const auto players = ClientApp::Players();
    if (!players) co_return false;

    const auto result = co_await players->LeaderboardAsync(LifetimeToken());
    if (!result.IsOk()) {
        Log::Warning("[LeaderboardManager] Leaderboard was not loaded: {}", result.ToString());
        co_return false;
    }
    // Replaced only on success, so a failed load leaves the previous board in place.
    Cached() = {{Compose(result.value)}, Time::Real()};
    co_return true;
}

Task<> LeaderboardManager::RefreshAsync() {
    for (const CancellationToken lifetime = LifetimeToken();;) {
        bool isFresh = Cached().SecondsLeft() > 0;
        if (!isFresh) isFresh = co_await Load();
        // The manager may have been destroyed during the load, so this comes before its members
        // are used.
        lifetime.ThrowIfCancelled();

        _data = Cached().board;
        OnUpdateData.Raise(*_data);
        // Waits out the rest of the minute, but at least a second, so a tiny remainder can't make
        // the loop spin. After a failure it tries again sooner.
        co_await DelayReal(isFresh ? std::max(1.0, Cached().SecondsLeft()) : RetryAfterFailureSeconds, lifetime);
    }
}

void LeaderboardUI::OnStart() {
    _manager->OnUpdateData.Subscribe(*this, [this](const LeaderboardData& board) { UpdateData(board); });
    // The manager may have raised its event before this subscription, so its present data is shown
    // too. Without data all rows are empty.
    UpdateData(_manager->Data().value_or(LeaderboardData()));
}

void LeaderboardUI::UpdateData(const LeaderboardData& board) {
    for (size_t i = 0; i < _linesUI.size(); ++i) {
        i < board.LineData.size() ? _linesUI[i]->Init(board.LineData[i]) : _linesUI[i]->InitDefoult();
    }
}

void LeaderboardLineUI::Init(const LeaderboardLineData& line) {
    int32_t rating = 0;
    // A rating too large for int32_t leaves 0, which picks the badge; the text still shows the
    // full number.
    if (std::from_chars(line.rating.data(), line.rating.data() + line.rating.size(), rating).ec != std::errc()) {
        Log::Error("LeaderboardLineUI.Init(rating = {}) Error parse leaderboard rating to int", line.rating);
    }
    _numberText->SetText(line.number);
    _nameText->SetText(line.name);
    _ratingText->SetText(line.rating);
    _ratingImage->sprite = SocialUi::Badge(rating);
    _ratingImage->color = Color::White;

    const auto session = ClientApp::Session();
    // Without a session no row is marked as the player's own.
    const bool isOwn = session && line.user_id == session->PlayerIdText();
    _backgroundImage->color = isOwn ? _ownerBackgroundColor : _remotebackgroundColor;
}

void LeaderboardLineUI::InitDefoult() {
    for (const auto& text : {_numberText, _nameText, _ratingText}) text->SetText("-");
    _ratingImage->color = Color::Clear;
    // Resets the colour, as the row may have shown the player's own line before.
    _backgroundImage->color = _remotebackgroundColor;
}

}  // namespace Quorvane::Leaderboard
