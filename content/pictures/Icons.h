// White icons on a transparent background, for buttons and notices. They take any colour and stay sharp on large
// screens. These are the common ones; an icon that one subject needs is drawn beside it, with the IconPen.
#pragma once

#include "engine/draw/Sprite.h"

enum class Icon {
    Move,
    Jump,
    Crouch,
    Attack,
    Aim,
    Reload,
    Knife,
    Grenade,
    Hand,
    Menu,
    Close,
    Plus,
    Minus,
    Play,
    Settings,
    Check,
    Back,
    Next,
    Lock,
    Exit
};

const engine::SpriteRef& SpriteOf(Icon icon);
