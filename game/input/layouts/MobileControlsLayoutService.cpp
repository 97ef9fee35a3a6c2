/*
 * Combines the built-in touch layouts from the static data with what the loaded profile stores,
 * and writes the player's changes back. A built-in id takes its arrangement from the defaults and
 * its two auto-combat switches from the profile's builtIn list; other ids are looked up in custom.
 * Complete then fills the gaps in the copy that callers get. Changes edit the profile in place and
 * end in SaveAndNotify, which also brings the game's own switches into line. After a profile
 * loads, OnPlayerDataLoaded has to run before the first change, so that older switches are copied
 * into the layouts and not overwritten.
 */
#include "game/input/layouts/MobileControlsLayoutService.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/device/DeviceProfile.h"
#include "engine/text/Unicode.h"
#include "game/input/layouts/MobileControlsLayoutDefaults.h"
#include "game/localisation/LocalizationManager.h"
#include "game/profile/DataBase.h"

#include <algorithm>

using AutoCombat = MobileControlsLayoutService::AutoCombat;

namespace {

// Takes one argument: the number for a new name, or an empty text when a layout has no name to
// show.
constexpr const char* PresetNameKey = "Layout_Preset_Default";

/// Null until a profile is loaded.
MobileControlsData* Data() {
    // Points into the profile itself, so writes through it change the record that SaveAndNotify
    // saves.
    return DataBase::HasPlayerData() ? &DataBase::PlayerData().progress.mobileControls : nullptr;
}

// Null without static data, when the content sets no layouts, or for an id that isn't built in.
// Callers have to cope with all three.
const ControlLayout* DefaultLayout(std::string_view id, bool autoShooting) {
    auto* defaults = DataBase::HasStaticData() ? DataBase::StaticData().mobileControlsLayouts.get() : nullptr;
    return defaults ? defaults->Get(id, autoShooting) : nullptr;
}

// Returns a pointer into the vector, so adding or erasing entries can invalidate it.
template <class Entry>
Entry* Find(std::vector<Entry>& entries, std::string_view id) {
    auto entry = std::ranges::find(entries, id, &Entry::id);
    return entry == entries.end() ? nullptr : &*entry;
}

// Finds nothing for an empty id, so an entry stored without an id can't be changed through it.
ControlLayout* FindCustomToChange(std::string_view id) {
    MobileControlsData* data = Data();
    return data && !id.empty() ? Find(data->custom, id) : nullptr;
}

const BuiltInLayoutSettings* FindBuiltInSettings(std::string_view id) {
    MobileControlsData* data = Data();
    return data ? Find(data->builtIn, id) : nullptr;
}

// Adding an entry can move the others, so don't keep a reference from an earlier call. A new entry
// has only its id set; the callers fill in both switches.
BuiltInLayoutSettings& GetOrAddBuiltInSettings(MobileControlsData& data, std::string_view id) {
    if (auto* settings = Find(data.builtIn, id)) return *settings;
    return data.builtIn.emplace_back(BuiltInLayoutSettings{.id = std::string(id)});
}

bool Exists(std::string_view id) {
    return MobileControlsLayoutService::IsBuiltIn(id) || MobileControlsLayoutService::FindCustom(id) != nullptr;
}

/// "Layout_Fingers2" for "fingers2".
std::string BuiltInKey(std::string_view id) {
    // The prefix has seven characters, so index 7 is the first one of the id. The id must not be
    // empty; both callers check IsBuiltIn first.
    std::string key = "Layout_" + std::string(id);
    key[7] = char(std::toupper(key[7]));
    return key;
}

// Works on its own copy and stamps it with the requested id, even if that id is unknown. The
// defaults are picked by layout.autoShooting, so callers must set that flag beforehand. Without
// static data nothing is filled in, and the layout may have no items.
ControlLayout Complete(ControlLayout layout, std::string_view id) {
    layout.id = id;
    if (const ControlLayout* defaults = DefaultLayout(ControlLayout::Fingers2Id, layout.autoShooting)) {
        for (const ControlLayoutItem& item : defaults->items) {
            // Items that the layout already has keep their place; only missing controls are
            // appended.
            if (!layout.Find(item.id)) layout.items.push_back(item);
        }
    }
    return layout;
}

/// The game's switches follow the layout that is in use.
void SyncAutoCombat() {
    if (!Data()) return;
    PlayerSettings& settings = DataBase::PlayerData().settings;
    ControlSettingsData& controls = settings.controlSettings;
    const AutoCombat wanted = MobileControlsLayoutService::GetAutoCombat(MobileControlsLayoutService::SelectedId());
    // Avoids a needless save of the settings. The braces fill AutoCombat by position, shooting
    // first and then aim.
    if (wanted == AutoCombat{controls.isToggleAutoShooting, controls.isToggleAutoAim}) return;
    controls.SetAutoShooting(wanted.shooting);
    controls.SetAutoAim(wanted.aim);
    settings.Save();
}

// The order matters: the event comes last, so that listeners who query the layouts or the game's
// switches find the new state in both.
void SaveAndNotify() {
    DataBase::PlayerData().progress.Save();
    SyncAutoCombat();
    MobileControlsLayoutService::Changed().Raise();
}

}  // namespace

// Depends on the fixed list of ids alone, so it answers even before static data or a profile is
// there.
bool MobileControlsLayoutService::IsBuiltIn(std::string_view id) {
    return std::ranges::count(MobileControlsLayoutDefaults::Ids, id) > 0;
}

// Falls back without correcting the profile: if it names a layout that is gone, the stored id
// stays as it is until something is selected.
std::string MobileControlsLayoutService::SelectedId() {
    const MobileControlsData* data = Data();
    return data && Exists(data->selectedId) ? data->selectedId : ControlLayout::Fingers2Id;
}

// Delete relies on this order, with the custom layouts after the built-in ones.
std::vector<std::string> MobileControlsLayoutService::GetAllIds() {
    std::vector<std::string> ids(MobileControlsLayoutDefaults::Ids.begin(), MobileControlsLayoutDefaults::Ids.end());
    if (const MobileControlsData* data = Data()) {
        for (const ControlLayout& layout : data->custom) ids.push_back(layout.id);
    }
    return ids;
}

bool MobileControlsLayoutService::CanCreateCustom() {
    return Data() && CustomCount() < MobileControlsData::MaxCustomLayouts;
}

size_t MobileControlsLayoutService::CustomCount() { return Data() ? Data()->custom.size() : 0; }

const ControlLayout* MobileControlsLayoutService::FindCustom(std::string_view id) { return FindCustomToChange(id); }

// Also gives a usable result for an unknown id: an empty layout that Complete fills with the
// two-finger controls.
ControlLayout MobileControlsLayoutService::Get(std::string_view id) {
    if (IsBuiltIn(id)) return GetBuiltInVariant(id, GetAutoCombat(id).shooting);
    const ControlLayout* custom = FindCustom(id);
    return Complete(custom ? *custom : ControlLayout(), id);
}

// The caller chooses the variant, which may differ from the saved switch, so the flag is set to
// match the request. There are no variants for aiming, so that comes from the saved settings. Both
// are set before Complete, which reads autoShooting.
ControlLayout MobileControlsLayoutService::GetBuiltInVariant(std::string_view id, bool autoShooting) {
    const ControlLayout* source = DefaultLayout(id, autoShooting);
    ControlLayout layout = source ? *source : ControlLayout();
    layout.autoShooting = autoShooting;
    layout.autoAim = GetAutoCombat(id).aim;
    return Complete(std::move(layout), id);
}

std::string MobileControlsLayoutService::GetName(std::string_view id) {
    if (IsBuiltIn(id)) return LocalizationManager::GetText(BuiltInKey(id));
    const ControlLayout* custom = FindCustom(id);
    // Blank names and unknown ids get the preset name without a number.
    return custom && !engine::IsBlank(custom->name) ? custom->name : LocalizationManager::GetText(PresetNameKey, "");
}

std::string MobileControlsLayoutService::GetHint(std::string_view id) {
    return IsBuiltIn(id) ? LocalizationManager::GetText(BuiltInKey(id) + "_Hint") : "";
}

std::string MobileControlsLayoutService::NextCustomName() {
    // Takes the lowest free number: with 1 and 3 in use, the result has 2. The search ends because
    // a finite list can't hold every number, which relies on the localised text showing its
    // number. Without a profile, 1 is free.
    for (int number = 1;; ++number) {
        std::string name = LocalizationManager::GetText(PresetNameKey, number);
        const MobileControlsData* data = Data();
        if (!data || std::ranges::count(data->custom, name, &ControlLayout::name) == 0) return name;
    }
}

std::optional<std::string> MobileControlsLayoutService::CleanName(std::string_view name) {
    // Trims before the cut so that leading blanks don't use up the length, and again after it
    // because the cut may leave a blank at the end. With a limit of 5, "  Left hand" becomes "Left
    // hand", then "Left " and finally "Left".
    name = engine::Trim(engine::CutUtf16(engine::Trim(name), MobileControlsData::MaxNameLength));
    return name.empty() ? std::nullopt : std::optional<std::string>(name);
}

// Where nothing is stored for the id, both switches are on, as in a default AutoCombat.
AutoCombat MobileControlsLayoutService::GetAutoCombat(std::string_view id) {
    if (IsBuiltIn(id)) {
        const BuiltInLayoutSettings* settings = FindBuiltInSettings(id);
        return settings ? AutoCombat{settings->autoShooting, settings->autoAim} : AutoCombat();
    }
    const ControlLayout* custom = FindCustom(id);
    return custom ? AutoCombat{custom->autoShooting, custom->autoAim} : AutoCombat();
}

void MobileControlsLayoutService::Select(std::string_view id) {
    MobileControlsData* data = Data();
    // Compares with the stored id, not with SelectedId(), so choosing the fallback layout replaces
    // a stored id that no longer exists.
    if (!data || !Exists(id) || data->selectedId == id) return;
    data->selectedId = id;
    SaveAndNotify();
}

std::optional<std::string> MobileControlsLayoutService::CreateCustom(std::string_view name, ControlLayout layout) {
    // This also proves that a profile is loaded, so Data() can be used below without a check.
    if (!CanCreateCustom()) return std::nullopt;
    std::optional<std::string> clean = CleanName(name);
    layout.id = engine::NewGuidDigits();
    // An unusable name doesn't make the creation fail; the layout gets the next numbered one.
    layout.name = clean ? *clean : NextCustomName();
    // Copied before the move below, which leaves layout.id unspecified.
    std::string id = layout.id;
    Data()->custom.push_back(std::move(layout));
    Data()->selectedId = id;
    SaveAndNotify();
    return id;
}

// Takes over the items and the switches only. The id and name of the stored layout stay, whatever
// the given one contains.
void MobileControlsLayoutService::SaveCustom(std::string_view id, const ControlLayout& layout) {
    ControlLayout* custom = FindCustomToChange(id);
    if (!custom) return;
    custom->items = layout.items;
    custom->autoShooting = layout.autoShooting;
    custom->autoAim = layout.autoAim;
    SaveAndNotify();
}

// Only the switches of a built-in layout can be saved; its arrangement always comes from the
// content.
void MobileControlsLayoutService::SaveBuiltInAutoCombat(std::string_view id, const AutoCombat& autoCombat) {
    if (!Data() || !IsBuiltIn(id)) return;
    BuiltInLayoutSettings& settings = GetOrAddBuiltInSettings(*Data(), id);
    settings.autoShooting = autoCombat.shooting;
    settings.autoAim = autoCombat.aim;
    SaveAndNotify();
}

void MobileControlsLayoutService::Rename(std::string_view id, std::string_view name) {
    ControlLayout* custom = FindCustomToChange(id);
    std::optional<std::string> clean = CleanName(name);
    // Built-in ids end here too, as they aren't found among the custom layouts. A name that is
    // blank once cleaned leaves the old one in place.
    if (!custom || !clean || custom->name == *clean) return;
    custom->name = *clean;
    SaveAndNotify();
}

void MobileControlsLayoutService::Delete(std::string_view id) {
    if (!FindCustom(id)) return;
    // FindCustom has found the layout, so there is a profile and Data() isn't null.
    MobileControlsData& data = *Data();
    const std::vector<std::string> ids = GetAllIds();
    // Select the previous layout instead; custom layouts are never first.
    const std::string before = *(std::ranges::find(ids, id) - 1);
    // Worked out before the erase, because id may be a view of the text in the very layout that
    // goes away. With custom layouts A and B, deleting a selected B selects A, and deleting a
    // selected A selects the last built-in one.
    const bool wasSelected = data.selectedId == id;
    data.custom.erase(std::ranges::find(data.custom, id, &ControlLayout::id));
    if (wasSelected) data.selectedId = before;
    SaveAndNotify();
}

engine::Event<>& MobileControlsLayoutService::Changed() {
    // Created on first use and never destroyed, so static objects can use it at start-up and at
    // exit, whatever their order.
    static auto& changed = *new engine::Event<>;
    return changed;
}

void MobileControlsLayoutService::OnPlayerDataLoaded() {
    MobileControlsData* data = Data();
    if (!data || !engine::DeviceProfile::Current().IsPhone()) return;
    // Done once per profile: a second run would overwrite the choices made since then for single
    // layouts.
    if (!data->autoCombatMigrated) {
        // The switches used to be device-wide.
        const ControlSettingsData& controls = DataBase::PlayerData().settings.controlSettings;
        // Generic because custom layouts and built-in settings are different types with the same
        // two fields.
        auto copyTo = [&](auto& layout) {
            layout.autoShooting = controls.isToggleAutoShooting;
            layout.autoAim = controls.isToggleAutoAim;
        };
        for (ControlLayout& layout : data->custom) copyTo(layout);
        // Adds an entry for each built-in layout that has none, so that the old switches apply
        // there too.
        for (std::string_view id : MobileControlsLayoutDefaults::Ids) copyTo(GetOrAddBuiltInSettings(*data, id));
        data->autoCombatMigrated = true;
    }
    // Has to follow the copying. Otherwise a player who had turned auto-shooting off would get it
    // back on with a built-in layout, since a layout without stored settings counts as on.
    SyncAutoCombat();
}
