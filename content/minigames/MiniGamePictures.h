// The pictures of the mini-games, each drawn on first use.
#pragma once

#include "engine/draw/Sprite.h"

#include <vector>

namespace MiniGamePictures {

/// The icon of the lobby's Games tile.
const engine::SpriteRef& Die();
/// The slot machine's symbols, from the commonest to the rarest.
const std::vector<engine::SpriteRef>& Symbols();
/// Points upwards.
const engine::SpriteRef& Knife();
/// Points downwards from its pin.
const engine::SpriteRef& Pointer();
/// White, to be tinted: a disc that darkens towards its centre, a sunburst, and a scrap of paper.
const engine::SpriteRef& Disc();
const engine::SpriteRef& Rays();
const engine::SpriteRef& Scrap();

struct Control {
    engine::SpriteRef rest, pressed, disabled;
};
const Control& StartKey();
const Control& Lever();

}  // namespace MiniGamePictures
