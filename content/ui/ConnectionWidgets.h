// The connection problem UI: the window that explains it, and the badge in the main menu.
#pragma once

namespace ConnectionWidgets {

void Register();

}  // namespace ConnectionWidgets
