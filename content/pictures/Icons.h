// White signs on a clear ground, for buttons and notices. They take any colour and stay sharp on large screens.
#pragma once

#include "engine/draw/Sprite.h"

enum class Icon { Jump, Crouch, Attack, Aim, Reload, Menu, Close, Plus, Minus, Play, Settings };

const engine::SpriteRef& SpriteOf(Icon icon);
