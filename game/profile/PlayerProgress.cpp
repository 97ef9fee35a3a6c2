/*
 * Passes this progress to SaveLoadData, so callers need only the record.
 */
#include "game/profile/PlayerProgress.h"

#include "game/profile/SaveLoadData.h"

void PlayerProgress::Save() { SaveLoadData::SaveData(*this); }
