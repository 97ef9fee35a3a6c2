// Escaping for text from other players that goes into a rich text label.
#pragma once

#include <string>

/// Rich text that shows the text literally and on one line, whatever tags and control characters it holds.
std::string NoParse(std::string_view text);
