// The textures of skins, for the bodies of weapons. They repeat, and multiply the skin's first colour.
#pragma once

#include "engine/draw/Image.h"
#include "engine/text/EnumNames.h"

#include <memory>

enum class SkinPattern { Camouflage, Embers, Ice, Sheen, Stripes };
BOOST_DESCRIBE_ENUM(SkinPattern, Camouflage, Embers, Ice, Sheen, Stripes)

/// Painted when it is first asked for.
const std::shared_ptr<const engine::Image>& PictureOf(SkinPattern pattern);
