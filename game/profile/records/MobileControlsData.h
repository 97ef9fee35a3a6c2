// How the player has arranged the controls on a touch screen: one of the built-in layouts or one of their own.
#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

#include <array>
#include <cstdint>
#include <string>
#include <vector>

enum class ControlId : int32_t { Move = 0, Attack = 1, AltAction = 2, Jump = 3, Crouch = 4, Recharge = 5 };
BOOST_DESCRIBE_ENUM(ControlId, Move, Attack, AltAction, Jump, Crouch, Recharge)

struct ControlLayoutItem {
    static constexpr float MinScale = 0.5f;
    static constexpr float MaxScale = 2;

    ControlId id = ControlId::Move;
    float anchorX = 0;  ///< as a fraction of the panel's width, 0..1
    float anchorY = 0;
    float x = 0;  ///< from the anchor to the control's centre, in panel units
    float y = 0;
    float scale = 1;
    bool hidden = false;  ///< works, but is not seen
    bool hold = false;    ///< the action lasts while the finger is down, in place of toggling

    bool operator==(const ControlLayoutItem&) const = default;
};
BOOST_DESCRIBE_STRUCT(ControlLayoutItem, (), (id, anchorX, anchorY, x, y, scale, hidden, hold))

struct ControlLayout {
    static constexpr const char* Fingers2Id = "fingers2";
    static constexpr const char* Fingers3Id = "fingers3";
    static constexpr const char* Fingers4Id = "fingers4";
    static constexpr std::array BuiltInIds{Fingers2Id, Fingers3Id, Fingers4Id};

    std::string id;
    std::string name;
    std::vector<ControlLayoutItem> items;  ///< at most one for each control
    bool autoShooting = true;
    bool autoAim = true;

    /// Null when the layout does not place this control.
    const ControlLayoutItem* Find(ControlId control) const;
    ControlLayoutItem* Find(ControlId control);
};
BOOST_DESCRIBE_STRUCT(ControlLayout, (), (id, name, items, autoShooting, autoAim))

/// What the player switched on a built-in layout.
struct BuiltInLayoutSettings {
    std::string id;
    bool autoShooting = true;
    bool autoAim = true;
};
BOOST_DESCRIBE_STRUCT(BuiltInLayoutSettings, (), (id, autoShooting, autoAim))

struct MobileControlsData {
    static constexpr size_t MaxCustomLayouts = 4;
    static constexpr size_t MaxNameLength = 18;  ///< in UTF-16 units

    std::string selectedId = ControlLayout::Fingers2Id;  ///< built-in or custom
    std::vector<ControlLayout> custom;
    std::vector<BuiltInLayoutSettings> builtIn;
    bool autoCombatMigrated = false;  ///< the former device-wide switches have been copied into every layout
};
BOOST_DESCRIBE_STRUCT(MobileControlsData, (), (selectedId, custom, builtIn, autoCombatMigrated))
