/*
 * Builds the pictures of connection problems from rounded plates laid over one another. A builder
 * makes a Pen, which creates an area of the icon's size, adds shapes to it and hands the area back
 * through Done. Holes and gaps are plates in the ground colour rather than real transparency, so a
 * later call covers an earlier one, and the icons look right on a background of that same colour.
 */
#include "content/ui/ConnectionIcons.h"

#include "content/ui/MenuParts.h"

using namespace engine;

namespace {

/// The icons' background, so that shapes can be cut out of others.
constexpr Color Ground = Color::Rgb(0x242527);

/// Draws in a square of the icon's size whose middle is the origin.
class Pen {
public:
    Pen(SceneObject& parent, const char* name)
        : _icon(Content::AddArea(parent, name, Placement::At(Anchor::Center, {0, 0}, Vector2(ConnectionIcons::Size)))) {
    }

    // The middle is an offset from the icon's centre, with y pointing up, and the turn is in
    // degrees around that middle.
    Picture& Plate(const Vector2& middle, const Vector2& size, float radius, const Color& color = Style::Selected,
                   float turn = 0) {
        Picture& plate = Content::AddPlate(_icon, "Shape", Placement::At(Anchor::Center, middle, size), color, radius);
        plate.Object().SetLocalRotation(Euler(0, 0, turn));
        return plate;
    }
    // A radius of half the width makes the ends round. The length includes those ends.
    void Bar(const Vector2& middle, float length, float width, float turn, const Color& color = Style::Selected) {
        Plate(middle, {length, width}, width / 2, color, turn);
    }
    // The inner plate is smaller by the width on both sides, and so is its radius, which keeps the
    // edge equally thick round the corners. A size of 88 with radius 44 and width 10 leaves a hole
    // of 68 with radius 34, a ring. The radius must not be less than the width.
    void Frame(const Vector2& middle, const Vector2& size, float radius, float width) {
        Plate(middle, size, radius);
        Plate(middle, size - Vector2(2 * width), radius - width, Ground);
    }
    SceneObject& Done() { return _icon; }

private:
    SceneObject& _icon;
};

SceneObject& NoInternet(SceneObject& parent) {
    Pen pen(parent, "No Internet");
    // Goes from the largest disc to the smallest: 100 coloured, 82 ground, 64 coloured, 46 ground.
    // In the other order the big discs would cover the small ones. The result is two bands 9
    // thick, cut to arcs by the partial fill.
    for (float size : {100.f, 64.f}) {
        for (auto [diameter, color] : {std::pair(size, Style::Selected), {size - 18, Ground}}) {
            Picture& arc = pen.Plate({0, -22}, Vector2(diameter), diameter / 2, color);
            arc.fill = Fill::Downwards;
            arc.fillAmount = 0.4f;
        }
    }
    pen.Plate({0, -24}, {14, 14}, 7);
    // The wider bar goes first and clears a gap of (20 - 9) / 2 = 5.5 on both sides of the red
    // stroke.
    pen.Bar({0, 0}, 104, 20, -45, Ground);
    pen.Bar({0, 0}, 104, 9, -45, Style::Bad);
    return pen.Done();
}

SceneObject& Server(SceneObject& parent) {
    Pen pen(parent, "Server");
    for (float y : {30.f, 0.f, -30.f}) {
        pen.Plate({0, y}, {84, 24}, 7);
        pen.Plate({-28, y}, {9, 9}, 4.5f, y == 0 ? Style::Bad : Ground);
        pen.Bar({14, y}, 34, 5, 0, Ground);
    }
    return pen.Done();
}

SceneObject& Maintenance(SceneObject& parent) {
    Pen pen(parent, "Maintenance");
    // Four bars turned by 0, 45, 90 and 135 degrees make eight teeth, since both ends of a bar
    // stick out. The disc of 66 then leaves (88 - 66) / 2 = 11 of them visible.
    for (int i = 0; i < 4; ++i) pen.Plate({0, 0}, {88, 20}, 5, Style::Selected, float(i) * 45);
    pen.Plate({0, 0}, {66, 66}, 33);
    pen.Plate({0, 0}, {28, 28}, 14, Ground);
    return pen.Done();
}

SceneObject& Error(SceneObject& parent) {
    Pen pen(parent, "Error");
    pen.Plate({0, 0}, {88, 88}, 44, Style::Bad);
    pen.Plate({0, 10}, {13, 42}, 6, Color::White);
    pen.Plate({0, -26}, {14, 14}, 7, Color::White);
    return pen.Done();
}

SceneObject& Stalled(SceneObject& parent) {
    Pen pen(parent, "Stalled");
    pen.Frame({0, 0}, {88, 88}, 44, 10);
    pen.Bar({0, 12}, 34, 9, 90);
    pen.Bar({10, -5}, 28, 9, -30);
    return pen.Done();
}

SceneObject& Devices(SceneObject& parent) {
    Pen pen(parent, "Devices");
    pen.Frame({-14, 8}, {68, 50}, 8, 8);
    pen.Bar({-14, -28}, 40, 8, 0);
    // A ground plate 4 larger on each side keeps the small device apart from the screen behind it.
    pen.Plate({30, -10}, {34, 60}, 9, Ground);
    pen.Plate({30, -10}, {26, 52}, 7);
    pen.Plate({30, -28}, {8, 8}, 4, Ground);
    return pen.Done();
}

SceneObject& Session(SceneObject& parent) {
    Pen pen(parent, "Session");
    pen.Frame({0, 14}, {46, 58}, 23, 9);
    // Covers the lower end of the frame, of which just the upper arch stays visible.
    pen.Plate({0, -16}, {74, 54}, 11);
    pen.Plate({0, -10}, {14, 14}, 7, Ground);
    pen.Plate({0, -22}, {7, 18}, 3, Ground);
    return pen.Done();
}

SceneObject& Saving(SceneObject& parent) {
    Pen pen(parent, "Saving");
    pen.Plate({0, 0}, {80, 80}, 11);
    pen.Plate({0, 25}, {42, 26}, 4, Ground);
    pen.Plate({8, 25}, {9, 18}, 2);
    pen.Plate({0, -18}, {56, 34}, 5, Color::White);
    pen.Bar({0, -12}, 38, 5, 0, Ground);
    pen.Bar({0, -24}, 38, 5, 0, Ground);
    return pen.Done();
}

SceneObject& Entry(SceneObject& parent) {
    Pen pen(parent, "Entry");
    pen.Frame({20, 0}, {50, 84}, 10, 9);
    // Opens the left side of the frame, so that the arrow drawn next leads through the gap.
    pen.Plate({-6, 0}, {40, 34}, 0, Ground);
    pen.Bar({-12, 0}, 58, 10, 0);
    pen.Bar({8, 9}, 30, 10, -45);
    pen.Bar({8, -9}, 30, 10, 45);
    return pen.Done();
}

}  // namespace

std::vector<Ref<SceneObject>> ConnectionIcons::BuildAll(SceneObject& parent) {
    // The position in this list is the icon's index, from 0 for NoInternet to 8 for Entry.
    // Inserting one in the middle shifts those after it.
    return {NoInternet(parent), Server(parent),  Maintenance(parent), Error(parent), Stalled(parent),
            Devices(parent),    Session(parent), Saving(parent),      Entry(parent)};
}
