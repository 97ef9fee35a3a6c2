// Everything that the game loads by name. A program calls this once, before its first frame.
#pragma once

namespace Content {

void Register();

}  // namespace Content
