/*
 * Checks how health changes, what is announced about it and how the screen tint shows it. A Diary
 * turns the events of a VitalSigns body into one line of text, so a single comparison covers which
 * events came, in what order and with what health. The tests of the gray health and of the tint
 * let frames pass in fixed steps and compare the values in between.
 */
#include "game/character/health/HealthScreenIndicator.h"
#include "game/character/health/PlayerHealth.h"
#include "tests/support/Frames.h"

namespace {

/// Records a body's health events.
struct Diary {
    explicit Diary(VitalSigns& body) {
        changes.push_back(body.OnTakeDamage.Subscribe([&](auto&) { text += "hit "; }));
        changes.push_back(body.OnRestoreHealth.Subscribe([&] { text += "heal "; }));
        changes.push_back(body.OnDie.Subscribe([&] { text += "die "; }));
        changes.push_back(body.OnChange.Subscribe([&](auto& now) { text += fmt::format("{:g} ", now.Health()); }));
    }
    // Hands over the text and leaves it empty, so the next check sees only what happened since.
    std::string Take() { return std::exchange(text, ""); }

    std::string text;
    std::vector<engine::Subscription> changes;
};

TEST(VitalSigns, TellWhatHappensInOrder) {
    VitalSigns body;
    Diary diary(body);
    // At full health there is nothing to restore, so not even an event is sent.
    body.RestoreHealth(10);
    EXPECT_EQ(diary.Take(), "");
    body.TakeDamage({50});
    EXPECT_EQ(diary.Take(), "hit 100 ");
    // 100 + 80 would be 180, but health stops at 150.
    body.RestoreHealth(80);
    EXPECT_EQ(diary.Take(), "heal 150 ");
    // The change is announced with the raw result, 150 - 200 = -50, before the death sets it to 0.
    body.TakeDamage({200});
    EXPECT_EQ(diary.Take(), "hit -50 die 0 ");
    body.TakeDamage({10});
    body.Die();
    EXPECT_EQ(diary.Take(), "") << "the dead feel nothing";
    // Setting health brings the dead back, capped at 150, and sends only the change.
    body.SetHealth(500);
    EXPECT_TRUE(body.IsAlive());
    EXPECT_EQ(diary.Take(), "150 ");
    // Immortality has to outlast the Reset that follows.
    body.SetImmortal(true);
    body.Reset();
    body.TakeDamage({1e9f});
    EXPECT_TRUE(body.IsAlive());
}

TEST(PlayerHealth, ShowsWhatWillComeBack) {
    engine::test::Frames frames;
    PlayerHealth health;
    auto pass = [&](int steps) {
        for (int i = 0; i < steps; ++i) {
            frames.Run(1, 0.05);
            health.Update();
        }
    };
    health.SetHealth(60);
    // From 60 to 150 in 3 s is 30 a second: after 30 steps of 0.05 s the gray part is at 60 + 45 =
    // 105.
    health.StartRegenHealth(3);
    EXPECT_EQ(health.GrayHealth(), 60);
    pass(30);
    EXPECT_NEAR(health.GrayHealth(), 105, 0.1f);
    // One step more than the remaining 1.5 s, against rounding.
    pass(31);
    EXPECT_EQ(health.GrayHealth(), 150);
    health.TakeDamage({10});
    EXPECT_EQ(health.GrayHealth(), 0);

    // With no duration the gray part is full at the next Update. Health itself is still 50 after
    // the hit, so 40 more leaves it short and the 100 after that fills it.
    health.StartRegenHealth(0);
    pass(1);
    EXPECT_EQ(health.GrayHealth(), 150);
    health.RestoreHealth(40);
    EXPECT_EQ(health.GrayHealth(), 150);
    health.RestoreHealth(100);
    EXPECT_EQ(health.GrayHealth(), 0) << "all of it is back";
}

TEST(HealthScreenIndicator, FadesAndAddsUp) {
    engine::test::Frames frames;
    auto& object = engine::SceneObject::Create("Tint");
    auto& picture = object.Add<engine::Picture>();
    auto& tint = object.Add<HealthScreenIndicator>([&](HealthScreenIndicator& tint) { tint._imageScreen = picture; });
    using Type = HealthScreenIndicator::IndicatorType;
    tint.Play(0.2f, Type::Regen);
    frames.Run(10, 0.1);
    EXPECT_NEAR(picture.color.a, 0.2f, 1e-4f) << "stays";
    // Starts from 0.5 in place of the 0.2 and fades by 1 a second, so 0.3 is left after 0.2 s. The
    // call with false adds to that: 0.3 + 0.5 = 0.8.
    tint.PlayOne(0.5f, Type::Damage, true);
    frames.Run(2, 0.1);
    EXPECT_NEAR(picture.color.a, 0.3f, 1e-4f);
    tint.PlayOne(0.5f, Type::Damage, false);
    EXPECT_NEAR(picture.color.a, 0.8f, 1e-4f);
    frames.Run(9, 0.1);
    EXPECT_EQ(picture.color.a, 0);
}

}  // namespace
