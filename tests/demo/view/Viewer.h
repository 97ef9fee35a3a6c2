// Draws one thing of the game alone, into picture files. Each kind of thing is a View in a file of this folder.
#pragma once

#include "tests/game/support/Stage.h"

namespace engine::test {

class Viewer {
public:
    Viewer(DeviceKind device, std::string folder, std::string filter)
        : stage(device), _folder(std::move(folder)), _filter(std::move(filter)) {}

    Stage stage;

    /// Whether the name matches the filter.
    bool Wants(std::string_view name) const { return name.find(_filter) != name.npos; }
    /// Writes a screenshot to FOLDER/NAME.png.
    void Save(const std::string& name) const;

private:
    std::string _folder;
    std::string _filter;
};

struct View {
    /// An object at namespace scope registers the kind.
    View(const char* kind, void (*draw)(Viewer& viewer));
    /// For what only one kind of device has.
    View(const char* kind, DeviceKind device, void (*draw)(Viewer& viewer));
};

}  // namespace engine::test
