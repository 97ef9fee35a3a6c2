// The pictures that only the tutorial shows.
#pragma once

#include "engine/draw/Sprite.h"

namespace Tutorial {

/// Filled and outlined, to be seen over any scene.
enum class Cutout { Finger, Mouse, MouseLeftButton, Pointer, Arrow, Star };
engine::SpriteRef SpriteOf(Cutout cutout);

/// Where the finger's picture touches, as fractions of its size.
inline constexpr engine::Vector2 Fingertip{0.4f, 0.9f};

// White lines, to be tinted.
engine::SpriteRef CircleLine();
engine::SpriteRef RunIcon();

}  // namespace Tutorial
