#include "content/Content.h"

#include "content/DataFiles.h"
#include "engine/assets/Assets.h"

namespace {

/// content/resources/ChatFilter/Stems.txt is the text "ChatFilter/Stems".
void RegisterTexts() {
    constexpr std::string_view folder = "resources/", ending = ".txt";
    for (auto [path, text] : DataFiles::All()) {
        if (!path.starts_with(folder) || !path.ends_with(ending)) continue;
        std::string key(path.substr(folder.size(), path.size() - folder.size() - ending.size()));
        engine::Assets::Register<std::string>(key, {}, [text] { return std::make_shared<std::string>(text); });
    }
}

}  // namespace

void Content::Register() { RegisterTexts(); }
