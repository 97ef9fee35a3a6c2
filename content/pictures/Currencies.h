// The currency icons. Texts show them by the currency's name.
#pragma once

#include "engine/draw/Sprite.h"
#include "game/base/terms/Resource.h"

const engine::SpriteRef& SpriteOf(ResourceType currency);

namespace Currencies {
void Register();
}
