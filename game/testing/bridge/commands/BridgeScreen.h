// The screen as reported to the agent: positions as fractions from the top left corner, lists in reading order, and
// screenshots.
#pragma once

#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "engine/ui/events/PointerEvent.h"
#include "game/testing/bridge/BridgeArgs.h"

#include <algorithm>

class BridgeScreen {
public:
    /// Anything fainter counts as invisible.
    static constexpr float MinVisibleAlpha = 0.01f;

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

    /// The centre of a widget, in pixels. The widget must be in a canvas.
    static engine::Vector2 CenterOf(const engine::SceneObject& widget);
    /// What a finger would touch there; without an object when there is nothing.
    static engine::PointerHit TouchedAt(const engine::Vector2& pixel);

    /// In degrees: yaw 0 is along z and grows to the right, pitch grows upwards.
    static engine::Vector2 YawPitch(const engine::Vector3& direction);
    /// Where an object looks.
    static engine::Json Angles(const engine::Transform& view);

    static engine::Task<BridgeResponse> Screenshot(BridgeArgs args);

private:
    static bool IsBefore(const engine::Vector2& a, const engine::Vector2& b);
};
