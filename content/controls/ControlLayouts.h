// The built-in arrangements of the controls on touch screens, from Layouts.json.
#pragma once

namespace ControlLayouts {

/// As the asset "MobileControlsLayoutDefaults". Throws, naming the control, when the table is wrong.
void Register();

}  // namespace ControlLayouts
