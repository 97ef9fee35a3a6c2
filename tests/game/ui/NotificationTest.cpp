/*
 * Checks the timing of a message toast, a sliding panel and an interaction prompt, frame by frame.
 * Animated gives each of them transitions of a tenth of a second, so two frames leave a transition
 * half done and ten finish it. The tests wire the widgets by hand in the callback of Add and then
 * compare text, position, alpha or activity after a known number of frames.
 */
#include "game/ui/Notification.h"

#include "game/localisation/LocalizationManager.h"
#include "game/ui/widgets/SwitchingPanel.h"
#include "game/world/interaction/PopUpInteractions.h"
#include "tests/support/Frames.h"

namespace {

using namespace engine;

/// An object whose transitions take a tenth of a second.
SceneObject& Animated(const char* name) {
    SceneObject& object = SceneObject::Create(name);
    object.Add<SwitchingComponent>([](SwitchingComponent& switching) { switching._switchTime = 0.1f; });
    return object;
}

TEST(Notification, MessagesFollowEachOther) {
    test::Frames frames;
    EXPECT_FALSE(Notification::IsAvailable());
    // Without a toast in the scene the message is dropped, not kept for later: it must not turn up
    // in the list of seen texts.
    Notification::Send("lost");

    SceneObject& body = Animated("Body");
    Label& label = SceneObject::Create("Text", &body).Add<Label>();
    Animated("Toast").Add<Notification>([&](Notification& toast) {
        toast._text = label;
        toast._audio = SceneObject::Create("Sound").Add<AudioSource>();
        toast._fadePanel = body.Add<FadePanel>();
        toast._startP = SceneObject::Create("Start");
        toast._endP = SceneObject::Create("End");
        toast._endP->SetPosition({0, 100, 0});
    });
    std::string language = "en";
    // The text is passed as a function that reads the language by reference, so the same message
    // can be built again when the language changes.
    for (const char* text : {"one ", "two ", "three "}) Notification::Send([=, &language] { return text + language; });
    frames.Run(1);
    EXPECT_TRUE(Notification::IsAvailable());

    std::vector<std::string> seen;
    for (int i = 0; i < 20; ++i) {
        // Notes a text when it differs from the last one. All three have to pass within twenty
        // frames, so a message with others waiting behind it does not keep its full time.
        if (seen.empty() || seen.back() != label.Text()) seen.push_back(label.Text());
        frames.Run(1);
    }
    EXPECT_EQ(seen, (std::vector<std::string>{"one en", "two en", "three en"}));
    EXPECT_TRUE(Same(body.Position(), {0, 100, 0}));
    EXPECT_EQ(body.Get<CanvasGroup>()->alpha, 1);
    language = "ru";
    // No frame runs between the event and the check, so the label is rewritten at once: "three en"
    // becomes "three ru".
    LocalizationManager::OnLanguageChanged().Raise();
    EXPECT_EQ(label.Text(), "three ru");

    frames.Run(80);
    EXPECT_EQ(body.Get<CanvasGroup>()->alpha, 1) << "the last message has its own two seconds";
    frames.Run(30);
    EXPECT_EQ(body.Get<CanvasGroup>()->alpha, 0);
}

TEST(SwitchingPanel, IsSwitchedOffOnceItIsOut) {
    test::Frames frames;
    SceneObject& object = Animated("Panel");
    auto& panel = object.Add<SwitchingPanel>([&](SwitchingPanel& made) {
        made._panel = SceneObject::Create("Plate", &object);
        made._hidePoint = SceneObject::Create("Out");
        made._showPoint = SceneObject::Create("In");
    });
    panel.ForceHide();
    // A forced hide leaves the object active; it is the animated Hide at the end that switches it
    // off.
    EXPECT_TRUE(object.IsActive());
    panel.ForceShow();
    panel.Hide();
    frames.Run(2);
    // Show interrupts the hiding after two frames. The earlier Hide must not switch the object off
    // later, which the ten frames give it time to do.
    panel.Show();
    frames.Run(10);
    EXPECT_TRUE(object.IsActive());
    EXPECT_EQ(panel.SwitchingProgress(), 1);
    panel.Hide();
    frames.Run(10);
    EXPECT_FALSE(object.IsActive());
}

// Counts how often it is used. The method has the name of the prompt type, hence the leading
// colons, and it dereferences prompt, which must be set before anyone asks for it.
class Basket : public Component, public IInteract {
public:
    ::PopUpInteractions& PopUpInteractions() override { return *prompt; }
    void Interact() override { ++uses; }
    void Hovered() override {}
    void Unhovered() override {}

    Ref<::PopUpInteractions> prompt;
    int uses = 0;
};

TEST(PopUpInteractions, GrowsWhileTheThingCanBeUsed) {
    test::Frames frames;
    SceneObject& object = Animated("Prompt");
    auto& prompt = object.Add<PopUpInteractions>();
    frames.Run(1);
    EXPECT_FALSE(object.IsActive());
    // Nothing has been handed to the prompt yet, so this has to pass without effect.
    prompt.TryInteract();
    auto& basket = SceneObject::Create("Basket").Add<Basket>();
    prompt.Init(basket);
    prompt.Show();
    frames.Run(10);
    EXPECT_TRUE(object.IsActive());
    EXPECT_TRUE(Same(object.LocalScale(), One));
    prompt.TryInteract();
    EXPECT_EQ(basket.uses, 1);
    prompt.Hide();
    frames.Run(10);
    EXPECT_FALSE(object.IsActive());
}

}  // namespace
