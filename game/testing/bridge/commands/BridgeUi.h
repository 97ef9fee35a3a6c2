// Widgets as an agent sees and uses them: what can be pressed, what can be read, and a finger that does it. What a ray
// from the screen would not reach can't be pressed.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "engine/ui/events/PointerEvent.h"
#include "game/testing/bridge/BridgeArgs.h"

class BridgeUi {
public:
    struct Target {
        engine::Ref<engine::SceneObject> object;
        engine::Ref<engine::Component> main;  ///< handles the pointer
        std::string path;
        engine::Vector2 center{0};  ///< in pixels
        std::string blocked;        ///< why it can't be pressed; empty when it can
        engine::PointerHit hit;

        bool IsClickable() const { return blocked.empty(); }
    };

    static void Register();

    /// The names from the scene's root down. "Item[1]" is the second of that name.
    static std::string PathOf(const engine::SceneObject& object);

    static void RequireSelector(const BridgeArgs& args);
    /// In reading order.
    static std::vector<Target> Match(const BridgeArgs& args);
    /// One that can be pressed, if there is any; null when there is nothing at all.
    static const Target* Best(const std::vector<Target>& matches);
    static engine::Json Describe(const Target& target);
    /// The first text on the screen that contains this and that no window hides; null when there is none.
    static engine::Json FindText(std::string_view needle, std::string_view under);

    static engine::Task<engine::Json> Click(BridgeArgs args);
};
