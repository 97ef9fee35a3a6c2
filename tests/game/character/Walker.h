// A small world with a player body, moved by the test's input.
#pragma once

#include "game/character/motion/MotionController.h"
#include "game/profile/DataBase.h"
#include "tests/engine/physics/Solids.h"

namespace engine::test {

// Steps a real motion controller on a bare capsule, without animation, weapons or a scene. Tests
// build their ground around it, press input and read Feet or now.
class Walker {
public:
    static constexpr double frame = 1 / 60.0;

    explicit Walker(const Vector3& feet = Zero) {
        DeviceProfile::Current().kind = DeviceKind::Pc;
        Layers::SetName(8, "Player");
        DataBase::SetPlayerData(std::make_unique<PlayerData>());

        // Stays inactive until the motion has its capsule and objects, because the first update
        // already uses them.
        SceneObject& object = SceneObject::CreateInactive("Walker");
        object.SetLayer(8);
        object.SetPosition(feet);
        auto& capsule = object.Add<CharacterCapsule>([](CharacterCapsule& capsule) {
            capsule.SetRadius(0.3f);
            capsule.SetHeight(1.8f);
            // Half of the height of 1.8, so the capsule's lower end and the object's position are
            // both at the feet.
            capsule.SetCenter({0, 0.9f, 0});
        });
        SceneObject& around = SceneObject::Create("Around", &object);
        SceneObject& head = SceneObject::Create("Head", &around);
        head.SetLocalPosition({0, 1.6f, 0});
        mover = object.Add<Mover>();
        motion().Init(capsule);
        motion().SetMotionObjects(around, head, around);
        object.SetActive(true);
    }

    ~Walker() { mover->Object().Destroy(); }

    MotionController& motion() const { return mover->motion; }
    MotionIndicators& now() const { return motion().Indicators; }
    Vector3 Feet() const { return mover->Object().Position(); }

    void Press(const InputMotion& input) { motion().SetInputMotion(input); }
    // The frame can be given, to repeat a motion at another rate: 0.5 seconds are 30 frames at
    // 1/60 and 10 at 0.05.
    void Run(double seconds, double frame = Walker::frame) { frames.Run(int(std::lround(seconds / frame)), frame); }
    /// Holds it for that long, then lets go.
    void Press(const InputMotion& input, double seconds) {
        Press(input);
        Run(seconds);
        Press({});
    }

    // Goes with the frame in which a button is pressed; the one below is the same button while it
    // stays down.
    static constexpr InputButton down{.pressDown = true, .pressed = true};
    static constexpr InputButton held{.pressed = true};

private:
    // Runs the motion from the scene's own update, so it is stepped once for each frame of Run.
    struct Mover : Component {
        MotionController motion;
        void OnUpdate() override { motion.Update(); }
    };

    Frames frames;
    Ref<Mover> mover;
};

}  // namespace engine::test
