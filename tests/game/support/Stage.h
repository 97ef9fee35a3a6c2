// A started client without a backend, on a stepped clock: a new player, every catalogue, the texts and the input.
#pragma once

#include "engine/device/DeviceProfile.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "game/base/addresses/URIAddresses.h"
#include "game/input/InputListenerInitializer.h"
#include "game/input/layouts/MobileControlsLayoutDefaults.h"
#include "game/localisation/ProjectSdkLocalization.h"
#include "game/weapons/core/WeaponStorege.h"
#include "tests/game/support/NewPlayer.h"
#include "tests/game/support/SdkLayer.h"
#include "tests/support/TemporaryData.h"

namespace engine::test {

class Stage {
public:
    // Only Pc gets the 1280 by 720 screen; any other kind gets 2400 by 1080.
    explicit Stage(DeviceKind device = DeviceKind::Pc) {
        DeviceProfile::Current().kind = device;
        Screen::Set(device == DeviceKind::Pc ? Vector2(1280, 720) : Vector2(2400, 1080));
        URIAddresses::Hosts() = ServiceHosts::At("http://stage");
        StartAsNewPlayer();
        StartSdkLayer(frames);
        ProjectSdkLocalization::Initialize();
        // A reference, so the catalogues are added to the static data that StartAsNewPlayer has
        // set; setting that data later would drop them.
        StaticData& catalogues = DataBase::StaticData();
        catalogues.mobileControlsLayouts = Assets::Find<MobileControlsLayoutDefaults>("MobileControlsLayoutDefaults");
        catalogues.weaponStorege = Assets::Find<WeaponStorege>("WeaponStorege");
        const Task<> weapons = catalogues.weaponStorege->Init(std::nullopt);
        frames.RunUntil([&] { return weapons.IsDone(); });
        SceneObject::Create("Input").Add<InputListenerInitializer>().Init();
    }

    /// Replaces the scene by what the function builds. It is alive and started afterwards.
    void Load(std::function<void()> build) {
        // The scene is registered once and stays known to later stages, so its builder may not
        // belong to one Stage. It reads this static, which each Load replaces; the object is never
        // deleted, so it stays valid up to the end of the process.
        static auto& current = *new std::function<void()>;
        current = std::move(build);
        if (!Scenes::IsKnown("Stage")) Scenes::Register("Stage", [] { current(); });
        const auto loaded = Scenes::Load("Stage")->done.Task();
        frames.RunUntil([&] { return loaded.IsDone(); });
        loaded.Result();
        // The load is done, but the new objects need frames to start.
        frames.Run(2);
    }

    TemporaryData data;
    Frames frames;
};

}  // namespace engine::test
