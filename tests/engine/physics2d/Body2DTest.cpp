/*
 * Runs 2D bodies on a canvas through simulated frames and checks their motion and the events they
 * send. Board builds each body beneath the canvas, together with an Ears component that records
 * the names of what it met. The tests then move objects by hand or let gravity act, run frames,
 * and read those lists. Positions and sizes are in the canvas's local units.
 */
#include "engine/physics2d/Body2D.h"

#include "tests/support/Frames.h"

namespace engine::test {
namespace {

class Ears : public Component, public Body2DListener {
public:
    void OnTriggerEnter(Body2D& other) override { entered.push_back(other.Object().name); }
    void OnCollisionStart(Body2D& other) override { touched.push_back(other.Object().name); }
    std::vector<std::string> entered, touched;
};

class Board : public testing::Test {
protected:
    Board() {
        canvas = &SceneObject::Create("Canvas");
        canvas->SetPosition({960, 540, 0});
    }

    template <class Configure>
    Body2D& Add(std::string name, const Vector2& at, Configure configure) {
        SceneObject& object = SceneObject::Create(std::move(name), canvas);
        object.SetLocalPosition({at.x, at.y, 0});
        object.Add<Ears>();
        return object.Add<Body2D>(configure);
    }
    // Works for bodies made by Add, which gives them Ears. The wheel's piece below has none, and
    // this would dereference null for it.
    static Ears& EarsOf(Body2D& body) { return *body.Object().Get<Ears>(); }

    Frames frames;
    SceneObject* canvas;
};

TEST_F(Board, ACoinFallsOverAPegIntoASlot) {
    // Three units off the peg's centre line, so that the bounce has a definite side to go to.
    Body2D& coin = Add("Coin", {3, 400}, [](Body2D& body) {
        body.isCircle = true;
        body.size = {80, 80};
    });
    Body2D& peg = Add("Peg", {0, 0}, [](Body2D& body) {
        body.isCircle = true;
        body.size = {30, 30};
    });
    Body2D& slot = Add("Slot", {0, -480}, [](Body2D& body) {
        body.isTrigger = true;
        body.size = {900, 60};
    });
    frames.Run(20);
    EXPECT_EQ(coin.Object().LocalPosition().y, 400);

    coin.SetGravityScale(1080 / 5.5f);
    coin.SetBounciness(0.5f);
    coin.SetKinematic(false);
    frames.Run(10);
    // Ten frames make 0.2 s of free fall: 9.81 * 196.4 * 0.2, or about 385 units per second.
    EXPECT_NEAR(coin.Velocity().y, -9.81f * 1080 / 5.5f * 0.2f, 5);
    ASSERT_TRUE(frames.RunUntil([&] { return !EarsOf(coin).entered.empty(); }, 10));
    EXPECT_EQ(EarsOf(coin).entered, std::vector<std::string>{"Slot"});
    EXPECT_EQ(EarsOf(slot).entered, std::vector<std::string>{"Coin"});
    EXPECT_FALSE(EarsOf(peg).touched.empty());
    EXPECT_GT(coin.Object().LocalPosition().x, 20) << "the peg threw it aside";

    coin.SetKinematic(true);
    coin.Object().SetLocalPosition({0, 400, 0});
    frames.Run(20);
    // Once kinematic again the coin must stay exactly where it is put, with nothing left of its
    // fall.
    EXPECT_EQ(coin.Object().LocalPosition(), Vector3(0, 400, 0));
}

TEST_F(Board, AKnifeMovedByHandMeetsATurningWheel) {
    SceneObject& wheel = SceneObject::Create("Wheel", canvas);
    SceneObject& piece = SceneObject::Create("Piece", &wheel);
    piece.SetLocalPosition({0, 200, 0});
    piece.Add<Body2D>([](Body2D& body) {
        body.isTrigger = true;
        body.size = {150, 100};
    });
    Body2D& knife = Add("Knife", {0, -500}, [](Body2D& body) { body.size = {20, 100}; });
    // The knife ends at y = -120 and covers -170 to -70. The piece is still up at 150 to 250, so
    // nothing is met until the wheel turns it down to -250 to -150.
    for (int i = 0; i < 20; ++i) {
        knife.Object().SetLocalPosition({0, -500 + i * 20, 0});
        frames.Run(1);
    }
    EXPECT_TRUE(EarsOf(knife).entered.empty());
    wheel.SetLocalRotation(Euler(0, 0, 180));
    frames.Run(3);
    EXPECT_EQ(EarsOf(knife).entered, std::vector<std::string>{"Piece"}) << "once";
    // On a screen of half the size the wheel shrinks away from it.
    canvas->SetLocalScale(Vector3(0.5f));
    knife.Object().SetLocalPosition({0, -270, 0});
    frames.Run(1);
    knife.Object().SetLocalPosition({0, -290, 0});
    // At -290 the knife's top is at -240, still 10 units within the piece, so no second entry is
    // counted.
    frames.Run(1);
    EXPECT_EQ(EarsOf(knife).entered.size(), 1u);
    knife.Object().SetLocalPosition({0, -310, 0});
    // Its top is now at -260, below the piece. This counts as leaving only if the bodies' sizes
    // shrink along with the canvas: at full size they would still overlap, and the next entry
    // would go unnoticed.
    frames.Run(1);
    knife.Object().SetLocalPosition({0, -240, 0});
    frames.Run(1);
    EXPECT_EQ(EarsOf(knife).entered.size(), 2u);
}

}  // namespace
}  // namespace engine::test
