// A started client with a scene that has a menu and the controls of a match.
#pragma once

#include "content/ui/SceneUi.h"
#include "engine/input/DeviceFeed.h"
#include "game/character/controls/ShooterStateController.h"
#include "game/input/InputListeneer.h"
#include "game/ui/UiController.h"
#include "tests/game/support/Stage.h"
#include "tests/support/Finger.h"

namespace engine::test {

class HudTest : public testing::Test {
protected:
    /// The function adds what is to be tested.
    void Load(std::function<void(SceneObject& screen)> build) {
        stage.Load([&] {
            SceneObject::Create("Controls").Add<ShooterStateController>();
            build(Content::AddSceneUi().screen);
        });
    }

    /// The first active widget of that name, or null.
    static Ref<SceneObject> Widget(std::string_view name) {
        for (const auto& rectangle : Scenes::FindAll<Rectangle>()) {
            if (rectangle->Object().name == name) return rectangle->Object();
        }
        return nullptr;
    }
    static std::string TextOf(std::string_view name) { return Widget(name)->GetInChildren<Label>()->Text(); }

    void Tap(std::string_view name) {
        frames.Run(1);
        Finger(frames).Tap(*Widget(name));
    }
    void Press(const InputMainControol& keys) {
        InputListeneer::SetInputMainControol(keys);
        frames.Run(1);
        InputListeneer::SetInputMainControol({});
    }
    /// The one key that is polled in each update, after the devices have been read.
    void PressEscape() {
        for (bool isDown : {true, false}) DeviceFeed::Push(ButtonEvent{Button::Escape, isDown});
        frames.Run(1);
    }
    void Wait(double seconds) { frames.Run(int(std::round(seconds / 0.02))); }

    Stage stage;
    Frames& frames = stage.frames;
    LogRecorder log;
};

}  // namespace engine::test
