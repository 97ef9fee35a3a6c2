/*
 * Builds the leaderboard window with a fixed number of lines, which are made once and filled later
 * by LeaderboardUI. That component and its manager sit on the same column as the lines.
 */
#include "content/social/LeaderboardWindow.h"

#include "content/social/SocialParts.h"
#include "game/social/Leaderboard.h"

using namespace engine;
using namespace Content;
using namespace Quorvane::Leaderboard;

static LeaderboardLineUI& AddLine(SceneObject& list) {
    SceneObject& row = AddListRow(list, "Line", 80);
    return row.Add<LeaderboardLineUI>([&](LeaderboardLineUI& line) {
        line._backgroundImage = row.Get<Picture>();
        // Taken from the row as it was built, so a line that stops being the player's own can get
        // its usual colour back.
        line._remotebackgroundColor = line._backgroundImage->color;
        line._ownerBackgroundColor = Style::Selected.WithAlpha(0.24f);
        line._numberText =
            AddValue(row, "Rank", Placement::Side(Anchor::Left, 112, {8, 0}), TextLook::Heading, Anchor::Center);
        line._ratingImage = AddSign(row, SpriteRef(), Placement::At(Anchor::Left, {132, 0}, {56, 56}));
        line._ratingImage->plate = {};  // nothing shows on an empty line
        // The name starts at 208, after the badge's end at 132 + 56 = 188. On the right it stops
        // 220 before the edge, since the rating takes 28 + 180 = 208.
        line._nameText = AddName(row, Placement::Fill({208, 4, 220, 4}));
        line._ratingText =
            AddValue(row, "Rating", Placement::Side(Anchor::Right, 180, {28, 0}), TextLook::Heading, Anchor::Right);
    });
}

UI::Window& Content::AddLeaderboardWindow() {
    const WindowFrame frame = AddWindowFrame("Leaderboard", "Social.Leaderboard", {1000, 920});
    SceneObject& list = ui.Column(frame.body, "Lines", Placement::Fill()).Object();
    list.Add<LeaderboardUI>([&](LeaderboardUI& board) {
        board._manager = list.Add<LeaderboardManager>();
        // The lines are added in the order of their ranks, so the index in the list is also the
        // place in the column.
        for (size_t i = 0; i < LeaderboardManager::Lines; ++i) board._linesUI.push_back(AddLine(list));
    });
    return frame.Add<UI::StandardWindowHotClose>([](auto& made) { made._state = ControlState::DontMoveAndRotate; });
}
