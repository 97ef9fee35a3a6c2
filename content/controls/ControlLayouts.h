// The built-in touch control layouts, from Layouts.json.
#pragma once

namespace ControlLayouts {

/// As the asset "MobileControlsLayoutDefaults". Throws, naming the control, when the table is wrong.
void Register();

}  // namespace ControlLayouts
