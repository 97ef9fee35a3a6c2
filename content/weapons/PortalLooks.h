// How the portals of portal guns look and sound.
#pragma once

#include "engine/scene/Template.h"

#include <memory>

struct PortalGunSkinData;

namespace PortalLooks {

/// Another player's portal, with a PortalModel on its root. It doesn't teleport.
extern const engine::Template model;
/// The local player's, with a PortalGunOwnerPortal on its root.
extern const engine::Template ownerPortal;

/// Blue and orange for the player's own pair, red for those of others.
const std::shared_ptr<PortalGunSkinData>& DefaultSkin();

}  // namespace PortalLooks
