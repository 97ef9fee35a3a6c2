// The screen that asks for an update and cannot be closed.
#pragma once

namespace UpdateScreen {

void Register();

}  // namespace UpdateScreen
