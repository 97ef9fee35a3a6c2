// The screen as the agent is told of it: places as fractions from the top left corner, lists in reading order, and
// pictures.
#pragma once

#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "game/testing/bridge/BridgeArgs.h"

#include <algorithm>

class BridgeScreen {
public:
    /// Such as "1280x720".
    static std::string Size();
    static bool Contains(const engine::Vector2& pixel);
    /// Adds x and y.
    static void AddPlace(engine::Json& to, const engine::Vector2& pixel);

    /// By rows from the top, and from left to right in each.
    template <class Item>
    static void Sort(std::vector<Item>& items) {
        std::sort(items.begin(), items.end(),
                  [](const Item& a, const Item& b) { return IsBefore(a.center, b.center); });
    }

    /// The middle of a widget, in pixels. It stands in a canvas.
    static engine::Vector2 CenterOf(const engine::SceneObject& widget);

    /// In degrees: yaw 0 is along z and grows to the right, pitch grows upwards.
    static engine::Vector2 YawPitch(const engine::Vector3& direction);
    /// Where an object looks.
    static engine::Json Angles(const engine::Transform& view);

    static engine::Task<BridgeResponse> Screenshot(BridgeArgs args);

private:
    static bool IsBefore(const engine::Vector2& a, const engine::Vector2& b);
};
