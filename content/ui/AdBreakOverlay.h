#pragma once

#include "game/ads/AdBreak.h"

namespace Content {

/// The countdown that covers the game before an ad. Who adds it also adds the controller that says when.
AdBreak& AddAdBreak();

}  // namespace Content
