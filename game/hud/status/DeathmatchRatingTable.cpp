/*
 * Turns the rows of a match into sorted lines on a fixed set of line objects. DeathmatchRating
 * takes the rows from the parent room and passes them to the table, which waits for the local
 * player, looks up names and ratings, sorts by score and fills the lines. A filled line then
 * follows its player's name and ping through its own subscriptions until it is filled again. The
 * table's Init has to run before the first rows are shown, as it gives the lines their colours and
 * placeholder sprites.
 */
#include "game/hud/status/DeathmatchRatingTable.h"

#include "game/hud/MenuKeys.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rating/RatingSpriteCollection.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/profile/DataBase.h"
#include "game/ui/MainScreen.h"
#include "game/ui/UiController.h"

using namespace engine;
using LineContent = DeathmatchRatingLine::RatingLineContent;

/// Without a sprite a picture would be a plain plate.
static void ShowSprite(Picture& picture, const SpriteRef& sprite) {
    picture.sprite = sprite;
    picture.SetEnabled(sprite != nullptr);
}

void DeathmatchRatingLine::Init(Color defoultColor, Color playerColor, SpriteRef emptyAvatarSprite,
                                SpriteRef emptyBackgroundSprite) {
    _defoultColor = defoultColor;
    _playerColor = playerColor;
    _emptyAvatarSprite = std::move(emptyAvatarSprite);
    _emptyBackgroundSprite = std::move(emptyBackgroundSprite);
    // Comes last because it draws with the colour and sprites stored just above.
    FillAsEmpty();
}

void DeathmatchRatingLine::Set(const LineContent& content) {
    // Lines are reused for different players. Emptying first ends the subscriptions to the
    // previous one and takes back the owner's colour, which the next line sets only for the owner.
    FillAsEmpty();
    if (content.isOwner) _lineBackgroundImages->color = _playerColor;
    ShowSprite(*_avatarImages, content.avatarSprite);
    ShowSprite(*_avatarBackgroundImages, content.backgroundSprite);
    _playerNameTextes->SetText(content.name);
    _scoreTextes->SetText(std::to_string(content.score));
    _killsTextes->SetText(std::to_string(content.kills));
    _diesTextes->SetText(std::to_string(content.dies));
    _assistsTextes->SetText(std::to_string(content.assist));
    // Without a player object the name and the scores still show, and the ping keeps the dash from
    // FillAsEmpty.
    if (content.player) Follow(*content.player);
}

void DeathmatchRatingLine::Follow(PlayerNetworkShooter& player) {
    // The name was already set from the row's content, so this handles only later changes. A
    // change to no user leaves the last name standing.
    _nameChanged = player.userInfo.Changed().Subscribe([this](const auto&, const std::optional<UserInfo>& user) {
        if (user) _playerNameTextes->SetText(user->name);
    });
    if (!_pingTextes) return;
    const auto updatePing = [this](int16_t, int16_t ping) { _pingTextes->SetText(std::to_string(ping)); };
    _pingChanged = player.Ping.Changed().Subscribe(updatePing);
    // The subscription reports changes only, so the present ping is shown by hand; the first
    // argument is ignored.
    updatePing(0, player.Ping.Value());
}

void DeathmatchRatingLine::FillAsEmpty() {
    _nameChanged.End();
    _pingChanged.End();
    _lineBackgroundImages->color = _defoultColor;
    ShowSprite(*_avatarImages, _emptyAvatarSprite);
    ShowSprite(*_avatarBackgroundImages, _emptyBackgroundSprite);
    // The null check is there for the ping label, which a scene may leave out.
    for (const auto& text : {_playerNameTextes, _scoreTextes, _killsTextes, _diesTextes, _assistsTextes, _pingTextes}) {
        if (text) text->SetText("-");
    }
}

void DeathmatchRatingTable::Init() {
    for (int index = 0; const auto& line : _deathmatchRatingLines) {
        // The colours alternate from the top: index 0 gets _lineColorWhite, index 1
        // _lineColorBlack, index 2 _lineColorWhite again.
        line->Init(index++ % 2 ? _lineColorBlack : _lineColorWhite, _ownerLineColor, _emptyAvatarSprite,
                   _emptyBackgroundSprite);
    }
}

// Waits at least one frame even when the local player is already there, then goes on frame by
// frame until he is. The rows are taken by value because the caller's may be gone by then.
Task<> DeathmatchRatingTable::Update(std::vector<NetworkRaitingValues> rows) {
    do {
        co_await NextFrame(LifetimeToken());
    } while (!PlayerNetworkShooter::LocalOwnerNetworkShooter());

    std::vector<LineContent> contents;
    for (const NetworkRaitingValues& row : rows) {
        // May be null for a player who has left; the line then shows the last known user and
        // follows nobody.
        const auto player = MultiplayerManager::TryGetPlayerShooter(row.NetworkID);
        // At the end the rows stay while the players leave, and the quickest are gone before this client shows them.
        const std::optional<UserInfo> user = MultiplayerManager::LastKnownUser(row.NetworkID);
        if (!user) {
            Log::Error("Не удалось загрузить плеера по networkID = {}", row.NetworkID);
            // Only this row is dropped, so the players below it move up one place in the table.
            continue;
        }
        contents.push_back({
            .isOwner = row.NetworkID == MultiplayerManager::GetMyNetworkID(),
            .backgroundSprite = _emptyBackgroundSprite,
            .avatarSprite = DataBase::StaticData().ratingSpriteCollection->GetSpriteByRating(user->rating),
            .name = user->name,
            .score = row.Score,
            .kills = row.Win,
            .dies = row.Lose,
            .assist = row.Assist,
            .player = player,
        });
    }
    Show(std::move(contents));
}

// Sorts by insertion, highest score first, then fills the lines from the top. A new 5 put into 7,
// 5, 2 goes behind the 5 already there. Lines left over when the players run out are emptied but
// still numbered.
void DeathmatchRatingTable::Show(std::vector<LineContent> players) {
    std::vector<LineContent> contents;
    for (LineContent& player : players) {
        // Equal scores keep their order, as for the places on the server.
        const auto next = std::ranges::upper_bound(contents, player.score, std::greater(), &LineContent::score);
        contents.insert(next, std::move(player));
    }
    const auto own = std::ranges::find(contents, true, &LineContent::isOwner);
    // Equals the number of players when the local one isn't among them; both uses below are
    // guarded against that.
    const size_t ownIndex = own - contents.begin();
    size_t index = 0;
    for (const auto& line : _deathmatchRatingLines) {
        const bool isLast = line == _deathmatchRatingLines.back();
        // With five lines and the local player at index 7, the last line jumps from index 4 to 7
        // and shows place 8. At index 2 he already has a line, and the maximum keeps the last one
        // at 4.
        if (isLast && own != contents.end()) index = std::max(index, ownIndex);
        line->_placeText->SetText(std::to_string(index + 1));
        index < contents.size() ? line->Set(contents[index]) : line->FillAsEmpty();
        ++index;
    }
    if (own == contents.end()) return;
    LocalizedTextBinding::SetText(_finshYourResultText, [place = ownIndex + 1] {
        return fmt::format("{} {}", LocalizationManager::GetText("You_placed:"), place);
    });
}

// Subscriptions kept in _untilFinish end with the match; those made through the component itself
// outlast it. The table is initialised first, before any rows can reach it.
void DeathmatchRating::OnStart() {
    _ratingTable->Init();
    _buttonSwitchTable->clicked.Subscribe(*this, [this] { Switch(); });
    const auto shell = UiController::Instance();
    shell->OnUpdateFocus.Subscribe(*this, [this, shell](bool) {
        // It would cover the menu's windows.
        if (shell->MainScreen()->InFocus()) SetActive(false);
    });
    _untilFinish.push_back(MenuKeys::Listen([this](const InputMainControol& keys) { SetActive(keys.tab.pressed); }));

    const auto room = Object().GetInParents<MonoRoomDeathmatch>();
    // Without the room the button and the tab key still switch the table, but no rows arrive.
    if (!room) return Log::Error("Тип MonoRoomDeathmatch не найден, рейтинг работать не будет");
    _untilFinish.push_back(
        room->UpdateRating.Subscribe([this](const auto& rows) { _ratingTable->UpdateRating(rows); }));
    room->finishGame.Subscribe(*this, [this](const auto&) {
        // Dropping these stops further rows and the tab key, so the key can't bring the table back
        // over the final screen.
        _untilFinish.clear();
        SetActive(false);
    });
    // Rows the room had before this subscription would otherwise be missing until its next update.
    _ratingTable->UpdateRating(room->lastRating());
}
