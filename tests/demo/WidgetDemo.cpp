// Pictures of a menu and of a head-up display in the game's look, for a phone and for a desktop.
// Usage: demo_widgets FOLDER
#include "content/style/Style.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Screen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"

#include <chrono>
#include <fstream>
#include <iostream>

using namespace engine;

namespace {

// Builds a settings menu and a head-up display out of the shared style's widgets, and saves each
// at two screen sizes. main goes through the pages one at a time: it builds the page on a canvas
// of its own, resizes the screen, runs a frame, captures it, and then times repeated drawing of
// the unchanged page. Both builders have the same signature, so a new page needs only a function
// and an entry in the table in main.
void BuildMenu(SceneObject& screen) {
    SceneObject& panel = ui.Panel(screen, "Settings", Placement::At(Anchor::Center, {0, 0}, {1240, 900})).Object();
    ui.Text(panel, "Title", "Настройки", Placement::Side(Anchor::Top, 80, {48, 0, 48, 28}), TextLook::Title);

    // The left half less its margins: of 1240 by 900 that leaves 620 - 48 - 24 = 548 by 640. The
    // list takes the other half with mirrored margins, so the gap between them is 48, the same as
    // at the edges.
    SceneObject& left = ui.Column(panel, "Left", Placement::Part({0, 0}, {0.5f, 1}, {48, 130, 24, 130})).Object();
    ui.Text(left, "Name", "Имя игрока", Placement::Sized(0, 36), TextLook::Muted);
    InputField& name = ui.Input(left, "NameField", "Введите имя", Placement::Sized(0, 68));
    name.SetText("Стрелок_42");
    // Activated so that the pictures show the field while it is being edited.
    name.Activate();
    ui.Text(left, "Sensitivity", "Чувствительность мыши: <b>0.65</b>", Placement::Sized(0, 40));
    // The label above spells out the same 0.65 as fixed text, so change both together.
    ui.Slider(left, "SensitivitySlider", 0, 1, Placement::Sized(0, 48)).SetValue(0.65f);
    ui.Toggle(left, "Aim", "Прицел переключением", Placement::Sized(0, 60)).SetIsOn(true);
    ui.Toggle(left, "Crouch", "Toggle crouch", Placement::Sized(0, 60));
    Dropdown& quality = ui.Dropdown(left, "Quality", {"Low", "Medium", "High"}, Placement::Sized(0, 68));
    quality.SetValue(1);
    // Left open on purpose of the picture: the options show over the widgets around them.
    quality.Open();

    ScrollView& list = ui.List(panel, "Players", Placement::Part({0.5f, 0}, {1, 1}, {24, 130, 48, 130}));
    // Twelve rows of 76 come to 912, more than the 640 the list has, so the pictures show it
    // overflowing.
    for (int i = 0; i < 12; ++i) {
        // Rows go under the list's content, which is the part that scrolls, and not under the list
        // itself.
        Picture& row = ui.Panel(list.content->Object(), "Row", Placement::Sized(0, 76));
        row.plate = {.radius = 12};
        row.color = Style::Unselected;
        // The size and alpha tags are not closed, so they hold to the end of the label.
        std::string text = fmt::format("Игрок {} <size=70%><alpha=#99>· online", i + 1);
        ui.Text(row.Object(), "Name", text, Placement::Fill({20, 0}));
        Placement right = Placement::At(Anchor::Right, {-12, 0}, {190, 52});
        ui.Button(row.Object(), "Invite", "Пригласить", right, i == 0 ? ButtonLook::Accent : ButtonLook::Quiet);
    }
    ui.Button(panel, "Cancel", "Отмена", Placement::At(Anchor::BottomLeft, {48, 36}, {260, 72}));
    ui.Button(panel, "Reset", "Reset all", Placement::At(Anchor::Bottom, {0, 36}, {260, 72}), ButtonLook::Danger);
    ui.Button(panel, "Save", "Сохранить", Placement::At(Anchor::BottomRight, {-48, 36}, {260, 72}), ButtonLook::Accent);
}

/// A round control with a cooldown that runs off clockwise.
void AddControl(SceneObject& screen, const char* text, const Vector2& position, float size, float cooldown) {
    Placement place = Placement::At(Anchor::BottomRight, position, {size, size});
    Picture& plate = ui.Panel(screen, text, place);
    plate.color = Color::Black.WithAlpha(0.35f);
    // A radius of half the side turns the square into a circle: 95 for a control of 190.
    plate.plate = {.radius = size / 2, .frameWidth = 3, .frameColor = Color::White.WithAlpha(0.7f)};
    Picture& slice = ui.Panel(plate.Object(), "Cooldown", Placement::Fill(6));
    slice.color = Style::Selected.WithAlpha(0.55f);
    slice.plate = {.radius = size / 2};
    slice.fill = Fill::Clockwise;
    // The share of the circle still covered: 0 shows no slice, 0.7 one of 252 degrees.
    slice.fillAmount = cooldown;
    Label& label = ui.Text(plate.Object(), "Text", text, Placement::Fill(12), TextLook::Scene, Anchor::Center);
    // The text is fitted between these sizes, so a long word shrinks to stay inside the circle.
    label.SetSizeRange(16, 36);
    label.SetFitsSize(true);
}

void BuildHud(SceneObject& screen) {
    // Text and bar take 80 + 360 = 440 of the 460, which leaves 20 for the gap between them.
    SceneObject& health = ui.Row(screen, "Health", Placement::At(Anchor::BottomLeft, {60, 48}, {460, 46})).Object();
    ui.Text(health, "Text", "87", Placement::Sized(80, 46), TextLook::Scene);
    // Matches the fixed text 87 beside it; nothing links the two.
    ui.Bar(health, "Bar", Style::Good, Placement::Sized(360, 30)).fillAmount = 0.87f;
    ui.Text(screen, "Time", "4:32", Placement::At(Anchor::Top, {0, -24}, {200, 60}), TextLook::Scene, Anchor::Center);
    ui.Text(screen, "Ammo", "24 <size=60%>/ 90</size>", Placement::At(Anchor::BottomRight, {-60, 48}, {240, 60}),
            TextLook::Scene, Anchor::Right);
    StackLayout& feed = ui.Column(screen, "Feed", Placement::At(Anchor::TopRight, {-40, -40}, {560, 200}));
    for (const char* line : {"<color=#5FD068>Стрелок_42</color>  »  Viper", "Viper  »  <color=red>Охотник</color>"}) {
        ui.Text(feed.Object(), "Line", line, Placement::Sized(0, 40), TextLook::Scene, Anchor::Right);
    }
    AddControl(screen, "Огонь", {-90, 150}, 190, 0);
    AddControl(screen, "Граната", {-320, 130}, 150, 0.7f);
    AddControl(screen, "Прыжок", {-110, 380}, 150, 0.2f);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "usage: demo_widgets FOLDER\n";
        return 1;
    }
    SceneObject& eye = SceneObject::Create("eye");
    // The tag marks this as the main camera, the one the frames are drawn with.
    eye.tag = Camera::MainTag;
    eye.Add<Camera>();
    const std::pair<const char*, void (*)(SceneObject&)> pages[] = {{"menu", BuildMenu}, {"hud", BuildHud}};
    const std::pair<const char*, Vector2> screens[] = {{"phone", {2400, 1080}}, {"desktop", {1280, 720}}};
    for (auto [page, build] : pages) {
        SceneObject& canvas = ui.Screen(page).Object();
        build(canvas);
        for (auto [screen, size] : screens) {
            // The page is built once and only the screen changes. The frame has to run between the
            // new size and the capture, or the picture would still show the old layout.
            Screen::Set(size);
            FrameLoop::RunFrame();
            // With the folder "out" the first file is out/menu-phone.png, and a full run writes
            // four. The folder must exist already, since opening a stream does not create it.
            std::string path = fmt::format("{}/{}-{}.png", arguments[1], page, screen);
            std::ofstream(path, std::ios::binary) << EncodePng(Graphics::Capture());
            std::cout << path << "\n";
        }
        auto start = std::chrono::steady_clock::now();
        // Draws the canvas alone, with nothing changed in between, at the desktop size that was
        // set last.
        for (int i = 0; i < 1000; ++i) Canvas::Draw();
        std::chrono::duration<double, std::micro> passed = std::chrono::steady_clock::now() - start;
        // The total is in microseconds, so 50000 over 1000 draws prints 50.
        std::cout << page << ": " << passed.count() / 1000 << " us for an idle frame\n";
        // Hides the finished page, or it would show up in the pictures of the next one.
        canvas.SetActive(false);
    }
    return 0;
}
