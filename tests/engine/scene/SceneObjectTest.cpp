/*
 * Takes scene objects, components, templates, routines and scenes through their lives and checks
 * which hooks run and in what order. Small components record what happens to them, in counters of
 * their own or, for Recorder, in one list shared by the tests. Some effects come within the call
 * and others only while a frame runs, so expectations stand on both sides of frames.Run. Moving
 * one across it changes what is tested.
 */
#include "tests/support/Allocations.h"
#include "tests/support/Frames.h"

#include "engine/frame/AppEvents.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"

namespace engine {
namespace {

using test::Frames;
using test::LogRecorder;

// Holds entries such as "root create" in the order in which the hooks ran. Clearing it between
// steps lets an expectation see the calls of its own step alone.
std::vector<std::string> calls;

struct Recorder : Component {
    // Set after Add has returned, so a create entry that carries the label shows that OnCreate
    // waited until the builder had gone on.
    std::string label;
    void OnCreate() override { Note("create"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnUpdate() override { Note("update"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    void Note(const char* hook) const { calls.push_back(label + " " + hook); }
};

struct Idle : Component {};

TEST(SceneObject, BuiltAsleepItComesToLifeInOneCall) {
    Frames frames;
    Template pair("pair", [](SceneObject& root) {
        root.Add<Recorder>().label = "root";
        SceneObject::Create("child", &root).Add<Recorder>().label = "child";
    });
    SceneObject& object = pair.Instantiate();
    EXPECT_THAT(calls, testing::ElementsAre("root create", "root enable", "child create", "child enable"));
    calls.clear();
    frames.Run(1);
    // The start hooks of the whole tree come before its first update.
    EXPECT_THAT(calls, testing::ElementsAre("root start", "child start", "root update", "child update"));
    calls.clear();
    object.SetActive(false);
    frames.Run(1);
    // No update entries follow, since the frame finds the whole tree inactive.
    EXPECT_THAT(calls, testing::ElementsAre("root disable", "child disable"));
    calls.clear();
    object.Destroy();
    // Destroy leaves the hooks to the next frame, so nothing may be recorded yet.
    EXPECT_TRUE(calls.empty());
    frames.Run(1);
    EXPECT_THAT(calls, testing::ElementsAre("root destroy", "child destroy"));
}

TEST(Template, CanBeInspectedWithoutAnythingComingToLife) {
    Frames frames;
    const Template labelled("labelled", [label = std::string("captured")](SceneObject& root) {
        SceneObject::Create("child", &root).Add<Recorder>().label = label;
    });
    EXPECT_EQ(labelled.Inspect<Recorder>()->label, "captured");
    // The same pointer twice: what was built for the first inspection is kept for the next.
    EXPECT_EQ(labelled.Inspect<Recorder>(), labelled.Inspect<Recorder>());
    // A component that the template does not contain reads as null.
    EXPECT_FALSE(labelled.Inspect<Idle>());
    frames.Run(1);
    EXPECT_THAT(calls, testing::IsEmpty());
    EXPECT_THAT(Scenes::FindAll<Recorder>(true), testing::IsEmpty());
}

TEST(SceneObject, OnlyOverriddenHooksAreListed) {
    EXPECT_EQ(Hooks::OverriddenBy<Idle>(), 0);
    // Recorder overrides six hooks, but the mask has bits for only two of them; create, enable,
    // disable and destroy are not listed in it.
    EXPECT_EQ(Hooks::OverriddenBy<Recorder>(), 1 << Hooks::Update | 1 << Hooks::Start);
}

TEST(SceneObject, DestroyMarksAndReferencesReadAsNoneAfterThePhase) {
    Frames frames;
    LogRecorder log;
    SceneObject& object = SceneObject::Create("object");
    Ref<SceneObject> ref = object;
    Ref<Component> idle = object.Add<Idle>();
    // The key must keep its hash and equality after the component has died, or the lookup of 7
    // further down would fail.
    std::unordered_map<Ref<Component>, int> byComponent{{idle, 7}};
    CancellationToken life = idle->LifetimeToken();

    object.Destroy();
    // A second call before the object is gone has to be harmless.
    object.Destroy();
    EXPECT_TRUE(ref);
    EXPECT_TRUE(ref->IsBeingDestroyed());
    frames.Run(1);
    EXPECT_FALSE(ref);
    EXPECT_TRUE(life.IsCancelled());
    EXPECT_EQ(byComponent.at(idle), 7);
    EXPECT_THROW(ref->SetActive(true), MissingReference);
}

struct Sleeper : Component {
    int value = 1;
    Task<> Work(int* result) {
        co_await Delay(1);
        *result = value;  // not freed yet
        // Throws once the object is gone. As nobody awaits the task, the exception can only be
        // seen in the log.
        Object().SetActive(false);
        *result = -1;
    }
};

TEST(SceneObject, ACoroutineOfADestroyedComponentFindsADeadObject) {
    Frames frames;
    LogRecorder log;
    int result = 0;
    SceneObject& object = SceneObject::Create("sleeper");
    object.Add<Sleeper>().Work(&result).Forget();
    object.Destroy();
    frames.Run(60);
    // 0 would mean that the coroutine never went on after its delay, -1 that it got past the dead
    // object.
    EXPECT_EQ(result, 1);
    EXPECT_TRUE(log.Contains("MissingReference: The reference to SceneObject is missing"));
}

struct Blinker : Component {
    int steps = 0;
    // Has no end of its own, so it runs until it is stopped from outside.
    Routine Blink() {
        while (true) {
            ++steps;
            co_yield {};
        }
    }
    Routine StopMyself() {
        ++steps;
        Object().SetActive(false);
        // The routine is dropped along with the activity of its object, so the increment after
        // this yield is not reached.
        co_yield {};
        ++steps;
    }
};

TEST(SceneObject, AHookMayChangeWhatItsOwnCallIsAbout) {
    struct Listener : Component {
        std::string heard;
        std::function<void()> onLoss;
        void OnFocus(bool focused) override {
            heard += focused ? '+' : '-';
            // The function is taken out of the member before it is called, so it runs once even if
            // it leads back into this hook.
            if (!focused && onLoss) std::exchange(onLoss, nullptr)();
        }
    };
    Frames frames;
    SceneObject& object = SceneObject::Create("object");
    Listener* listeners[] = {&object.Add<Listener>(), &object.Add<Listener>(), &object.Add<Listener>()};
    // Starts a second focus change in the middle of the first. The inner call gives the other two
    // listeners their "+", then the outer one goes on and gives them "-". They therefore hear
    // "+-", although the focus was lost first.
    listeners[0]->onLoss = [&] {
        listeners[0]->SetEnabled(false);
        AppEvents::ChangeFocus(true);
    };
    AppEvents::ChangeFocus(false);
    EXPECT_EQ(listeners[1]->heard, "+-");
    EXPECT_EQ(listeners[2]->heard, "+-");
}

TEST(Hooks, ListsThatAreRarelyCalledDoNotGrow) {
    struct Listener : Component {
        int calls = 0;
        void OnFocus(bool) override { ++calls; }
    };
    SceneObject& object = SceneObject::Create("object");
    Listener &toggled = object.Add<Listener>(), &steady = object.Add<Listener>();
    const auto toggle = [&](int times) {
        // An even number of switches leaves the component enabled, as it was before.
        for (int i = 0; i < 2 * times; ++i) toggled.SetEnabled(!toggled.IsEnabled());
    };
    // Lets the lists allocate what they need before the count is taken; from then on, switching
    // must not allocate at all.
    toggle(10);
    const size_t before = test::allocations;
    toggle(1000);
    EXPECT_EQ(test::allocations, before);
    AppEvents::ChangeFocus(false);
    // One call each shows that 1010 rounds of switching left no duplicate entries in the list.
    EXPECT_EQ(toggled.calls, 1);
    EXPECT_EQ(steady.calls, 1);
}

TEST(Routine, StepsOncePerFrameAndEndsWithItsObject) {
    Frames frames;
    SceneObject& object = SceneObject::Create("blinker");
    Blinker& blinker = object.Add<Blinker>();
    RoutineId id = blinker.StartRoutine(blinker.Blink());
    // StartRoutine runs the first step at once. The two frames that follow add one step each,
    // which makes 3.
    EXPECT_EQ(blinker.steps, 1);
    frames.Run(2);
    EXPECT_EQ(blinker.steps, 3);
    blinker.StopRoutine(id);
    frames.Run(2);
    EXPECT_EQ(blinker.steps, 3);
    blinker.StartRoutine(blinker.StopMyself());
    frames.Run(2);
    EXPECT_EQ(blinker.steps, 4);
    // The object has been inactive since StopMyself, so no routine starts and the id is 0.
    EXPECT_EQ(blinker.StartRoutine(blinker.Blink()), 0u);
}

TEST(Transform, PosesFollowTheParentAndSurviveReparenting) {
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& child = SceneObject::Create("child", &parent);
    parent.SetPose({1, 0, 0}, Euler(0, 90, 0));
    parent.SetLocalScale({2, 2, 2});
    child.SetLocalPosition({0, 0, 1});
    // The local offset (0, 0, 1) is scaled to (0, 0, 2), turned by 90 degrees about y to (2, 0, 0)
    // and moved by (1, 0, 0), which gives (3, 0, 0).
    EXPECT_TRUE(Same(child.Position(), Vector3(3, 0, 0)));
    EXPECT_TRUE(Same(child.PointToLocal(child.PointToWorld({1, 2, 3})), Vector3(1, 2, 3)));
    child.SetParent(nullptr);
    // Changing the parent keeps the pose in the world and recomputes the local one, so going back
    // to the same parent restores (0, 0, 1).
    EXPECT_TRUE(Same(child.Position(), Vector3(3, 0, 0)));
    EXPECT_NEAR(child.EulerAngles().y, 90, 1e-3);
    child.SetParent(&parent);
    EXPECT_NEAR(Distance(child.LocalPosition(), {0, 0, 1}), 0, 1e-5);
}

struct TreeListener : Component {
    int parentChanges = 0;
    int childrenChanges = 0;
    void OnParentChange(bool) override { ++parentChanges; }
    void OnChildrenChange() override { ++childrenChanges; }
};

TEST(SceneObject, TheTreeAroundAComponentReportsItsChangesEvenWhileInactive) {
    Frames frames;
    SceneObject& parent = SceneObject::CreateInactive("parent");
    TreeListener& listener = parent.Add<TreeListener>();
    // Adding the component already brings one report, although its object is inactive and has no
    // parent.
    EXPECT_EQ(listener.parentChanges, 1);
    SceneObject& child = SceneObject::Create("child", &parent);
    SceneObject::Create("other", &parent);
    child.SetSiblingIndex(1);
    child.SetActive(false);
    child.SetParent(nullptr);
    // One report for each step: two children created, one moved among its siblings, deactivated
    // and detached.
    EXPECT_EQ(listener.childrenChanges, 5);
    child.SetParent(&parent);
    child.Destroy();
    frames.Run(1);
    // Attaching the child again and destroying it add one report each, 5 + 2 = 7.
    EXPECT_EQ(listener.childrenChanges, 7);
    parent.SetParent(&SceneObject::Create("outer"));
    EXPECT_EQ(listener.parentChanges, 2);
}

TEST(Scenes, AllComponentsAreCreatedBeforeAnyStartsAndOnlyKeptObjectsSurviveASingleLoad) {
    Frames frames;
    Scenes::Register("First", [] {
        SceneObject::Create("a").Add<Recorder>().label = "a";
        SceneObject::Create("b").Add<Recorder>().label = "b";
    });
    Scenes::Register("Second", [] { SceneObject::Create("c"); });
    auto first = Scenes::Load("First");
    EXPECT_TRUE(frames.RunUntil([&] { return first->done.IsDone(); }));
    frames.Run(1);
    // Only the first six entries are compared, because updates may already follow them.
    EXPECT_THAT(std::vector(calls.begin(), calls.begin() + 6),
                testing::ElementsAre("a create", "a enable", "b create", "b enable", "a start", "b start"));
    Ref<SceneObject> kept = Scenes::Active().Roots()[0];
    Ref<SceneObject> dropped = Scenes::Active().Roots()[1];
    kept->KeepAcrossScenes();

    // Scenes can also be loaded by index, counted from 0 in the order of registration.
    auto second = Scenes::Load(1);
    second->mayActivate = false;
    frames.Run(3);
    // The load stops at 0.9 and stays there, however many frames pass, until mayActivate is set.
    EXPECT_EQ(second->progress, 0.9f);
    second->mayActivate = true;
    EXPECT_TRUE(frames.RunUntil([&] { return second->done.IsDone(); }));
    frames.Run(1);
    EXPECT_TRUE(kept);
    EXPECT_FALSE(dropped);
    EXPECT_EQ(Scenes::Active().name, "Second");
    // An unknown name does not throw; it gives a load whose task has already failed.
    EXPECT_TRUE(Scenes::Load("None")->done.Task().Failed());
}

TEST(Scenes, OneThatCannotBeBuiltLeavesNothingBehind) {
    Frames frames;
    // Static, so that the builder can reach it without a capture.
    static Ref<SceneObject> half;
    Scenes::Register("Broken", [] {
        half = SceneObject::Create("half");
        throw std::runtime_error("no such skin");
    });
    auto load = Scenes::Load("Broken");
    EXPECT_TRUE(frames.RunUntil([&] { return load->done.IsDone(); }));
    EXPECT_TRUE(load->done.Task().Failed());
    frames.Run(2);
    EXPECT_FALSE(half);
    EXPECT_TRUE(Scenes::Loaded().empty());
    // No scene is loaded after the failure, so new objects go to the persistent one.
    EXPECT_EQ(&SceneObject::Create("next").GetScene(), &Scenes::Persistent());
}

}  // namespace
}  // namespace engine
