/*
 * Moves, turns and presses buttons for the agent by dragging the on-screen controls with a
 * simulated finger, so the game receives touches and not direct changes of its state. The commands
 * spread a touch over several frames, and the lifetime of a BridgeFinger decides when it ends.
 * Turning by an angle and facing a target share the feedback loop in Steer and differ only in how
 * they measure the error. The one thing kept between commands is the finger in HeldMove, which
 * stays on the stick until Release. A missing control ends the command with a message about what
 * may hide it.
 */
#include "game/testing/bridge/commands/BridgeInput.h"

#include "engine/draw/Screen.h"
#include "engine/math/Rounding.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/tasks/Waits.h"
#include "engine/text/Numbers.h"
#include "engine/text/Unicode.h"
#include "game/input/AutoCombatTarget.h"
#include "game/input/touch/ButtonUICustom.h"
#include "game/input/touch/Joystick.h"
#include "game/input/touch/TouchPad.h"
#include "game/profile/DataBase.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/commands/BridgeFinger.h"
#include "game/testing/bridge/commands/BridgeGame.h"
#include "game/testing/bridge/commands/BridgeScreen.h"
#include "game/testing/bridge/commands/BridgeUi.h"

#include <algorithm>
#include <cmath>

using engine::Json;
using engine::Ref;
using engine::SceneObject;
using engine::ShortNumber;
using engine::Vector2;
using engine::Vector3;

namespace {

// The upper limit for every duration and timeout that a command accepts.
constexpr float MaxSeconds = 30;

// How the view is turned until it looks where it should.
constexpr float SteerToleranceDegrees = 2;
constexpr float SteerPixelsPerDegree = 0.6f;
constexpr float SteerMaxStepFraction = 0.02f;  ///< of the screen's height, per frame
constexpr double SteerStallSeconds = 0.5;      ///< without getting nearer
constexpr float SteerMinGainDegrees = 0.1f;
// Used twice: the view must stay on target this long before the finger lifts, and the result is
// measured this long after lifting.
constexpr double SteerSettleSeconds = 0.15;
constexpr float MinTargetDistance = 1.5f;

/// Holds the stick after the command that put it there.
std::unique_ptr<BridgeFinger>& HeldMove() {
    // The holder isn't deleted at exit, so no end event goes to a control during static
    // destruction.
    static auto& finger = *new std::unique_ptr<BridgeFinger>;
    return finger;
}

// Values outside the range are clamped, not refused: 50 becomes 30, and -1 becomes 0, which Move
// takes as a request to hold the stick.
float Seconds(const BridgeArgs& args) { return std::clamp(args.Float("sec", 1), 0.f, MaxSeconds); }
float SteerTimeout(const BridgeArgs& args) { return std::clamp(args.Float("timeout", 3), 0.5f, MaxSeconds); }
bool IsAngleLook(const BridgeArgs& args) { return args.Has("yaw") || args.Has("pitch"); }

// Returns the first control that is active and enabled. The name passed in goes before the word
// "нет" in the message, so it must be in the genitive case.
template <class Control>
Ref<Control> RequireActive(const char* what) {
    for (const auto& control : engine::Scenes::FindAll<Control>()) {
        if (control->IsActiveAndEnabled()) return control;
    }
    throw BridgeException(fmt::format("{} нет, управление скрыто; {}", what, BridgeGame::BlockingWindows()), 409);
}

Ref<Joystick> RequireJoystick() { return RequireActive<Joystick>("экранного джойстика"); }
Ref<TouchPad> RequirePad() { return RequireActive<TouchPad>("экранной зоны поворота"); }

Ref<SceneObject> RequireView() {
    const auto camera = engine::Camera::Main();
    if (!camera) throw BridgeException("нет основной камеры", 409);
    return camera->Object();
}

/// In degrees, from -180 to 180.
float ShortestWay(float from, float to) {
    // The inner fmod keeps the sign of the difference, so a full turn is added before the second
    // one. From 10 to 350 the difference of 340 becomes -20, and from 350 to 10 the difference of
    // -340 becomes 20. Exactly half a turn comes out as 180, never as -180.
    const float way = std::fmod(std::fmod(to - from, 360.f) + 360.f, 360.f);
    return way > 180 ? way - 360 : way;
}

/// The camera and its target can be gone by the next frame.
const SceneObject& Alive(const Ref<SceneObject>& object) {
    if (!object) throw BridgeException("камеры или цели больше нет", 409);
    return *object;
}

Vector2 AngleTo(const SceneObject& view, const Vector3& point) {
    const Vector2 now = BridgeScreen::YawPitch(view.Forward());
    const Vector2 wanted = BridgeScreen::YawPitch(point - view.Position());
    // x is yaw and y is pitch, both in degrees. Only yaw wraps around, so pitch is a plain
    // difference.
    return {ShortestWay(now.x, wanted.x), wanted.y - now.y};
}

engine::Task<Json> Move(BridgeArgs args) {
    const Vector2 tilt{std::clamp(args.Float("x"), -1.f, 1.f), std::clamp(args.Float("y"), -1.f, 1.f)};
    const float seconds = Seconds(args);
    const Ref<Joystick> joystick = RequireJoystick();
    // A finger left by an earlier sec=0 still drags the stick, and a new one would be refused.
    // This comes after the search for the joystick, so a failed command leaves the held stick as
    // it was.
    BridgeInput::Release();
    const Ref<SceneObject> body = BridgeGame::Body();
    const Vector3 from = body ? body->Position() : Vector3(0);

    auto finger = std::make_unique<BridgeFinger>(joystick);
    // The tilt is scaled to pixels: on a screen 1000 pixels high, with a fraction of 0.1, x=0.5
    // puts the finger 50 pixels to the right of the start.
    finger->MoveTo(finger->Start() + tilt * engine::Screen::Height() * joystick->ScreenFraction());
    if (seconds == 0) {
        // Ownership passes to the static holder. Otherwise the finger would be destroyed, and so
        // lifted, when the coroutine returns.
        HeldMove() = std::move(finger);
        co_return Json{{"holding", true}, {"x", ShortNumber(tilt.x)}, {"y", ShortNumber(tilt.y)}};
    }
    co_await engine::DelayReal(seconds, args.Cancellation);
    // Lifts the stick before the distance is measured. If the coroutine ends earlier, the
    // destruction of the local pointer does the same.
    finger.reset();

    Json answer = {{"moved", ShortNumber(seconds)}, {"x", ShortNumber(tilt.x)}, {"y", ShortNumber(tilt.y)}};
    // The character may have vanished during the wait, and then the answer has no distance.
    if (body) {
        const Vector3 way = body->Position() - from;
        // A straight line between the two ends, without height: 3 along x and 4 along z give 5,
        // however winding the path was.
        answer["distance"] = engine::RoundToEven(std::hypot(double(way.x), double(way.z)), 2);
    }
    co_return answer;
}

/// Drags the view until the error is gone, grows no smaller or takes too long. The result is what is left of it.
engine::Task<Vector2> Steer(Ref<TouchPad> pad, std::function<Vector2()> error, float timeout,
                            engine::CancellationToken cancellation) {
    {
        // The finger belongs to this inner block, so it is lifted before the last delay and the
        // final measurement.
        BridgeFinger finger(pad);
        const double started = engine::Time::Real();
        const float maxStep = engine::Screen::Height() * SteerMaxStepFraction;
        double lastGain = started;
        std::optional<double> onTargetSince;
        // Starts at the largest value, so the first frame counts as progress and sets a real best.
        float best = std::numeric_limits<float>::max();
        while (true) {
            const double now = engine::Time::Real();
            const Vector2 left = error();
            const float size = glm::length(left);
            // An improvement must exceed the minimum gain to restart the stall clock. Tiny jitter
            // would otherwise keep a stuck turn going until the timeout.
            if (size < best - SteerMinGainDegrees) {
                best = size;
                lastGain = now;
            }
            if (now - started >= timeout) break;
            if (size <= SteerToleranceDegrees) {
                // The time on target must be unbroken. The finger rests meanwhile, and leaving the
                // tolerance clears the start time below, so a view that only sweeps past the goal
                // doesn't count.
                if (!onTargetSince) onTargetSince = now;
                if (now - *onTargetSince >= SteerSettleSeconds) break;
            } else {
                onTargetSince.reset();
                // Ends the drag early when the view comes no nearer, for instance because it can't
                // turn further that way.
                if (now - lastGain >= SteerStallSeconds) break;
                const Vector2 step = left * SteerPixelsPerDegree;
                // The step grows with the error up to a limit. On a screen 1080 pixels high the
                // limit is 21.6 pixels: an error of 10 degrees gives 6 pixels, while 90 degrees
                // would give 54 and is scaled by 0.4 down to 21.6. The length can't be zero here,
                // as the error is above the tolerance.
                finger.MoveTo(finger.Current() + step * std::min(1.f, maxStep / glm::length(step)));
            }
            // Gives the game a frame to handle the drag before the error is read again.
            co_await engine::NextFrame(cancellation);
        }
    }
    // The view may still move after the finger is lifted, so the error is read once more after a
    // pause and not taken from the loop.
    co_await engine::DelayReal(SteerSettleSeconds, cancellation);
    co_return error();
}

engine::Task<Json> LookByAngle(BridgeArgs args) {
    const Ref<TouchPad> pad = RequirePad();
    const Ref<SceneObject> view = RequireView();
    const Vector2 way{std::clamp(args.Float("yaw"), -180.f, 180.f), std::clamp(args.Float("pitch"), -180.f, 180.f)};
    // The goal is fixed once, before the turn. Its yaw may pass 180: from 170 with yaw=30 it is
    // 200, and ShortestWay then finds no error at -160. A pitch that the camera can't reach isn't
    // refused; Steer gives up and errorDegrees shows the rest.
    const Vector2 goal = BridgeScreen::YawPitch(view->Forward()) + way;
    const auto error = [view, goal] {
        const Vector2 now = BridgeScreen::YawPitch(Alive(view).Forward());
        return Vector2(ShortestWay(now.x, goal.x), goal.y - now.y);
    };
    const Vector2 left = co_await Steer(pad, error, SteerTimeout(args), args.Cancellation);
    co_return Json{{"errorDegrees", engine::RoundToEven(glm::length(left), 1)},
                   {"camera", BridgeScreen::Angles(*view)}};
}

engine::Task<Json> Swipe(BridgeArgs args) {
    const float dx = args.Float("dx"), dy = args.Float("dy");
    // The lower limit also keeps the division below from dividing by zero.
    const float seconds = std::clamp(args.Float("sec", 0.3f), 0.05f, MaxSeconds);
    {
        BridgeFinger finger(RequirePad());
        const double started = engine::Time::Real();
        const Vector2 way = Vector2(dx, dy) * engine::Screen::Height();
        for (float part = 0; part < 1;) {
            // Progress follows the clock and not the number of frames: with sec=0.3, after 0.15
            // seconds half of the way is done at any frame rate. The clamp makes the last position
            // exactly the full way.
            part = std::clamp(float((engine::Time::Real() - started) / seconds), 0.f, 1.f);
            finger.MoveTo(finger.Start() + way * part);
            co_await engine::NextFrame(args.Cancellation);
        }
    }
    co_await engine::DelayReal(SteerSettleSeconds, args.Cancellation);
    Json answer = {{"dx", ShortNumber(dx)}, {"dy", ShortNumber(dy)}, {"sec", ShortNumber(seconds)}};
    // The swipe itself needs no camera, so without one only the angles are missing.
    if (const auto camera = engine::Camera::Main()) answer["camera"] = BridgeScreen::Angles(camera->Object());
    co_return answer;
}

engine::Task<Json> Look(BridgeArgs args) {
    // Either angle is enough for this route, and dx and dy are then ignored.
    if (IsAngleLook(args)) return LookByAngle(std::move(args));
    return Swipe(std::move(args));
}

// Compares targets by their first point only and doesn't test whether the point can be seen from
// here.
Ref<SceneObject> NearestTarget(const Vector3& from) {
    Ref<SceneObject> nearest;
    float least = std::numeric_limits<float>::max();
    for (const auto& target : engine::Scenes::FindAll<AutoCombatTarget>()) {
        if (!target->IsActiveAndEnabled() || !target->IsActive() || target->TargetPoints.empty()) continue;
        const Ref<SceneObject>& point = target->TargetPoints.front();
        if (!point) continue;
        const float distance = glm::distance(point->Position(), from);
        // Points closer than the minimum are passed over, so the answer can be a farther target
        // or, with no other, a 404.
        if (distance < MinTargetDistance || distance >= least) continue;
        nearest = point;
        least = distance;
    }
    if (!nearest) throw BridgeException("целей боя (AutoCombatTarget) рядом нет", 404);
    return nearest;
}

engine::Task<Json> Face(BridgeArgs args) {
    const Ref<TouchPad> pad = RequirePad();
    const Ref<SceneObject> view = RequireView();
    // The target is chosen once and kept for the whole turn, even if another comes nearer. Its
    // position is read anew each frame, so a moving target is followed. If it disappears, Alive
    // ends the command with a 409.
    const Ref<SceneObject> target = NearestTarget(view->Position());
    const auto error = [view, target] { return AngleTo(Alive(view), Alive(target).Position()); };
    const Vector2 left = co_await Steer(pad, error, SteerTimeout(args), args.Cancellation);
    co_return Json{{"target", BridgeUi::PathOf(*target)},
                   {"distance", engine::RoundToEven(glm::distance(view->Position(), target->Position()), 1)},
                   {"errorDegrees", engine::RoundToEven(glm::length(left), 1)}};
}

/// The game hides the button for actions it performs automatically.
const char* AutoShootingHint(const std::string& name) {
    // The hint needs the full name, although PressButton accepts a beginning: "att" finds the
    // button while it is shown but gets no hint when it is hidden.
    if (!engine::EqualIgnoringCase(name, "Attack") || !DataBase::HasPlayerData()) return "";
    if (!DataBase::PlayerData().settings.controlSettings.isToggleAutoShooting) return "";
    return ". Attack скрыта игрой: включена автострельба, оружие стреляет само, пока прицел на цели - навести "
           "input.face";
}

engine::Task<Json> PressButton(BridgeArgs args) {
    const std::string name = args.RequireStr("name");
    std::string active;
    for (const auto& button : engine::Scenes::FindAll<ButtonUICustom>()) {
        if (!button->IsActiveAndEnabled()) continue;
        const SceneObject& object = button->Object();
        // The beginning of the name is enough and case doesn't matter, so "alt" finds "Alt
        // Action". If several active buttons fit, the first one found is pressed.
        if (engine::StartsWithIgnoringCase(object.name, name)) {
            const float hold = std::clamp(args.Float("sec", 0.1f), 0.f, MaxSeconds);
            // The press itself is left to BridgeUi, addressed by the object's path. The
            // cancellation token goes along, so that cancelling this command also reaches the
            // click.
            return BridgeUi::Click(BridgeArgs({{"path", BridgeUi::PathOf(object)}, {"hold", hold}}, args.Cancellation));
        }
        // Collected only for the error: an empty list means that the controls are hidden, while a
        // filled one shows the agent which names it could have used.
        active += (active.empty() ? "" : ", ") + object.name;
    }
    throw BridgeException(active.empty() ? fmt::format("экранной кнопки «{}» нет, управление скрыто; {}", name,
                                                       BridgeGame::BlockingWindows())
                                         : fmt::format("экранной кнопки «{}» нет; активные кнопки управления: {}{}",
                                                       name, active, AutoShootingHint(name)),
                          409);
}

}  // namespace

// Destroying the finger delivers the end of the drag. Nothing happens when no stick is held.
void BridgeInput::Release() { HeldMove().reset(); }

void BridgeInput::Register() {
    BridgeCommands::AddAsync("input.move",
                             "x=<-1..1> y=<-1..1> [sec=1] - наклонить экранный джойстик (x вправо, y вперёд); sec=0 - "
                             "держать до input.release. В ответе distance - сколько метров по горизонтали прошёл "
                             "персонаж",
                             Move, Seconds);
    // The duration function has to choose by the same test as Look, since a turn is limited by
    // timeout and a swipe by sec.
    BridgeCommands::AddAsync(
        "input.look",
        "yaw=<градусы> pitch=<градусы> [timeout=3] - повернуть камеру на угол с обратной связью (yaw>0 вправо, pitch>0 "
        "вверх, |yaw|<=180); или dx=<доля высоты экрана> dy=<...> [sec=0.3] - просто провести по зоне поворота. В "
        "ответе camera - углы после",
        Look, [](const BridgeArgs& args) { return IsAngleLook(args) ? SteerTimeout(args) : Seconds(args); });
    BridgeCommands::AddAsync(
        "input.face", "[timeout=3] - развернуть камеру к ближайшей цели боя; дальше стрелять: input.press name=Attack",
        Face, SteerTimeout);
    BridgeCommands::AddAsync("input.press",
                             "name=Attack|Jump|Crouch|Recharge|Alt Action [sec=0.1] - зажать экранную кнопку "
                             "управления",
                             PressButton, Seconds);
    BridgeCommands::Add("input.release", "отпустить джойстик, зажатый input.move sec=0", [](const BridgeArgs&) {
        BridgeInput::Release();
        return Json{{"released", true}};
    });
}
