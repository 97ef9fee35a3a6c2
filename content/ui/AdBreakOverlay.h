#pragma once

#include "game/ads/AdBreak.h"

namespace Content {

/// The countdown that covers the game before an ad. The caller also adds the controller that triggers it.
AdBreak& AddAdBreak();

}  // namespace Content
