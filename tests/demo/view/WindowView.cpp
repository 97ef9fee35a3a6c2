/*
 * Shows each sample window whose name passes the filter, one after another, and saves a single
 * picture of each.
 */
#include "tests/demo/view/Viewer.h"
#include "tests/windows/WindowList.h"

namespace engine::test {

static const View windows("window", [](Viewer& viewer) {
    for (const WindowSample& sample : WindowList::All()) {
        if (!viewer.Wants(sample.name)) continue;
        WindowList::Show(sample, viewer.stage);
        viewer.Save(sample.name);
    }
});

}  // namespace engine::test
