/*
 * Registers samples of the tutorial: the skip dialog and the result panel, for a finished and for
 * a skipped run. Each one builds the whole tutorial screen over the match touch controls, then
 * returns just the part to look at.
 */
#include "content/tutorial/TutorialScreen.h"
#include "content/ui/TouchControls.h"
#include "game/tutorial/steps/TutorialStep.h"
#include "tests/windows/WindowList.h"

namespace engine::test {

namespace {

TutorialUi& Build(const Content::SceneUi& ui) { return Tutorial::AddScreen(ui, Content::AddMatchTouchControls()); }

WindowSample Result(std::string name, bool skipped) {
    return {std::move(name), [](auto& ui) -> auto& { return Build(ui).Result().Object(); },
            [skipped](SceneObject& root, Frames&) {
                TutorialResult& result = *root.Get<TutorialResult>();
                // Init comes before ShowAsync, whose result is not awaited; the panel goes on in
                // the frames that WindowList::Show runs. The 125.7 seconds are a little over two
                // minutes, so minutes and seconds both have a value.
                result.Init({});
                const TutorialResultStats stats{.Skipped = skipped,
                                                .Kills = 12,
                                                .Damage = 1240,
                                                .Seconds = 125.7f,
                                                .Coins = 300,
                                                .SkinWeapon = TutorialContext::Text("SCAR"),
                                                .SkinName = TutorialContext::Text(TutorialTexts::SkinName, "Burnout")};
                result.ShowAsync(stats, {}).Forget();
            }};
}

// TutorialSkip names no show function and so gets OpenWindow, which needs a UI::Window on the
// dialog object.
const WindowList tutorialWindows({
    {"TutorialSkip", [](auto& ui) -> auto& { return Build(ui).Skip()._dialog->Object(); }},
    Result("TutorialResult", false),
    Result("TutorialSkipped", true),
});

}  // namespace

}  // namespace engine::test
