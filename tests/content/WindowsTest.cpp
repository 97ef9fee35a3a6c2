/*
 * Shows each sample window in every language on three screen sizes, and expects neither widget
 * problems nor logged errors.
 */
#include "engine/text/EnumNames.h"
#include "game/localisation/LocalizationManager.h"
#include "tests/game/support/Stage.h"
#include "tests/support/WidgetProblems.h"
#include "tests/windows/WindowList.h"

namespace engine::test {

// The test framework finds this by the type of its argument and names the window in its messages.
void PrintTo(const WindowSample& sample, std::ostream* out) { *out << sample.name; }

class Windows : public testing::TestWithParam<WindowSample> {};

TEST_P(Windows, FitEveryLanguageAndScreen) {
    Stage stage;
    LogRecorder log;
    for (const auto& language : MembersOf<Language>()) {
        LocalizationManager::SetLanguage(Language(language.value));
        SceneObject& root = WindowList::Show(GetParam(), stage);
        // A hidden window could pass the checks below without showing anything.
        ASSERT_TRUE(root.IsActiveInHierarchy());
        for (Vector2 size : {Vector2(2400, 1080), Vector2(1024, 768), Vector2(1280, 720)}) {
            Screen::Set(size);
            // Lets the window adapt to the new size before it is measured.
            stage.frames.Run(2);
            EXPECT_THAT(WidgetProblems(root), testing::IsEmpty()) << language.name << ", " << size.x << " wide";
        }
    }
    EXPECT_THAT(log.Errors(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, Windows, testing::ValuesIn(WindowList::All()));

}  // namespace engine::test
