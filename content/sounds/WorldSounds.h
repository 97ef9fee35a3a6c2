// The pool for the sounds of a scene.
#pragma once

namespace Content {

void AddWorldSounds();

}  // namespace Content
