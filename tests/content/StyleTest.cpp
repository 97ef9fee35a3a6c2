/*
 * Lays out buttons with short and long texts in the game's style, expects no widget problems on
 * three screen sizes, then adds faulty widgets to prove that such problems would be reported.
 */
#include "content/style/Style.h"

#include "engine/draw/Screen.h"
#include "tests/support/Frames.h"
#include "tests/support/WidgetProblems.h"

using namespace engine;

TEST(Style, ButtonsTakeTextsOfAnyLanguage) {
    test::Frames frames;
    const WidgetKit& ui = Style::Widgets();
    SceneObject& screen = ui.Screen("screen").Object();
    float y = 0;
    for (const char* text : {"OK", "Сохранить изменения", "Vernetzungsversuch abbrechen"}) {
        // Steps of 100 leave gaps of 20 between buttons 80 high.
        ui.Button(screen, text, text, Placement::At(Anchor::Bottom, {0, y += 100}, {300, 80}));
    }
    for (Vector2 size : {Vector2(2400, 1080), Vector2(1280, 720), Vector2(1024, 768)}) {
        Screen::Set(size);
        EXPECT_THAT(test::WidgetProblems(screen), testing::IsEmpty()) << size.x;
    }
    // Lies on the first button and takes its touches, besides being too small for its own text.
    ui.Text(screen, "over", "слишком длинный текст", Placement::At(Anchor::Bottom, {0, 100}, {60, 20}))
        .catchesPointers = true;
    ui.Panel(screen, "wall", Placement::At(Anchor::Bottom, {0, 200}, {300, 80}));
    EXPECT_THAT(test::WidgetProblems(screen),
                testing::ElementsAre("no room for \"слишком длинный текст\" in screen/over",
                                     "screen/OK is covered by screen/over",
                                     "screen/Сохранить изменения is covered by screen/wall"));
}
