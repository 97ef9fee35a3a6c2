/*
 * Checks how rows, columns and grids place the children of a group of 300 by 100. Each test adds a
 * layout and some children, lets a frame run or asks for a rebuild, and then reads the places
 * back. Places are compared as short texts of whole numbers, so that a failure shows the entire
 * arrangement at once.
 */
#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/layout/GridLayout.h"
#include "engine/ui/layout/StackLayout.h"
#include "tests/support/Frames.h"

namespace engine {
namespace {

using test::Frames;

/// Left, top, width and height, counted from the parent's top left corner.
std::string PlaceOf(const SceneObject& child) {
    const Rectangle& rectangle = *child.Get<Rectangle>();
    const Area& outer = child.Parent()->Get<Rectangle>()->Local();
    Vector2 position = child.LocalPosition();
    Area area{position + rectangle.Local().min, position + rectangle.Local().max};
    // Y grows upwards here, so the distance from the top is the parent's upper edge less the
    // child's. Rounding to whole numbers hides fractions such as 76.67.
    return fmt::format("{:.0f} {:.0f} {:.0f} {:.0f}", area.min.x - outer.min.x, outer.max.y - area.max.y, area.Width(),
                       area.Height());
}

class Layouts : public testing::Test {
protected:
    SceneObject& Child(SceneObject& parent, float width, float height) {
        return Rectangle::Create("child", &parent, Placement::Sized(width, height)).Object();
    }
    std::vector<std::string> Places(const SceneObject& parent) {
        std::vector<std::string> places;
        for (const SceneObject* child : parent.Children()) {
            // Inactive children keep whatever place they had last, which would say nothing about
            // the layout.
            if (child->IsActive()) places.push_back(PlaceOf(*child));
        }
        return places;
    }

    Frames frames;
    // The order of these members matters: the group is created inside the canvas, so the canvas
    // has to come first.
    SceneObject& canvas = Canvas::Create("canvas", {0, 0}).Object();
    Rectangle& group = Rectangle::Create("group", &canvas, Placement::Sized(300, 100));
};

TEST_F(Layouts, ARowPlacesWhatIsThere) {
    StackLayout& row = group.Object().Add<StackLayout>();
    row.spacing = 10;
    row.padding = {5, 0, 5, 0};
    SceneObject& first = Child(group.Object(), 50, 20);
    Child(group.Object(), 60, 30);
    frames.Run(1);
    // The padding puts the first child at 5, and the second follows at 5 + 50 + 10 = 65.
    EXPECT_THAT(Places(group.Object()), testing::ElementsAre("5 0 50 20", "65 0 60 30"));

    // Destroyed and inactive children take no space, without an explicit rebuild.
    SceneObject& third = Child(group.Object(), 70, 30);
    first.SetActive(false);
    frames.Run(1);
    EXPECT_EQ(PlaceOf(third), "75 0 70 30");
    first.SetActive(true);
    // Active again, the child would push the third to 135. It is destroyed before the rebuild, so
    // 5 + 60 + 10 = 75 must still hold.
    first.Destroy();
    Layout::RebuildNow(group.Object());
    EXPECT_EQ(PlaceOf(third), "75 0 70 30");
}

TEST_F(Layouts, StretchedChildrenShareWhatFixedOnesLeave) {
    StackLayout& row = group.Object().Add<StackLayout>();
    row.width = row.height = Sizing::Stretch;
    row.spacing = 10;
    // A share of 0 keeps the child's own width. Of the 300, two gaps and these 50 leave 230 for
    // three shares: 76.67 for the child without an element, which counts as one share, and 153.33
    // for the one with two.
    Child(group.Object(), 50, 20).Add<LayoutElement>().share = 0;
    Child(group.Object(), 999, 20);
    Child(group.Object(), 1, 20).Add<LayoutElement>().share = 2;
    // An ignored child keeps its size and takes neither a share nor a gap.
    Child(group.Object(), 33, 44).Add<LayoutElement>().isIgnored = true;
    frames.Run(1);
    EXPECT_THAT(Places(group.Object()),
                testing::ElementsAre("0 0 50 100", "60 0 77 100", "147 0 153 100", testing::EndsWith("33 44")));
}

TEST_F(Layouts, AListGrowsWithTheTextsInIt) {
    StackLayout& column = group.Object().Add<StackLayout>();
    column.isVertical = true;
    column.width = Sizing::Stretch;
    column.height = Sizing::Content;
    // The width stays at 300, which gives the label a fixed width to wrap in; only the height
    // follows the text.
    group.Object().Add<ContentFitter>().fitsWidth = false;
    Label& label = Child(group.Object(), 10, 10).Add<Label>();
    label.SetText("short");
    frames.Run(1);
    float line = group.Height();
    EXPECT_NEAR(line, label.PreferredSize().y, 1e-3);
    label.SetText("a text that is so long that it needs more than the one line it has");
    frames.Run(1);
    // The group must have grown by whole lines, each as high as the single one measured before.
    EXPECT_NEAR(group.Height(), line * label.LineCount(), 0.01);
    EXPECT_GT(label.LineCount(), 1);
}

TEST_F(Layouts, AGridFillsItsRows) {
    GridLayout& grid = group.Object().Add<GridLayout>();
    grid.cellSize = {90, 40};
    grid.spacing = {10, 5};
    for (int i = 0; i < 4; ++i) Child(group.Object(), 1, 1);
    frames.Run(1);
    // Three cells and two gaps take 3 * 90 + 2 * 10 = 290 of the 300, so the fourth cell starts a
    // new row at 40 + 5 = 45.
    EXPECT_THAT(Places(group.Object()), testing::ElementsAre("0 0 90 40", "100 0 90 40", "200 0 90 40", "0 45 90 40"));
}

}  // namespace
}  // namespace engine
