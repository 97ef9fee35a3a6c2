// A menu and a head-up display in the plain theme, on a phone and on a desktop. With HALVEX_PICTURES set to a folder
// the pictures are kept there for people to look at.
#include "engine/draw/ImageFile.h"
#include "engine/draw/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/ui/WidgetKit.h"
#include "tests/support/Frames.h"

#include <fstream>

namespace engine {
namespace {

// Fills one panel of 1240 by 900 with a title, a column of settings, a list of players and three
// buttons. Labels mix Russian and English, so the pictures show both alphabets.
void BuildMenu(const WidgetKit& kit) {
    SceneObject& screen = kit.Screen("Menu").Object();
    SceneObject& panel = kit.Panel(screen, "Settings", Placement::At(Anchor::Center, {0, 0}, {1240, 900})).Object();
    kit.Text(panel, "Title", "Настройки", Placement::Side(Anchor::Top, 80, {48, 0, 48, 28}), TextLook::Title);

    // The column takes the left half of the panel and the list the right one, with mirrored
    // margins: 48 outside and 24 on the inner side. The 130 above and below leave room for the
    // title and the buttons, which reach up to 36 + 72 = 108.
    StackLayout& left = kit.Column(panel, "Left", Placement::Part({0, 0}, {0.5f, 1}, {48, 130, 24, 130}));
    kit.Text(left.Object(), "Name", "Имя игрока", Placement::Sized(0, 34), TextLook::Muted);
    kit.Input(left.Object(), "NameField", "Введите имя", Placement::Sized(0, 68)).SetText("Стрелок_42");
    kit.Text(left.Object(), "Sensitivity", "Чувствительность мыши: <b>0.65</b>", Placement::Sized(0, 40));
    kit.Slider(left.Object(), "SensitivitySlider", 0, 1, Placement::Sized(0, 48)).SetValue(0.65f);
    kit.Toggle(left.Object(), "Aim", "Прицел переключением", Placement::Sized(0, 60)).SetIsOn(true);
    kit.Toggle(left.Object(), "Crouch", "Toggle crouch", Placement::Sized(0, 60));
    kit.Text(left.Object(), "QualityText", "Quality", Placement::Sized(0, 34), TextLook::Muted);
    kit.Dropdown(left.Object(), "Quality", {"Low", "Medium", "High"}, Placement::Sized(0, 68)).SetValue(1);

    ScrollView& list = kit.List(panel, "Players", Placement::Part({0.5f, 0}, {1, 1}, {24, 130, 48, 130}));
    // Twelve rows of 76 need at least 912, more than the 640 the list has, so the picture shows it
    // cut off.
    for (int i = 0; i < 12; ++i) {
        SceneObject& row = kit.Panel(list.content->Object(), "Row", Placement::Sized(0, 76)).Object();
        row.Get<Picture>()->plate = {.radius = 10};
        row.Get<Picture>()->color = Color::White.WithAlpha(0.06f);
        // The size and alpha tags are left open and hold to the end of the line, so "online" is
        // smaller and paler than the name.
        kit.Text(row, "Name", fmt::format("Игрок {} <size=70%><alpha=#99>· online", i + 1), Placement::Fill({20, 0}));
        kit.Button(row, "Invite", "Пригласить", Placement::At(Anchor::Right, {-12, 0}, {190, 52}), ButtonLook::Quiet);
    }
    kit.Button(panel, "Cancel", "Отмена", Placement::At(Anchor::BottomLeft, {48, 36}, {260, 72}));
    kit.Button(panel, "Reset", "Reset all", Placement::At(Anchor::Bottom, {0, 36}, {260, 72}), ButtonLook::Danger);
    kit.Button(panel, "Save", "Сохранить изменения", Placement::At(Anchor::BottomRight, {-48, 36}, {260, 72}),
               ButtonLook::Accent);
}

void SavePicture(const char* name) {
    // Without the variable nothing is captured or written. The folder must exist already, since a
    // file stream creates none.
    const char* folder = std::getenv("HALVEX_PICTURES");
    if (!folder) return;
    std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << EncodePng(Graphics::Capture());
}

TEST(Gallery, AMenuFitsPhoneAndDesktop) {
    test::Frames frames;
    WidgetKit kit{Theme{}};
    // Built once, before a size is set, so both screens are reached by laying out the same objects
    // again.
    BuildMenu(kit);
    const std::pair<const char*, Vector2> screens[] = {{"phone", {2400, 1080}}, {"desktop", {1280, 720}}};
    for (auto [name, size] : screens) {
        Screen::Set(size);
        // The new size takes effect in frames, so some must run before the picture is taken.
        frames.Run(3);
        SavePicture(name);
    }
}

}  // namespace
}  // namespace engine
