// The built-in layouts: for two, three and four fingers, each with an auto-shooting variant.
#pragma once

#include "game/profile/records/MobileControlsData.h"

#include <array>
#include <string_view>

class MobileControlsLayoutDefaults {
public:
    /// The order in which players see them.
    static constexpr std::array<std::string_view, 3> Ids{ControlLayout::Fingers2Id, ControlLayout::Fingers3Id,
                                                         ControlLayout::Fingers4Id};

    // Set by the content
    struct Variants {
        ControlLayout normal;
        ControlLayout autoShooting;
    };
    std::array<Variants, 3> layouts;  ///< in the order of Ids

    /// Null when there is none of that id.
    const ControlLayout* Get(std::string_view id, bool autoShooting) const;
};
