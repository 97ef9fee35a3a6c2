// Shows what the engine can draw: solids, light and shadow, an effect, text and a debug window. Not shipped.
//   demo_picture            opens a window
//   demo_picture FILE.png   draws without a display into a file, and says how long a frame takes
#include "engine/Engine.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Patterns.h"
#include "engine/draw/Screen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/gui/Gui.h"
#include "engine/render/Environment.h"
#include "engine/render/FlatRenderers.h"
#include "engine/render/Graphics.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Quality.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/meshes/Shapes.h"
#include "engine/ui/ParticleGraphic.h"
#include "engine/ui/WidgetKit.h"
#include "engine/window/Window.h"

#include <fmt/format.h>

#include <chrono>
#include <cstdlib>
#include <ctime>
#include <fstream>

using namespace engine;

namespace {

// Builds a lit scene, a screen of widgets and a debug window entirely in code, then shows or
// measures them. main sets the quality level, calls BuildScene, AddWidgets and AddDebugWindow, and
// only then lets a frame run. Without an argument the frame loop takes over in a window; with one,
// a fixed number of frames is run and timed and the last capture is saved. Solids go through Add,
// which makes an object under an optional parent, poses it relative to that parent and returns it
// so that the caller can attach more.
SceneObject& Add(MeshRef mesh, MaterialRef material, Vector3 position, Vector3 size, Vector3 degrees = Zero,
                 SceneObject* parent = nullptr) {
    SceneObject& object = SceneObject::Create("Solid", parent);
    object.SetLocalPose(position, Euler(degrees));
    object.SetLocalScale(size);
    // The lambda moves the mesh and the material out of the parameters it captured by reference,
    // so neither holds its value after this call.
    object.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = std::move(mesh);
        renderer.sharedMaterials = {std::move(material)};
    });
    return object;
}

/// A figure of capsules and boxes, like the players'.
void AddFigure(Vector3 position, float yaw, MaterialRef suit, MaterialRef dark) {
    SceneObject& root = SceneObject::Create("Figure");
    // Only the root gets the world pose. The parts below are placed relative to it, so one yaw
    // turns the whole figure.
    root.SetPose(position, Euler(0, yaw, 0));
    // Function statics: skin and visor are made on the first call and shared by every figure,
    // while suit and dark come from the caller.
    static MaterialRef skin = Material::Make(Color::Rgb(0xE0A67E));
    static MaterialRef visor = Material::Make(Color::Rgb(0x30E0FF), Color::Rgb(0x30C0FF));
    Add(Shapes::Capsule(0.24f, 0.75f), suit, {0, 1.15f, 0}, One, Zero, &root);
    Add(Shapes::Box(), dark, {0, 1.2f, -0.22f}, {0.34f, 0.42f, 0.16f}, Zero, &root);
    Add(Shapes::Sphere(), skin, {0, 1.68f, 0}, Vector3(0.34f), Zero, &root);
    Add(Shapes::Box(), dark, {0, 1.78f, -0.02f}, {0.38f, 0.2f, 0.38f}, Zero, &root);
    Add(Shapes::Box(), visor, {0, 1.68f, 0.15f}, {0.3f, 0.08f, 0.08f}, Zero, &root);
    // Mirrors arm, leg and foot: side -1 puts the arm at x -0.3 with a roll of -12 degrees, side 1
    // at 0.3 with 12.
    for (float side : {-1.f, 1.f}) {
        Add(Shapes::Capsule(0.09f, 0.62f), suit, {side * 0.3f, 1.2f, 0.12f}, One, {-50, 0, side * 12}, &root);
        Add(Shapes::Capsule(0.11f, 0.8f), dark, {side * 0.13f, 0.42f, 0}, One, {0, 0, side * 3}, &root);
        Add(Shapes::Box(), dark, {side * 0.14f, 0.06f, 0.06f}, {0.18f, 0.12f, 0.34f}, Zero, &root);
    }
    Add(Shapes::Box(), dark, {0.18f, 1.22f, 0.5f}, {0.08f, 0.12f, 0.7f}, Zero, &root);
}

// Turns its object about the vertical axis. The angle comes from the clock and is not added up
// frame by frame, so uneven frames cause no drift. It replaces the local rotation, so a tilt given
// to the object earlier is lost.
class Turning : public Component {
public:
    // Degrees a second: at 30, a quarter turn takes 3 seconds and a full one 12.
    float speed = 30;
    void OnUpdate() override { Object().SetLocalRotation(Euler(0, float(Time::Now()) * speed, 0)); }
};

// The count covers only the small scattered solids; zero or less adds none and leaves the rest of
// the scene as it is. Solids of one colour share one material object, so a change to a material
// shows on all of them.
void BuildScene(int solids) {
    auto ground = Material::Make(Color::Rgb(0xC9CFD6));
    ground->SetMainTexture(Patterns::Tile());
    ground->tilesByMetre = true;
    ground->SetVector(SurfaceProperty::BaseMapWindow, {0.5f, 0.5f, 0, 0});
    auto wall = Material::Make(Color::Rgb(0xE8E2D6));
    auto orange = Material::Make(Color::Rgb(0xF28C28)), teal = Material::Make(Color::Rgb(0x2A9D8F));
    auto navy = Material::Make(Color::Rgb(0x2B3A55)), red = Material::Make(Color::Rgb(0xD8443A));
    auto blue = Material::Make(Color::Rgb(0x3A7BD5)), dark = Material::Make(Color::Rgb(0x333A45));
    auto lamp = Material::Make(Color::Rgb(0xFFD27A), Color::Rgb(0xFFC860));
    auto glass = Material::Make(Color::Rgb(0x9BE7FF, 0.35f));

    // One unit thick and centred at -0.5, so its top lies at height 0. Other heights count from
    // there: a box 4 high that stands on the ground is centred at 2.
    Add(Shapes::Box(), ground, {0, -0.5f, 0}, {60, 1, 60});
    for (float side : {-1.f, 1.f}) {
        Add(Shapes::Box(), wall, {side * 15, 2, 8}, {1, 4, 40});
        // The wall's inner face is at 14.5 and the strip spans 14.35 to 14.55. It sinks slightly
        // into the wall, so no two faces share a plane and flicker.
        Add(Shapes::Box(), orange, {side * 14.45f, 3.6f, 8}, {0.2f, 0.3f, 40});
    }
    Add(Shapes::Box(), wall, {0, 2.5f, 26}, {31, 5, 1});
    Add(Shapes::Box(), teal, {-7, 1, 14}, {6, 2, 6});
    // Runs from z 7 to 11, where the teal box begins, and is 2 high like the box, so it forms a
    // ramp onto it.
    Add(Shapes::Wedge(), teal, {-7, 1, 9}, {3, 2, 4});
    Add(Shapes::Box(), navy, {7, 1.5f, 16}, {5, 3, 5});
    // A slab on the box below: that one ends at height 3, this one spans 3.0 to 3.4 and juts out
    // 0.2 on each side.
    Add(Shapes::Box(), navy, {7, 3.2f, 16}, {5.4f, 0.4f, 5.4f});
    Add(Shapes::Cylinder(), red, {3, 0.6f, 8}, {0.9f, 1.2f, 0.9f});
    Add(Shapes::Cylinder(), red, {4.1f, 0.6f, 8.4f}, {0.9f, 1.2f, 0.9f});
    // Rests on the two red cylinders: they end at 1.2, and this one is centred at 1.8 with half
    // its height, 0.6, below.
    Add(Shapes::Cylinder(), orange, {3.6f, 1.8f, 8.2f}, {0.9f, 1.2f, 0.9f});
    Add(Shapes::Box(), orange, {-3, 0.5f, 7}, One, {0, 20, 0});
    Add(Shapes::Box(), orange, {-3.2f, 1.4f, 7.1f}, Vector3(0.8f), {0, 50, 0});
    Add(Shapes::Sphere(), blue, {0.2f, 0.5f, 6.5f}, One);
    Add(Shapes::Cone(), lamp, {-5, 2.9f, 13}, {1, 1.8f, 1}).Add<Turning>();
    Add(Shapes::Box(), glass, {0, 1.2f, 11}, {3, 2.4f, 0.1f});
    AddFigure({-1.2f, 0, 4.6f}, 160, blue, dark);
    AddFigure({1.6f, 0, 5.6f}, 200, red, dark);
    // Height 2 is the top of the teal box, so this figure stands on it.
    AddFigure({-7, 2, 13}, 170, red, dark);

    for (int i = 0; i < solids; ++i) {
        // Steps of 2.4 radians, about 137.5 degrees, keep neighbours in the count far apart, so
        // the solids spread without lining up in spokes. The distance grows from 10 to 25.6 and
        // starts again after 40 solids. For i = 1 the angle is 2.4 and the distance 10.4, which
        // gives x of about 7.0 and z of about 5.9.
        float angle = float(i) * 2.4f, far = 10 + float(i % 40) * 0.4f;
        Vector3 place{std::sin(angle) * far, 0.3f, 12 + std::cos(angle) * far * 0.8f};
        MaterialRef colors[] = {orange, teal, navy, red, blue};
        // Every third solid, starting with the first, is a capsule. Each step of 2.4 adds 120
        // degrees of yaw, so the boxes stand at 120 or 240 degrees. Shape and colour together
        // repeat after 15 solids.
        Add(i % 3 ? Shapes::Box() : Shapes::Capsule(), colors[i % 5], place, Vector3(0.4f), {0, angle * 50, 0});
    }

    for (auto [place, color] : {std::pair(Vector3(-5, 3, 11), 0xFFB347), std::pair(Vector3(7, 2, 11.5f), 0x55C8FF)}) {
        SceneObject& object = SceneObject::Create("Lamp");
        object.SetPosition(place);
        object.Add<Light>([&](Light& light) {
            light.color = Color::Rgb(uint32_t(color));
            light.intensity = 1.5f;
            light.range = 8;
        });
    }
    SceneObject& sun = SceneObject::Create("Sun");
    // A sun needs only a direction, so no position or range is set.
    sun.SetRotation(Euler(48, -35, 0));
    sun.Add<Light>([](Light& light) {
        light.kind = LightKind::Sun;
        light.color = Color::Rgb(0xFFF1DC);
        light.intensity = 1.35f;
    });

    SceneObject& fountain = SceneObject::Create("Fountain");
    // The pitch of -90 turns the emitter's forward axis upright, so the sparks leave upwards and
    // gravity bends them back.
    fountain.SetPose({0, 0.1f, 9}, Euler(-90, 0, 0));
    fountain.Add<ParticleSystem>([](ParticleSystem& system) {
        ParticleSettings& s = system.settings;
        // Prewarming starts the loop as if it had been running already, so early frames do not
        // show it filling up. At 90 a second and 1.3 seconds of life on average, about 117 sparks
        // are alive at once.
        s.isLooping = s.prewarm = true;
        s.rate = 90;
        s.startLifetime = {1.0f, 1.6f};
        s.startSpeed = {4, 6};
        s.startSize = {0.1f, 0.3f};
        s.startColor = Color::Rgb(0xFFC04D);
        s.angle = 18;
        s.gravity = 0.6f;
        // Ends at zero alpha, so a spark fades out and does not vanish at full brightness.
        s.colorOverLife = Gradient(Color::White, Color::Rgb(0xFF3B1F, 0));
    });
    auto glow = std::make_shared<Material>(Shader::Find("Unlit"));
    glow->SetMainTexture(Patterns::SoftDot());
    // Additive light needs no sorting and brightens where sparks overlap. The smoke material
    // further down leaves the surface unset, since smoke has to cover what is behind it.
    glow->surface = Surface::Additive;
    fountain.Get<ParticleSystem>()->Renderer().sharedMaterials = {glow};

    SceneObject& smoke = SceneObject::Create("Smoke");
    smoke.SetPose({7, 3.5f, 16}, Euler(-90, 0, 0));
    smoke.Add<ParticleSystem>([](ParticleSystem& system) {
        ParticleSettings& s = system.settings;
        s.isLooping = s.prewarm = true;
        // With 4 seconds of life this keeps about 48 puffs in the air.
        s.rate = 12;
        s.startLifetime = 4;
        s.startSpeed = 0.8f;
        s.startSize = {0.8f, 1.3f};
        s.startRotation = {0, 360};
        s.spin = 20;
        s.sizeOverLife = {0.6f, 2.2f};
        s.startColor = Color::Rgb(0xF4F6F8, 0.5f);
    });
    auto puff = std::make_shared<Material>(Shader::Find("Unlit"));
    puff->SetMainTexture(Patterns::SoftDot());
    smoke.Get<ParticleSystem>()->Renderer().sharedMaterials = {puff};

    SceneObject& eye = SceneObject::Create("Main Camera");
    eye.tag = Camera::MainTag;
    eye.SetPose({0, 2.6f, -3}, Euler(4, 0, 0));
    eye.Add<Camera>();
}

void AddWidgets() {
    // The kit is a local that serves only to build; the widgets belong to the scene and stay after
    // it is gone.
    WidgetKit kit{Theme{}};
    SceneObject& screen = kit.Screen("HUD").Object();
    kit.Text(screen, "Title", "Матч начинается через <color=#FFD24A>3</color>",
             Placement::At(Anchor::Top, {0, -40}, {900, 80}), TextLook::Title, Anchor::Center);
    // Offsets count from the anchor with y upwards, so a bottom right corner needs a negative x
    // and a positive y to move inwards, and the title at the top a negative y.
    SceneObject& panel = kit.Panel(screen, "Panel", Placement::At(Anchor::BottomRight, {-40, 40}, {420, 260})).Object();
    kit.Text(panel, "Name", "Halvex", Placement::At(Anchor::Top, {0, -20}, {380, 50}), TextLook::Heading);
    kit.Bar(panel, "Health", Color::Rgb(0x4CC26B), Placement::At(Anchor::Center, {0, 20}, {380, 26})).fillAmount = 0.7f;
    kit.Button(panel, "Play", "Играть", Placement::At(Anchor::Bottom, {0, 20}, {380, 76}), ButtonLook::Accent);

    // Created inactive so that the settings and the graphic are in place before SetActive lets the
    // system start.
    SceneObject& burst = SceneObject::CreateInactive("Confetti", &screen);
    Rectangle::Of(burst).SetPlace(Placement::At(Anchor::Top, {0, -180}, {10, 10}));
    burst.Add<ParticleSystem>([](ParticleSystem& system) {
        ParticleSettings& s = system.settings;
        s.isLooping = s.prewarm = true;
        s.rate = 60;
        s.shape = EmitterShape::Sphere;
        // Speeds and sizes are in units of the screen's layout, not metres, hence far larger than
        // those of the fountain.
        s.startSpeed = {60, 260};
        s.startSize = {8, 20};
        s.startColor = Color::Rgb(0xFF6FB0);
    });
    burst.Add<ParticleGraphic>();
    burst.SetActive(true);
}

void AddDebugWindow() {
    // The callback runs long after this function has returned and draws the window afresh each
    // time, so the state between drawings has to live in statics.
    static float scroll = 0;
    static bool isOn = true;
    static int choice = 0;
    static std::string name = "demo-a22";
    Gui::Drawing().SubscribeForever([](Gui& gui) {
        Area frame = Area::FromSize({10, 10}, {360, 400});
        gui.Fill(frame, Color::Black.WithAlpha(0.85f));
        gui.Panel(frame.Grown(-10), [&] {
            // One width for each of the next four controls, in order. A control added to this line
            // needs a width here too.
            gui.Row({0, 36, 36, 90});
            gui.Label("Тестовое окно", {.size = 17, .isBold = true});
            gui.Button("-");
            gui.Button("+");
            gui.Button("Закрыть");
            // The drag is applied before Scroll reads the offset, so the content moves in the same
            // pass.
            scroll -= gui.DragWithin(frame).y;
            gui.Scroll(scroll, [&] {
                static float seconds = 0.05f;
                // Moves 5% of the way to the latest frame time on each pass, which steadies the
                // number shown. From the initial 0.05, a frame of 0.01 s gives 0.048, so the label
                // goes from 20 to 20.8. The non-zero start also keeps 1 / seconds finite.
                seconds = Lerp(seconds, Time::UnscaledDelta(), 0.05f);
                gui.Label(fmt::format("FPS: {:.1f}\nУровень: {}", 1 / seconds, Quality::Current().name));
                gui.Label("Применяется сразу на текущий запуск игры, даже если строка длинная.",
                          {.size = 13, .isItalic = true});
                // The control keeps no state: it is given the current value and returns the new
                // one, which must be stored for the next drawing. The toolbar works the same way.
                isOn = gui.Toggle(" Включать при запуске", isOn);
                const std::string options[] = {"Прод", "Dev"};
                choice = gui.Toolbar(choice, options);
                gui.Row({0, 120});
                gui.TextField("name", name, 32);
                gui.Button("Сохранить имя");
                for (int i = 1; i < 8; ++i) gui.Button(fmt::format("Отметить баг {}", i), 54);
            });
        });
    });
}

}  // namespace

int main(int count, char** arguments) {
    // atoi gives 0 for text that is no number, so such a value selects level 0. For SOLIDS below
    // it means no scattered solids.
    if (const char* level = std::getenv("QUALITY")) Quality::SetLevel(std::atoi(level));
    BuildScene(std::getenv("SOLIDS") ? std::atoi(std::getenv("SOLIDS")) : 300);
    AddWidgets();
    AddDebugWindow();
    if (count < 2) {
        if (!Window::Open({.title = "Picture demo"})) return 1;
        // Only the presence of the variable counts, so even FREE=0 takes this branch.
        if (std::getenv("FREE")) FrameLoop::SetTargetFrameRate(0);
        return FrameLoop::Run();
    }

    // Lets first-time work finish, so that it does not weigh on the average below.
    for (int i = 0; i < 3; ++i) FrameLoop::RunFrame();
    // std::clock counts processor time of the whole process, not time on the wall.
    std::clock_t unseen = std::clock();
    for (int i = 0; i < 200; ++i) FrameLoop::RunFrame();
    // The cast comes first so that the division keeps its fraction. With a million ticks a second,
    // 500000 ticks over 200 frames print 2.500. The divisor has to match the loop count above.
    fmt::print("{:.3f} ms a frame that nobody sees\n", double(std::clock() - unseen) * 1000 / CLOCKS_PER_SEC / 200);
    // The first capture stays outside the timed part, so whatever it sets up once is not counted.
    Image image = Graphics::Capture();
    auto start = std::chrono::steady_clock::now();
    std::clock_t worksince = std::clock();
    constexpr int frames = 60;
    for (int i = 0; i < frames; ++i) {
        FrameLoop::RunFrame();
        // Captured in every round, so the time covers both drawing a picture and fetching it.
        image = Graphics::Capture();
    }
    std::chrono::duration<double, std::milli> spent = std::chrono::steady_clock::now() - start;
    // Can exceed the elapsed time: four threads busy for 10 ms each make 40 ms of work within 10
    // ms.
    double worked = double(std::clock() - worksince) * 1000 / CLOCKS_PER_SEC;
    fmt::print("{}: {:.1f} ms a picture, {:.1f} ms of work on all cores together\n", Graphics::DeviceName(),
               spent.count() / frames, worked / frames);
    // Saves the capture of the last round. Binary mode keeps line-end bytes in the PNG from being
    // translated.
    std::ofstream(arguments[1], std::ios::binary) << EncodePng(image);
    return 0;
}
