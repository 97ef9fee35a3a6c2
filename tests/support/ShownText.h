// The characters that a label displays, without its markup.
#pragma once

#include "engine/text/Unicode.h"
#include "engine/ui/Label.h"

namespace engine::test {

inline std::string ShownText(const Label& label) {
    std::u32string shown;
    for (const auto& character : RichText::Parse(label.Text(), label.Style().isRich).characters)
        shown += character.code;
    return ToUtf8(shown);
}

}  // namespace engine::test
