// Words built from blocks, as signs on houses have them.
#pragma once

#include "content/places/Blocks.h"

#include <string_view>

namespace Content {

/// Reads from the side that its object's back faces, as all that players walk up to. The middle stands on the base.
SceneObject& AddLetters(SceneObject& place, std::string_view word, const MaterialRef& material, const Vector3& base,
                        float height);

}  // namespace Content
