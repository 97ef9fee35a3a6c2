#include "content/places/Mechanisms.h"
#include "content/places/Usables.h"
#include "engine/draw/Screen.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/controls/PushButton.h"
#include "game/character/view/ViewChanger.h"
#include "game/input/InputListeneer.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/world/interaction/Breakable.h"
#include "game/world/interaction/InteractObject.h"
#include "game/world/interaction/InteractionController.h"
#include "game/world/interaction/JumpPad.h"
#include "tests/game/support/Playground.h"

namespace engine::test {

using namespace Content;

class Interaction : public Playground {
protected:
    void AddUsable(SceneObject& place, const char* name, const Vector3& foot, float height) {
        SceneObject& thing = AddGroup(place, name, foot);
        auto& usable = thing.Add<InteractObject>();
        usable._popUpInteractions = MakeUsable(thing, {0.2f, height, 0.2f}, "World.Weapons");
        usable.OnInteractEvent.SubscribeForever([this, name] { _used = name; });
    }
    std::string Use() {
        _used.clear();
        Run(0.3);
        for (bool pressed : {true, false}) InputListeneer::SetInputEnvironment({pressed});
        return _used;
    }

private:
    std::string _used;
};

TEST_F(Interaction, TakesWhatIsLookedAtThenTheNearestThatIsSeen) {
    Enter([&](SceneObject& place) {
        AddUsable(place, "ahead", {0, 0, 1.9f}, 2);
        AddUsable(place, "far", {-0.9f, 0, 1.1f}, 0.5f);
        AddUsable(place, "near", {0.8f, 0, 0.4f}, 0.5f);
    });
    EXPECT_EQ(Use(), "ahead");
    Put(Zero, 0, -60);
    ViewChanger::SetView(ViewType::TPS);
    EXPECT_EQ(Use(), "near") << "also in the third person";
    ViewChanger::SetView(ViewType::FPS);
    EXPECT_EQ(Use(), "near");
    Add(SceneObject::Create("Wall"), Colors().wall, {{0.5f, 0, 0}, {0.1f, 3, 3}});
    EXPECT_EQ(Use(), "far");
    EXPECT_EQ(Scenes::FindAll<PopUpInteractions>().size(), 1);

    InteractionController::SetActive(false);
    EXPECT_EQ(Use(), "");
    EXPECT_THAT(Scenes::FindAll<PopUpInteractions>(), testing::IsEmpty());
}

TEST_F(Interaction, APromptLeavesTheViewFreeFromNearBy) {
    Enter([&](SceneObject& place) { AddUsable(place, "near", {0, 0, 0.9f}, 1); });
    Run(0.5);
    SceneObject& button = Scenes::FindFirst<PopUpInteractions>()->Object().GetInChildren<PushButton>()->Object();
    const Vector3 half = button.Right() * (button.WorldScale().x * Rectangle::Of(button).Width() / 2);
    const auto at = [&](const Vector3& edge) {
        return Camera::Main()->WorldToScreen(button.Position() + edge).x / Screen::Width();
    };
    EXPECT_GT(at(-half), 0.5f) << "beside the crosshair";
    EXPECT_LT(at(half), 0.8f);
    EXPECT_GT(at(half) - at(-half), 0.05f);
}

TEST_F(Interaction, APadAimsAtItsLandingPointDespiteTheDrag) {
    Ref<JumpPad> pad;
    Enter([&](SceneObject& place) { pad = AddJumpPad(place, Forward * 9.f, Zero); });
    struct Case {
        Vector3 landing;
        float drag;
        Vector3 velocity;
    };
    for (const Case& c : {Case{{10, 0, 0}, 0, {7.47f, 6.57f, 0}}, Case{{10, 0, 0}, 5, {10.81f, 6.57f, 0}},
                          Case{{10, 3, 0}, 0, {5.88f, 10.10f, 0}}, Case{{2, 0, 0}, 20, {8.94f, 6.57f, 0}},
                          Case{{0, 3, 0}, 5, {0, 10.10f, 0}}}) {
        pad->_landingPoint->SetPosition(c.landing);
        EXPECT_LT(Distance(pad->GetVelocity(Zero, c.drag), c.velocity), 0.02f) << c.landing.x << " " << c.drag;
    }
    pad->_landingPoint = nullptr;
    EXPECT_LT(Distance(pad->GetVelocity(Zero, 5), Up * 9.9f), 0.02f);
}

TEST_F(Interaction, AnIndexBelongsToTheFirstObjectUntilThatIsSwitchedOff) {
    auto& manager = SceneObject::Create("Room").Add<NetworkInteractableManager>();
    manager.SetEnabled(false);  // there is no room to bind to
    const auto add = [](const char* name) -> NetworkInteractableObject& {
        auto& object = SceneObject::Create(name).Add<NetworkInteractableObject>();
        object.SetIndex(7);
        return object;
    };
    LogRecorder log;
    auto &first = add("First"), &second = add("Second");
    Run(0.04);
    EXPECT_TRUE(log.Contains("NetworkInteractableManager duplicate index 7 for Second"));
    second.SetEnabled(false);
    EXPECT_FALSE(manager.RegisterInteractable(second, 7));
    first.SetEnabled(false);
    second.SetEnabled(true);
    EXPECT_FALSE(manager.RegisterInteractable(first, 7));
}

TEST_F(Interaction, ABarricadeHoldsUntilItHasTakenEnough) {
    Enter([](SceneObject& place) { AddBarricade(place, Forward, {3, 2.6f}, 0); });
    const Ref<HitBoxesOwner> barricade = Scenes::FindFirst<Breakable>()->Object().Get<HitBoxesOwner>();
    Press({.move = {0, 1}});
    for (bool holds : {true, false}) {
        barricade->Hit({{35}});
        Run(1);
        EXPECT_EQ(Feet().z < 1, holds);
    }
}

}  // namespace engine::test
