/*
 * Runs one of the registered kinds of view, chosen on the command line, and writes its pictures as
 * PNG files. View objects at namespace scope fill a shared table before main begins. main reads
 * the options, looks the kind up, makes a Viewer for the right device and hands it to the kind's
 * function, which calls Save as often as it likes.
 */
#include "tests/demo/view/Viewer.h"

#include "engine/core/Options.h"
#include "engine/draw/ImageFile.h"
#include "engine/render/Graphics.h"
#include "engine/text/EnumNames.h"
#include "game/localisation/LocalizationManager.h"

#include <fstream>
#include <map>

using namespace engine;
using namespace engine::test;

struct KnownView {
    void (*draw)(Viewer&);
    std::optional<DeviceKind> device;
};

// Made on first use, because View objects in other files may be initialised before this one. It is
// never deleted, so the order of destruction does not matter either.
static auto& Views() {
    static auto& views = *new std::map<std::string, KnownView>;
    return views;
}

// Registering a kind twice keeps the later one.
View::View(const char* kind, void (*draw)(Viewer&)) { Views()[kind] = {draw, {}}; }
View::View(const char* kind, DeviceKind device, void (*draw)(Viewer&)) { Views()[kind] = {draw, device}; }

void Viewer::Save(const std::string& name) const {
    std::filesystem::create_directories(_folder);
    const std::string path = fmt::format("{}/{}.png", _folder, name);
    std::ofstream(path, std::ios::binary) << EncodePng(Graphics::Capture());
    fmt::print("{}\n", path);
}

int main(int argc, char** argv) {
    std::string kinds;
    for (const auto& [kind, view] : Views()) kinds += " " + kind;
    Options options("demo_view", "draws things of the game alone, into picture files", argc, argv);
    const std::string kind = options.Text("kind", "KIND", "window", "one of:" + kinds);
    const std::string name = options.Text("name", "TEXT", "", "only those whose name holds this");
    const std::string folder = options.Text("to", "DIR", "pictures", "where the files go");
    const std::string language = options.Text("language", "NAME", "English", "such as German or Japanese");
    const bool isPhone = options.Flag("phone", "on a phone's screen, in place of a desktop's");
    if (auto exitCode = options.Finish()) return *exitCode;
    // Must come before the lookup below, since operator[] would add an unknown kind with a null
    // function.
    if (!Views().contains(kind)) {
        fmt::print(stderr, "--kind is one of:{}\n", kinds);
        return 1;
    }

    const KnownView& view = Views()[kind];
    // A device fixed by the view wins over the --phone flag.
    Viewer viewer(view.device.value_or(isPhone ? DeviceKind::Phone : DeviceKind::Pc), folder, name);
    // A name that is no known language falls back to English.
    LocalizationManager::SetLanguage(ParseEnum<Language>(language, true).value_or(Language::English));
    view.draw(viewer);
    return 0;
}
