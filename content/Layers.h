// The layers of the game: what passes through what, and what shots and steps take notice of.
#pragma once

namespace Content {

void NameLayers();

}  // namespace Content
