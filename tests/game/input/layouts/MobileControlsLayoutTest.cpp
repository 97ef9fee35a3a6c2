/*
 * Checks the layouts of the touch controls: the geometry that places a control on a panel, and the
 * service that lists, stores and selects layouts. The geometry works on plain numbers, while the
 * service reads its built-in layouts from the static data and custom ones from the player's
 * profile. The fixture therefore registers the content and sets the static data first and leaves
 * the profile to LoadProfile, so that a test can also ask the service without one. The counter of
 * the Changed event shows which calls had an effect.
 */
#include "content/Content.h"
#include "engine/assets/Assets.h"
#include "engine/device/DeviceProfile.h"
#include "game/input/layouts/ControlLayoutGeometry.h"
#include "game/input/layouts/MobileControlsLayoutDefaults.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/localisation/ProjectSdkLocalization.h"
#include "game/profile/DataBase.h"
#include "tests/game/support/SdkLayer.h"
#include "tests/support/TemporaryData.h"

using namespace engine;
using Service = MobileControlsLayoutService;
using testing::ElementsAre;

namespace {

TEST(ControlLayoutGeometry, KeepsControlsOnThePanelAndByTheirEdge) {
    const Vector2 panel(1200, 900);
    const Area whole = Area::FromSize(Vector2(0), panel);
    // Half the size is kept free towards the edges: x rises from -50 to 50, y falls from 890 to
    // 900 - 50 = 850.
    EXPECT_EQ(ControlLayoutGeometry::ClampCenter({-50, 890}, Vector2(100), whole), Vector2(50, 850));
    // A control larger than the panel can't fit, so it is aligned to the lower left edges, with
    // its center at half its size, 1000.
    EXPECT_EQ(ControlLayoutGeometry::ClampCenter({600, 450}, Vector2(2000), whole), Vector2(1000, 1000));

    ControlLayoutItem item;
    // The anchor is the side whose third of the panel holds the center. 1100 lies in the last
    // third of 1200, giving anchor 1 and offset 1100 - 1200 = -100, while 450 is the middle of
    // 900, giving 0.5 and 0.
    ControlLayoutGeometry::WriteCenter(item, {1100, 450}, panel);
    EXPECT_EQ(Vector2(item.anchorX, item.anchorY), Vector2(1, 0.5f));
    EXPECT_EQ(Vector2(item.x, item.y), Vector2(-100, 0));
    EXPECT_EQ(ControlLayoutGeometry::Center(item, {1600, 900}, Vector2(100), Area::FromSize(Vector2(0), {1600, 900})),
              Vector2(1500, 450));
    // Exactly one third already belongs to the middle.
    EXPECT_EQ(ControlLayoutGeometry::AnchorByThirds(400, 1200), 0.5f);
}

class MobileControlsLayouts : public testing::Test {
protected:
    MobileControlsLayouts() {
        Content::Register();
        ProjectSdkLocalization::Initialize();
        DataBase::SetStaticData(
            {.mobileControlsLayouts = Assets::Find<MobileControlsLayoutDefaults>("MobileControlsLayoutDefaults")});
        test::StartSdkLayer(frames);
        // Subscribed after the setup, so the count starts at zero with the test.
        Service::Changed().SubscribeForever([&] { ++changes; });
    }

    MobileControlsData& LoadProfile() {
        // Replaces the profile by an empty one and returns the part that the service works on, so
        // tests can compare what is stored with what the service answers.
        DataBase::SetPlayerData(std::make_unique<PlayerData>());
        return DataBase::PlayerData().progress.mobileControls;
    }

    test::TemporaryData data;
    test::Frames frames;
    int changes = 0;
};

TEST_F(MobileControlsLayouts, BuiltInOnesHaveRoomForEveryControl) {
    for (std::string_view id : MobileControlsLayoutDefaults::Ids) {
        for (bool autoShooting : {false, true}) {
            const ControlLayout layout = Service::GetBuiltInVariant(id, autoShooting);
            EXPECT_EQ(layout.items.size(), MembersOf<ControlId>().size()) << id;
            // Panels of 16:9, 20:9 and 4:3. Offsets count from the anchors, so controls on
            // opposite sides move towards each other on the narrow one.
            for (const Vector2& panel : {Vector2(1920, 1080), Vector2(2400, 1080), Vector2(1440, 1080)}) {
                std::vector<Area> taken;
                for (const ControlLayoutItem& item : layout.items) {
                    const Vector2 size(ControlLayoutGeometry::BaseSize(item.id) * item.scale);
                    // Worked out from anchor and offset without clamping, so a control that
                    // reaches over the edge shows up below.
                    const Vector2 center = ControlLayoutGeometry::AnchorPoint(item, panel) + Vector2(item.x, item.y);
                    const Area area = Area::FromSize(center - size * 0.5f, size);
                    // Cutting an area by the panel leaves it unchanged only if it lies completely
                    // inside.
                    EXPECT_EQ(area.Cut(Area::FromSize(Vector2(0), panel)), area) << id << " " << EnumName(item.id);
                    for (const Area& other : taken) {
                        EXPECT_TRUE(area.Cut(other).IsEmpty()) << id << autoShooting << " " << EnumName(item.id);
                    }
                    taken.push_back(area);
                }
            }
        }
    }
}

TEST_F(MobileControlsLayouts, AnswerWithoutAProfileButChangeNothing) {
    EXPECT_EQ(Service::SelectedId(), "fingers2");
    EXPECT_THAT(Service::GetAllIds(), ElementsAre("fingers2", "fingers3", "fingers4"));
    // A custom layout needs a profile to be stored in. Without one, creating and selecting are
    // refused quietly.
    EXPECT_EQ(Service::CreateCustom("Mine", {}), std::nullopt);
    Service::Select("fingers3");
    EXPECT_EQ(changes, 0);
}

TEST_F(MobileControlsLayouts, CanBeMadeNamedAndDeleted) {
    MobileControlsData& stored = LoadProfile();
    const std::string first = *Service::CreateCustom("  Both thumbs and more  ", Service::Get("fingers3"));
    // Outer spaces are removed first, then the name is cut to 18 characters.
    EXPECT_EQ(Service::GetName(first), "Both thumbs and mo");
    EXPECT_EQ(first.size(), 32u);
    const std::string second = *Service::CreateCustom(" ", {});
    const std::string third = *Service::CreateCustom("", {});
    // A blank name is replaced by a generated one, and two blank names in a row get different
    // ones.
    const std::string freed = Service::GetName(second);
    EXPECT_NE(Service::GetName(third), freed);
    Service::Rename(second, "Other");
    // Renaming gave the generated name back, so it is the next to be offered.
    EXPECT_EQ(Service::NextCustomName(), freed);
    EXPECT_TRUE(Service::CreateCustom("Fourth", {}));
    // Four custom layouts are the limit.
    EXPECT_EQ(Service::CreateCustom("Fifth", {}), std::nullopt);

    Service::Select(first);
    changes = 0;
    Service::Select(first);
    Service::Rename(first, "   ");
    // Selecting what is selected already and renaming to blank change nothing, so nobody is told.
    EXPECT_EQ(changes, 0);
    Service::Delete(second);
    EXPECT_EQ(Service::SelectedId(), first);
    Service::Delete(first);
    // Deleting the selected layout moves on to the last built-in one. An id that can't be found,
    // as below, leads to "fingers2" instead.
    EXPECT_EQ(Service::SelectedId(), "fingers4");
    EXPECT_EQ(changes, 2);

    stored.selectedId = "gone";
    EXPECT_EQ(Service::SelectedId(), "fingers2");
}

TEST_F(MobileControlsLayouts, LackNoControl) {
    MobileControlsData& stored = LoadProfile();
    ControlLayout layout = Service::GetBuiltInVariant("fingers3", false);
    std::erase_if(layout.items, [](auto& item) { return item.id == ControlId::Jump; });
    const std::string id = *Service::CreateCustom("No jump", layout);
    // The missing control comes from "fingers2", although the layout was made from "fingers3". It
    // is filled in when the layout is read, and the stored one stays as it was.
    EXPECT_EQ(*Service::Get(id).Find(ControlId::Jump),
              *Service::GetBuiltInVariant("fingers2", false).Find(ControlId::Jump));
    EXPECT_EQ(stored.custom[0].Find(ControlId::Jump), nullptr);
}

TEST_F(MobileControlsLayouts, TakeOverTheSwitchesOfTheDeviceOnceAndThenSetThem) {
    MobileControlsData& stored = LoadProfile();
    ControlSettingsData& controls = DataBase::PlayerData().settings.controlSettings;
    controls.isToggleAutoAim = false;
    DeviceProfile::Current().kind = DeviceKind::Pc;
    Service::OnPlayerDataLoaded();
    // On a PC the switches aren't taken over, and the mark stays unset so that a phone can still
    // do it later.
    EXPECT_FALSE(stored.autoCombatMigrated);

    DeviceProfile::Current().kind = DeviceKind::Phone;
    Service::OnPlayerDataLoaded();
    EXPECT_TRUE(stored.autoCombatMigrated);
    // The built-in layouts start with the switches the player had: aiming was turned off above,
    // shooting was left on.
    EXPECT_EQ(Service::GetAutoCombat("fingers4"), (Service::AutoCombat{.shooting = true, .aim = false}));

    Service::SaveBuiltInAutoCombat("fingers3", {.shooting = false, .aim = true});
    // The saved layout isn't the active one, so the player's settings wait until it is selected.
    EXPECT_TRUE(controls.isToggleAutoShooting);
    Service::Select("fingers3");
    EXPECT_FALSE(controls.isToggleAutoShooting);
    EXPECT_TRUE(controls.isToggleAutoAim);
    EXPECT_FALSE(Service::Active().autoShooting);
    Service::OnPlayerDataLoaded();
    // The mark is set, so loading again neither takes over the switches a second time nor undoes
    // what the layout has set.
    EXPECT_FALSE(controls.isToggleAutoShooting);
}

}  // namespace
