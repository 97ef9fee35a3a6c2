// The tables of texts in content/resources/Localisation: a key, and its text in each of the six languages.
#pragma once

#include "engine/json/Json.h"
#include "game/sdk/LocalisationManager.h"

namespace LocalisationTables {

/// Throws, naming the key, when a language is missing or lacks one of the placeholders {T0}, {T1} … that the English
/// text has.
Tessaro::LocalisationDataSO Read(const engine::Json& table);

}  // namespace LocalisationTables
