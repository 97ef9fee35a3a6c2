/*
 * Checks how a choice of configuration stored on the device combines with what the build forces.
 * The tests write the choice to temporary preferences and then ask GameLaunchConfiguration which
 * one applies, or give both to ForcedFolder directly.
 */
#include "game/config/GameLaunchConfiguration.h"

#include "engine/assets/Assets.h"
#include "engine/storage/Preferences.h"
#include "game/base/addresses/URIAddresses.h"
#include "tests/support/TemporaryData.h"

namespace {

using enum ConfigRegion;

TEST(LaunchOverrides, HoldFromTheNextLaunchOn) {
    const engine::test::TemporaryData data;
    EXPECT_FALSE(GameLaunchConfiguration::IsRegionForced());
    LaunchOverrides::SaveForNextLaunch(ConfigsChoice::Dev);
    // The running launch still sees no override; only the question about the next launch finds the
    // saved one.
    EXPECT_FALSE(LaunchOverrides::Configs());
    EXPECT_FALSE(GameLaunchConfiguration::IsDevConfigs());
    EXPECT_TRUE(GameLaunchConfiguration::NextIsDevConfigs());
}

TEST(LaunchOverrides, BeatWhatTheBuildForces) {
    const engine::test::TemporaryData data;
    engine::Assets::Register<GameLaunchSettings>(GameLaunchSettings::ResourceName, {}, [] {
        return std::make_shared<GameLaunchSettings>(GameLaunchSettings{.ForceRegion = true, .ForcedRegion = Usa});
    });
    engine::Preferences::SetInt(LaunchOverrides::ForceRegionKey, 1);
    engine::Preferences::SetInt(LaunchOverrides::ForcedRegionKey, 5);
    // A stored region is read as Prod, and that choice lifts the region forced by the build.
    EXPECT_EQ(LaunchOverrides::Configs(), ConfigsChoice::Prod);
    EXPECT_FALSE(GameLaunchConfiguration::IsRegionForced());

    // Without an override the build's region counts, with Dev it is ignored, and with neither
    // there is no forced folder.
    EXPECT_EQ(GameLaunchConfiguration::ForcedFolder({}, true, Usa), Usa);
    EXPECT_EQ(GameLaunchConfiguration::ForcedFolder(ConfigsChoice::Dev, true, Ru), Dev);
    EXPECT_EQ(GameLaunchConfiguration::ForcedFolder({}, false, Ru), std::nullopt);
}

TEST(LaunchOverrides, UnderstandTesters) {
    // Case and surrounding spaces do not matter, and the names of regions count as Prod. An
    // unknown word gives no choice at all, not a default.
    for (const char* word : {"prod", "off", "auto", "ru", " USA "}) {
        EXPECT_EQ(LaunchOverrides::Parse(word), ConfigsChoice::Prod) << word;
    }
    EXPECT_EQ(LaunchOverrides::Parse("Dev"), ConfigsChoice::Dev);
    EXPECT_EQ(LaunchOverrides::Parse("eu"), std::nullopt);
}

}  // namespace
