/*
 * Builds the built-in touch control layouts from table rows, a plain one and an auto-shooting one
 * for each default id. Register fills them all before it hands them over as one asset, so a wrong
 * row stops it first.
 */
#include "content/controls/ControlLayouts.h"

#include "content/TableRows.h"
#include "engine/assets/Assets.h"
#include "game/input/layouts/MobileControlsLayoutDefaults.h"

namespace {

ControlLayout Read(const std::string& name) {
    ControlLayout layout;
    DataFiles::ReadRows<ControlLayoutItem>("controls/Layouts.json", name, [&](auto& key, ControlLayoutItem item) {
        auto control = engine::ParseEnum<ControlId>(key);
        if (!control) throw std::runtime_error("There is no such control");
        item.id = *control;
        layout.items.push_back(item);
    });
    return layout;
}

}  // namespace

void ControlLayouts::Register() {
    auto defaults = std::make_shared<MobileControlsLayoutDefaults>();
    for (size_t i = 0; i < defaults->Ids.size(); ++i) {
        std::string id(defaults->Ids[i]);
        // An id such as X needs rows under both X and XAutoShooting.
        defaults->layouts[i] = {Read(id), Read(id + "AutoShooting")};
    }
    engine::Assets::Register<MobileControlsLayoutDefaults>("MobileControlsLayoutDefaults", {},
                                                           [defaults] { return defaults; });
}
