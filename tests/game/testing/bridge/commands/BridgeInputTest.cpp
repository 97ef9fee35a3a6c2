/*
 * Lets an agent walk, look and press buttons through the same touch controls a player uses. The
 * fixture builds a joystick, a touch pad and a button, and a body whose Walker turns their output
 * into motion. Bridge commands work the controls, and the tests measure what became of the body,
 * its camera and the count of presses.
 */
#include "engine/draw/Screen.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/WidgetKit.h"
#include "engine/ui/events/EventSystem.h"
#include "game/character/OwnerController.h"
#include "game/input/AutoCombatTarget.h"
#include "game/input/touch/ButtonUICustom.h"
#include "game/input/touch/Joystick.h"
#include "game/input/touch/TouchPad.h"
#include "game/testing/bridge/BridgeHost.h"
#include "game/testing/bridge/commands/BridgeInput.h"
#include "tests/game/support/AskBridge.h"
#include "tests/support/Frames.h"
#include "tests/support/OwnNetwork.h"
#include "tests/support/TemporaryData.h"

using namespace testing;
using engine::Json;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

namespace {

/// Walks and looks as the touch controls say.
struct Walker : engine::Component {
    engine::Ref<Joystick> stick;
    engine::Ref<TouchPad> pad;
    float yaw = 0, pitch = 0;

    void OnCreate() override {
        // Needs pad already set, which is why the fixture fills both references in the callback of
        // Add.
        pad->OnChange.Subscribe(*this, [this](const Vector2& turn) {
            yaw += turn.x;
            pitch += turn.y;
            // Pitch is negated, so a positive one in the commands means the opposite turn about
            // the x axis.
            Object().SetRotation(engine::Euler(-pitch, yaw, 0));
        });
    }
    void OnUpdate() override {
        // Full deflection gives 5 units a second on an axis; the distances in Walks rest on this
        // number. The direction follows the world's axes and not the yaw.
        const Vector2 way = stick->Offset() * engine::Time::Delta() * 5.f;
        Object().SetPosition(Object().Position() + Vector3(way.x, 0, way.y));
    }
};

struct BridgeInputTest : Test {
    BridgeInputTest() {
        engine::test::EnterOwnNetwork();
        engine::Screen::Set({1920, 1080});
        SceneObject::Create("events").Add<engine::EventSystem>();
        SceneObject& screen = kit.Screen("Controls").Object();
        auto& stick = kit.Panel(screen, "Stick", engine::Placement::Fill()).Object().Add<Joystick>([](Joystick& stick) {
            stick._joystickIndicator = engine::Rectangle::Create("Resting", &stick.Object());
            auto& trail = engine::Rectangle::Create("Trail", &stick.Object()).Object();
            stick._offsetIndicator = trail.Add<OffsetIndicator>([&](OffsetIndicator& indicator) {
                for (int i = 0; i < 5; ++i) {
                    auto& dot = engine::Rectangle::Create("Dot", &trail).Object();
                    indicator._points.push_back(dot.Add<engine::Picture>());
                }
            });
        });
        auto& pad = kit.Panel(screen, "Pad", engine::Placement::Fill()).Object().Add<TouchPad>([](TouchPad& pad) {
            pad._pointer = engine::Rectangle::Create("Finger", &pad.Object()).Object();
        });
        auto& jump = kit.Panel(screen, "Jump button", {{0, 0}, {0, 0}, {0, 0}, {10, 10}, {100, 100}});
        jump.Object().Add<ButtonUICustom>().OnPressEvent.SubscribeForever([this] { ++jumps; });
        body = SceneObject::Create("Body");
        // The camera sits on the body itself and carries the main tag, so turning the body turns
        // the view that the bridge reports.
        body->tag = engine::Camera::MainTag;
        body->Add<engine::Camera>();
        body->Add<engine::CharacterCapsule>();
        body->Add<OwnerController>();
        body->Add<Walker>([&](Walker& walker) {
            walker.stick = stick;
            walker.pad = pad;
        });
        BridgeHost::Run("test", true);
        // Gives the new objects two frames before the first command.
        frames.Run(2);
    }

    Json Ask(const std::string& command, const Json& args = Json::object()) { return AskBridge(frames, command, args); }

    engine::test::TemporaryData data;
    engine::test::Frames frames;
    engine::WidgetKit kit{engine::Theme()};
    engine::Ref<SceneObject> body;
    int jumps = 0;
};

TEST_F(BridgeInputTest, Walks) {
    // Each axis is clamped by itself, so 2 and -3 become 1 and -1. A second at 5 units on both
    // axes covers 5 * sqrt(2), about 7.07.
    const Json walked = Ask("input.move", {{"x", 2}, {"y", -3}, {"sec", 1}});
    EXPECT_EQ(walked["x"], 1);
    EXPECT_EQ(walked["y"], -1);
    EXPECT_NEAR(walked["distance"], 5 * std::sqrt(2), 0.3);

    // With sec=0 the command answers at once and leaves the stick held until input.release. The 50
    // frames that follow make up one second, hence 5 units.
    EXPECT_TRUE(Ask("input.move", {{"y", 1}, {"sec", 0}})["holding"]);
    const float start = body->Position().z;
    frames.Run(50);
    EXPECT_NEAR(body->Position().z, start + 5, 0.3);
    EXPECT_TRUE(Ask("input.release")["released"]);
    const float end = body->Position().z;
    frames.Run(50);
    // The small tolerance allows for a last bit of motion after the release.
    EXPECT_NEAR(body->Position().z, end, 0.2);
}

TEST_F(BridgeInputTest, LooksWhereItShould) {
    // The pad takes relative turns, so the angle is approached over frames, within the timeout,
    // and accepted when 2 degrees or less remain.
    const Json turned = Ask("input.look", {{"yaw", -90}, {"pitch", 20}, {"timeout", 20}});
    EXPECT_LE(turned["errorDegrees"], 2);
    EXPECT_NEAR(turned["camera"]["yaw"], -90, 2);
    EXPECT_NEAR(turned["camera"]["pitch"], 20, 2);

    // Asked before the enemy exists, since input.face looks for an active AutoCombatTarget.
    EXPECT_THAT(Ask("input.face")["error"], "целей боя (AutoCombatTarget) рядом нет");
    auto& enemy = SceneObject::Create("Enemy");
    enemy.SetPosition({10, 0, 0});
    enemy.Add<AutoCombatTarget>().SetActive(true);
    const Json faced = Ask("input.face", {{"timeout", 20}});
    EXPECT_EQ(faced["target"], "Enemy");
    EXPECT_LE(faced["errorDegrees"], 2);

    EXPECT_EQ(Ask("input.look", {{"dx", 0.1}})["dx"], 0.1);
}

TEST_F(BridgeInputTest, PressesButtonsByTheBeginningOfTheirName) {
    // The name ignores case and may be just the beginning: "jump" finds "Jump button". One command
    // must give exactly one press, which the counter shows.
    EXPECT_EQ(Ask("input.press", {{"name", "jump"}})["clicked"]["path"], "Controls/Jump button");
    EXPECT_EQ(jumps, 1);
    // The refusal lists the active buttons, so an agent can correct the name.
    EXPECT_EQ(Ask("input.press", {{"name", "Fly"}})["error"],
              "экранной кнопки «Fly» нет; активные кнопки управления: Jump button");
}

}  // namespace
