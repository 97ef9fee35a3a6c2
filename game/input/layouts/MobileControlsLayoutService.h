// The touch control layouts, and which is in use. Built-in ones come from the content, custom ones from the profile.
// Until a profile is loaded, queries use the built-in ones and changes are ignored.
#pragma once

#include "engine/core/Event.h"
#include "game/profile/records/MobileControlsData.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class MobileControlsLayoutService {
public:
    static bool IsBuiltIn(std::string_view id);
    /// The first built-in one where the profile names none that exists.
    static std::string SelectedId();
    /// Built-in ones first.
    static std::vector<std::string> GetAllIds();
    static bool CanCreateCustom();
    static size_t CustomCount();
    /// Null when the player has none of that id.
    static const ControlLayout* FindCustom(std::string_view id);

    // Copies that the caller may change. Controls that a layout omits get their two-finger position.

    static ControlLayout Active() { return Get(SelectedId()); }
    static ControlLayout Get(std::string_view id);
    static ControlLayout GetBuiltInVariant(std::string_view id, bool autoShooting);

    static std::string GetName(std::string_view id);
    /// Empty for custom layouts.
    static std::string GetHint(std::string_view id);
    /// The first free "Layout 1", "Layout 2" and so on.
    static std::string NextCustomName();
    /// The sanitised name; nullopt if nothing is left of it.
    static std::optional<std::string> CleanName(std::string_view name);

    struct AutoCombat {
        bool shooting = true;
        bool aim = true;
        bool operator==(const AutoCombat&) const = default;
    };
    static AutoCombat GetAutoCombat(std::string_view id);

    // Changes save the profile, unless they change nothing.

    static void Select(std::string_view id);
    /// Creates and selects a copy. Returns its id, or nullopt if the player has too many.
    static std::optional<std::string> CreateCustom(std::string_view name, ControlLayout layout);
    static void SaveCustom(std::string_view id, const ControlLayout& layout);
    static void SaveBuiltInAutoCombat(std::string_view id, const AutoCombat& autoCombat);
    static void Rename(std::string_view id, std::string_view name);
    static void Delete(std::string_view id);

    /// After every change, saved.
    static engine::Event<>& Changed();

    /// Called once a profile has been put into DataBase.
    static void OnPlayerDataLoaded();
};
