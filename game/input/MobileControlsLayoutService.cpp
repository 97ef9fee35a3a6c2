/*
 * Leaves the hook empty: calling it reads and changes nothing.
 */
#include "game/input/MobileControlsLayoutService.h"

void MobileControlsLayoutService::OnPlayerDataLoaded() {}
