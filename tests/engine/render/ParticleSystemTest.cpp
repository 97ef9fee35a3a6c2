/*
 * Steps particle systems through frames of known length and counts or locates their particles.
 * AddEffect makes a system with short, fixed defaults that a test then adjusts. The tests cover
 * when an effect counts as alive, its rate and limit, particles written from outside, and the
 * space in which positions are kept.
 */
#include "engine/render/ParticleSystem.h"

#include "tests/support/Frames.h"

namespace engine {
namespace {

ParticleSystem& AddEffect(SceneObject* parent, auto configure) {
    return SceneObject::Create("Effect", parent).Add<ParticleSystem>([&](ParticleSystem& system) {
        system.settings.duration = 0.5f;
        system.settings.startLifetime = 1;
        // Runs after the defaults, so that a test can override them, and within Add's callback, so
        // that playOnEnable is already settled when the system starts.
        configure(system.settings);
    });
}

TEST(ParticleSystem, LivesUntilItsLastChildHasDiedOut) {
    test::Frames frames;
    ParticleSystem& effect = AddEffect(nullptr, [](ParticleSettings& s) {
        s.playOnEnable = false;
        s.bursts = {{0, 5}};
    });
    ParticleSystem& child = AddEffect(&effect.Object(), [](ParticleSettings& s) {
        s.playOnEnable = false;
        s.startLifetime = 3;
        s.bursts = {{0.2f, 2}};
    });
    EXPECT_FALSE(effect.IsAlive());

    effect.Play();
    EXPECT_TRUE(effect.IsAlive()) << "it has not begun, but it will";
    // One second in, the parent's particles are at the end of their life of 1, and the child's,
    // born at 0.2 with a life of 3, last until about 3.2.
    frames.Run(10, 0.1);
    EXPECT_EQ(effect.Particles().size(), 5u);
    EXPECT_EQ(child.Particles().size(), 2u);
    frames.Run(3, 0.1);
    // With false the question leaves out the children. The parent has died out by 1.3 s, yet the
    // effect as a whole has not.
    EXPECT_FALSE(effect.IsAlive(false));
    EXPECT_TRUE(effect.IsAlive());
    frames.Run(30, 0.1);
    EXPECT_FALSE(effect.IsAlive());
}

TEST(ParticleSystem, EmitsAtItsRateWithinItsLimit) {
    test::Frames frames;
    ParticleSystem& effect = AddEffect(nullptr, [](ParticleSettings& s) {
        s.isLooping = true;
        s.rate = 30;
        s.startLifetime = 100;
        s.maxParticles = 50;
    });
    frames.Run(20, 0.05);
    // One second at a rate of 30. No particle dies meanwhile, since each lives for 100 s.
    EXPECT_NEAR(effect.Particles().size(), 30, 2);
    effect.Emit(1);
    EXPECT_NEAR(effect.Particles().size(), 31, 2);
    frames.Run(40, 0.05);
    // Two more seconds would bring 60 more, but the limit holds the count at 50.
    EXPECT_EQ(effect.Particles().size(), 50u);

    effect.Stop();
    frames.Run(2);
    EXPECT_EQ(effect.Particles().size(), 50u) << "those in the air live on";
    effect.Stop(true);
    EXPECT_FALSE(effect.IsAlive());
}

TEST(ParticleSystem, ShowsWhatIsWrittenWhilePaused) {
    test::Frames frames;
    ParticleSystem& effect = AddEffect(nullptr, [](ParticleSettings& s) { s.emits = false; });
    effect.Pause();
    effect.SetParticles(std::vector<Particle>(3, Particle{.position = {1, 2, 3}, .velocity = Up}));
    // Five seconds pass, in which the upward velocity would carry the particles away if the pause
    // did not hold them.
    frames.Run(50, 0.1);
    ASSERT_EQ(effect.Particles().size(), 3u);
    EXPECT_EQ(effect.Particles()[0].position, Vector3(1, 2, 3));
}

TEST(ParticleSystem, MovesWithItsObjectOnlyInLocalSpace) {
    test::Frames frames;
    auto still = [](ParticleSpace space) {
        // The space is captured by value because the returned function outlives this call.
        return [space](ParticleSettings& s) {
            s.space = space;
            s.shape = EmitterShape::Point;
            s.startSpeed = 0;
            s.bursts = {{0, 1}};
        };
    };
    ParticleSystem& local = AddEffect(nullptr, still(ParticleSpace::Local));
    ParticleSystem& world = AddEffect(nullptr, still(ParticleSpace::World));
    // The objects move before the first frame, so the burst is born at the new place. Local
    // positions are relative to the object and stay zero, world positions show the move.
    for (ParticleSystem* system : {&local, &world}) system->Object().SetPosition({5, 0, 0});
    frames.Run(2);
    EXPECT_EQ(local.Particles()[0].position, Zero);
    EXPECT_EQ(world.Particles()[0].position, Vector3(5, 0, 0));
}

}  // namespace
}  // namespace engine
