/*
 * Lays out a table with a heading row and ten numbered lines, and hands the labels and colours to
 * the game's components, which fill them in. Headings and lines take their places from the same
 * functions, ColumnPlace and RowPlace, and this keeps them aligned. Row 0 holds the headings, so a
 * line's place in the ranking is also its row.
 */
#include "content/hud/RatingTable.h"

#include "content/hud/HudParts.h"
#include "game/hud/status/DeathmatchRatingTable.h"

using namespace engine;
using namespace Content;

namespace {

constexpr int lineCount = 10;
constexpr float lineHeight = 54;
constexpr float lineStep = 58;
// The order is fixed: AddLine refers to these columns by index, from 0 for the score to 4 for the
// ping.
constexpr const char* columns[] = {"Hud.Table.Score", "Hud.Table.Kills", "Hud.Table.Deaths", "Hud.Table.Assists",
                                   "Ping"};
constexpr float columnWidth = 100;

const Placement namePlace = Placement::Fill({108, 4, columnWidth* std::size(columns) + 4, 4});

// Columns are counted from the left but placed from the right edge: column 0 is inset by 400,
// column 4 by 0. The index must be below the number of columns, or the unsigned subtraction wraps
// around.
Placement ColumnPlace(size_t column) {
    return Placement::Side(Anchor::Right, columnWidth - 6,
                           {0, 4, columnWidth * float(std::size(columns) - 1 - column), 4});
}

// The tenth line starts at 76 + 580 = 656 and ends at 710, inside the panel's 736. More lines need
// a higher panel.
Placement RowPlace(int row) { return Placement::Side(Anchor::Top, lineHeight, {24, 76 + lineStep * float(row)}); }

void AddHeadings(SceneObject& panel) {
    SceneObject& row = AddArea(panel, "Headings", RowPlace(0));
    AddText(row, "Hud.Table.Player", namePlace, TextLook::Muted);
    for (size_t column = 0; column < std::size(columns); ++column) {
        AddText(row, columns[column], ColumnPlace(column), TextLook::Muted, Anchor::Center).SetSizeRange(14, 22);
    }
}

DeathmatchRatingLine& AddLine(SceneObject& panel, int place) {
    Picture& background = AddPlate(panel, "Line", RowPlace(place), Color::Clear, 10);
    SceneObject& row = background.Object();
    const auto number = [&](const char* name, size_t column, TextLook look = TextLook::Normal) -> Label& {
        return AddValue(row, name, ColumnPlace(column), look, Anchor::Center);
    };
    return row.Add<DeathmatchRatingLine>([&](DeathmatchRatingLine& line) {
        const Placement badge = Placement::At(Anchor::Left, {50, 0}, {46, 46});
        line._placeText = AddValue(row, "Place", Placement::Side(Anchor::Left, 48), TextLook::Muted, Anchor::Center);
        // The number is written once, since a line belongs to a place and not to a player.
        line._placeText->SetText(std::to_string(place));
        line._lineBackgroundImages = background;
        // Both signs have the same place, and the background is added first so that the avatar
        // lies over it.
        line._avatarBackgroundImages = AddSign(row, SpriteRef(), badge);
        line._avatarImages = AddSign(row, SpriteRef(), badge);
        line._playerNameTextes = AddValue(row, "Name", namePlace);
        ShowPlain(*line._playerNameTextes);
        line._scoreTextes = number("Score", 0, TextLook::Heading);
        line._scoreTextes->SetSizeRange(18, 32);
        line._killsTextes = number("Kills", 1);
        line._diesTextes = number("Deaths", 2);
        line._assistsTextes = number("Assists", 3);
        line._pingTextes = number("Ping", 4, TextLook::Muted);
    });
}

}  // namespace

DeathmatchRatingTable& Content::AddRatingTable(SceneObject& parent, const Vector2& position) {
    SceneObject& panel = ui.Panel(parent, "Rating Table", Placement::At(Anchor::Center, position, {940, 736})).Object();
    AddHeadings(panel);
    return panel.Add<DeathmatchRatingTable>([&](DeathmatchRatingTable& table) {
        table._finshYourResultText =
            AddValue(panel, "Your Place", Placement::Side(Anchor::Top, 56, {36, 20}), TextLook::Heading);
        table._finshYourResultText->color = Style::Selected;
        // Added in order, so the line of place n has index n - 1.
        for (int place = 1; place <= lineCount; ++place) table._deathmatchRatingLines.push_back(AddLine(panel, place));
        table._ownerLineColor = Style::Selected.WithAlpha(0.3f);
        table._lineColorWhite = Color::White.WithAlpha(0.07f);
        table._lineColorBlack = Color::Black.WithAlpha(0.15f);
    });
}
