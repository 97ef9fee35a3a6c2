#include "content/scenes/MatchBasics.h"

#include "content/scenes/MainCamera.h"
#include "content/sounds/WorldSounds.h"
#include "content/ui/TouchControls.h"
#include "content/weapons/PortalLooks.h"
#include "content/weapons/projectiles/Pools.h"
#include "game/character/controls/ShooterStateController.h"

using namespace engine;

MobileInputControlShooter& Content::AddMatchBasics() {
    AddMatchCamera();

    SceneObject::Create("Controls").Add<ShooterStateController>();
    MobileInputControlShooter& touch = AddMatchTouchControls();

    AddWorldSounds();
    AddWeaponPools();
    PortalLooks::DefaultSkin();  // painted behind the load screen: that would halt a fight for a frame
    return touch;
}
