/*
 * Follows a text from the localisation tables to the labels and pictures that show it. The first
 * test asks a LocalisationManager directly, while the fixture registers the same tables as assets
 * and starts the whole SDK layer. Tests then switch the language through LocalizationManager and
 * check that bound labels, listeners and scene components follow. Language changes are announced
 * only after the SDK has started, so StartSdk has to come before any switch that should be seen.
 */
#include "engine/assets/Assets.h"
#include "engine/device/DeviceProfile.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Picture.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/localisation/ProjectSdkLocalization.h"
#include "game/sdk/LocalisationManager.h"
#include "game/sdk/LocalisedComponents.h"
#include "tests/game/support/SdkLayer.h"

namespace {

using namespace engine;
using namespace Tessaro;

// The rows are built to collide: "PLAY" in the first table and "Play" in the second differ from
// "play" only in case, so a lookup that does not stop at the first match would return "No" or
// "Never". "Left" names its places in reverse order, which shows that they are filled by number
// and not by position.
LocalisationManager::Tables MakeTables() {
    LocalisationDataSO first{{{.Key = "play", .RussianText = "Играть", .EnglishText = "Play"},
                              {.Key = "PLAY", .RussianText = "Нет", .EnglishText = "No"},
                              {.Key = "Left", .RussianText = "{T1} из {T0}", .EnglishText = "{T1} of {T0}"}}};
    LocalisationDataSO second{{{.Key = "Play", .EnglishText = "Never"}}};
    return {std::make_shared<LocalisationDataSO>(first), std::make_shared<LocalisationDataSO>(second)};
}

TEST(LocalisationManager, FindsTheFirstRowOfAKeyInAnyCaseAndFillsItsPlaces) {
    test::LogRecorder log;
    const LocalisationManager texts(Language::Japanese, MakeTables());
    EXPECT_EQ(texts.GetText("pLaY"), "Play") << "English stands in for a missing translation";
    EXPECT_EQ(texts.GetText("Left", {"5", "7"}), "7 of 5");
    // "{T1} of {T0}" first becomes "{T1} of {T1}", and then both are replaced by "7". The third
    // argument has no place in the text and is ignored.
    EXPECT_EQ(texts.GetText("Left", {"{T1}", "7", "more"}), "7 of 7") << "tokens are replaced one after the other";
    EXPECT_TRUE(log.lines.empty());
    // A missing key comes back as its own text and leaves a log line.
    EXPECT_EQ(texts.GetText("Nowhere", {"5"}), "Nowhere");
    EXPECT_TRUE(log.Contains("[LocalisationManager] Missing localisation key: Nowhere"));
}

class Localization : public testing::Test {
protected:
    Localization() {
        // The tables have no Ukrainian text, and the label test expects this device to end up with
        // English. The language is set before Initialize runs.
        DeviceProfile::Current().language = "Ukrainian";
        const auto tables = MakeTables();
        for (size_t i = 0; i < tables.size(); ++i) {
            // The lambda copies the index and the shared pointers, because it may be called after
            // this constructor and its locals are gone.
            Assets::Register<LocalisationDataSO>("Localisation/" + std::to_string(i), {}, [=] { return tables[i]; });
        }
        ProjectSdkLocalization::Initialize();
    }

    void StartSdk() {
        ASSERT_TRUE(test::StartSdkLayer(frames));
        frames.Run(1);
    }

    test::Frames frames;
    test::LogRecorder log;
};

TEST_F(Localization, LabelsFollowTheLanguageUntilSomebodyElseWritesOnThem) {
    StartSdk();
    EXPECT_EQ(LocalizationManager::CurrentLanguage(), Language::English);
    Label& bound = SceneObject::Create("Bound").Add<Label>();
    Label& taken = SceneObject::Create("Taken").Add<Label>();
    Label& doomed = SceneObject::Create("Doomed").Add<Label>();
    // The arguments fill the places by number, 3 for {T0} and "2" for {T1}, so the label reads "2
    // of 3".
    LocalizedTextBinding::SetText(bound, "Left", 3, "2");
    for (Label* label : {&taken, &doomed}) LocalizedTextBinding::SetText(*label, "Play");
    EXPECT_EQ(bound.Text(), "2 of 3");
    taken.SetText("Hands off");
    // The label goes away while its binding still exists, so the next language change has to cope
    // with a target that is gone.
    doomed.Object().Destroy();
    frames.Run(1);

    LocalizationManager::SetLanguage(Language::Russian);
    EXPECT_EQ(bound.Text(), "2 из 3");
    EXPECT_EQ(taken.Text(), "Hands off");
    // This is the very text the binding once wrote. A binding that merely compared texts would
    // take the label back and write "Играть" at the switch to Russian; English comes in between so
    // that this switch is a real change.
    taken.SetText("Play");
    LocalizationManager::SetLanguage(Language::English);
    LocalizationManager::SetLanguage(Language::Russian);
    EXPECT_EQ(taken.Text(), "Play") << "the binding has given up for good";
}

TEST_F(Localization, AFailingListenerDoesNotStopTheOthers) {
    int heard = 0;
    // The throwing listener is subscribed first, so the second is heard only if the exception is
    // caught for each listener.
    LocalizationManager::OnLanguageChanged().SubscribeForever([] { throw std::runtime_error("no"); });
    LocalizationManager::OnLanguageChanged().SubscribeForever([&] { ++heard; });
    // This early request does not last: after the start, setting English counts as no change.
    LocalizationManager::SetLanguage(Language::Russian);
    EXPECT_EQ(heard, 0) << "the texts are not there yet";
    StartSdk();
    LocalizationManager::SetLanguage(Language::English);
    EXPECT_EQ(heard, 0) << "nothing has changed";
    LocalizationManager::SetLanguage(Language::Russian);
    EXPECT_EQ(heard, 1);
    EXPECT_TRUE(log.Contains("[LocalizationManager] SetLanguage: Language change listener failed. runtime_error: no"));
}

TEST_F(Localization, ComponentsOfTheSdkFollowTheLanguageInEveryScene) {
    // Being static, these can be used in the build lambda without a capture.
    static const auto english = std::make_shared<Sprite>(), russian = std::make_shared<Sprite>();
    const auto build = [] {
        SceneObject::Create("Text").Add<Label>().Object().Add<LocalisationText>()._key = "Play";
        auto& image = SceneObject::Create("Image").Add<Picture>().Object().Add<LocalisationImage>();
        image._enSprite = english;
        image._ruSprite = russian;
    };
    // Returns the number of labels because the loops would pass without checking anything if no
    // label were found. Two means one from each scene.
    const auto expect = [](std::string_view text, const SpriteRef& sprite) {
        const auto labels = Scenes::FindAll<Label>();
        const auto pictures = Scenes::FindAll<Picture>();
        for (const auto& label : labels) EXPECT_EQ(label->Text(), text);
        for (const auto& picture : pictures) EXPECT_EQ(picture->sprite, sprite);
        return labels.size();
    };
    Scenes::Register("Early", build);
    Scenes::Register("Late", build);

    StartSdk();
    Scenes::Load("Early", SceneMode::Additive);
    frames.Run(3);
    LocalizationManager::SetLanguage(Language::Russian);
    // "Early" was there before the switch and has to react to it, while "Late" has to pick up the
    // current language as it loads.
    Scenes::Load("Late", SceneMode::Additive);
    frames.Run(3);
    EXPECT_EQ(expect("Играть", russian), 2);
    // There is neither a Turkish text nor a Turkish sprite, so both fall back to English.
    LocalizationManager::SetLanguage(Language::Turkish);
    EXPECT_EQ(expect("Play", english), 2);
}

}  // namespace
