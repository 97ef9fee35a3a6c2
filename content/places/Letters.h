// Words built from blocks, as signs on houses have them.
#pragma once

#include "content/places/Blocks.h"

#include <string_view>

namespace Content {

/// Readable from behind its object, like everything that players walk up to. Centred on the base.
SceneObject& AddLetters(SceneObject& place, std::string_view word, const MaterialRef& material, const Vector3& base,
                        float height);

}  // namespace Content
